#pragma once

#include "tool/UnLockCfgUtils.h"

/// Features that open with levels and dungeon stages. Stand-in: everything is open.
class UnLock {
public:
    /// Tells the player when the feature is still locked.
    static bool isUnLock(int /*feature*/) { return true; }
    /// These announce what a new level, a won stage or an event has opened.
    static bool checkLevelUp(int /*level*/) { return false; }
    static bool checkPassFuben(int /*stageCode*/) { return false; }
    static bool setUnLock(int /*feature*/, bool) { return false; }
};
