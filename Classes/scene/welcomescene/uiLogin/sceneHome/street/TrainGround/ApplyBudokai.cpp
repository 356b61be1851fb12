/*
 * Shows the sign-up page of the tournament and sends the player's entry. updateData writes the fee
 * and lets _setApplyBtn set the button from the shared arena record. A click checks that record
 * and the player's silver before it sends the request, and the reply marks the record as signed up
 * and refreshes the button.
 */
#include "uiLogin/sceneHome/street/TrainGround/ApplyBudokai.h"

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "game/Game.h"
#include "platform/PlatFormDataWatch.h"
#include "tool/ArenaCfgUtils.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/WaitingLayer.h"

using engine::Text;

namespace {

constexpr int kHelpLines = 12;

}  // namespace

bool ApplyBudokai::init() {
    if (!loadLayout("JiaoChang.csb")) return false;
    button_ = find<engine::Widget>("signup");
    onReleased(button_.get(), &ApplyBudokai::clickApply, 1.2f);
    onReleased("guizeBtn", &ApplyBudokai::clickHelp, 1.2f);
    return true;
}

int ApplyBudokai::fee() { return silverOf(ArenaCfgUtils::getInstance()->getApplyInfo()->needs); }

void ApplyBudokai::updateData() {
    find<Text>("fee")->setText(std::to_string(fee()));
    _setApplyBtn();
}

void ApplyBudokai::setAllBtnEnabled(bool enabled) {
    button_->setTouchEnabled(enabled);
    _setApplyBtnGray(!enabled);
}

// Signed up and closed look different: a signed-up player gets the other caption and a dead but
// coloured button while signUpTime is above 0, and grey comes only with signUpTime at 0 or below.
// Nothing here turns touch back on.
void ApplyBudokai::_setApplyBtn() {
    const bool signedUp = getArenaModule()->signedUp;
    const bool open = getArenaModule()->signUpTime > 0;
    if (signedUp) button_->find<engine::ImageView>("baoming")->setPicture("v1_leitai_btn_name2.png");
    if (signedUp || !open) button_->setTouchEnabled(false);
    _setApplyBtnGray(!open);
}

void ApplyBudokai::_setApplyBtnGray(bool gray) {
    button_->setGray(gray);
    button_->find("baoming")->setGray(gray);
}

void ApplyBudokai::clickHelp() {
    const auto help = createDefault("Post_msg.csb", "msg_box");
    help->find("grog_shop_msg")->setVisible(false);
    help->find("baoming_msg")->setVisible(true);
    for (int i = 0; i < kHelpLines; ++i) {
        TextEffect::textAddStroke(help->find<Text>(strFormat("txt_no_%d", i)), {0, 0, 0}, TextEffect::kMedium, 2);
    }
    addChild(help, kOverlayZ);
}

// Repeats the tests behind the button's state, because setAllBtnEnabled(true) makes it touchable
// without looking at the record.
void ApplyBudokai::clickApply() {
    if (getArenaModule()->signedUp) return GlobalFunction::showMsg("大侠报名过了耶");
    if (getArenaModule()->signUpTime < 1) return GlobalFunction::showMsg("报名已截止,请改日再来");
    if (!game()->checkTongbi(fee())) return GlobalFunction::showMsg("银币不足");
    WaitingLayer::showLayer();
    game()->applyBudokai(fee(), {this, &ApplyBudokai::applyNetCallBack});
}

void ApplyBudokai::applyNetCallBack(engine::Node*, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    if (!GlobalFunction::isMsgSuccess(reply.status)) return GlobalFunction::showMsg("报名失败");
    // Must precede _setApplyBtn, which reads this flag to change the caption and stop further
    // touches.
    getArenaModule()->signedUp = 1;
    GlobalFunction::showMsg("报名成功");
    _setApplyBtn();
    PlatFormDataWatch::onEvent("擂台报名人数");
}
