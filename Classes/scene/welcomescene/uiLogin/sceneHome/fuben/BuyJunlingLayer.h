#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// Buys military orders. Stand-in: an empty window.
class BuyJunlingLayer : public UIModelLayer {
public:
    static engine::Ref<BuyJunlingLayer> create() { return built(&BuyJunlingLayer::init); }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
