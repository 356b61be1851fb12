/*
 * Offers a set of random goods for silver or gold, one slot for each class of goods. The set lives
 * in sixProps_ and is saved after each draw and purchase, so reopening the window brings back the
 * same goods with their sold marks. A new set is drawn when none is saved, when the market's time
 * runs out or when the player spends a black gold card. A purchase goes from clickBuy through a
 * confirmation to the server, and the slot is marked sold once the reply succeeds.
 */
#include "uiLogin/sceneHome/street/BlackMarketLayer.h"

#include <algorithm>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "data/UserData.h"
#include "engine/action/Actions.h"
#include "engine/core/Director.h"
#include "engine/node/Sprite.h"
#include "game/Game.h"
#include "platform/PlatFormDataWatch.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "tool/PropsInfoUtils.h"
#include "uiCommon/control/Forbidden.h"
#include "uiCommon/control/ItemPicture.h"
#include "uiCommon/modelwindow/UIMessgaeLayer.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/LoginService.h"
#include "uiLogin/sceneHome/achievement/EventNofityInfo.h"
#include "uiLogin/sceneHome/street/StreetShared.h"

using engine::Color;
using engine::ImageView;
using engine::Node;
using engine::Text;
using engine::TouchCode;
using engine::Widget;

namespace {

constexpr std::int8_t kOnSale = 'x';
constexpr std::int8_t kSold = 'n';
constexpr int kFullPrice = 10;  // tenths
constexpr int kBlackGoldCard = 1203;

// Ties a payment method to the offer's price field and the role's purse field through member
// pointers, so showing, checking and buying need no branch for each currency. A further currency
// takes one more row in kCurrencies.
struct Currency {
    int method;
    int BLACK_MARKET::* price;
    int GameRoleModule::* purse;
    const char* picture;
    const char* unit;
    const char* tooLittle;
    const char* spending;  // for analytics
};
constexpr Currency kCurrencies[] = {
    {AchievementReward::kSilver, &BLACK_MARKET::silver, &GameRoleModule::sliver, "v1_shop_wujiang_xiaoyinbi.png",
     "银币", "银币不足", "银币消费"},
    {AchievementReward::kGold, &BLACK_MARKET::gold, &GameRoleModule::gold, "v1_shop_wujiang_xiaoyuanbao.png", "元宝",
     "金元宝不足", "元宝消费"},
};

/// Null for one that the market doesn't take.
const Currency* currencyOf(int method) {
    const auto found = std::ranges::find(kCurrencies, method, &Currency::method);
    return found == std::end(kCurrencies) ? nullptr : found;
}

// Without this the grey that showOffer puts on a sold item would not reach its icon and texts.
void passColorDown(Node& node) {
    node.setPassesColor(true);
    for (Node* child : node.children()) passColorDown(*child);
}

void showBargain(Node& badge, bool bargain) {
    badge.setVisible(bargain);
    // This runs again at each redraw of the offers; without the clearing, the lights would pile
    // up.
    badge.removeAllChildren();
    if (!bargain) return;
    const auto light = engine::Sprite::create();
    light->setAnchor({0, 0});
    light->run(engine::act::forever(GlobalFunction::CreateIntervalAction("light_action_%d.png", 1, 0.12f)));
    badge.addChild(light);
}

void showOffer(const BLACK_MARKET& offer, Widget& item) {
    const bool onSale = offer.used == kOnSale;
    item.setTouchEnabled(onSale);
    item.setColor(onSale ? Color{255, 255, 255} : Color{127, 127, 127});
    const auto icon = item.find<ImageView>("icon");
    // Code 0 hides the icon without calling showItem, which otherwise decides whether there is a
    // picture to show.
    icon->setVisible(offer.code != 0 && showItem(offer.code, icon, item.find<ImageView>("frame")));
    item.find<Text>("name")->setText(offer.name);
    item.find<Text>("count")->setText(std::to_string(offer.count));
    const Currency* currency = currencyOf(offer.method);
    if (currency) item.find<ImageView>("coin")->setPicture(currency->picture);
    // An unknown currency shows a price of 0, but clickBuy turns such an offer down.
    item.find<Text>("coinValue")->setText(std::to_string(currency ? offer.*currency->price : 0));
    // A discount of 8 tenths lights the badge, 10 doesn't. It changes nothing in the price shown,
    // which is the offer's field as it stands.
    showBargain(*item.find("label"), offer.discount < kFullPrice);
}

// Reports what the server's reply says was paid and received, not what the offer said. Unknown
// currencies and props are left out.
void watchPurchase(const BUY_BLACK_MARKET_PROP::DOWN_DATA& purchase) {
    if (const Currency* currency = currencyOf(purchase.priceType)) {
        PlatFormDataWatch::onEvent("黑市消费", currency->spending, purchase.price);
    }
    for (const auto& item : purchase.items) {
        const PropsInfo* prop = PropsInfoUtils::shareInstance()->getcontent(item.code);
        if (prop) PlatFormDataWatch::onEvent("黑市消费分布", prop->name);
    }
}

}  // namespace

