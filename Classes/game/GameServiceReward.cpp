#include "game/GameService.h"
#include "game/NotBuilt.h"

void GameService::searchAchievement(const ReplyCallback& callback) { notBuilt("searchAchievement", callback); }
void GameService::revAchievement(const FullMessage&) { notBuilt("revAchievement"); }
void GameService::getRewardByTimes(AchievementReward::UP_DATA&, const ReplyCallback& callback) {
    notBuilt("getRewardByTimes", callback);
}
void GameService::revRewardByTimes(const FullMessage&) { notBuilt("revRewardByTimes"); }
void GameService::getAchievementReward(int, const ReplyCallback& callback) {
    notBuilt("getAchievementReward", callback);
}
void GameService::commiteAchievement(const ReplyCallback& callback) { notBuilt("commiteAchievement", callback); }
void GameService::getLimitReward(GET_LIMIT_REWARD::UP_DATA, const ReplyCallback& callback) {
    notBuilt("getLimitReward", callback);
}
bool GameService::revGetLimitReward(const FullMessage&, GET_LIMIT_REWARD::DOWN_DATA*) {
    notBuilt("revGetLimitReward");
    return {};
}
void GameService::getSevenGifts(const ReplyCallback& callback) { notBuilt("getSevenGifts", callback); }
bool GameService::revSevenGifts(const FullMessage&, SEVEN_GIFT::DOWN_DATA*) {
    notBuilt("revSevenGifts");
    return {};
}
void GameService::intoSevenGift(const ReplyCallback& callback) { notBuilt("intoSevenGift", callback); }
bool GameService::revSevenDay(const FullMessage&, SevenDaysModule*) {
    notBuilt("revSevenDay");
    return {};
}
void GameService::ExchangeCode(EXCHANGE_CODE::UP_DATA, const ReplyCallback& callback) {
    notBuilt("ExchangeCode", callback);
}
void GameService::queryActivity(const ReplyCallback& callback) { notBuilt("queryActivity", callback); }
void GameService::revQueryActivity(const FullMessage&) { notBuilt("revQueryActivity"); }
ActivityModule* GameService::getActivityModuleInfo(int id) const {
    for (ActivityModule* activity : store()->getActivityInfo()) {
        if (activity->id == id) return activity;
    }
    return nullptr;
}
int GameService::getActivityMulInfo() const {
    const ActivityModule* activity = getActivityModuleInfo(1);
    return activity ? activity->value : 1;
}
void GameService::recvLevelUpReward(engine::Node*, const FullMessage&) { notBuilt("recvLevelUpReward"); }
