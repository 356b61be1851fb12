#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// The dungeon: chapters and their stages. Stand-in: an empty window.
class UIFuben : public UIModelLayer {
public:
    static engine::Ref<UIFuben> create() { return cached("UIFuben", &UIFuben::init); }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