std::string BlackMarketLayer::getFormatStrByZone(const std::string& key) { return ::getFormatStrByZone(key); }

bool BlackMarketLayer::init() {
    if (!loadLayout("blackMarket.csb")) return false;
    WaitingLayer::showLayer();
    // The overlay goes after a fixed 0.2 seconds and waits for no reply.
    once(this, &BlackMarketLayer::updateWaitingLayer, 0.2f);
    every(this, &BlackMarketLayer::updateTime, 1);
    for (int i = 0; i < kOffers; ++i) {
        items_[i] = find<Widget>(strFormat("item%d", i + 1));
        // The tag is the index into sixProps_, by which clickBuy finds the offer: item1 has tag 0.
        items_[i]->setTag(i);
        passColorDown(*items_[i]);
        onReleased(items_[i].get(), &BlackMarketLayer::clickBuy, 1.1f);
    }
    onReleased("refreshBtn", &BlackMarketLayer::clickUpdate, 1.2f);
    updateCard();
    showCountdown();

    BlackMarketCfgUtils* table = BlackMarketCfgUtils::shareInstance();
    if (table->loadSix()) {
        // The window works on its own copy; changes reach the saved set through saveSix.
        sixProps_ = *table->getSix();
        updateInterface();
    } else {
        useCard();
    }
    return true;
}

void BlackMarketLayer::updateWaitingLayer() { WaitingLayer::closeLyaer(); }

// The state is kept in usable_ because later redraws have to respect it.
void BlackMarketLayer::setAllBtnEnabled(bool enabled) {
    usable_ = enabled;
    setUsable(find<Widget>("refreshBtn"), enabled);
    for (const auto& item : items_) setUsable(item, enabled);
}

void BlackMarketLayer::updateInterface() {
    for (int i = 0; i < kOffers; ++i) {
        showOffer(sixProps_[i], *items_[i]);
        // showOffer has just made the goods on sale touchable again, so a lock that is in force
        // must be put back.
        if (!usable_) setUsable(items_[i], false);
    }
}

void BlackMarketLayer::updateCard() {
    const PropModule* cards = game()->getProp(kBlackGoldCard);
    const auto count = find<Text>("card_num");
    count->setText(std::to_string(cards ? cards->count : 0));
    count->setColor(cards ? Color{14, 255, 25} : Color{223, 8, 12});
}

void BlackMarketLayer::showCountdown() {
    // A time below zero is shown as zero.
    find<Text>("refreshTimeValue")->setText(GlobalFunction::formatTime(std::max(role()->black_market_time, 0)));
}

void BlackMarketLayer::checkNewGuide() {
    if (!FirstVisit("blackProp", kGuideBlackMarket).take()) return;
    NewGuideLayer::gotoNewGuide(kGuideBlackMarket);
    showNewGuide();
}

void BlackMarketLayer::showNewGuide() {
    const auto guide = NewGuideLayer::showGuidLayer("GeneralPromoteLayer", this);
    if (guide) guide->setNewGuideInfo(role()->guide_step);
}

// --- New offers ---

void BlackMarketLayer::updateTime() {
    tryRefreshBlackMarket_();
    updateCard();
    showCountdown();
}

// Called once a second, but goes on only when takeExpiry answers true for the market's time. Then
// the role is loaded again and new goods are drawn at no cost of a card.
void BlackMarketLayer::tryRefreshBlackMarket_() {
    if (!takeExpiry(role()->black_market_time)) return;
    LoginService::getInstance()->LoadGameRole();
    useCard();
}

// Spends no card itself; clickUseCard does that before calling it. It draws, shows and saves a new
// set, also for the first opening and for the timer.
void BlackMarketLayer::useCard() {
    randSixProps();
    updateInterface();
    BlackMarketCfgUtils::shareInstance()->saveSix(&sixProps_);
}

