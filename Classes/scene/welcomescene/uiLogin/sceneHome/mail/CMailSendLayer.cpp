/*
 * Lets the player type a letter and sends it, then restores the mail screens it covered. init()
 * hides those and wires up the form; "send" checks the texts, raises the busy overlay and posts
 * the request, and the reply lowers the overlay and ends in close(). The body has two fields:
 * msgInfo_back takes the typing, while msgInfo shows it with a cursor.
 */
#include "uiLogin/sceneHome/mail/CMailSendLayer.h"

#include "base/GlobalFunction.h"
#include "engine/base/Utf8.h"
#include "tool/SensitiveWordCfgUtils.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/mail/CMailLayer.h"

using engine::TextField;

namespace {

constexpr int kTag = 100005;
// What the request's fields hold besides their closing 0, in bytes.
constexpr std::size_t kLongestName = 15;
// Bytes, not characters: ten Chinese characters take 30 in UTF-8 and pass, eleven take 33 and are
// refused.
constexpr std::size_t kLongestSubject = 31;
constexpr std::size_t kLongestBody = 255;

}  // namespace

bool CMailSendLayer::init(std::uint64_t recipientId, const std::string& recipientName) {
    if (!loadLayout("msg_send.csb")) return false;
    recipientId_ = recipientId;
    find<engine::Text>("senderValue")->setText(recipientName);
    onReleased("send", &CMailSendLayer::clickMSGSend);
    const auto input = find<TextField>("msgInfo_back");
    input->onEvent(this, &CMailSendLayer::clickText);
    setTextFieldBack(input);
    setTextField(find<TextField>("msgInfo"));
    setTag(kTag);
    showMengLayer(false);

    CMailLayer::showContentLayer(false);
    // close() needs to know whether the mail window was up at all, so as not to open one that was
    // hidden before.
    hidMailWindow_ = CMailLayer::showMSGLayer(false);
    return true;
}

void CMailSendLayer::clickText(TextField* field, engine::FieldEvent event) {
    CursorTextField::clickText(field, event);
    if (event != engine::FieldEvent::Inserted) return;
    std::string text = field->text();
    if (SensitiveWordCfgUtils::getInstance()->checkSensitiveWord(text, "*")) field->setText(text);
}

void CMailSendLayer::clickMSGSend() {
    const std::string subject = find<TextField>("subjectInput")->text();
    const std::string body = find<TextField>("msgInfo_back")->text();  // the visible one may end in its cursor
    if (subject.size() > kLongestSubject) return GlobalFunction::showMsg("主题文字过多");
    if (subject.empty()) return GlobalFunction::showMsg("请先输入要发送的邮件主题");
    if (body.size() > kLongestBody) return GlobalFunction::showMsg("内容字数过多");
    if (body.empty()) return GlobalFunction::showMsg("请先输入要发送的邮件内容");

    // Raised only once the texts have passed, since the early returns above would leave it
    // standing.
    WaitingLayer::showLayer();
    const ReplyCallback callback{this, &CMailSendLayer::finishSendMail};
    const std::uint64_t ownId = game()->getGameRoleID();
    if (recipientId_ == ownId) return game()->feedBack({.content = body}, callback);
    // The name is cut to fit, while subject and body were refused above if too long.
    game()->sendSms({ownId, std::string(engine::firstBytes(role()->name, kLongestName)), recipientId_, subject, body},
                    callback);
}

void CMailSendLayer::finishSendMail(engine::Node*, const FullMessage& reply) {
    GlobalFunction::showMsg(GlobalFunction::isMsgSuccess(reply.status) ? "发送成功" : "发送失败", nullptr, 1);
    WaitingLayer::closeLyaer();
    CMailLayer::closeReadingWindow();
    close();
}

void CMailSendLayer::close() {
    CMailLayer::showContentLayer(true);
    // The exchange clears the mark, so a second call doesn't show the window again.
    if (std::exchange(hidMailWindow_, false)) CMailLayer::showMSGLayer(true);
    remove();
}
