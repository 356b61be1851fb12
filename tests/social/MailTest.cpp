/*
 * Drives the mailbox and the letter form through taps and typing and checks rows, dots, toasts and
 * the frames that reach the server. Helpers push a letter, a gift or a battle report and open the
 * matching tab: tab1 for letters, tab2 for reports, tab3 for system mail. Some tests put mails
 * directly into the client's store instead, to choose their times and flags freely. The kPresses
 * table sends each button through the shared WorldsTest and BooksTest suites, and the final test
 * takes pictures with texts of full length.
 */
#include <numeric>

#include "Social.h"
#include "support/Shown.h"
#include "support/Worlds.h"
#include "uiLogin/sceneHome/mail/CMSGLayer.h"
#include "uiLogin/sceneHome/mail/CMailSendLayer.h"
#include "uiLogin/sceneHome/mail/msort.h"

namespace {

void withLetter(Session& session) {
    goHome(session);
    push(session, "letter 洛阳富商 问候 别来无恙");
    openFromHome(session.stage, "btn_msg");
}

void withGift(Session& session) {
    goHome(session);
    // Each attachment is written as type, code and count: ten of prop 9002 and 100 of type 6,
    // which is gold.
    push(session, "mail 厚礼 请笑纳 2,9002,10 6,0,100");
    openFromHome(session.stage, "btn_msg", "tab3");
}

void withReport(Session& session) {
    goHome(session);
    push(session, "report 2 0 0");
    openFromHome(session.stage, "btn_msg", "tab2");
}

// A report of type 0 gets no row, so clearing has to deal with a mail that the list does not show.
void withToll(Session& session) {
    withReport(session);
    push(session, "report 0 500 0");
}

void write(Stage& stage, const std::string& subject, const std::string& body) {
    for (const auto& [field, text] : {std::pair{"subjectInput", subject}, {"msgInfo_back", body}}) {
        stage.scene()->find<engine::TextField>(field)->setText("");
        // An empty text leaves the field cleared, which is how the checks for an absent subject or
        // body are set up.
        if (text.empty()) continue;
        stage.tap(field);
        stage.type(text);
    }
}

std::string subjects(Stage& stage) {
    std::string all;
    // Walks the rows outline#1, outline#2 and so on until one is not found. A red value of 127
    // marks a read mail and gives "-", another colour gives "+", so "c+" is an unread mail "c".
    for (int i = 1; const auto* outline = stage.driver.find(strFormat("outline#%d", i)); ++i) {
        all += engine::Driver::textOf(outline) + (outline->color().r == 127 ? "-" : "+");
    }
    return all;
}

}  // namespace

TEST(Mail, GiftsThenUnreadThenTheNewestStandFirst) {
    Session session;
    Stage& stage = session.stage;
    goHome(session);
    store()->addSysEmail({.id = 1, .title = "a", .time = 9, .readFlag = 1}, {}, false);
    store()->addSysEmail({.id = 2, .title = "b", .time = 1}, {}, false);
    store()->addSysEmail({.id = 3, .title = "c", .time = 2}, {}, false);
    store()->addSysEmail({.id = 4, .title = "d", .readFlag = 1}, {{.code = 9002}}, false);
    openFromHome(stage, "btn_msg", "tab3");
    // d leads although it is read, because it has an attachment. The unread c (time 2) and b (time
    // 1) follow, newest first, and a comes last in spite of its time 9.
    EXPECT_EQ(subjects(stage), "d-c+b+a-");
    stage.tap("\"c\"");
    EXPECT_FALSE(stage.driver.find("replay"));
    stage.tap("close");
    // Once read, c drops behind a, as its time 2 is older than 9.
    EXPECT_EQ(subjects(stage), "d-b+a-c-");
    stage.tap("\"c\"");
    session.settle();
    // Opening c a second time must not report it as read again.
    EXPECT_EQ(session.server.frames(6002).size(), 1u);
}

TEST(Mail, ALongSortedMailboxIsSortedQuickly) {
    std::vector<int> mails(20000);
    std::iota(mails.begin(), mails.end(), 0);
    // The comparison counts itself. On a sorted list a quicksort that splits off one element at a
    // time needs 20000 * 19999 / 2, about 200 million comparisons; even splits need roughly 20000
    // * 14.3, or 286 thousand. The limit lies between the two.
    int comparisons = 0;
    msort::quicklysort(mails, [&](int a, int b) { return ++comparisons, a < b; });
    EXPECT_LT(comparisons, 1'000'000);
}

