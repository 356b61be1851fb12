#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// The gifts of the first seven days. Stand-in: an empty window.
class OpenClothing : public UIModelLayer {
public:
    static engine::Ref<OpenClothing> create() { return built(&OpenClothing::init); }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
