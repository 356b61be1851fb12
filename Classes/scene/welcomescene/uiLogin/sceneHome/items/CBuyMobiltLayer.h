#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// Buys stamina. Stand-in: an empty window.
class CBuyMobiltLayer : public UIModelLayer {
public:
    static engine::Ref<CBuyMobiltLayer> create() { return built(&CBuyMobiltLayer::init); }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
