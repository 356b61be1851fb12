/*
 * Keeps the local achievements in line with the server and handles claims for achievements, gifts
 * and level rewards, as well as the list of activities. revAchievement takes the server's word on
 * daily tasks and finished steps and corrects the achievement manager by it. getRewardByTimes
 * notes each claim in rewardClaims_, because the reply is matched to it by number alone, and
 * revRewardByTimes takes it out again. Items that a reply brings go to the achievement manager
 * together with the name of their source.
 */
#include <algorithm>
#include <ctime>

#include "base/GlobalFunction.h"
#include "engine/base/Log.h"
#include "game/Booking.h"
#include "game/GameService.h"
#include "tool/AchievementCfgUtils.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"

namespace {

constexpr int kBattles = 1000;  // the achievement that counts won battles

// Claims under the number of their request. That of a failed one isn't told, so the last claim is kept here as well.
constexpr int kLastClaim = -1;

CAchievementManager* achievements() { return CAchievementManager::getInstance(); }

/// What the server knows of today's tasks. The lists say which are done; false when the body was cut.
bool readDailyTasks(MemWR& in, std::vector<int>& done) {
    std::uint8_t count;
    if (!in.readType(&count)) return false;
    // The one-byte count says how many codes follow; a count of 0 is a valid list with nothing
    // done.
    for (int code; count > 0; --count) {
        if (!in.readFields(code)) return false;
        done.push_back(code);
    }
    return true;
}

// Makes the current step of a task agree with the server. A done task is raised to the progress it
// needs and marked complete. One that is complete only locally loses its record, and one that is
// unfinished on both sides keeps the progress made so far.
void updateDailyTask(int code, bool done) {
    const int step = achievements()->getCurrentProgressIndex(code);
    if (done) {
        achievements()->raiseCompleteProgress(code, step, achievements()->getNeedProgress(code, step));
        achievements()->setComplete(code, step, true);
    } else if (achievements()->isComplete(code, step)) {
        achievements()->deleteElement(code);
    }
}

}  // namespace

// --- Achievements ---

void GameService::searchAchievement(const ReplyCallback& callback) { request(3012, callback, getGameRoleID()); }

// Reads the body in its fixed order: two times, the daily tasks, then the finished steps of the
// other achievements. Each part can be read only after the one before it, so a cut body ends the
// work at that point.
void GameService::revAchievement(const FullMessage& reply) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) {
        GlobalFunction::showMsg("查询成就进度失败");
        return;
    }
    if (!reply.hasBody()) return;
    MemWR in = reply.reader();
    std::int32_t dayStamp;
    if (!in.readFields(getGameRole()->achievement_day_time, dayStamp)) return;
    achievements()->checkDayAchievementTime(dayStamp);
    const std::time_t refresh = dayStamp;
    std::tm day{};
    // The broken-down time serves the log line only.
    localtime_r(&refresh, &day);
    engine::log("当前成就获取到的刷新时间为 月:%d 日:%d 时:%d 分%d", day.tm_mon, day.tm_mday, day.tm_hour, day.tm_min);

    std::vector<int> done;
    // A cut list must not be applied: tasks missing from it would look undone, and updateDailyTask
    // would delete their local records.
    if (!readDailyTasks(in, done)) return;
    for (const _AchievementCfg* task : AchievementCfgUtils::getInstance()->getVecConfigInfo(kDailyTask)) {
        // Goes through all configured daily tasks, not just the reported ones, so that tasks the
        // server doesn't list are corrected too.
        updateDailyTask(task->code, std::find(done.begin(), done.end(), task->code) != done.end());
    }

    std::uint8_t count;
    if (!in.readType(&count)) return;
    for (int code, step; count > 0 && in.readFields(code, step); --count) {
        // The server counts steps from 1 and the manager from 0, so a step below 1 would give a
        // negative index.
        if (step < 1) continue;
        // Step 3 from the server means that indexes 0 to 2 are behind the player: index 2 is
        // filled up and marked complete, and 3 is set as the complete index.
        achievements()->raiseCompleteProgress(code, step, achievements()->getNeedProgress(code, step - 1));
        achievements()->setComplete(code, step - 1, true);
        achievements()->setCompleteIndex(code, step);
    }
}

void GameService::getRewardByTimes(AchievementReward::UP_DATA& claim, const ReplyCallback& callback) {
    // The caller's struct is changed on purpose, so its next claim carries the following number:
    // times 0 is sent as 1, then 2.
    ++claim.times;
    const AchievementReward::UP_DATA sent = claim;  // the callback of a failed request may change the caller's
    // Stored before sending, because the callback of a failed request can run while the request is
    // still being made and would look for the claim under -1.
    rewardClaims_[kLastClaim] = sent;
    request(3301, booking(callback), getGameRoleID(), sent.code, sent.times);
    engine::log("getRewardByTimes 角色id: %lld 成就id: %d 成就次数: %d ", static_cast<long long>(getGameRoleID()),
                sent.code, sent.times);
    // A request that was dropped has no number of its own.
    if (!net()->GetReconnectIng()) rewardClaims_[getCurSequnce()] = sent;
}

