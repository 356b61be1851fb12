#pragma once

#include "engine/base/Log.h"
#include "engine/node/Layer.h"

/// Base of the modal windows. Stand-in: no windows yet.
class UIModelLayer : public engine::Layer {
public:
    static void clearPrestrainLayer() { engine::log("UIModelLayer::clearPrestrainLayer"); }
};