void BlackMarketLayer::randSixProps() {
    const auto& classes = *BlackMarketCfgUtils::shareInstance()->getClassifyProps();
    // A purchase may still be waiting for its reply. Forgetting its slot keeps that reply from
    // marking one of the new goods as sold.
    pickedSlot_.reset();
    // An offer without a name wouldn't count as saved.
    sixProps_.assign(kOffers, {.name = "-", .discount = kFullPrice, .used = kSold});
    for (int i = 0; i < kOffers; ++i) {
        // Slot i draws from class i. With three classes, slot 3 counts 0 goods, as does a slot
        // whose class is empty, and keeps the placeholder: marked sold, so it can't be touched.
        const int goods = std::cmp_less(i, classes.size()) ? static_cast<int>(classes[i].size()) : 0;
        if (!engine::expect(goods > 0, "BlackMarketLayer::randSixProps", "props size is error!")) continue;
        const int drawn = GlobalFunction::randomNumber(0, goods);
        engine::log("randSixProps  i %d, rand_index %d", i, drawn);
        sixProps_[i] = classes[i][drawn];
        sixProps_[i].used = kOnSale;
    }
}

void BlackMarketLayer::clickUpdate() {
    if (game()->getPropCnt(kBlackGoldCard) < 1) return GlobalFunction::showMsg("您没有黑金卡！");
    GlobalFunction::createUML("是否确定使用一张黑金卡重置所有物品？", kMessageZ,
                              {this, &BlackMarketLayer::clickUseCard});
}

void BlackMarketLayer::clickUseCard(Widget* sender, TouchCode code) {
    if (!GlobalFunction::isTouchEnded(sender, code)) return;
    // The reply goes to the game service, not to this window, and the new goods are drawn without
    // waiting for it.
    game()->propUsed(kBlackGoldCard, 1, {game(), &GameService::revPropUsed});
    useCard();
    PlatFormDataWatch::onEvent("黑金卡使用次数");
}

// --- A purchase ---

void BlackMarketLayer::clickBuy(Widget* sender) {
    const BLACK_MARKET& offer = sixProps_[sender->tag()];
    const Currency* currency = currencyOf(offer.method);
    if (!currency) return engine::log("错误的购买黑市商品货币类型");
    const int price = offer.*currency->price;
    // Checked against the role's own figures before the question is asked; the purse isn't touched
    // here.
    if (role()->*currency->purse < price) return GlobalFunction::showMsg(currency->tooLittle);

    pickedSlot_ = sender->tag();
    const auto box = UIMessgaeLayer::create();
    box->setNeedEndGame(false);
    box->setDetail(strFormat("确定花费%d%s购买%d个%s？", price, currency->unit, offer.count, offer.name.c_str()));
    // The number is captured by value, since the timer may replace the offers while the box is
    // open. The request still names the goods that the player was asked about.
    const auto confirmed = [this, no = offer.no](Widget* button, TouchCode code) {
        if (GlobalFunction::isTouchEnded(button, code)) buy(no);
    };
    box->addBtnTouchListener({this, confirmed}, UI_MESSAGE_LAYER_OK);
    engine::Director::instance().scene()->addChild(box, kMessageZ);
}

void BlackMarketLayer::buy(int no) {
    WaitingLayer::showLayer();
    game()->buyBlackMarketProp({.no = no}, {this, &BlackMarketLayer::onBuyPropsNetCallBack});
}

void BlackMarketLayer::onBuyPropsNetCallBack(Node*, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    BUY_BLACK_MARKET_PROP::DOWN_DATA purchase;
    // After a failure the offer stays on sale and nothing is saved.
    if (!game()->revBuyBlackMarketProp(reply, &purchase)) return GlobalFunction::showMsg("购买失败");
    PlatFormDataWatch::onEvent("黑市购买次数");
    // Empty when a new set was drawn in the meantime; the purchase still counts, but no slot is
    // marked.
    if (pickedSlot_) sixProps_[*pickedSlot_].used = kSold;
    updateInterface();
    GlobalFunction::showMsg("购买成功");
    // Has to follow the sold mark, or the goods would be on sale again when the window is next
    // opened.
    BlackMarketCfgUtils::shareInstance()->saveSix(&sixProps_);
    kDeedSmuggle.post();
    watchPurchase(purchase);
}
