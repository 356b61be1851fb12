/*
 * Works out how many estates the role may hold and runs the purchase of one more slot. buy()
 * checks the gold and sends the request; its callback has to pass the reply to takeReply(), which
 * lowers the overlay that buy() raised and books the slot and the gold on the local role.
 */
#include "uiLogin/sceneHome/player/EstateSlots.h"

#include "base/GlobalFunction.h"
#include "game/Game.h"
#include "tool/BuyEstateCfgUtils.h"
#include "tool/GameRoleCfgUtils.h"
#include "tool/SystemCfgUtils.h"
#include "uiCommon/modelwindow/WaitingLayer.h"

namespace EstateSlots {

int count() {
    GameRoleCfgInfo level;
    GameRoleCfgUtils::shareInstance()->getRoleInfo(role()->level, level);
    return level.estateMax + role()->estate_limit;
}

int leftToBuy() { return SystemCfgUtils::shareInstance()->getCfgIntValue("buy_estate_max") - role()->estate_limit; }

// Prices go by the number of the slot: with two bought, this looks up the third.
int price() { return BuyEstateCfgUtils::getInstance()->getConsumeCnt(role()->estate_limit + 1); }

void buy(const ReplyCallback& callback) {
    const int gold = price();
    if (gold < 1) return;
    if (!game()->checkGold(gold)) return GlobalFunction::showMsg("金元宝不足");
    WaitingLayer::showLayer();
    game()->EstateBuyUpperLimit(leftToBuy(), gold, callback);
}

bool takeReply(const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    if (!game()->revEstateBuyUpperLimit(reply)) {
        GlobalFunction::showMsg("购买房产最大数量上限失败");
        return false;
    }
    // Read before estate_limit grows, as price() would then name the cost of the slot after this
    // one.
    const int gold = price();
    if (gold < 1) return false;
    ++role()->estate_limit;
    role()->subGold(gold);
    GlobalFunction::showMsg("购买房产最大数量上限成功");
    return true;
}

}  // namespace EstateSlots
