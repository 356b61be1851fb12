/*
 * Sells a stamina refill for gold in two round trips. The window asks the server for today's price
 * and remaining purchases and stays hidden until the answer is in `today_`, which every later step
 * reads. A press on the button is checked locally, then sent; the reply books the gain, the count
 * and the gold on the client's side.
 */
#include "uiLogin/sceneHome/items/CBuyMobiltLayer.h"

#include <algorithm>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "platform/PlatFormDataWatch.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/achievement/EventNofityInfo.h"
#include "uiLogin/sceneHome/items/RefillOffer.h"

namespace {

constexpr RefillOffer kStamina{"体力购买", "每次购买体力恢复满！", "v1_home_icon_tili.png"};
constexpr float kLongToast = 2;

}  // namespace

bool CBuyMobiltLayer::init() {
    if (!loadLayout("silverExchange.csb")) return false;
    // `today_` still holds no answer here, so neither the offer nor its button may be on view yet.
    layoutRoot()->setVisible(false);
    onReleased("exchangeBtn", &CBuyMobiltLayer::clickBuyBtn);
    WaitingLayer::showLayer();
    game()->getMobiltPrice({this, &CBuyMobiltLayer::getMobiltPriceCB});
    return true;
}

void CBuyMobiltLayer::getMobiltPriceCB(engine::Node*, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    today_ = game()->revMobiltPrice(reply);
    showRefillOffer(layoutRoot(), kStamina, today_);
}

void CBuyMobiltLayer::clickBuyBtn() {
    // The first reason that applies is the only one shown: too little gold, then full stamina,
    // then no purchases left.
    if (!game()->checkGold(today_.price)) {
        GlobalFunction::showMsg("金元宝不足", nullptr, kLongToast);
    } else if (role()->mobility >= role()->mobility_max) {
        GlobalFunction::showMsg("体力已满~");
    } else if (today_.count < 1) {
        GlobalFunction::showMsg("当天体力购买次数达到上限, 您可以充值VIP增加购买次数，或者明天再来试试吧~");
    } else {
        WaitingLayer::showLayer();
        game()->buyMobilt({this, &CBuyMobiltLayer::buyMobiltCB}, {.count = today_.count, .price = today_.price});
    }
}

void CBuyMobiltLayer::buyMobiltCB(engine::Node*, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    const int gained = game()->revBuyMobilt(reply);
    // A gain of 0 means failure. Nothing has been booked by then, so the same offer can be tried
    // again.
    if (gained == 0) {
        GlobalFunction::showMsg("购买失败，请重试", nullptr, kLongToast);
        return;
    }
    // The gain is cut off at the maximum: 90 of 120 with 50 gained ends at 120, not 140.
    role()->mobility = std::min(limitedSum(role()->mobility, gained), role()->mobility_max);
    if (today_.count > 0) --today_.count;
    showRefillOffer(layoutRoot(), kStamina, today_);
    GlobalFunction::showMsg("购买成功", nullptr, kLongToast);
    role()->subGold(today_.price);
    PlatFormDataWatch::buy("体力", "体力", gained, today_.price, "元宝");
    kDeedBuyStamina.post();
}