TEST(Mail, AnAttachmentLightsTheDotsUntilItIsInTheBag) {
    Session session;
    Stage& stage = session.stage;
    withGift(session);
    const auto lit = [&](const char* name) { return stage.scene()->find(name)->child(100) != nullptr; };
    stage.tap("msglistItem");
    for (const char* attachment : {"道具-兵法卷轴 X", "元宝 X"}) {
        EXPECT_TRUE(stage.driver.find("\"" + std::string(attachment) + "\"")) << stage.driver.describe();
    }
    stage.tap("delete");
    stage.waitText("Detail", "该邮件还有没有领取的奖励");
    // The first close takes away the warning, the second the mail beneath it.
    stage.tap("close");
    stage.tap("close");
    stage.tap("clear");
    stage.waitText("Detail", "系统邮件中还有没有领取的奖励");
    stage.tap("close");
    // The mail has been opened by now, yet both dots stay on: the attachment that is still in it
    // keeps them lit, not the unread flag.
    EXPECT_TRUE(stage.waitUntil([&] { return lit("tab3") && lit("btn_msg"); }));

    stage.tap("msglistItem");
    stage.tap("replay");
    stage.waitFor("tab3");
    EXPECT_EQ(game()->getPropCnt(9002), 10);
    EXPECT_TRUE(stage.waitUntil([&] { return !lit("tab3") && !lit("btn_msg"); }));
    // Compares what the player owns before and after leaving home, so goods that were only shown
    // on the client would be noticed.
    const std::string held = Session::belongings();
    leaveHome(session);
    EXPECT_EQ(Session::belongings(), held);
}

TEST(Mail, OnlyUnreadOccupationsLightADotAndTollsHaveNoRow) {
    Session session;
    Stage& stage = session.stage;
    goHome(session);
    store()->addCombatEmail({.id = 1, .reportType = 0}, false);
    // The name contains format specifiers on purpose. It has to appear letter for letter in the
    // text checked at the end, which fails if text with the name in it is used as a format again.
    store()->addCombatEmail({.id = 2, .rivalName = "%s%n", .reportType = 1, .succeeded = 1}, false);
    // Both reports are unread, but types 0 and 1 do not count for the dot; type 2 below does.
    EXPECT_FALSE(CMSGLayer::UnreadTesting());
    store()->addCombatEmail({.id = 3, .time = 5, .reportType = 2, .succeeded = -1}, false);
    EXPECT_TRUE(CMSGLayer::UnreadTesting());
    openFromHome(stage, "btn_msg", "tab2");
    // Two rows for three reports: the one of type 0 has none.
    EXPECT_EQ(subjects(stage), "霸占未成功+房产被打劫+");
    stage.tap("\"房产被打劫\"");
    stage.waitText("msgInfo", "%s%n抢劫了你的大笔钱财");
}

