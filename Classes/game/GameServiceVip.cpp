#include "game/GameService.h"
#include "game/NotBuilt.h"

void GameService::queryVipInfo(const ReplyCallback& callback) { notBuilt("queryVipInfo", callback); }
void GameService::revQueryVipInfo(engine::Node*, const FullMessage&) { notBuilt("revQueryVipInfo"); }
void GameService::receiveVipRes(GET_VIP_JIANGLI::UP_DATA, const ReplyCallback& callback) {
    notBuilt("receiveVipRes", callback);
}
void GameService::recvPayResult(engine::Node*, const FullMessage&) { notBuilt("recvPayResult"); }
bool GameService::revSystemNoticePush(engine::Node*, const FullMessage&) {
    notBuilt("revSystemNoticePush");
    return {};
}
