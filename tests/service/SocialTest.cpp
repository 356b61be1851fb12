/*
 * Tests friend lists, mails and combat reports without any screen. Hand-written replies and pushes
 * go straight into the GameService handlers, and the lists in the store are then compared as text.
 * The request test sends through a real Session and compares bytes. Since several handlers return
 * nothing, their expected texts begin with a space, and only the state after it tells what
 * happened. Pushes are delivered twice to show that a repeated one isn't booked again.
 */
#include <gtest/gtest.h>

#include "support/Replies.h"
#include "support/Session.h"

// Friends and mail.

namespace {

// The id is 2^32 + 9 = 4294967305, so one cut to 32 bits would show up as 9. The 0a is level 10.
const std::string kPlayer = "0900000001000000 61" + zeros(15) + "01 02 0a 00";  // a card, 28 bytes
// 29230000 is prop 9001 and 02000000 the count 2.
const std::string kProp = "02 00 0000 29230000 02000000";                       // a reward item
// Mail 4294967301 from sender 9, named a, at time 1000, with the title b in 32 bytes and the
// content c in 256.
const std::string kMail = "0500000001000000 0900000000000000 61" + zeros(15) + "e8030000 62" + zeros(31) + "63" +
                          zeros(255);  // the header of a pushed one

std::string friends() {
    std::string text;
    for (const auto& [id, player] : game()->getFriends()) text += show(id, player->name, player->level) + ";";
    text += "|";
    for (const auto& [id, player] : game()->getNeedConfirmFriends()) text += show(id, player->name) + ";";
    return text;
}

std::string change(const FullMessage& reply) {
    game()->recvAuthInfo(nullptr, reply);
    return "";
}

/// Two pushes of the same mail.
template <class Member>
auto twice(Member handler) {
    // If the second push were booked too, the lists below would hold the mail twice and a robbery
    // would cost its silver twice.
    return [handler](const FullMessage& push) {
        (game()->*handler)(nullptr, push);
        (game()->*handler)(nullptr, push);
        return std::string();
    };
}

}  // namespace

TEST(Replies, Friends) {
    // The first number of such a message says what happened. 01 puts the player among those
    // waiting, 02 makes a friend of them, 03 drops the request and 04 ends the friendship. With 05
    // the lists stay as they were.
    const auto asked = [] { game()->recvAuthInfo(nullptr, {.status = 1000, .body = bytes("01 000000" + kPlayer)}); };
    const std::string waiting = " |4294967305 a;", known = " 4294967305 a 10;|", nobody = " |";
    checkReplies(asked, {{3402, "02 000000" + kPlayer, change, friends, known, waiting, waiting},
                         {3402, "03 000000" + kPlayer, change, friends, nobody, waiting, waiting},
                         {6021, "05 000000" + kPlayer, change, friends, waiting, waiting, waiting},
                         {3011,
                          "02" + kPlayer + kPlayer,
                          [](auto& reply) {
                              const int result = game()->revRecommFriend(reply);
                              return show(result, game()->getReFriModule().size());
                          },
                          {},
                          "1 2",
                          "1 0",
                          "1 1"}});
    // A friendship can only be ended if there is one, so this part starts by asking and accepting.
    checkReplies(
        [&] { asked(), game()->recvAuthInfo(nullptr, {.status = 1000, .body = bytes("02 000000" + kPlayer)}); },
        {{3403, "04 000000" + kPlayer, change, friends, nobody, known, known}});
}

