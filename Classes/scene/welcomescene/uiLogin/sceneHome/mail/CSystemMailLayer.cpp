/*
 * Lists the game's own mails, fetches their attachments from the server and asks before a deletion
 * would lose some. canGetReward() drives all of this: it puts such mails on top and decides
 * whether deleting one mail or clearing the tab needs a question first. Requests and questions
 * carry the mail's id, not a pointer, because the mail may be gone by the time the answer comes.
 */
#include "uiLogin/sceneHome/mail/CSystemMailLayer.h"

#include <ranges>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "uiCommon/control/MyRichText.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/mail/msort.h"
#include "uiLogin/sceneHome/street/StreetShared.h"

using engine::TouchCode;
using engine::Widget;

namespace {

constexpr int kQuestionZ = 100;
constexpr int kAttachmentsInALine = 3;
constexpr engine::Color kAttachmentColor{121, 197, 255};

/// An attachment as the reading window lists it.
struct SYS_MAIL_REWARD {
    std::string text;
    int count;
};

// Joins kind and description with a dash only if both are there: "A" and "B" give "A-B", while "A"
// alone stays "A".
std::vector<SYS_MAIL_REWARD> getSysMailRewardInfo(const std::vector<AchievementReward::VecData>& attachments) {
    std::vector<SYS_MAIL_REWARD> lines;
    for (const auto& item : attachments) {
        const std::string type = GlobalFunction::getStringByType(item.type, item.code);
        const std::string description = GlobalFunction::getDescription(item.type, item.code, item.count);
        const bool both = !type.empty() && !description.empty();  // silver, say, has no name beside its kind
        lines.push_back({type + (both ? "-" : "") + description, item.count});
    }
    return lines;
}

}  // namespace

engine::Ref<CSystemMailLayer> CSystemMailLayer::create(const Widget* rowTemplate, engine::Size size) {
    return createTab<CSystemMailLayer>({kSystemMail, 100002, "领取", "暂无消息!"}, rowTemplate, size);
}

bool CSystemMailLayer::SystemTesting() {
    return std::ranges::any_of(game()->getSysEmails(),
                               [](const auto* mail) { return mail->readFlag == 0 || canGetReward(mail); });
}

bool CSystemMailLayer::haveReward() { return std::ranges::any_of(game()->getSysEmails(), canGetReward); }

std::vector<CMailLayer::Row> CSystemMailLayer::sortedRows() {
    auto& mails = game()->getSysEmails();
    // Sorts the store's own list, not a copy, in ascending order; the loop below walks it
    // backwards. Pairs compare from the left, so a read mail with something to take, (true,
    // (false, 5)), stands above an unread one without, (false, (true, 9)).
    msort::quicklysort(mails, [](const auto* a, const auto* b) {
        return std::pair(canGetReward(a), urgencyOf(a)) < std::pair(canGetReward(b), urgencyOf(b));
    });
    std::vector<Row> rows;
    for (const auto* mail : mails | std::views::reverse)
        rows.push_back({mail->id, "系统邮件", mail->title, mail->readFlag != 0, canGetReward(mail)});
    return rows;
}

// --- Attachments ---

void CSystemMailLayer::getSystemReward(std::uint64_t id) {
    WaitingLayer::showLayer();
    game()->extractSmsAppendix(
        id, kSystemMail, {this, [this, id](engine::Node*, const FullMessage& reply) { finishGetReward(id, reply); }});
}

void CSystemMailLayer::finishGetReward(std::uint64_t id, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    if (!GlobalFunction::isMsgSuccess(reply.status)) return GlobalFunction::showMsg("领取奖励失败");
    std::vector<ExtractSmsAppendixModule> received;
    // An empty list is only logged: what the player gets to see comes from the mail's own
    // attachments.
    if (game()->revExtactSmsAppendix(received, reply) == 0) engine::log("系统邮件奖励内容为空得啊亲~");
    // The mail may have been deleted while the request was under way.
    if (auto* mail = getSysMail(id)) {
        // From here on canGetReward() is false for this mail. That must be so before
        // updateMailList(), or the row would still offer the reward.
        mail->takenFlag = 1;
        showReward(mail->attachments);
        readMail(id);
    }
    updateMailList();
    closeReadingWindow();
}

void CSystemMailLayer::setRewardContent(Widget* root, const SmsLoadSysEmailModule& mail) {
    const auto label = root->find<engine::Text>("msgInfo");
    const auto view = root->find<engine::ScrollView>("ScrollView");
    const auto text = MyRichText::create();
    text->setScrollTarget(view);
    view->addItem(text);
    const auto append = [&](int tag, engine::Color color, const std::string& words) {
        text->pushBackElement(engine::RichElement::ofText(tag, color, words, label->style().font, label->fontSize()));
    };
    append(10086, label->color(), mail.content);
    const std::vector<SYS_MAIL_REWARD> rewards = getSysMailRewardInfo(mail.attachments);
    for (int i = 0; i < std::ssize(rewards); ++i) {
        // Breaks before items 0, 3, 6 and so on: the first sets the list off from the mail's text,
        // the others keep three to a line. Four attachments thus fill one line and start a second.
        if (i % kAttachmentsInALine == 0) text->pushBackReturn(5, -1);
        // Each attachment uses two tags, one for its name and one for its count: item 1 has 2 and
        // 3.
        append(2 * i, kAttachmentColor, rewards[i].text + " X");
        append(2 * i + 1, kAttachmentColor, strFormat("%d   ", rewards[i].count));
    }
    // The label lent its font, size and colour to each piece above, so it can't go any earlier.
    label->remove();
    text->updatePositionInScrollView();
}

// --- Deleting ---

bool CSystemMailLayer::deleteMail(std::uint64_t id) {
    const auto* mail = getSysMail(id);
    if (!mail || !canGetReward(mail)) return CMailLayer::deleteMail(id);
    GlobalFunction::createUML("该邮件还有没有领取的奖励, 是否继续删除?", kQuestionZ,
                              {this, [this, id](Widget* sender, TouchCode code) {
                                   if (GlobalFunction::isTouchEnded(sender, code)) delMailItem(id);
                               }});
    // Nothing has been deleted yet; delMailItem() follows if the player confirms.
    return false;
}

void CSystemMailLayer::clearMailList() {
    if (!haveReward()) return CMailLayer::clearMailList();
    GlobalFunction::createUML("系统邮件中还有没有领取的奖励, 是否继续删除?", kQuestionZ,
                              {this, &CSystemMailLayer::clickCheckClearSysMail});
}

void CSystemMailLayer::clickCheckClearSysMail(Widget* sender, TouchCode code) {
    // Calls the base class by name: the override would find the rewards still there and ask again.
    if (GlobalFunction::isTouchEnded(sender, code)) CMailLayer::clearMailList();
}
