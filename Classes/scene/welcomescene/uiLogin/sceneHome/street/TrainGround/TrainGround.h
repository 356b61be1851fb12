#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// The training ground.
class TrainGround : public UIModelLayer {
public:
    static engine::Ref<TrainGround> create() { return built(&TrainGround::init); }
    void checkNewGuide() {}
    /// False: only to be looked at.
    void setAllBtnEnabled(bool /*enabled*/) {}

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
