/*
 * Checks a gift code locally, sends it and shows the server's answer. The last code answered is
 * kept with its status, so that entering it again repeats the outcome without a request.
 */
#include "uiLogin/sceneHome/player/ExchangeCodeLayer.h"

#include "base/GlobalFunction.h"
#include "game/GameService.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/WaitingLayer.h"

namespace {
constexpr int kCodeLength = 12;  // bytes
constexpr const char* kPlaceholder = "请输入兑换码";
}  // namespace

bool ExchangeCodeLayer::init() {
    if (!loadLayout("addCode.csb")) return false;
    input_ = find<engine::TextField>("input");
    input_->setText("");
    input_->setPlaceholder(kPlaceholder);
    input_->setFocused(true);
    input_->setMaxLength(kCodeLength);
    createEditBox({input_}, input_->size(), kPlaceholder);
    onReleased("add", &ExchangeCodeLayer::touchDownAction);
    TextEffect::caption(find("add")->find<engine::Text>("note"));
    return true;
}

void ExchangeCodeLayer::touchDownAction() {
    if (!input_) return;
    const std::string& code = input_->text();
    // Tested before the length, so that an empty field brings the prompt and not the message for a
    // bad code.
    if (code.empty()) {
        GlobalFunction::showMsg(kPlaceholder);
    } else if (code.size() != kCodeLength) {
        GlobalFunction::showMsg("兑换码无效");
    } else if (code == lastCode_) {
        // Only the latest code is remembered: after A and then B, A is sent again.
        GlobalFunction::showMsg(GlobalFunction::isMsgSuccess(lastStatus_) ? "兑换码已使用"
                                                                          : GlobalFunction::getMsgCode(lastStatus_));
    } else {
        WaitingLayer::showLayer();
        GameService::getInstance()->ExchangeCode({.code = code}, {this, &ExchangeCodeLayer::result});
    }
}

void ExchangeCodeLayer::result(engine::Node*, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    GlobalFunction::showMsg(GlobalFunction::isMsgSuccess(reply.status) ? "兑换成功，请查收邮件"
                                                                       : GlobalFunction::getMsgCode(reply.status));
    // Stored for failures too, whose message is then repeated. The initial empty value can't
    // match, since a code compared with it has 12 bytes.
    lastCode_ = input_->text();
    lastStatus_ = reply.status;
}
