#include "game/GameService.h"
#include "game/NotBuilt.h"

void GameService::playerFighting(std::uint64_t, std::int8_t, int, int, int, const ReplyCallback& callback) {
    notBuilt("playerFighting", callback);
}
void GameService::LeiTaiFighting(std::uint64_t, int, const ReplyCallback& callback) {
    notBuilt("LeiTaiFighting", callback);
}
void GameService::barrialFighting(int, const ReplyCallback& callback) { notBuilt("barrialFighting", callback); }
void GameService::learnFromFriend(std::uint64_t, const ReplyCallback& callback) {
    notBuilt("learnFromFriend", callback);
}
void GameService::readFighting(std::uint64_t, const ReplyCallback& callback) { notBuilt("readFighting", callback); }
void GameService::revPlayerFighting(const FullMessage&) { notBuilt("revPlayerFighting"); }
void GameService::revBarrialFighting(int, const FullMessage&) { notBuilt("revBarrialFighting"); }
void GameService::recvLearnFromFriend(const FullMessage&) { notBuilt("recvLearnFromFriend"); }
void GameService::recvProtectFighting(const FullMessage&) { notBuilt("recvProtectFighting"); }
void GameService::updataFightingResult() { notBuilt("updataFightingResult"); }
void GameService::readLocalFightingRecord(int) { notBuilt("readLocalFightingRecord"); }
void GameService::analysAttackRecord(const std::vector<std::uint8_t>&) { notBuilt("analysAttackRecord"); }
void GameService::RecordTmpWarFile(const FullMessage&) { notBuilt("RecordTmpWarFile"); }
void GameService::RecordErrorWarFile() { notBuilt("RecordErrorWarFile"); }
void GameService::AddTimeStamp() { notBuilt("AddTimeStamp"); }
void GameService::AddReadLoacalTalkData(int) { notBuilt("AddReadLoacalTalkData"); }
