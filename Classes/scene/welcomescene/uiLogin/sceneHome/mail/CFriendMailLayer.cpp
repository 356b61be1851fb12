/*
 * Lists the letters of other players for the mail window and opens an answer form addressed to the
 * sender.
 */
#include "uiLogin/sceneHome/mail/CFriendMailLayer.h"

#include <ranges>

#include "engine/core/Director.h"
#include "uiLogin/sceneHome/mail/CMailSendLayer.h"
#include "uiLogin/sceneHome/mail/msort.h"

engine::Ref<CFriendMailLayer> CFriendMailLayer::create(const engine::Widget* rowTemplate, engine::Size size) {
    return createTab<CFriendMailLayer>({kPlayerMail, 100001, "回复", "暂无邮件!"}, rowTemplate, size);
}

bool CFriendMailLayer::FreadTesting() {
    return std::ranges::any_of(game()->getFriendEmails(), [](const auto* mail) { return mail->readFlag == 0; });
}

std::vector<CMailLayer::Row> CFriendMailLayer::sortedRows() {
    auto& mails = game()->getFriendEmails();
    // Reorders the store in place by rising urgency; reading it in reverse gives the most urgent
    // letter the top row.
    msort::quicklysort(mails, [](const auto* a, const auto* b) { return urgencyOf(a) < urgencyOf(b); });
    std::vector<Row> rows;
    for (const auto* mail : mails | std::views::reverse)
        rows.push_back({mail->id, mail->senderName, mail->title, mail->readFlag != 0});
    return rows;
}

void CFriendMailLayer::actOn(std::uint64_t id) {
    // The letter is looked up again by id, because it may have left the store since the row was
    // filled. In that case, or when no form can be made, nothing opens.
    const auto* mail = findMail(game()->getFriendEmails(), id);
    const auto form = mail ? CMailSendLayer::create(mail->senderId, mail->senderName) : nullptr;
    if (form) engine::Director::instance().scene()->addChild(form);
}
