/*
 * Decides whether a feature is open, and shows the notice when one opens. A feature counts as open
 * once its flag is set in UserData, kept by zone, role and feature number, or once its rule in the
 * table is met. Won stages and reached levels are both looked up by the table's unlock code and
 * end in showLock, which opens the window and then sets the flag.
 */
#include "uiLogin/sceneHome/street/UnLock.h"

#include <ranges>

#include "base/GlobalFunction.h"
#include "data/UserData.h"
#include "game/Game.h"
#include "tool/ChaptersInfoUtils.h"

namespace {

constexpr int kNoFeature = -1;

const UnLockCfgUtils* table() { return UnLockCfgUtils::shareInstance(); }

UserData::Keys flagOf(int feature) {
    return {GlobalFunction::getStringByZoneAndRoleId(), "UnLock_Key", std::to_string(feature)};
}

bool isAnnounced(int feature) { return UserData::shareUserData()->getUserData(false, flagOf(feature)); }

// The features from silver exchange to rankings go by role level, and a missing row leaves them
// open. The others need a passed stage, so there a missing row keeps them locked; an estate opens
// defence without the stage.
bool isEarned(int feature, const FUNCTION_LOCK_XML* row) {
    if (feature < kUnlockAchievements || feature > kUnlockDefence) return false;
    if (feature >= kUnlockSilverExchange && feature <= kUnlockRankings)
        return !row || role()->level >= row->unlock_code;
    if (feature == kUnlockDefence && !game()->getEstateList().empty()) return true;
    return row && ChaptersInfoUtils::shareInstance()->isPass(row->unlock_code);
}

}  // namespace

bool UnLock::isUnLock(int feature) {
    const FUNCTION_LOCK_XML* row = table()->getFunction(feature);
    if (isAnnounced(feature) || isEarned(feature, row)) return true;
    if (row) GlobalFunction::showMsg(row->cfg);
    return false;
}

bool UnLock::checkPassFuben(int stageCode) {
    if (!ChaptersInfoUtils::shareInstance()->isPass(stageCode)) return false;
    const int feature = table()->getUnLockNumber(stageCode);
    if (feature == kNoFeature) return false;
    // The rest are gone through when the first notice came now, so winning the same stage again
    // doesn't repeat the search.
    if (setUnLock(feature)) _checkUnLockRepeatCondition(feature, stageCode);
    return true;
}

void UnLock::_checkUnLockRepeatCondition(int feature, int code) {
    int z = kOverlayZ;
    for (const FUNCTION_LOCK_XML& row : *table()->getAllFunction() | std::views::reverse) {
        // The first notice lies at kOverlayZ, so two more get kOverlayZ - 1 and kOverlayZ - 2. The
        // table is read from its end, which puts later rows above earlier ones.
        if (row.unlock_code == code && row.no != feature && !isAnnounced(row.no)) showLock(row.no, --z);
    }
}

bool UnLock::checkLevelUp(int level) {
    const int feature = table()->getUnLockNumber(level);
    if (feature == kNoFeature) return false;
    setUnLock(feature);
    return true;
}

bool UnLock::setUnLock(int feature, bool) {
    if (!table()->getFunction(feature) || isAnnounced(feature)) return false;
    showLock(feature, kOverlayZ);
    return true;
}

void UnLock::showLock(int feature, int z) {
    if (feature == kNoFeature) return;
    const auto notice = create();
    if (!notice) return;
    notice->_setUnLockInfo(feature);
    openOnScene(notice, z);
    // The flag is set after the window was made; when create fails, the feature stays unannounced
    // and can be tried again.
    setAnnounced(feature);
}

void UnLock::setAnnounced(int feature) { UserData::shareUserData()->setUserData(true, flagOf(feature)); }

void UnLock::_setUnLockInfo(int feature) {
    const FUNCTION_LOCK_XML* row = table()->getFunction(feature);
    find<engine::Text>("text")->setText("恭喜！已解锁【" + (row ? row->name : "") + "】");
}
