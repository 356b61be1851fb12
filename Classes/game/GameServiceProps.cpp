#include "game/GameService.h"
#include "game/NotBuilt.h"

void GameService::buildingPropUsed(int, int, const ReplyCallback& callback) { notBuilt("buildingPropUsed", callback); }
void GameService::usePropsToGetReward(int, std::uint32_t, const std::vector<AchievementReward::VecData>&,
                                      const ReplyCallback& callback) {
    notBuilt("usePropsToGetReward", callback);
}
void GameService::propUsed(int, int, const ReplyCallback& callback) { notBuilt("propUsed", callback); }
bool GameService::revPropUsed(engine::Node*, const FullMessage&) {
    notBuilt("revPropUsed");
    return {};
}
void GameService::saleProp(int, int, const ReplyCallback& callback) { notBuilt("saleProp", callback); }
bool GameService::recvSalePropInfo(engine::Node*, const FullMessage&) {
    notBuilt("recvSalePropInfo");
    return {};
}
void GameService::openJinnang(const ReplyCallback& callback, OPEN_JINNANG::UP_DATA) {
    notBuilt("openJinnang", callback);
}
bool GameService::recvopenjinnang(const FullMessage&) {
    notBuilt("recvopenjinnang");
    return {};
}
int GameService::getPropType(int) {
    notBuilt("getPropType");
    return {};
}
int GameService::getHuoyueFen(int) const {
    notBuilt("getHuoyueFen");
    return {};
}
void GameService::addJiangli(const PROP_USED::DOWN_DATA&) { notBuilt("addJiangli"); }
