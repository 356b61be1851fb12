#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// What each VIP level brings, and its gifts. Stand-in: an empty window.
class VipLayer : public UIModelLayer {
public:
    static engine::Ref<VipLayer> create() { return cached("VipLayer", &VipLayer::init); }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
