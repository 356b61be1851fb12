#include "game/GameService.h"
#include "game/NotBuilt.h"

void GameService::generalTrain(GENERAL_TRAIN::UP_DATA, const ReplyCallback& callback) {
    notBuilt("generalTrain", callback);
}
bool GameService::revGeneralTrain(const FullMessage&) {
    notBuilt("revGeneralTrain");
    return {};
}
void GameService::recvGeneralsTrainInfo(engine::Node*, const FullMessage&) { notBuilt("recvGeneralsTrainInfo"); }
void GameService::enlistGeneral(GENERAL_ENLIST::UP_DATA, const ReplyCallback& callback) {
    notBuilt("enlistGeneral", callback);
}
void GameService::generalAttrModify(int, int, int, int, const ReplyCallback& callback) {
    notBuilt("generalAttrModify", callback);
}
bool GameService::revGeneralAttrModify(int, const FullMessage&) {
    notBuilt("revGeneralAttrModify");
    return {};
}
void GameService::generalBreak(GENERAL_BREAK::UP_DATA, const ReplyCallback& callback) {
    notBuilt("generalBreak", callback);
}
bool GameService::revGeneralBreak(const FullMessage&) {
    notBuilt("revGeneralBreak");
    return {};
}
void GameService::generalLevelUp(int, const ReplyCallback& callback) { notBuilt("generalLevelUp", callback); }
bool GameService::revGeneralLevelUp(const FullMessage&) {
    notBuilt("revGeneralLevelUp");
    return {};
}
void GameService::assistSkillUpdate(int, std::uint32_t, std::uint32_t, const ReplyCallback& callback) {
    notBuilt("assistSkillUpdate", callback);
}
int GameService::revAssistSkillUpdate(int, const FullMessage&) {
    notBuilt("revAssistSkillUpdate");
    return {};
}
void GameService::assistSkillLearn(int, const ReplyCallback& callback) { notBuilt("assistSkillLearn", callback); }
bool GameService::revAssistSkillLearn(int, const FullMessage&) {
    notBuilt("revAssistSkillLearn");
    return {};
}
void GameService::selectInitGenerals(int, const ReplyCallback& callback) { notBuilt("selectInitGenerals", callback); }
void GameService::recvInitGeneralsInfo(engine::Node*, const FullMessage&) { notBuilt("recvInitGeneralsInfo"); }
