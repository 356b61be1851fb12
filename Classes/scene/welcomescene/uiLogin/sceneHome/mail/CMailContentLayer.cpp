/*
 * Shows a single mail in place of the mail window and passes its two buttons on to the tab it came
 * from. init looks the mail up by kind and id, fills the texts and only then hides the mail
 * window, remembering whether it did. close undoes exactly that, so it must be the way out. The
 * tab is held weakly and may vanish while the window is open.
 */
#include "uiLogin/sceneHome/mail/CMailContentLayer.h"

#include <ctime>

#include "engine/core/Director.h"
#include "uiCommon/control/TextEffect.h"
#include "uiLogin/sceneHome/mail/CBattleReport.h"
#include "uiLogin/sceneHome/mail/CSystemMailLayer.h"

using engine::Text;

namespace {
// Lets current find the window among the scene's children, so that no pointer to it has to be
// kept.
constexpr int kTag = 100004;
}

CMailContentLayer* CMailContentLayer::current() {
    return dynamic_cast<CMailContentLayer*>(engine::Director::instance().scene()->child(kTag));
}

std::string CMailContentLayer::MailFormatTime(int secondsSince1970) {
    const std::time_t time = secondsSince1970;
    std::tm local{};
    localtime_r(&time, &local);
    char day[40];
    // strftime returns the number of characters written, which becomes the string's length. In
    // UTC, 0 gives "1970-01-01".
    return {day, std::strftime(day, sizeof(day), "%Y-%m-%d", &local)};
}

bool CMailContentLayer::init(CMailLayer* tab, MailKind kind, std::uint64_t id) {
    if (!loadLayout("msg_content.csb")) return false;
    tab_ = tab;
    id_ = id;
    initTextEffects();
    // Fails before the mail window is hidden, so a mail that has gone leaves that window on
    // screen.
    if (!showMail(kind)) return false;
    for (const char* button : {"replay", "delete"}) onReleased(button, &CMailContentLayer::clickMSGContent);
    setTag(kTag);
    showMengLayer(false);
    // False when the mail window was not in the scene anyway; close then does not bring it up.
    hidMailWindow_ = CMailLayer::showMSGLayer(false);
    return true;
}

void CMailContentLayer::initTextEffects() {
    for (const char* name : {"sender", "subject", "date", "msgInfo"})
        TextEffect::textAddStroke(find<Text>(name), {60, 34, 10}, TextEffect::kMedium, 2);
    for (const char* name : {"senderValue", "subjectValue", "dateValue"})
        TextEffect::enableShadowText(find<Text>(name), TextEffect::kMedium, {255, 249, 227}, {0, -1});
    for (const char* name : {"replay", "delete"}) TextEffect::caption(find(name)->find<Text>("name"));
}

bool CMailContentLayer::showMail(MailKind kind) {
    if (kind == kPlayerMail) {
        const auto* letter = findMail(game()->getFriendEmails(), id_);
        if (letter) show(letter->senderName, letter->title, letter->time, letter->content, "回复");
        // A null pointer converts to false, which makes init fail.
        return letter;
    }
    if (kind == kBattleMail) {
        const auto* report = findMail(game()->getCombatEmails(), id_);
        if (!report) return false;
        std::string title, content;
        CBattleReport::getBattleReportWithReportType(*report, &title, &content);
        show(report->rivalName, title, report->time, content, "回放");
        return true;
    }
    // Every kind other than the two above is treated as system mail.
    const auto* mail = CSystemMailLayer::getSysMail(id_);
    if (!mail) return false;
    show("系统邮件", mail->title, mail->time, mail->content, CSystemMailLayer::canGetReward(mail) ? "领取" : nullptr);
    if (!mail->attachments.empty()) CSystemMailLayer::setRewardContent(layoutRoot(), *mail);
    return true;
}

void CMailContentLayer::show(const std::string& sender, const std::string& subject, int time, const std::string& text,
                             const char* action) {
    find<Text>("senderValue")->setText(sender);
    find<Text>("subjectValue")->setText(subject);
    find<Text>("dateValue")->setText(MailFormatTime(time));
    find<Text>("msgInfo")->setText(text);
    if (action) {
        find("replay")->find<Text>("name")->setText(action);
    } else {
        // Without an action only the delete button remains, moved to the middle of the panel.
        find("replay")->setVisible(false);
        find("delete")->setX(find("main")->size().width / 2);
    }
}

void CMailContentLayer::clickMSGContent(engine::Widget* button) {
    if (!tab_) return;
    if (button->name() != "delete") return tab_->actOn(id_);
    // A deletion that still waits for an answer returns false and keeps the mail open;
    // CMailLayer::delMailCallBack closes it later.
    if (tab_->deleteMail(id_)) close();
}

void CMailContentLayer::close() {
    // The flag is cleared as it is read, so closing twice puts the mail window back once.
    if (std::exchange(hidMailWindow_, false)) CMailLayer::showMSGLayer(true);
    remove();
}
