#pragma once

#include "scene/welcomescene/uiCommon/modelwindow/UIMessgaeLayer.h"

/// The dialog of a lost connection. Stand-in: only says what it would show.
class ReConnectLayer : public UIMessgaeLayer {
public:
    static ReConnectLayer* showLayer() {
        engine::log("ReConnectLayer::showLayer");
        return nullptr;
    }
    static void closeLyaer() { engine::log("ReConnectLayer::closeLyaer"); }
};
