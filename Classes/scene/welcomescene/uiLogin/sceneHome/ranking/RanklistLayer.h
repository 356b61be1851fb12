#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// The rankings. Stand-in: an empty window.
class RanklistLayer : public UIModelLayer {
public:
    static engine::Ref<RanklistLayer> create() { return cached("RanklistLayer", &RanklistLayer::init); }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