TEST(Mail, TheLastOneDeletedWhileReadLeavesNoRowAndKeepsItsLongId) {
    Session session;
    Stage& stage = session.stage;
    goHome(session);
    // The next id follows a number beyond 32 bits. Cut to 32 bits, 4,999,999,999 would become
    // 705,032,703 and the deletion would name another mail.
    session.server.with([](auto& world) { world.lastId = 4'999'999'999; });
    push(session, "letter 洛阳富商 问候 别来无恙");
    openFromHome(stage, "btn_msg");
    // With the answer held back, the empty list seen next can only come from the client removing
    // the row itself.
    session.server.run("hold 6003");
    stage.tap("msglistItem");
    stage.tap("delete");
    EXPECT_TRUE(stage.driver.find("\"暂无邮件!\""));
    EXPECT_EQ(subjects(stage), "");
    session.settle();
    // The request has arrived although its answer is held; an empty mailbox on the server shows
    // that the long id got there whole.
    session.server.withRole([](auto&, auto& role) { EXPECT_TRUE(role.playerMails.empty()); });
}

TEST(Mail, ReadingAndWritingLeaveWhatLiesBehindUndimmed) {
    Session session;
    withLetter(session);
    for (const char* button : {"msglistItem", "replay"}) {
        session.stage.tap(button);
        EXPECT_TRUE(allShown<engine::ColorLayer>().empty()) << button;
    }
}

TEST(Mail, ALetterIsCheckedMaskedAndSignedWithWholeCharacters) {
    Session session;
    Stage& stage = session.stage;
    withLetter(session);
    // Six characters of three bytes each, 18 bytes in UTF-8. The letter carries five of them, 15
    // bytes and a terminator, so the name is cut between characters and not inside one.
    role()->name = "常山的赵子龙";
    stage.tap("reply");
    // The subject of eleven Chinese characters takes 33 bytes and is refused, while 31 letters
    // pass. Of the five letters only the last is sent.
    const struct {
        std::string subject, body;
        const char* toast;
    } letters[] = {
        {"", "x", "请先输入要发送的邮件主题"},      {"一二三四五六七八九十百", "x", "主题文字过多"},
        {"x", "", "请先输入要发送的邮件内容"},      {"x", std::string(256, '7'), "内容字数过多"},
        {std::string(31, 'x'), "外挂", "发送成功"},
    };
    for (const auto& [subject, body, toast] : letters) {
        write(stage, subject, body);
        stage.tap("send");
        EXPECT_TRUE(reads(stage, toast)) << toast;
    }
    const auto sent = session.server.frames(6004);
    // The four refused letters must not have reached the server.
    ASSERT_EQ(sent.size(), 1u);
    const auto* bytes = reinterpret_cast<const char*>(sent[0].body.data());
    EXPECT_STREQ(bytes + 8, "常山的赵子");
    // The two characters of the body became a single star, and the comparison also demands that
    // the text ends right there.
    EXPECT_STREQ(bytes + 64, "*");
}

TEST(Mail, TheLetterFormBringsBackWhatItHid) {
    // Each origin lists the taps that lead to the form and a widget of the window expected
    // afterwards: "clear" stands for the mailbox, "subjectValue" for the opened letter,
    // "friendsValue" for the friends, null for none. Closing goes back to the opened letter, but
    // sending from it goes back to the mailbox.
    const struct {
        std::vector<const char*> taps;
        const char* afterClosing;
        const char* afterSending;
    } origins[] = {
        {{"btn_msg", "reply"}, "clear", "clear"},
        {{"btn_msg", "msglistItem", "replay"}, "subjectValue", "clear"},
        {{"btn_friends", "item", "TextButton_SendMsg"}, "friendsValue", "friendsValue"},
        {{"adviseBtn"}, nullptr, nullptr},
    };
    Session session;
    Stage& stage = session.stage;
    withLetter(session);
    // The rounds start from home, so the mailbox opened by withLetter has to go; the friend is
    // needed for the third origin.
    stage.tap("close");
    store()->addFriend(stranger(1));
    for (const auto& origin : origins) {
        for (const std::string way : {"close", "20,20", "send"}) {
            // The parentheses make " " + way a std::string first; two plain character pointers
            // could not be added.
            SCOPED_TRACE(origin.taps.back() + (" " + way));
            for (const char* button : origin.taps) openFromHome(stage, button);
            write(stage, "a", "b");
            stage.tap(way);
            stage.waitGone("send");
            const char* expected = way == "send" ? origin.afterSending : origin.afterClosing;
            for (const std::string window : {"clear", "subjectValue", "friendsValue"}) {
                // Checks the absent windows as well, so a second one left open behind the expected
                // one is noticed.
                EXPECT_EQ(stage.driver.find(window) != nullptr, expected && window == expected) << window;
            }
            while (stage.driver.find("close")) stage.tap("20,20");
        }
    }
}

namespace {

void writing(Session& session) {
    withLetter(session);
    session.stage.tap("reply");
    write(session.stage, "a", "b");
}

/// The first mail is open.
Step reading(Step prepare) {
    // Captures prepare by value, because the returned step runs after this function and its
    // parameter are gone.
    return [prepare](Session& session) {
        prepare(session);
        session.stage.tap("msglistItem");
    };
}

// Rows whose texts are equal show their window whatever the server says, as reading a mail does.
// Gifts need "ok" as a second tap to get past the warning about rewards. The replay rows have no
// button to leave by, since their failure texts announce that the battle is being left. Rows built
// with reading() press a button inside the opened mail, the others one in the list.
const Press kPresses[] = {
    {.name = "read",
     .command = 6002,
     .press = [](Session& s) { s.stage.tap("msglistItem"); },
     .answered = "别来无恙",
     .refused = "别来无恙",
     .prepare = withLetter},
    {"delete", 6003, [](Session& s) { s.stage.tap("delete"); }, "删除邮件成功", "兑换码无效", "连接超时",
     "数据发送失败", "close", withLetter},
    {"read a report", 6002, taps({"msglistItem"}), "回放", "回放", "回放", "回放", "close", withReport},
    {"read a gift", 6002, taps({"msglistItem"}), "领取", "领取", "领取", "领取", "close", withGift},
    {"clear", 6003, [](Session& s) { s.stage.tap("clear"); }, "清空邮件成功", "兑换码无效", "连接超时", "数据发送失败",
     "close", withLetter},
    {"clear reports", 6003, [](Session& s) { s.stage.tap("clear"); }, "清空邮件成功", "兑换码无效", "连接超时",
     "数据发送失败", "close", withToll},
    {"delete while read", 6003, taps({"delete"}), "暂无邮件!", "兑换码无效", "连接超时", "数据发送失败", "close",
     reading(withLetter)},
    {"delete a gift", 6003, taps({"delete", "ok"}), "删除邮件成功", "兑换码无效", "连接超时", "数据发送失败", "close",
     reading(withGift)},
    {"clear gifts", 6003, taps({"clear", "ok"}), "清空邮件成功", "兑换码无效", "连接超时", "数据发送失败", "close",
     withGift},
    {"replay", 3203, taps({"reply"}), "跳过战斗", "兑换码无效，正在退出战斗", "连接超时，正在退出战斗",
     "数据发送失败，正在退出战斗", nullptr, withReport},
    {"replay while read", 3203, taps({"replay"}), "跳过战斗", "兑换码无效，正在退出战斗", "连接超时，正在退出战斗",
     "数据发送失败，正在退出战斗", nullptr, reading(withReport)},
    {.name = "take while read",
     .command = 3506,
     .press = taps({"replay"}),
     .answered = "恭喜获得以下奖品",
     .refused = "领取奖励失败",
     .prepare = reading(withGift)},
    {.name = "take",
     .command = 3506,
     .press = [](Session& s) { s.stage.tap("reply"); },
     .answered = "恭喜获得以下奖品",
     .refused = "领取奖励失败",
     .prepare = withGift},
    {.name = "send",
     .command = 6004,
     .press = [](Session& s) { s.stage.tap("send"); },
     .answered = "发送成功",
     .refused = "发送失败",
     .prepare = writing},
    {.name = "feedback",
     .command = 6005,
     .press =
         [](Session& s) {
             // Created with the player's own id and name, the form sends 6005, not the 6004 of an
             // ordinary letter.
             s.stage.show(CMailSendLayer::create(game()->getGameRoleID(), role()->name));
             write(s.stage, "a", "b");
             s.stage.tap("send");
         },
     .answered = "发送成功",
     .refused = "发送失败",
     .leave = nullptr},
};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Mail, WorldsTest, testing::ValuesIn(kPresses), WorldsTest::nameOf);
INSTANTIATE_TEST_SUITE_P(Mail, BooksTest, testing::ValuesIn(kPresses), BooksTest::nameOf);

TEST(Mail, Pictures) {
    Session session(engine::Window::Mode::OffScreen);
    Stage& stage = session.stage;
    goHome(session);
    openFromHome(stage, "btn_msg");
    for (const std::string tab : {"tab1", "tab2", "tab3"}) {
        stage.tap(tab);
        stage.shot("mail_none_" + tab);
    }
    // Closes the window so that the mails, and the sender names changed below, are in place before
    // the rows are drawn again.
    stage.tap("close");
    // One sentence is 17 characters or 51 bytes, so five rounds give exactly 255 bytes and no
    // character is cut.
    std::string longest;
    while (longest.size() < 255) longest += "话说天下大势，分久必合，合久必分。";
    push(session, "letter 江东小霸王 ThirtyOneLettersMakeOneSubject! " + std::string(255, 'W'));
    // Ten characters of three bytes and a W make 31 bytes, as long as the subject in the letter
    // above.
    for (int i = 0; i < 7; ++i) push(session, "letter 江东小霸王 十个字的主题写得很满W " + longest);
    for (auto* letter : game()->getFriendEmails()) letter->senderName = "常山赵子龙W";
    push(session, "mail 通告 今夜维护");
    // Seven attachments of different types; the two billion is a wide number that still fits into
    // a signed 32-bit integer.
    push(session, "mail 厚礼 " + longest + " 2,9002,10 6,0,100 5,0,2000000000 2,30020,5 1,3002,1 8,0,5 10,0,3");
    push(session, "report 1 -500 -3");
    push(session, "report 2 0 0");
    openFromHome(stage, "btn_msg");
    for (const std::string tab : {"tab1", "tab2", "tab3"}) {
        stage.tap(tab);
        stage.shot("mail_" + tab);
        stage.tap("msglistItem");
        stage.shot("mail_read_" + tab);
        stage.tap("close");
    }
    // The loop ended on tab3 and the gift was not taken, so this tap brings up the warning instead
    // of clearing.
    stage.tap("clear");
    stage.shot("mail_warning");
    stage.tap("close");
    stage.tap("tab1");
    stage.tap("reply");
    stage.shot("mail_write_empty");
    write(stage, "十个字的主题写得很满W", longest);
    stage.shot("mail_write");
}