// Finds the claim by the number of the reply, where -1 leads to the last one made. The entry is
// copied and erased before the status is checked, so a failed claim doesn't stay behind either.
// Without an entry the claim is a default one.
void GameService::revRewardByTimes(const FullMessage& reply) {
    const auto found = rewardClaims_.find(reply.sequence);
    const AchievementReward::UP_DATA claim =
        found == rewardClaims_.end() ? AchievementReward::UP_DATA{} : found->second;
    if (found != rewardClaims_.end()) rewardClaims_.erase(found);
    if (!GlobalFunction::isMsgSuccess(reply.status)) {
        engine::log("领取成就奖励失败了 角色id: %lld 成就id: %d 成就次数: %d ", static_cast<long long>(getGameRoleID()),
                    claim.code, claim.times);
        return;
    }
    if (!reply.hasBody()) return;
    MemWR in = reply.reader();
    std::vector<AchievementReward::VecData> items;
    in.readList<std::int8_t>(items);
    achievements()->getRewardContent(items, "成就");
    // For this achievement the progress of the current step is set to exactly what the step needs.
    if (claim.code == kBattles) {
        const int step = achievements()->getCurrentProgressIndex(kBattles);
        achievements()->setCompleteProgress(kBattles, step, achievements()->getNeedProgress(kBattles, step));
    }
    achievements()->setCompleteLast(claim.code, true);
}

// Sends the configured rewards of the current step along with the code. An unknown achievement, or
// one without rewards, sends an empty list.
void GameService::getAchievementReward(int code, const ReplyCallback& callback) {
    std::vector<AchievementReward::VecData> items;
    const _AchievementCfg* achievement = AchievementCfgUtils::getInstance()->getConfigInfo(code);
    if (achievement && !achievement->rewards.empty()) {
        items = achievement->rewards[achievements()->getCurrentProgressIndex(code)].items;
    }
    // Works on a copy, so neither the new order nor the cleared subType reaches the shared
    // configuration.
    std::reverse(items.begin(), items.end());
    for (auto& item : items) item.subType = 0;
    MemWR body;
    body.writeFields(getGameRoleID(), code);
    body.writeList<std::int8_t>(items);
    net()->sendMsg(MAIN_SERVICE, 3301, body, booking(callback), body.getWriteLength());
}

void GameService::commiteAchievement(const ReplyCallback& callback) {
    const std::vector<AchievementInfo> list = achievements()->getHaveProgressReward();
    MemWR body;
    body.writeFields(getGameRoleID(), static_cast<std::int32_t>(list.size()));
    for (const auto& [code, step, progress] : list) {
        const bool claimed = achievements()->isComplete(code, step);
        // A step that is already complete is sent with -1 in both last fields; an open one with
        // progress 7 is sent as 7 and 0.
        body.writeFields(code, step, claimed ? -1 : progress, claimed ? -1 : 0);
    }
    net()->sendMsg(MAIN_SERVICE, 3302, body, callback, body.getWriteLength());
}

// --- Gifts ---

void GameService::getLimitReward(GET_LIMIT_REWARD::UP_DATA claim, const ReplyCallback& callback) {
    claim.roleId = getGameRoleID();
    requestRecord(3300, booking(callback), claim);
}

// Returns whether the status was good. A good reply without a body returns true and leaves out as
// the caller set it.
bool GameService::revGetLimitReward(const FullMessage& reply, GET_LIMIT_REWARD::DOWN_DATA* out) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) return false;
    if (reply.hasBody()) out->read(reply.body.data(), reply.bodyLength());
    return true;
}

void GameService::getSevenGifts(const ReplyCallback& callback) { request(3510, booking(callback), getGameRoleID()); }

bool GameService::revSevenGifts(const FullMessage& reply, SEVEN_GIFT::DOWN_DATA* out) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) return false;
    if (reply.hasBody()) out->read(reply.body.data(), reply.bodyLength());
    // The items stay in out as well, so the caller can still show them after this call.
    achievements()->getRewardContent(out->items, "七日好礼");
    return true;
}

void GameService::intoSevenGift(const ReplyCallback& callback) { request(3018, callback, getGameRoleID()); }

bool GameService::revSevenDay(const FullMessage& reply, SevenDaysModule* out) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) return false;
    MemWR in = reply.reader();
    if (reply.hasBody()) out->read(in);
    return true;
}

void GameService::ExchangeCode(EXCHANGE_CODE::UP_DATA gift, const ReplyCallback& callback) {
    gift.roleId = getGameRoleID();
    requestRecord(3511, booking(callback), gift);
}

// Takes a message the server sends unasked, so there is no request or noted claim to match it
// with.
void GameService::recvLevelUpReward(engine::Node*, const FullMessage& push) {
    if (push.status != 1000 || !push.hasBody()) return;
    LEVEL_UP_REWARD_PUSH::DOWN_DATA reward;
    reward.read(push.body.data(), push.bodyLength());
    // A value of 0 or less leaves the stored level alone, while the items below are handed on all
    // the same.
    if (reward.value > 0) getGameRole()->reward_level = reward.value;
    achievements()->getRewardContent(reward.items, "角色升级");
}

// --- Activities ---

void GameService::queryActivity(const ReplyCallback& callback) { request(4005, callback, std::int8_t{0}); }

void GameService::revQueryActivity(const FullMessage& reply) {
    if (!GlobalFunction::isMsgSuccess(reply.status) || !reply.hasBody()) return;
    MemWR in = reply.reader();
    std::vector<ActivityModule> activities;
    in.readList<std::int8_t>(activities);
    for (const ActivityModule& activity : activities) store()->addActivityInfo(activity);
}

// The pointer leads to the entry the store lists, not to a copy, and is null when no activity has
// that id.
ActivityModule* GameService::getActivityModuleInfo(int id) const {
    for (ActivityModule* activity : store()->getActivityInfo()) {
        if (activity->id == id) return activity;
    }
    return nullptr;
}

// Gives the value of activity 1, or 1 when the store doesn't have that activity.
int GameService::getActivityMulInfo() const {
    const ActivityModule* activity = getActivityModuleInfo(1);
    return activity ? activity->value : 1;
}
