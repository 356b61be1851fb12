#include "game/GameService.h"
#include "game/NotBuilt.h"

void GameService::embattleSetting(const std::vector<Embattle_Set>&, EMBATTLE_MODE, const ReplyCallback& callback) {
    notBuilt("embattleSetting", callback);
}
bool GameService::revEmbattleSetting(const FullMessage&) {
    notBuilt("revEmbattleSetting");
    return {};
}
void GameService::loadEmbattle(const ReplyCallback& callback) { notBuilt("loadEmbattle", callback); }
bool GameService::revLoadEmbattle(const FullMessage&) {
    notBuilt("revLoadEmbattle");
    return {};
}
void GameService::mintMarkUnlock(MINT_MARK_UNLOCK_WORK::UP_DATA, const ReplyCallback& callback) {
    notBuilt("mintMarkUnlock", callback);
}
bool GameService::revMintMarkUnLock(MINT_MARK_UNLOCK_WORK::DOWN_DATA&, const FullMessage&) {
    notBuilt("revMintMarkUnLock");
    return {};
}
void GameService::mintMarkLevelup(MINT_MARK_LEVEL_UP_WORK::UP_DATA, const ReplyCallback& callback) {
    notBuilt("mintMarkLevelup", callback);
}
bool GameService::revMintMarkLevelup(MINT_MARK_LEVEL_UP_WORK::DOWN_DATA&, const FullMessage&) {
    notBuilt("revMintMarkLevelup");
    return {};
}
void GameService::oneKeyClearFuben(ONE_KEY_CLEAR_FUBEN_WORK::UP_DATA, const ReplyCallback& callback) {
    notBuilt("oneKeyClearFuben", callback);
}
bool GameService::revOneKeyClearFuben(ONE_KEY_CLEAR_FUBEN_WORK::DOWN_DATA&, const FullMessage&) {
    notBuilt("revOneKeyClearFuben");
    return {};
}
void GameService::buyFubenTimes(int, int, const ReplyCallback& callback) { notBuilt("buyFubenTimes", callback); }
void GameService::queryBarrialRecord(int, const ReplyCallback& callback) { notBuilt("queryBarrialRecord", callback); }
bool GameService::revQueryBarrialRecord(std::vector<BarrialRecordModule*>&, const FullMessage&) {
    notBuilt("revQueryBarrialRecord");
    return {};
}
void GameService::getChallengeReward(LOAD_CHALLENGE_REWARD::UP_DATA, const ReplyCallback& callback) {
    notBuilt("getChallengeReward", callback);
}
