/*
 * Feeds the login crafted replies, one command at a time, and checks what ends up in the stores. A
 * row holds a body as hex text, a function that puts the resulting state into words, and the texts
 * expected for a good status, a refusal and a body one byte short. One session is reloaded for
 * each case, so what one load stored must not show through in the next. The two later tests cover
 * counts that promise more records than the bytes hold, and a role that is loaded again after the
 * login.
 */
#include <gtest/gtest.h>

#include "scene/NewbieGuide/NewGuideLayer.h"
#include "support/Replies.h"
#include "support/Session.h"
#include "uiLogin/LoginService.h"

// What the login loads. These replies are read inside it, so the server sends them as bytes.

namespace {

struct LoadCase {
    int command;
    std::string body;
    std::function<std::string()> look;
    std::string good, refused, cut;  // refused: with the same body; cut: the last byte is missing
};

/// Names of the records in a list with what matters of them.
template <class List, class Describe>
std::string each(const List& list, Describe describe) {
    std::string text;
    for (const auto* record : list) text += describe(*record) + ";";
    return text;
}

std::string general(const std::string& code, const std::string& level) {
    return code + level + zeros(28) + "05100000 00000000 03000000 01000000";  // skill 4101, raised to 3
}
// Numbers are written low byte first: the id takes eight bytes, and the code 33230000 is 0x2333 =
// 9011. The occupyTime of 1800 that the table expects stands nowhere in these bytes; the load
// works it out.
std::string estate(const std::string& id, const std::string& code) {
    return id + "00000000000000" + code + "05 000000 0a000000" + zeros(12) + "ffffffff";
}
std::string player(const std::string& id) { return id + "00000000000000 61" + zeros(15) + "01 00 0a 00"; }

}  // namespace

TEST(Replies, OfTheLogin) {
    const std::string title = "62" + zeros(31), content = "63" + zeros(255), name = "61" + zeros(15);
    // In the list rows "refused" equals "good", because a list is taken whatever the status says.
    // The role row differs: a refusal or a short body leaves it at 0 1 0 0 0, with nothing taken
    // in part.
    const LoadCase cases[] = {
        {3003,
         "64000000 00000000 03 02 0000 04000000 05000000 06000000 07000000 08000000 09000000 0b00000000000000"
         "0c000000 0d000000" +
             zeros(52),
         [] { return show(role()->gold, role()->level, role()->sliver, role()->mobility, role()->exp); },
         "100 12 13 8 11", "0 1 0 0 0", "0 1 0 0 0"},
        {3004, "02 a10f0000 03 01 0000 ab0f0000 02 01 0000",
         [] { return each(game()->getBuffList(), [](auto& buff) { return show(buff.code, buff.count); }); },
         "4001 3;4011 2;", "4001 3;4011 2;", "4001 3;"},
        {3005, "02" + general("bb0b0000", "05000000") + general("ba0b0000", "04000000"),
         [] {
             return each(game()->getGeneralsList(),
                         [](auto& one) { return show(one.generalCode, one.level, one.promoteLevel); });
         },
         "3003 5 3;3002 4 3;", "3003 5 3;3002 4 3;", "3003 5 3;"},
        {3006,
         "02 0100000000000000 29230000 05000000 ff 000000 1e000000"
         "0200000000000000 2a230000 06000000 ff 000000 1e000000",
         [] { return each(game()->getPropList(), [](auto& prop) { return show(prop.code, prop.count); }); },
         "9001 5;9002 6;", "9001 5;9002 6;", "9001 5;"},
        {3007, "00000000 02" + estate("07", "33230000") + estate("08", "3d230000"),
         [] {
             return each(game()->getEstateList(),
                         [](auto& one) { return show(one.buildingCode, one.flag, one.earnRate, one.occupyTime); });
         },
         "9011 5 10 1800;9021 5 10 1800;", "9011 5 10 1800;9021 5 10 1800;", "9011 5 10 1800;"},
        {3008, "3c000000 02 15ae0100 02 03 0000 04000000 16ae0100 02 01 0000 05000000 01 01 01 00 01",
         [] {
             // The last byte of the body decides this flag. With it cut, both stage records stay
             // and the flag alone falls from 1 to 0.
             return each(game()->getBarrialList(), [](auto& one) { return show(one.code, one.stars); }) +
                    show(DataService::getInstance()->isRewardIsReceived(0, 2));
         },
         "110101 3;110102 1;1", "110101 3;110102 1;1", "110101 3;110102 1;0"},
        {3009, "01" + player("07") + "02" + player("08") + player("09"),
         [] { return show(game()->getFriends().size(), game()->getNeedConfirmFriends().size()); }, "1 2", "1 2", "1 1"},
        {6001,
         "01000000 0500000000000000" + title + content + "e8030000 01 00 0000 01 02 00 0000 29230000 02000000" +
             "01000000 0600000000000000" + title + content + "0900000000000000" + name + "e8030000 00 000000" +
             "01000000 0700000000000000 e8030000 0900000000000000" + name +
             "00 000000 0cfeffff 01 000000 e2ffffff 01 000000 0600000000000000",
         [] {
             // One reply carries three lists in a row, each with its own count. The cut hits the
             // final eight-byte number of the combat mail, so mail 7 is dropped while 5 and 6
             // stay.
             return each(game()->getSysEmails(),
                         [](auto& mail) { return show(mail.id, mail.title, mail.attachments.size()); }) +
                    each(game()->getFriendEmails(),
                         [](auto& mail) { return show(mail.id, mail.senderName, mail.time); }) +
                    each(game()->getCombatEmails(),
                         [](auto& mail) { return show(mail.id, mail.silver, mail.battleRecordId); });
         },
         "5 b 1;6 a 1000;7 -500 6;", "5 b 1;6 a 1000;7 -500 6;", "5 b 1;6 a 1000;"}};

    Session session;
    for (const LoadCase& row : cases) {
        SCOPED_TRACE(row.command);
        const auto after = [&](loopback::Switch how) {
            how.body = bytes(row.body);
            session.server.spoil(row.command, how);
            session.reload();
            session.server.behave(row.command);
            return row.look();
        };
        EXPECT_EQ(after({}), row.good);
        EXPECT_EQ(after({.status = 1009, .withBody = true}), row.refused);
        // The size is taken from the decoded bytes, since the hex text has two digits a byte and
        // spaces besides.
        EXPECT_EQ(after({.cut = static_cast<int>(bytes(row.body).size()) - 1}), row.cut);
    }
}

