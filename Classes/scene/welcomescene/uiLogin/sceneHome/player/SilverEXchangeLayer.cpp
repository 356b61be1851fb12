/*
 * Trades gold for silver against a daily limit that comes from the lord's VIP level. The exchanges
 * left are kept in the role; while they are unknown the window asks the server, otherwise it works
 * out count and price itself. A click books the trade locally, moves next_ on to the following
 * exchange and only then sends the request, with the button locked until the server confirms.
 */
#include "uiLogin/sceneHome/player/SilverEXchangeLayer.h"

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "game/Game.h"
#include "tool/SilverChangeUtils.h"
#include "tool/VipCfgUtils.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/WaitingLayer.h"

using engine::Text;

namespace {

constexpr int kSilver = 20000;  // for each exchange
constexpr int kUnknown = -1;

}  // namespace

bool SilverEXchangeLayer::init() {
    if (!loadLayout("silverExchange.csb")) return false;
    for (const char* name : {"goldValue", "sivlerValue", "duihuan"}) {
        TextEffect::caption(find<Text>(name));
    }
    button_ = find<engine::Button>("exchangeBtn");
    onReleased("exchangeBtn", &SilverEXchangeLayer::clickBtn);
    dailyLimit_ = VipCfgUtils::shareInstance()->getCfgValue(game()->getVipInfo()->vipLevel).dayExchange;
    initInfo();
    return true;
}

void SilverEXchangeLayer::initInfo() {
    if (role()->exchange_count == kUnknown) {
        WaitingLayer::showLayer();
        game()->querySiliverExchangeNum({this, &SilverEXchangeLayer::initDate});
        return;
    }
    next_.count = role()->exchange_count;
    // The price goes by the exchange's place in the day. With a limit of 5 and 3 left, the next is
    // number 5 - 3 + 1 = 3.
    next_.price = SilverChangeUtils::getInstance()->getConsumeCnt(dailyLimit_ - next_.count + 1);
    setDate();
}

void SilverEXchangeLayer::initDate(engine::Node*, const FullMessage& reply) {
    if (!game()->revSiliverExchangeNum(reply, &next_)) {
        // setDate isn't reached on this path, so the overlay has to be closed here.
        WaitingLayer::closeLyaer();
        GlobalFunction::showMsg(GlobalFunction::getMsgCode(reply.status));
        return;
    }
    role()->exchange_count = next_.count;
    setDate();
}

void SilverEXchangeLayer::setDate() {
    WaitingLayer::closeLyaer();
    find<Text>("count1")->setText(strFormat("%d ", next_.count));
    find<Text>("count2")->setText(std::to_string(dailyLimit_));
    // With none left the old price stays on view and the button goes dead.
    if (next_.count < 1) {
        setButtonEnabled(false);
    } else {
        find<Text>("goldValue")->setText(std::to_string(next_.price));
    }
}

void SilverEXchangeLayer::setButtonEnabled(bool enabled) {
    button_->setTouchEnabled(enabled);
    button_->setColor(enabled ? engine::Color{255, 255, 255} : engine::Color{128, 128, 128});
}

/// The trade is booked at once. What the server makes of it shows at the next log-in.
void SilverEXchangeLayer::clickBtn() {
    if (role()->exchange_count < 1 || next_.price < 1) return;
    if (!game()->checkGold(next_.price)) {
        GlobalFunction::showMsg("主公，金元宝不足");
        return;
    }
    // A copy, because initInfo below overwrites next_ with the following exchange, while the
    // server must get the count and price of this one.
    const SiliverExchangeNumModule sent = next_;
    role()->addSliver(kSilver);
    role()->subGold(sent.price);
    playYinbiAct(kSilver);
    setButtonEnabled(false);
    // The count was at least 1, so it ends at 0 or more and can't become kUnknown; initInfo
    // therefore answers from the role without asking the server.
    --role()->exchange_count;
    initInfo();
    game()->querySiliverExchange(sent.count, sent.price, {this, &SilverEXchangeLayer::btnRev});
}

void SilverEXchangeLayer::btnRev(engine::Node*, const FullMessage& reply) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) {
        // The local count was lowered before the answer came, so a refusal fetches the server's
        // own.
        game()->querySiliverExchangeNum({this, &SilverEXchangeLayer::initDate});
        GlobalFunction::showMsg("稍等片刻...");
        return;
    }
    // next_ already describes the following exchange: after the last one it holds 0 and the button
    // stays locked.
    setButtonEnabled(next_.count > 0);
    if (next_.count < 1) GlobalFunction::showMsg("今日银币兑换已上限", nullptr, 2);
}

void SilverEXchangeLayer::playYinbiAct(int amount) {
    const engine::Vec2 middle{size().width / 2, size().height / 2};
    GlobalFunction::runIntervalAction(layoutRoot(), "zhengshou_%02d.png", middle + engine::Vec2{0, 70});
    const auto panel = find("main");
    GlobalFunction::showNum(panel, {panel->size().width / 2 - 60, panel->size().height / 2 + 70}, amount);
}
