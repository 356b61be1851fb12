#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// All generals, owned or not. Stand-in: an empty window.
class GeneralCardListLayer : public UIModelLayer {
public:
    static engine::Ref<GeneralCardListLayer> create(engine::Size = {}) { return built(&GeneralCardListLayer::init); }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
