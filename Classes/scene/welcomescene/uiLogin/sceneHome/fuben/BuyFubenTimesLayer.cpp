/*
 * Asks the player to pay gold for a stage's attacks and, once the server agrees, books the
 * purchase locally. `setInfo` has to run first: it sets the price and decides what the OK button
 * does, by the resets left in the stage's progress record. A purchase goes from `clickBuyBtn` to
 * `onBuyNetCallBack`, with the waiting overlay up in between.
 */
#include "uiLogin/sceneHome/fuben/BuyFubenTimesLayer.h"

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "game/Game.h"
#include "tool/ChaptersInfoUtils.h"
#include "tool/MonsterCfgUtils.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/fuben/UIFubenSub.h"
#include "uiLogin/sceneHome/items/VipLayer.h"

using engine::TouchCode;
using engine::Widget;

namespace {

constexpr int kUsualPrice = 100;

/// Not to be kept: each new day replaces it.
BarriaModule* progressOf(const SectionsInfo* stage) {
    for (BarriaModule* record : game()->getBarrialList()) {
        if (record->code == stage->code) return record;
    }
    return nullptr;
}

}  // namespace

bool BuyFubenTimesLayer::init() {
    if (!CUISpecialBuy::init()) return false;
    setAutoClose(false);
    addBtnTouchListener({this, &BuyFubenTimesLayer::clickClose}, UI_MESSAGE_LAYER_CLOSE);
    return true;
}

bool BuyFubenTimesLayer::setInfo(UIFubenSub* popup, SectionsInfo* stage) {
    popup_ = popup;
    stage_ = stage;
    const BarriaModule* progress = progressOf(stage);
    if (!progress) return false;
    const MonsterCfgInfo* row = ChaptersInfoUtils::shareInstance()->getMonsterBySection(stage);
    // A missing row or a cost below 1 falls back to the usual price: a `resetCost` of 0 asks 100,
    // one of 50 asks 50.
    price_ = row && row->resetCost >= 1 ? row->resetCost : kUsualPrice;
    if (progress->state == 0) {
        setOkBtnString("购买");
        setDetail("副本重置次数已用完, 购买vip可提高每日可购买重置次数");
        addBtnTouchListener({this, &BuyFubenTimesLayer::clickBuyVip}, UI_MESSAGE_LAYER_OK);
    } else {
        setGold(std::to_string(price_));
        setDetail(strFormat("是否花费%d元宝重置该关卡的攻打次数?", price_));
        addBtnTouchListener({this, &BuyFubenTimesLayer::clickBuyBtn}, UI_MESSAGE_LAYER_OK);
    }
    return true;
}

void BuyFubenTimesLayer::clickBuyBtn(Widget*, TouchCode code) {
    if (code != TouchCode::Ended) return;
    if (!game()->checkGold(price_)) return GlobalFunction::showMsg("元宝不足啦");
    WaitingLayer::showLayer();
    game()->buyFubenTimes(stage_->code, price_, {this, &BuyFubenTimesLayer::onBuyNetCallBack});
}

void BuyFubenTimesLayer::onBuyNetCallBack(engine::Node*, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    if (!GlobalFunction::isMsgSuccess(reply.status)) return GlobalFunction::showMsg("购买副本次数失败");
    GlobalFunction::showMsg("购买成功");
    // Looked up again instead of kept from `setInfo`, because a new day may have replaced the
    // records while the request was under way. `state` counts the resets left: after 1 becomes 0,
    // the next `setInfo` offers VIP.
    if (BarriaModule* progress = progressOf(stage_)) --progress->state;
    role()->subGold(price_);
    stage_->attacksLeft = stage_->attackMax;
    // The popup is held weakly and may be gone by the time the reply comes.
    if (popup_) popup_->updateData();
    remove();
}

void BuyFubenTimesLayer::clickBuyVip(Widget*, TouchCode code) {
    if (code == TouchCode::Ended) openOnScene(VipLayer::create());
}

void BuyFubenTimesLayer::clickClose(Widget*, TouchCode code) {
    if (code == TouchCode::Ended) remove();
}
