#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// The tavern.
class GrogShopLayer : public UIModelLayer {
public:
    static engine::Ref<GrogShopLayer> create() { return built(&GrogShopLayer::init); }
    void checkNewGuide() {}
    /// False: only to be looked at.
    void setAllBtnEnabled(bool /*enabled*/) {}

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