// In the mail body the first count promises one system mail, which needs over 300 bytes where 200
// are left. Reading on regardless would find 0 friend mails and then 2 combat mails of 64 bytes,
// which the 192 zeros could supply.
TEST(Replies, OfTheLoginEndWithTheFirstRecordThatDoesNotFit) {
    Session session;
    // What is left of each record would read as a count, and as what it counts.
    session.server.spoil(6001, {.body = bytes("01000000 00000000 02000000" + zeros(192))});
    // One stage is promised and takes 12 bytes, but 11 follow. Read as the next part, 01 01 01 00
    // 01 would set the very flag checked below.
    session.server.spoil(3008, {.body = bytes("3c000000 01 01 01 01 00 01" + zeros(6))});
    session.reload();
    EXPECT_EQ(game()->getCombatEmails().size(), 0u);
    EXPECT_FALSE(store()->isRewardIsReceived(0, 2));
}

TEST(Replies, OfTheRoleLeaveWhatThePlayerHasSeenOnceTheLoginIsOver) {
    Session session;
    session.server.run("set guideStep 1102");
    session.reload();
    // An assertion, because the later check for kGuideFinished says nothing unless the role starts
    // from another step.
    ASSERT_EQ(role()->guide_step, kGuideTrainingList);
    NewGuideLayer::clearGuideInfoMap();
    NewGuideLayer::initNewGuideInfoMap();
    session.server.run("set gold 4711");
    session.server.run("set level 9");
    LoginService::getInstance()->LoadGameRole();
    // The reply to the role request has to arrive before the role is read.
    session.settle();
    EXPECT_EQ(role()->getGold(), 4711);
    EXPECT_EQ(role()->guide_step, kGuideFinished);
    EXPECT_EQ(role()->level, 9);
    EXPECT_EQ(role()->gift_level, 1) << "eight levels are still to be celebrated";
}
