#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// The bag. Stand-in: an empty window.
class PackLayer : public UIModelLayer {
public:
    static engine::Ref<PackLayer> create(engine::Size = {}) { return built(&PackLayer::init); }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
