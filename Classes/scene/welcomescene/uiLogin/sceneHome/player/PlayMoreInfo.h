#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// The player's details. Stand-in: an empty window.
class PlayMoreInfo : public UIModelLayer {
public:
    static engine::Ref<PlayMoreInfo> create() { return built(&PlayMoreInfo::init); }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
