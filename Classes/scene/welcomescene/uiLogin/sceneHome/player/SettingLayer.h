#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// The settings. Stand-in: an empty window.
class SettingLayer : public UIModelLayer {
public:
    static engine::Ref<SettingLayer> create() { return built(&SettingLayer::init); }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
