#pragma once

#include "tool/UnLockCfgUtils.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// Decides which features are open, and is the window that announces one. Features go by their `UnLockNumber`.
///
/// A feature opens with a dungeon stage or a role level. Its notice comes once for each role on a device; from then on
/// it is open whatever the rule says.
class UnLock : public UIModelLayer {
public:
    /// Ask before opening a feature; when it is locked, the player has been told what it takes.
    static bool isUnLock(int feature);

    /// Announces what a won stage opens. True when it opens anything, announced now or earlier.
    static bool checkPassFuben(int stageCode);
    /// The same for a level that was reached; of several features with that level the first alone.
    static bool checkLevelUp(int level);
    /// Announces a feature that an event has opened. True when the notice came now.
    static bool setUnLock(int feature, bool = true);
    /// The notice itself, announced before or not.
    static void showLock(int feature, int z);
    /// Opens a feature for good, without a notice.
    static void setAnnounced(int feature);

    static engine::Ref<UnLock> create() { return built(&UnLock::init); }

private:
    bool init() { return loadLayout("sysUnlock.csb"); }
    void _setUnLockInfo(int feature);
    /// Announces the other features of that code, each below the one before.
    static void _checkUnLockRepeatCondition(int feature, int code);
};
