#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"
#include "uiCommon/modelwindow/WaitingLayer.h"

/// Changes gold into silver. The opener shows the busy overlay, which this window closes. Stand-in: an empty window.
class SilverEXchangeLayer : public UIModelLayer {
public:
    static engine::Ref<SilverEXchangeLayer> create() { return built(&SilverEXchangeLayer::init); }

private:
    bool init() {
        WaitingLayer::closeLyaer();
        return loadLayout("emptyWindow.csb");
    }
};
