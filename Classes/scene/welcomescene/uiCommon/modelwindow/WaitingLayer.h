#pragma once

#include "engine/base/Log.h"
#include "engine/node/Layer.h"

/// Covers the running scene while the client waits. Stand-in: only says what it would show.
class WaitingLayer {
public:
    static void showLayer(engine::Scene* = nullptr) { engine::log("WaitingLayer::showLayer"); }
    static void closeLyaer() { engine::log("WaitingLayer::closeLyaer"); }
    static void ShowConnectLayer() { engine::log("WaitingLayer::ShowConnectLayer"); }
    static void CloseConncetLayer() { engine::log("WaitingLayer::CloseConncetLayer"); }
};
