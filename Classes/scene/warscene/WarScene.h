#pragma once

#include <cstdint>

#include "uiLogin/sceneHome/SceneHome.h"

/// The battle. Stand-in: goes straight on to the home screen.
class WarScene {
public:
    /// Type 8 is the tutorial, whose first battle is 110100.
    static engine::Ref<engine::Scene> scene(int /*type*/, int /*battleId*/, int = 0, int = 0, std::uint64_t = 0) {
        return SceneHome::scene();
    }
};
