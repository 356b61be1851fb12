#pragma once

#include "engine/node/Layer.h"

/// The splash. Stand-in: an empty scene.
class WelcomeLayer : public engine::Layer {
public:
    static engine::Ref<engine::Scene> scene() { return engine::Scene::create(); }
};