TEST(Replies, Mail) {
    const auto robbed = [] { return show(role()->sliver, role()->prestige, game()->getCombatEmails().size()); };
    // 0cfeffff is -500 silver and e2ffffff is -30 prestige. Only kind 01 books them at once: 600
    // silver becomes 100, and 10 prestige stops at 0 instead of falling to -20. Kinds 00 and 02
    // leave both alone and just add the report.
    const auto report = [](const std::string& kind) {
        return "0500000000000000 e8030000 0900000000000000 61" + zeros(15) + "0cfeffff" + kind +
               "000000 e2ffffff 01 000000 0600000000000000";
    };
    // The push that ends in c8 announces 200 items and brings none. The mail is still kept, with 0
    // attachments.
    const auto system = [] {
        std::string text;
        for (const auto* mail : game()->getSysEmails())
            text += show(mail->id, mail->time, mail->title, mail->content, +mail->readFlag, mail->attachments.size());
        return text;
    };
    const auto personal = [] {
        std::string text;
        for (const auto* mail : game()->getFriendEmails())
            text += show(mail->id, mail->time, mail->title, mail->content, mail->senderId, mail->senderName);
        return text;
    };
    checkReplies(
        [] { role()->sliver = 600, role()->prestige = 10; },
        {{3506, "02" + kProp + kProp,
          [](auto& reply) {
              // One item is already in the list, so the two from the reply must be appended to it,
              // which makes three. The store gets 2 + 2 = 4 of prop 9001.
              std::vector<ExtractSmsAppendixModule> items(1);
              const int count = game()->revExtactSmsAppendix(items, reply);
              return show(count, items.size());
          },
          [] { return show(game()->getPropCnt(9001)); }, "2 3 4", "0 1 0", "1 2 2"},
         // Pushes count whatever their status says.
         {6011, kMail + "01" + kProp, twice(&GameService::recvSysEmail), system, " 4294967301 1000 b c 0 1",
          " 4294967301 1000 b c 0 1", " 4294967301 1000 b c 0 0"},
         {6011, kMail + "c8", twice(&GameService::recvSysEmail), system, " 4294967301 1000 b c 0 0",
          " 4294967301 1000 b c 0 0", " 4294967301 1000 b c 0 0"},
         {6013, kMail, twice(&GameService::recvFriendEmail), personal, " 4294967301 1000 b c 9 a",
          " 4294967301 1000 b c 9 a", " "},
         {6012, report("01"), twice(&GameService::recvCombatEmail), robbed, " 100 0 1", " 100 0 1", " 600 10 0"},
         {6012, report("02"), twice(&GameService::recvCombatEmail), robbed, " 600 10 1", " 600 10 1", " 600 10 0"},
         {6012, report("00"), twice(&GameService::recvCombatEmail), robbed, " 600 10 1", " 600 10 1", " 600 10 0"}});
}

TEST(Requests, Social) {
    Session session;
    const std::uint64_t id = game()->getGameRoleID();
    // The sender's id isn't repeated in the expected body, since the role id in front already
    // carries it.
    const SmsSendModule mail{.senderId = id, .senderName = "a", .receiverId = 9, .title = "b", .content = "c"};
    using Done = const ReplyCallback&;
    // Names go into a fixed field of 16 bytes. "ab" is filled up with 14 zeros, and the name of 18
    // letters ends after p.
    checkRequests(
        session,
        {{3401, [=](Done done) { game()->applyAddFriend(id, "ab", done); }, "6162" + zeros(14)},
         {3401, [=](Done done) { game()->applyAddFriend(id, "abcdefghijklmnopqr", done); },
          "6162636465666768696a6b6c6d6e6f70"},
         {3402, [](Done done) { game()->confirmFriendVerify(0x1'0000'0009, 1, done); }, "0900000001000000 01 000000"},
         {3403, [](Done done) { game()->deleteFriend(0x1'0000'0009, done); }, "0900000001000000"},
         {3011, [](Done done) { game()->queryRecommFriend({}, done); }, ""},
         {6004, [&](Done done) { game()->sendSms(mail, done); },
          "61" + zeros(15) + "0900000000000000 62" + zeros(31) + "63" + zeros(255)},
         {6005, [](Done done) { game()->feedBack({.content = "ab"}, done); }, "01 6162" + zeros(257)},
         {6003, [=](Done done) { game()->delSms(id, 0x1'0000'0005, 2, done); }, "0500000001000000 02 000000"},
         {6002, [](Done done) { game()->readSms(0x1'0000'0005, 1, done); }, "0500000001000000 01 000000", false},
         {3506, [](Done done) { game()->extractSmsAppendix(5, 0, done); }, "0500000000000000 00 000000"}});
}

TEST(Mail, IsGoneBeforeTheServerKnows) {
    Stage stage;
    DataService::reset();
    for (int id = 1; id <= 3; ++id) DataService::getInstance()->addFriendEmail({.id = std::uint64_t(id)}, false);
    // Runs when the request is answered and sees fewer than three mails, which shows that the
    // store doesn't wait for the server's consent.
    const auto count = [](engine::Node*, const FullMessage&) { EXPECT_LT(game()->getFriendEmails().size(), 3u); };
    game()->delSms(1, 2, 1, count);
    EXPECT_EQ(game()->getFriendEmails().size(), 2u);
    // Mail id 0 stands for the whole list, so the two that are left go together.
    game()->delSms(1, 0, 1, count);
    EXPECT_TRUE(game()->getFriendEmails().empty());
}
