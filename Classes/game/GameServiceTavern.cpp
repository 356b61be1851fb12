/*
 * Asks for the tavern's offer, the silver exchange, the turntable and the black market, and
 * applies the replies to the player's role. The reply methods share one contract: false for a
 * failed status, true otherwise, even without a body. With no body the caller's record keeps its
 * former values, so callers should start from sensible defaults.
 */
#include "base/GlobalFunction.h"
#include "game/Booking.h"
#include "game/GameService.h"
#include "tool/SystemCfgUtils.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"

void GameService::loadTavernGeneral(const ReplyCallback& callback) { request(4004, callback); }

bool GameService::revTavernGeneral(const FullMessage& reply, LoadTavernModule* out) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) return false;
    if (reply.hasBody()) reply.reader().readEach(out->refreshTime, out->generalCode);
    return true;
}

void GameService::querySiliverExchangeNum(const ReplyCallback& callback) { request(3015, callback, getGameRoleID()); }

bool GameService::revSiliverExchangeNum(const FullMessage& reply, SiliverExchangeNumModule* out) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) return false;
    if (reply.hasBody()) {
        MemWR in = reply.reader();
        out->read(in);
    }
    return true;
}

void GameService::querySiliverExchange(int exchangesLeft, int price, const ReplyCallback& callback) {
    // The count and price go back as the caller gives them, next to the role id.
    request(3507, booking(callback), getGameRoleID(), exchangesLeft, price);
}

bool GameService::revSiliverExchange(const FullMessage& reply, SiliverExchangeModule* out) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) return false;
    // The reply holds the new total, not the gain, so it replaces the balance.
    if (reply.hasBody() && reply.reader().readFields(out->silver)) getGameRole()->setSliver(out->silver);
    return true;
}

void GameService::buyTurntableNum(const ReplyCallback& callback) {
    const int price = SystemCfgUtils::shareInstance()->getCfgIntValue("drink_site_cost");
    // The gold is taken here, and the same price is sent along. The reply method only sets the
    // count and must not charge again.
    getGameRole()->subGold(price);
    request(3508, booking(callback), getGameRoleID(), price);
}

bool GameService::revBuyTurntableNum(const FullMessage& reply, BuyTurntableModule* out) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) return false;
    if (reply.hasBody() && reply.reader().readFields(out->count)) getGameRole()->turntable_count = out->count;
    return true;
}

void GameService::buyBlackMarketProp(BUY_BLACK_MARKET_PROP::UP_DATA offer, const ReplyCallback& callback) {
    offer.roleId = getGameRoleID();
    requestRecord(3509, booking(callback), offer);
}

bool GameService::revBuyBlackMarketProp(const FullMessage& reply, BUY_BLACK_MARKET_PROP::DOWN_DATA* out) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) return false;
    if (!reply.hasBody()) return true;
    out->read(reply.body.data(), reply.bodyLength());
    CAchievementManager::getInstance()->getRewardContent(out->items, "黑市");
    // Unlike the turntable, this is charged on the reply, in the currency it names. With another
    // price type nothing is taken here.
    if (out->priceType == AchievementReward::kSilver) getGameRole()->subSliver(out->price);
    if (out->priceType == AchievementReward::kGold) getGameRole()->subGold(out->price);
    return true;
}
