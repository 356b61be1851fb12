/*
 * Shows the player the server's message for a refused request and stays silent on a successful
 * one.
 */
#include "game/CBFun.h"

#include "base/GlobalFunction.h"

CBFun* CBFun::getInstance() {
    static const auto instance = engine::make<CBFun>();
    return instance;
}

void CBFun::NetCB_Fun(engine::Node*, const FullMessage& reply) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) GlobalFunction::showMsg(GlobalFunction::getMsgCode(reply.status));
}
