#pragma once

#include "engine/base/Object.h"

/// What the player has achieved. Stand-in: keeps nothing.
class CAchievementManager : public engine::Object {
public:
    static CAchievementManager* getInstance() {
        static const engine::Ref<CAchievementManager> instance = engine::make<CAchievementManager>();
        return instance;
    }
    /// Starts the tasks of a new day when the countdown has just ended.
    bool checkLoginOnNextDay(int) { return false; }
};
