#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// Draws generals and props from silk bags. Stand-in: an empty window.
class JinnangLayer : public UIModelLayer {
public:
    static engine::Ref<JinnangLayer> create() { return built(&JinnangLayer::init); }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
