#pragma once

#include <string>
#include <vector>

#include "engine/core/Notifications.h"
#include "game/GameRecords.h"
#include "net/Message.h"
#include "tinyxml2.h"
#include "uiLogin/sceneHome/achievement/EventNofityInfo.h"

/// Where the player is with one achievement.
struct AchievementInfo {
    int code = 0;
    int step = 0;
    int progress = 0;
};

/// How far the player is with every achievement, kept in a file on this device, for each role apart. What counts is
/// told by an `EventNofityInfo`; what was claimed the server knows as well.
///
/// It also hands reward items to the role. Codes that the table lacks change nothing.
class CAchievementManager : public engine::Object {
public:
    static CAchievementManager* getInstance();
    static void destoryInstance();

    // --- Progress. Steps count from 0; where they are set, those beyond the last one mean the last ---

    virtual int getNeedProgress(int code, int step) const;
    virtual int getCurrentProgressIndex(int code) const;
    int getCompleteProgress(int code, int step) const;
    void setCompleteProgress(int code, int step, int value);
    void addCompleteProgress(int code, int step, int value);
    /// Sets it unless it is further already.
    void raiseCompleteProgress(int code, int step, int value);
    void setCompleteIndex(int code, int step);
    /// Claimed.
    bool isComplete(int code, int step) const;
    /// Done, but not claimed.
    bool canComplete(int code, int step) const;
    /// Marks a step that is done; an achievement (kind 2) goes on to its next step then.
    void setComplete(int code, int step, bool claimed);
    /// The same for the current step.
    void setCompleteLast(int code, bool claimed) { setComplete(code, getCurrentProgressIndex(code), claimed); }
    /// Whether it is of kind 2, with one step after the other.
    static bool isAchievementReward(int code);
    static bool isChapterReward(int code) { return code == 3302; }
    bool haveNextReward(int code) const;
    /// Brings the progress up to what the steps before needed.
    void checkProgress(int code);
    /// Every achievement of the role on which something is kept.
    std::vector<AchievementInfo> getHaveProgressReward() const;

    /// Forgets what is kept of one achievement, of one of its steps, of a kind (`_Achievemet_Type`), or of the role.
    /// The first two reach the file with the next change.
    void deleteElement(int code);
    void resetCompleteProgress(int code) { deleteElement(code); }
    void deleteUserDataXml(int code, int step);
    void resetUserDataXml(int kind);
    void clearUserDataXml();

    // --- Claims and the server ---

    /// Claims the current step. Hand the reply to `GameService::revRewardByTimes`.
    void checkGetReward(int code, const ReplyCallback& callback);
    /// Claims a step without the server.
    void getReward(int code, int step);
    /// Looks anew for what can be claimed; `haveCanComplete` tells the outcome, of one kind or of any. True when there
    /// is something of every kind.
    bool checkHaveCanComplete();
    bool haveCanComplete(int kind) const;
    bool haveCanComplete() const { return claimable_ != 0; }
    /// Starts the tasks of a new day when the countdown has just ended.
    bool checkLoginOnNextDay(int secondsLeft);
    /// The same when the server's day is another than the last one seen.
    void checkDayAchievementTime(int dayStamp);
    /// Asks the server what was claimed.
    void updateAchievement();

    int getLimitCountDown(int = 0) const;
    int getLimitTimeIndex(int = 0) const;

    // --- Reward items; the source is a text for analytics ---

    void getRewarContent(int code, int type, int count, int subType, const std::string& source);
    void getRewardContent(const std::vector<AchievementReward::VecData>& items, const std::string& source);
    /// Takes back what was spent.
    void removeContent(int code, int type, int count);
    void removeContent(const std::vector<AchievementReward::VecData>& items);

private:
    void initManager_();
    void loadUserDataXml_();
    void saveUserDataXml_();

    // The file has an element for each role and achievement, "zone7.2001", in it one for each step, "0", with the
    // values in a "config" element.
    tinyxml2::XMLElement* getUserDataNodeXml_(int code, int step) const;
    std::string getUserDataXml_(int code, int step, const char* attribute) const;
    void setUserDataXml_(int code, int step, const char* attribute, const std::string& value);
    /// The achievements that have an element of this role, in the file's order.
    std::vector<int> storedCodes() const;

    void onEventCallBack_(const engine::Payload& payload);
    void onNetCallBackReConnect();
    void onUpdateAchievementCallBack_(engine::Node*, const FullMessage& reply);

    tinyxml2::XMLDocument doc_;
    int claimable_ = 0;  // a bit for each kind
};
