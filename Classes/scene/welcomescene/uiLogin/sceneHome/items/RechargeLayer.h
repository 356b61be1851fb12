#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// Buys gold. Stand-in: an empty window.
class RechargeLayer : public UIModelLayer {
public:
    static engine::Ref<RechargeLayer> create() { return cached("RechargeLayer", &RechargeLayer::init); }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
