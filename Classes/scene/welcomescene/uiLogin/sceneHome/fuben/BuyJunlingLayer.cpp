/*
 * Sells military orders for gold in two requests. `init` asks for today's offer at once and hides
 * the layout meanwhile; the reply fills `today_`, from which the offer is shown, the purchase
 * checked and the price booked. Each request puts the waiting overlay up, and its callback takes
 * it down before anything else, so that a failure can't leave it standing.
 */
#include "uiLogin/sceneHome/fuben/BuyJunlingLayer.h"

#include <algorithm>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "game/Game.h"
#include "platform/PlatFormDataWatch.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/achievement/EventNofityInfo.h"
#include "uiLogin/sceneHome/items/RefillOffer.h"

namespace {
constexpr RefillOffer kOrders{"军令购买", "每次购买军令加满！", "v1_home_icon_junling.png"};
}

bool BuyJunlingLayer::init() {
    if (!loadLayout("silverExchange.csb")) return false;
    layoutRoot()->setVisible(false);
    setNeedEndGame(false);
    setAutoClose(false);
    onReleased("exchangeBtn", &BuyJunlingLayer::clickBuyBtn);
    WaitingLayer::showLayer();
    game()->getJunlingPrice({this, &BuyJunlingLayer::getJunlingPriceCB});
    return true;
}

/// A request that was dropped during a reconnect is never answered, and there is no close button to see.
void BuyJunlingLayer::onTouchEnded(const engine::Touch& touch) {
    layoutRoot()->isVisible() ? UIMessgaeLayer::onTouchEnded(touch) : remove();
}

void BuyJunlingLayer::getJunlingPriceCB(engine::Node*, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    today_ = game()->revJunlingPrice(reply);
    showRefillOffer(layoutRoot(), kOrders, today_);
}

// The first reason that applies wins: a player with full orders and no purchases left reads only
// that the orders are full. A null `refusal` means that the purchase may go ahead.
bool BuyJunlingLayer::checkBuyJunling() const {
    const char* refusal = role()->getMilitary() >= role()->military_max ? "军令已满~"
                          : today_.count < 1
                              ? "当天购买军令次数达到上限, 您可以充值VIP增加购买次数，或者明天再来试试吧~"
                          : !game()->checkGold(today_.price) ? "金元宝不足购买军令了, 请充值"
                                                             : nullptr;
    if (refusal) GlobalFunction::showMsg(refusal);
    return !refusal;
}

void BuyJunlingLayer::clickBuyBtn() {
    if (!checkBuyJunling()) return;
    WaitingLayer::showLayer();
    game()->buyJunling({this, &BuyJunlingLayer::buyJunlingCB}, {.count = today_.count, .price = today_.price});
}

void BuyJunlingLayer::buyJunlingCB(engine::Node*, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    const int granted = game()->revBuyJunling(reply);
    // A grant of 0 counts as failure and leaves before any gold or orders are booked.
    if (granted == 0) return GlobalFunction::showMsg("购买失败，请重试");
    PlatFormDataWatch::buy("军令", "军令", granted, today_.price, "元宝");
    // Capped at the maximum: with 45 held, 20 granted and a maximum of 50, the player ends at 50.
    role()->setMilitary(std::min(limitedSum(role()->getMilitary(), granted), role()->military_max));
    role()->subGold(today_.price);
    find<engine::Text>("count1")->setText(std::to_string(today_.count - 1));
    GlobalFunction::showMsg("购买成功");
    kDeedBuyOrders.post();
}
