#pragma once

#include "engine/node/Layer.h"

/// The splash: prepares the log-in. Stand-in: shows nothing and goes no further.
class WelcomeLayer : public engine::Layer {
public:
    static engine::Ref<engine::Scene> scene();
    void onEntered() override;
};
