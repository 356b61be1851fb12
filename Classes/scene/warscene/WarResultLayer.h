#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// The outcome of a battle: stars, spoils, experience. Stand-in: an empty window.
class WarResultLayer : public UIModelLayer {
public:
    static engine::Ref<WarResultLayer> create() { return cached("WarResultLayer", &WarResultLayer::init); }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
