#pragma once

#include <string>

#include "game/NotBuilt.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// The shop. Stand-in: an empty window.
class StoreLayer : public UIModelLayer {
public:
    static engine::Ref<StoreLayer> create() { return cached("StoreLayer", &StoreLayer::init); }
    /// Shows the tab of that name, "道具类" for instance.
    void openTabPage(const std::string&) { notBuilt("StoreLayer::openTabPage"); }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
