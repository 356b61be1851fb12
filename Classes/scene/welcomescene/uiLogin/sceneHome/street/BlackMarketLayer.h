#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// The black market.
class BlackMarketLayer : public UIModelLayer {
public:
    static engine::Ref<BlackMarketLayer> create() { return built(&BlackMarketLayer::init); }
    void checkNewGuide() {}
    /// False: only to be looked at.
    void setAllBtnEnabled(bool /*enabled*/) {}

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
