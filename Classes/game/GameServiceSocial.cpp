/*
 * Carries the player's friend and mail actions to the server and books what the server pushes
 * back. Outgoing calls pack their arguments into a numbered request. The handlers for pushes
 * decode the body and put the result into the store. A combat report also changes the player's
 * role, so the store's answer on whether the report is new decides if those changes are made.
 */
#include <algorithm>

#include "base/GlobalFunction.h"
#include "base/News.h"
#include "game/Booking.h"
#include "game/GameService.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"

namespace {

// The report types that change more than the mail list. Others are only stored.
enum ReportType { kRobbery = 1, kOccupation = 2 };

/// What a pushed mail starts with, 324 bytes.
struct MailHeader {
    std::uint64_t id = 0;
    std::uint64_t senderId = 0;
    std::string senderName;
    std::int32_t time = 0;
    std::string title;
    std::string content;

    // The order here is the wire order: 8 + 8 + 16 + 4 + 32 + 256 = 324 bytes. Whatever follows
    // the header is left in the reader for the caller.
    bool read(MemWR& in) {
        return in.readFields(id, senderId, wire::text<16>(senderName), time, wire::text<32>(title),
                             wire::text<256>(content));
    }
};

}  // namespace

// --- Friends ---

void GameService::applyAddFriend(std::uint64_t roleId, const std::string& name, const ReplyCallback& callback) {
    request(3401, callback, roleId, wire::text<16>(name));
}

void GameService::confirmFriendVerify(std::uint64_t requesterId, std::int8_t answer, const ReplyCallback& callback) {
    request(3402, booking(callback), getGameRoleID(), requesterId, answer, wire::gap<3>);
}

void GameService::deleteFriend(std::uint64_t friendId, const ReplyCallback& callback) {
    request(3403, booking(callback), getGameRoleID(), friendId);
}

void GameService::recvAuthInfo(engine::Node*, const FullMessage& message) {
    FriendChange news;
    MemWR in = message.reader();
    // The order matters: the record is only decoded once status and body are known to be good.
    if (message.status != 1000 || !message.hasBody() || !news.read(in)) return;
    switch (news.change) {
        case 1:
            store()->addNeedConfirmFriend(news.player);
            break;
        case 2:
            // An accepted request moves the player from the waiting list to the friends, so both
            // lists change. Case 3 only drops the request.
            store()->addFriend(news.player);
            store()->deleNeedConfirmFriend(news.player.roleId);
            break;
        case 3:
            store()->deleNeedConfirmFriend(news.player.roleId);
            break;
        case 4:
            store()->deleFriend(news.player.roleId);
            break;
        default:
            break;
    }
}

// The record passed in is not read. The request carries the player's own role id.
void GameService::queryRecommFriend(RECOMM_FRIEND_DATA::UP_DATA, const ReplyCallback& callback) {
    request(3011, callback, getGameRoleID());
}

int GameService::revRecommFriend(const FullMessage& reply) {
    // A failed or empty reply leaves the recommendations as they were, and the result is 1 then
    // too.
    if (GlobalFunction::isMsgSuccess(reply.status) && reply.hasBody()) {
        MemWR in = reply.reader();
        in.readList<std::uint8_t>(getReFriModule());
    }
    return 1;
}

// --- Mail ---

void GameService::sendSms(const SmsSendModule& mail, const ReplyCallback& callback) {
    requestRecord(6004, callback, mail);
}

void GameService::feedBack(FEED_BACK_DATA::UP_DATA letter, const ReplyCallback& callback) {
    // The letter is a copy, so filling in the sender leaves the caller's record alone.
    letter.roleId = getGameRoleID();
    requestRecord(6005, callback, letter);
}

void GameService::delSms(std::uint64_t roleId, std::uint64_t mailId, std::int8_t kind, const ReplyCallback& callback) {
    // Mail id 0 stands for all mails of the kind. The store changes before the request goes out,
    // and the same 0 is sent on.
    mailId == 0 ? store()->clearEmail(kind) : store()->deleEmail(mailId, kind);
    request(6003, callback, roleId, mailId, kind, wire::gap<3>);
}

void GameService::readSms(std::uint64_t mailId, std::int8_t kind, const ReplyCallback& callback) {
    request(6002, callback, mailId, kind, wire::gap<3>);
}

void GameService::extractSmsAppendix(std::uint64_t mailId, std::int8_t kind, const ReplyCallback& callback) {
    request(3506, booking(callback), getGameRoleID(), mailId, kind, wire::gap<3>);
}

int GameService::revExtactSmsAppendix(std::vector<ExtractSmsAppendixModule>& attachments, const FullMessage& reply) {
    // On failure the caller's list stays untouched and the count is 0.
    if (!GlobalFunction::isMsgSuccess(reply.status) || !reply.hasBody()) return 0;
    MemWR in = reply.reader();
    std::vector<ExtractSmsAppendixModule> items;
    in.readList<std::uint8_t>(items);
    // Only this reply's items are passed on. They join the caller's list afterwards, so entries
    // already in it are not reported a second time.
    CAchievementManager::getInstance()->getRewardContent(items, "邮件");
    attachments.insert(attachments.end(), items.begin(), items.end());
    return static_cast<int>(items.size());
}

int GameService::emailCallBack(engine::Node*, const FullMessage& reply) { return reply.status; }

void GameService::recvSysEmail(engine::Node*, const FullMessage& push) {
    MailHeader header;
    MemWR in = push.reader();
    if (!header.read(in)) return;
    std::vector<AchievementReward::VecData> attachments;
    // The attachments follow the header directly, behind a one-byte count, so this must use the
    // same reader.
    in.readList<std::int8_t>(attachments);
    store()->addSysEmail({.id = header.id, .title = header.title, .content = header.content, .time = header.time},
                         attachments, true);
}

void GameService::recvFriendEmail(engine::Node*, const FullMessage& push) {
    MailHeader header;
    MemWR in = push.reader();
    if (!header.read(in)) return;
    store()->addFriendEmail({.id = header.id,
                             .title = header.title,
                             .content = header.content,
                             .senderId = header.senderId,
                             .senderName = header.senderName,
                             .time = header.time},
                            true);
}

void GameService::recvCombatEmail(engine::Node*, const FullMessage& push) {
    SMS_LOAD::UP_DATA_COMBAT report;
    using wire::gap;
    // 60 bytes: the loaded mail has a read flag besides.
    if (!push.reader().readFields(report.id, report.time, report.rivalId, wire::text<16>(report.rivalName),
                                  report.silver, report.reportType, gap<3>, report.prestige, report.succeeded, gap<3>,
                                  report.battleRecordId)) {
        return;
    }
    // This check must come before the changes below: a report delivered twice would otherwise take
    // silver and prestige twice.
    if (!store()->addCombatEmail(report, true)) return;  // booked already

    GameRoleModule* role = getGameRole();
    if (report.reportType == kOccupation && report.succeeded > 0) {
        // For an occupation the silver field does not hold money: it is the number that names the
        // lost estate, here and in the notification.
        delEstate(report.silver);
        engine::notify(news::kEstateLost, std::to_string(report.silver));
    }
    if (report.reportType == kRobbery) {
        role->addSliver(report.silver);
        // The report's amount may be negative. A balance that reads -30 afterwards is set to 0.
        role->setSliver(std::max(0, role->getSliver()));
        // The sum is made in 64 bits so that it cannot overflow before the clamp: 100 with a
        // change of -130 gives -30 and is stored as 0.
        role->prestige = static_cast<int>(std::max<std::int64_t>(0, std::int64_t{role->prestige} + report.prestige));
    }
}
