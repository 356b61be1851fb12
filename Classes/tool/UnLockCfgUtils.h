#pragma once

#include "tool/XmlUtils.h"

/// The features that open during the game; also their rows in the table.
enum UnLockNumber : int {
    kUnlockAchievements = 0,  // these five and the defence open with a dungeon stage
    kUnlockStreet = 1,
    kUnlockSkillUpgrade = 2,
    kUnlockSkillRefine = 3,
    kUnlockBreakThrough = 4,
    kUnlockSilverExchange = 5,  // these three with a role level
    kUnlockStore = 6,
    kUnlockRankings = 7,
    kUnlockDefence = 8,
};

struct FUNCTION_LOCK_XML {
    int no = 0;
    int unlock_code = 0;  // the stage's code, or the level
    std::string name;
    std::string cfg;  // what the player reads while it is locked
};

/// What opens when ("functionLock.xml").
class UnLockCfgUtils : public XmlUtils {
public:
    UnLockCfgUtils() { initConfigFile(); }
    static UnLockCfgUtils* shareInstance();
    /// Null for a number outside the table.
    const FUNCTION_LOCK_XML* getFunction(int number) const;
    /// The feature that a stage or level opens, or -1.
    int getUnLockNumber(int code) const;
    const std::vector<FUNCTION_LOCK_XML>* getAllFunction() const { return &functions_; }

private:
    void initConfigFile();

    std::vector<FUNCTION_LOCK_XML> functions_;
};
