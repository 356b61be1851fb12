/*
 * Sells one offer of the shop in a chosen number. The kind of offer picks the layout and decides
 * which limits are shown and checked. The player sets the count with two buttons, and a tap on the
 * buy button checks time, number and money before the request goes out. Money, goods and the
 * purchase record change only when the server has agreed, after which other screens are notified
 * and the window closes.
 */
#include "uiLogin/sceneHome/items/BuyThingLayer.h"

#include <algorithm>
#include <ctime>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "engine/core/Director.h"
#include "platform/PlatFormDataWatch.h"
#include "tool/PropsInfoUtils.h"
#include "uiCommon/control/HoldToRepeat.h"
#include "uiCommon/control/ItemPicture.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/items/Offer.h"

using engine::ImageView;
using engine::Text;
using engine::Widget;

namespace {

constexpr int kPropShop = 2;  // the kind of shop whose offers other screens open
// Also the bound that lets the count travel as an 8-bit number.
constexpr int kMostAtOnce = 99;
constexpr float kClockInterval = 0.1f;
constexpr const char* kTimeIsUp = "限购时间已到";

const char* layoutFor(int buyType) {
    // The kind is a set of bits, and a discount outweighs any limit that comes with it.
    if (buyType & kDiscounted) return "shop_daoju_buy_dazhe.csb";
    return buyType != 0 ? "shop_daoju_buy_limit.csb" : "shop_daoju_buy.csb";
}

}  // namespace

void BuyThingLayer::BuyPropWithCode(int itemCode) {
    const CommodityDetails* offer = game()->getStoreData(itemCode, kPropShop);
    if (!offer) return GlobalFunction::showMsg("商城中无此道具!");
    // No window comes back for an offer that init refuses, and then nothing opens.
    if (const auto window = create(offer)) engine::Director::instance().scene()->addChild(window, kMessageZ);
}

bool BuyThingLayer::init(const CommodityDetails& offer) {
    // Currency and prices are all read from a payment, so an offer without one cannot be shown.
    if (offer.payments.empty()) return false;
    offer_ = offer;
    buyType_ = getBuyType(offer);
    // Done before the layout is chosen, so that later tests of the limit bits fail for a
    // discounted offer and never look for widgets of the other layout.
    if (buyType_ & kDiscounted) buyType_ = kDiscounted;  // its limits are neither shown nor kept
    if (!loadLayout(layoutFor(buyType_))) return false;

    initControl();
    if (buyType_ & (kLimitedTime | kLimitedCount)) initLimits();
    return true;
}

void BuyThingLayer::initControl() {
    showItem(offer_.itemCode, find<ImageView>("daoJuIcon"), find<ImageView>("daoJuframe"));
    find("iconBg")->setVisible(!isFragment(offer_.itemCode));
    // An item missing from the table keeps the texts of the layout, but can still be bought.
    if (const PropsInfo* item = PropsInfoUtils::shareInstance()->getcontent(offer_.itemCode)) {
        find<Text>("name")->setText(item->name);
        find<Text>("description")->setText(item->description);
    }

    const char* coin = costsGold() ? kGoldPicture : kSilverPicture;
    for (const char* name : {"silver", "silver2"}) find<ImageView>(name)->setPicture(coin);
    if (buyType_ & kDiscounted) {
        find<ImageView>("silver3")->setPicture(coin);
        find<Text>("price")->setText(std::to_string(payment().listPrice));
        find<Text>("price_0")->setText(std::to_string(discountedPrice()));
    } else {
        find<Text>("price")->setText(std::to_string(payment().price));
    }

    repeatWhileHeld(find<Widget>("jia"), {this, &BuyThingLayer::addNumUpdate});
    repeatWhileHeld(find<Widget>("jian"), {this, &BuyThingLayer::MinusNumUpdate});
    onReleased("btn_buy", &BuyThingLayer::clickBuyBtn);
    showCount();
}

void BuyThingLayer::initLimits() {
    // Both limits share one layout, so the pair that does not apply is hidden.
    for (const char* name : {"xianliang", "xianliangValue"}) find(name)->setVisible(buyType_ & kLimitedCount);
    for (const char* name : {"xianshi", "xianshiValue"}) find(name)->setVisible(buyType_ & kLimitedTime);
    find<Text>("xianliangValue")->setText(std::to_string(remainingCount()));
    if (buyType_ & kLimitedTime) {
        secondsLeft_ = getRemainLimitTime();
        every(this, &BuyThingLayer::LimitUpdate, kClockInterval);
        // A call with 0 shows the time at once instead of after the first tick. It comes after the
        // timer was started, so that an offer already over can stop it.
        LimitUpdate(0);
    }
}

