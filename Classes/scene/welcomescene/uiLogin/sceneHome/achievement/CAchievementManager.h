#pragma once

#include <string>
#include <vector>

#include "engine/core/Notifications.h"
#include "game/GameRecords.h"
#include "game/NotBuilt.h"

/// Something that counts for an achievement has happened:  `EventNofityInfo{"1006"}.post();`
struct EventNofityInfo {
    std::string key;  // the achievement's code
    int value = 1;
    bool add = true;  // false: the value is the new progress

    void post() const { engine::notify("event_notify_key", *this); }
};

/// How far the player is with every achievement, kept in a file on this device. Stand-in: keeps nothing.
class CAchievementManager : public engine::Object {
public:
    static CAchievementManager* getInstance() {
        static const engine::Ref<CAchievementManager> instance = engine::make<CAchievementManager>();
        return instance;
    }
    static void destoryInstance() {}

    // --- Progress. Steps count from 0; beyond the last one they mean the last ---

    virtual int getNeedProgress(int /*code*/, int /*step*/) const { return 1; }
    virtual int getCurrentProgressIndex(int /*code*/) const { return 0; }
    int getCompleteProgress(int /*code*/, int /*step*/) const { return 0; }
    void setCompleteProgress(int /*code*/, int /*step*/, int /*value*/) {}
    void addCompleteProgress(int /*code*/, int /*step*/, int /*value*/) {}
    void setCompleteIndex(int /*code*/, int /*step*/) {}
    /// Claimed.
    bool isComplete(int /*code*/, int /*step*/) const { return false; }
    /// Done, but not claimed.
    bool canComplete(int /*code*/, int /*step*/) const { return false; }
    void setComplete(int /*code*/, int /*step*/, bool) {}
    /// The same for the current step.
    void setCompleteLast(int /*code*/, bool) {}
    bool haveNextReward(int /*code*/) const { return false; }
    /// Brings the progress up to what the steps before needed.
    void checkProgress(int /*code*/) {}
    /// Forgets what is kept of one achievement, or of a kind (`_Achievemet_Type`).
    void resetCompleteProgress(int /*code*/) {}
    void resetUserDataXml(int /*kind*/) {}

    // --- Claims and the server ---

    void checkGetReward(int /*code*/, const ReplyCallback& callback) {
        notBuilt("CAchievementManager::checkGetReward", callback);
    }
    void getReward(int /*code*/, int /*step*/) {}
    /// Looks anew for what can be claimed; `haveCanComplete` tells the outcome, of one kind or of any.
    bool checkHaveCanComplete() { return false; }
    bool haveCanComplete(int /*kind*/) const { return false; }
    bool haveCanComplete() const { return false; }
    /// Starts the tasks of a new day when the countdown has just ended.
    bool checkLoginOnNextDay(int /*secondsLeft*/) { return false; }
    /// The same when the server's day is another than the last one seen.
    void checkDayAchievementTime(int /*dayStamp*/) {}
    void updateAchievement() { notBuilt("CAchievementManager::updateAchievement"); }
    int getLimitCountDown(int = 0) const { return 0; }
    int getLimitTimeIndex(int = 0) const { return 0; }

    // --- Reward items; the source is a text for analytics ---

    void getRewarContent(int /*code*/, int /*type*/, int /*count*/, int /*subType*/, const std::string& /*source*/) {
        notBuilt("CAchievementManager::getRewarContent");
    }
    void getRewardContent(const std::vector<AchievementReward::VecData>& items, const std::string& source) {
        for (const auto& item : items) getRewarContent(item.code, item.type, item.count, item.subType, source);
    }
    void removeContent(int /*code*/, int /*type*/, int /*count*/) { notBuilt("CAchievementManager::removeContent"); }
    void removeContent(const std::vector<AchievementReward::VecData>& items) {
        for (auto item = items.rbegin(); item != items.rend(); ++item)
            removeContent(item->code, item->type, item->count);
    }
};