bool BuyThingLayer::costsGold() const { return payment().currency == kCurrencyGold; }

int BuyThingLayer::discountedPrice() const {
    // The discount counts in tenths of the list price: 50 at a discount of 8 costs 40.
    return truncated<int>(static_cast<float>(payment().listPrice) * static_cast<float>(payment().discount) / 10);
}

int BuyThingLayer::remainingCount() const {
    // With a limit of 10 and 3 bought today, 7 are left. Zero is the floor, even if more were
    // bought than the limit now allows.
    return std::max(0, limitedSum(offer_.dailyLimit, -1.0 * boughtToday(offer_)));
}

float BuyThingLayer::getRemainLimitTime() const {
    // The limit runs from the moment the shop data were loaded: 3600 seconds, loaded 600 seconds
    // ago, leave 3000.
    return static_cast<float>(offer_.limitTime - (std::time(nullptr) - game()->getStoreData()->loadedAt));
}

void BuyThingLayer::LimitUpdate(float seconds) {
    // Counts down by the time passed between ticks; the clock is read only at the start. refusal()
    // uses the same number, so the text and the check agree.
    secondsLeft_ -= seconds;
    const bool over = secondsLeft_ <= 0;
    find<Text>("xianshiValue")->setText(over ? kTimeIsUp : GlobalFunction::formatTime(static_cast<long>(secondsLeft_)));
    if (over) stopTimer(this, &BuyThingLayer::LimitUpdate);
}

void BuyThingLayer::updateNumTxt(bool up) {
    count_ += up ? 1 : -1;
    // The count runs in a circle from 1 to 99: one down from 1 gives 99, one up from 99 gives 1.
    if (count_ < 1) count_ = kMostAtOnce;
    if (count_ > kMostAtOnce) count_ = 1;
    showCount();
}

void BuyThingLayer::showCount() {
    find<Text>("buyNum")->setText(strFormat("%d/%d", count_, kMostAtOnce));
    // Multiplied in 64 bits, since a high price times 99 could overflow an int.
    find<Text>("priceSum")->setText(std::to_string(std::int64_t{count_} * payment().price));
}

// --- The purchase ---------------------------------------------------------------------------------------------------

const char* BuyThingLayer::refusal(std::int64_t cost) const {
    // Gives the first reason against the purchase, or null if there is none. The limits come
    // before the money, so a player who is late is not told that he lacks gold.
    if ((buyType_ & kLimitedTime) && secondsLeft_ <= 0) return kTimeIsUp;
    if ((buyType_ & kLimitedCount) && count_ > remainingCount()) return "超过了限购次数上限";
    if (costsGold()) return role()->getGold() < cost ? "金元宝不足" : nullptr;
    return role()->getSliver() < cost ? "银币不足" : nullptr;
}

void BuyThingLayer::clickBuyBtn() {
    const std::int64_t cost = std::int64_t{count_} * (buyType_ & kDiscounted ? discountedPrice() : payment().price);
    if (const char* reason = refusal(cost)) return GlobalFunction::showMsg(reason);

    const PropsInfo* item = PropsInfoUtils::shareInstance()->getcontent(offer_.itemCode);
    PlatFormDataWatch::buy(std::to_string(offer_.itemCode), item ? item->name : "道具", count_, cost,
                           std::to_string(payment().currency));
    // The overlay goes up before the request, and NetCB_BuyFun takes it down whatever the answer.
    WaitingLayer::showLayer();
    game()->buyComminity(offer_.id, static_cast<std::int8_t>(count_), static_cast<std::int8_t>(payment().currency),
                         {this, &BuyThingLayer::NetCB_BuyFun});
}

void BuyThingLayer::NetCB_BuyFun(engine::Node*, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    // A failed purchase leaves the window open with its count, and nothing is booked.
    if (!GlobalFunction::isMsgSuccess(reply.status)) return GlobalFunction::showMsg("购买失败");
    GlobalFunction::showMsg("购买成功");

    const int amount = truncated<int>(static_cast<double>(count_) * payment().price);
    costsGold() ? role()->subGold(amount) : role()->subSliver(amount);
    store()->addProp({.code = offer_.itemCode, .count = count_});
    addBuyCommodityNum(static_cast<int>(offer_.id), count_);
    // The notices follow the booking, so that whoever listens finds the new stock and record.
    for (const auto notice : {news::kBought, news::kBoughtForWar, news::kBoughtForRobbery}) engine::notify(notice);
    remove();
}

void BuyThingLayer::addBuyCommodityNum(int commodityId, int count) {
    BuyRecordSearchModule& record = game()->getBuyRecord()[commodityId];
    // Adds to what the record already holds, and limitedSum guards the total.
    record = {commodityId, limitedSum(record.count, count)};
}
