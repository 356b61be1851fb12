/*
 * Plays the friends window as a user would, with taps and typing on a Stage, against the server
 * that a Session provides. Small helpers bring the window to a known tab: tab1 lists friends, tab2
 * recommends and searches players, tab3 shows requests. The tests then look at the texts on
 * screen, at the client's store and at the frames the server received, 3401 for asking, 3402 for
 * answering and 3403 for deleting. The kPresses table runs the same buttons through the shared
 * WorldsTest and BooksTest suites, and the last test takes pictures.
 */
#include "Social.h"
#include "data/ConfigUtils.h"
#include "support/Shown.h"
#include "support/Worlds.h"
#include "uiLogin/sceneHome/friends/FriendsLayer.h"

namespace {

// The request is pushed while the player is at home, before the window opens, so tab3 already
// lists it.
void withRequest(Session& session) {
    goHome(session);
    push(session, "friend 洛阳富商");
    openFromHome(session.stage, "btn_friends", "tab3");
}

void withFriend(Session& session) {
    withRequest(session);
    session.stage.tap("btn_confirm");
    // The friend exists only once the server has answered; changing the tab earlier could show a
    // list that is still empty.
    session.stage.waitText("friendsValue", "1/50");
    session.stage.tap("tab1");
}

void onAddTab(Session& session) {
    goHome(session);
    openFromHome(session.stage, "btn_friends", "tab2");
}

void typeName(Stage& stage, const std::string& name) {
    // Empties the field first, so that a name left from an earlier call does not run together with
    // the new one.
    stage.scene()->find<engine::TextField>("TextField_10")->setText("");
    stage.tap("TextField_10");
    stage.type(name);
}

}  // namespace

TEST(Friends, ARequestLightsTheDotsUntilItIsAnswered) {
    Session session;
    Stage& stage = session.stage;
    withRequest(session);
    // The dot is the child with tag 100. It comes and goes with server messages, so the test waits
    // for it instead of looking once.
    const auto dots = [&] { return stage.scene()->find("btn_friends")->child(100) != nullptr; };
    EXPECT_TRUE(stage.waitUntil(dots));
    const auto tab = stage.scene()->find("tab3");
    // The caption and the dot; one child is left when the dot is gone.
    EXPECT_EQ(tab->children().size(), 2u);

    // Holding the answer keeps the request under way while the tap beside the window arrives. That
    // tap must not close the window: the checks after the release still use its list and the tab
    // pointer taken above.
    session.server.run("hold 3402");
    stage.tap("btn_confirm");
    stage.tap("20,20");  // beside the window, but on the overlay
    session.settle();
    session.server.run("release 3402");
    EXPECT_TRUE(reads(stage, "已成功加为小伙伴"));
    stage.waitFor("\"暂无消息\"");
    EXPECT_EQ(tab->children().size(), 1u);
    EXPECT_TRUE(stage.waitUntil([&] { return !dots(); }));
    stage.tap("tab1");
    stage.waitFor("\"洛阳富商\"");
}

TEST(Friends, WhoBecameOneMeanwhileCanBeAccepted) {
    Session session;
    withRequest(session);
    session.stage.tap("tab2");
    // Asks the same player by name while his request is still listed; accepting that older request
    // afterwards must succeed and not be refused.
    typeName(session.stage, "洛阳富商");
    session.stage.tap("\"添加\"");
    session.settle();
    session.stage.tap("tab3");
    session.stage.tap("btn_confirm");
    EXPECT_TRUE(reads(session.stage, "已成功加为小伙伴"));
}

TEST(Friends, TheMenuHidesBesideItselfAndDeletesAtOnce) {
    Session session;
    Stage& stage = session.stage;
    withFriend(session);
    stage.tap("item");
    stage.tap("850,200");
    EXPECT_FALSE(stage.driver.find("TextButton_Delete"));
    stage.tap("item");
    stage.tap("TextButton_Delete");
    // Looks once, without waiting: the row has to be gone right after the tap. The check after
    // leaving home shows that the friend does not come back.
    EXPECT_TRUE(stage.driver.find("\"暂无好友\""));
    leaveHome(session);
    EXPECT_TRUE(game()->getFriends().empty());
}

TEST(Friends, EachListCountsItsOwnPagesAndTheLimitHolds) {
    Session session;
    Stage& stage = session.stage;
    // Goes one past the limit of 50 straight through the store, which the buttons would refuse to
    // do.
    for (int i = 0; i < 51; ++i) store()->addFriend(stranger(i));
    store()->getNeedConfirmFriends().clear();
    store()->addNeedConfirmFriend(stranger(99));
    const auto window = open<FriendsLayer>(stage);
    stage.drag("800,300", {-500, 0});
    // 51 friends make seven pages at eight to a page: six full ones and one with three.
    stage.waitText("pagesValue", "第2/7页");
    // An even i picks tab2 and an odd one tab3, so the tenth tap ends on tab3, whose single
    // request gives page 1 of 1.
    for (int i = 0; i < 10; ++i) stage.tap(i % 2 ? "tab3" : "tab2");
    EXPECT_EQ(textOf(window, "pagesValue"), "第1/1页");
    EXPECT_EQ(allShown<PagedLayerSwitcher>().at(0)->getLayerPages(), 2);
    stage.tap("tab1");
    // The friends' list is still on its second page after the other tabs were shown.
    EXPECT_EQ(textOf(window, "pagesValue"), "第2/7页");

    for (const auto& [tab, button] : {std::pair{"tab3", "btn_confirm"}, {"tab2", "addAll"}, {"tab2", "player1/add"}}) {
        stage.tap(tab);
        stage.tap(button);
        EXPECT_TRUE(reads(stage, "小伙伴已爆满了"));
        // The three refusals read the same, so the old one must vanish first, or the next round
        // would find it and pass by mistake.
        stage.waitGone("\"小伙伴已爆满了\"");
    }
    // The full list is noticed by the client itself; neither an ask nor an answer goes out.
    EXPECT_TRUE(session.server.frames(3401).empty() && session.server.frames(3402).empty());
}

TEST(Friends, NamesAreCheckedAndEachRecommendedIsAskedOnce) {
    Session session;
    Stage& stage = session.stage;
    onAddTab(session);
    store()->addFriend(stranger(1));
    // The first name is the player's own, the second that of a friend added above. Both are
    // refused without a frame, which the count further down relies on.
    const std::pair<std::string, const char*> names[] = {{"赵子龙", "不能添加自己为好友"},
                                                         {stranger(1).name, "此好友已经添加！"}};
    for (const auto& [name, refusal] : names) {
        typeName(stage, name);
        stage.tap("\"添加\"");
        EXPECT_TRUE(reads(stage, refusal));
    }
    stage.tap("player2/add");
    stage.tap("addAll");
    session.settle();
    // One frame comes from player2/add and four from addAll, which leaves out the player already
    // asked. The sixth is the only one left after the refresh.
    EXPECT_EQ(session.server.frames(3401).size(), 5u);
    stage.tap("refresh");
    EXPECT_TRUE(stage.driver.find("player1"));
    EXPECT_FALSE(stage.driver.find("player2")) << "six were recommended";
}

TEST(Friends, WhoIsOneAlreadyIsNotRecommended) {
    Session session;
    Stage& stage = session.stage;
    onAddTab(session);
    // A copy, because the refresh below may change the list it was taken from.
    const std::vector<FriendsModule> players = game()->getReFriModule();
    for (std::size_t i = 1; i < players.size(); ++i) store()->addFriend(players[i]);
    stage.tap("refresh");
    EXPECT_TRUE(stage.driver.find("\"" + players[0].name + "\""));
    EXPECT_FALSE(stage.driver.find("player2"));
}

TEST(Friends, BoxAndCaptionKeepThePreference) {
    Session session;
    open<FriendsLayer>(session.stage);
    session.stage.tap("CheckBox");
    EXPECT_EQ(ConfigUtils::shareInstance()->getValue("ISFIRSTFRD"), "0");
    // A tap on the caption switches the box back on, and the window opened anew must show it
    // checked.
    session.stage.tap("pipei");
    session.stage.tap("close");
    EXPECT_TRUE(open<FriendsLayer>(session.stage)->find<engine::CheckBox>("CheckBox")->isChecked());
}

namespace {

// The four texts are what the screen shows when the server agrees, when it refuses, when no answer
// comes and when sending fails. Refusing and deleting expect the same text for both answers, since
// the row goes away either way.
const Press kPresses[] = {
    {"agree", 3402, [](Session& s) { s.stage.tap("btn_confirm"); }, "已成功加为小伙伴", "兑换码无效", "连接超时",
     "数据发送失败", "close", withRequest},
    {.name = "refuse",
     .command = 3402,
     .press = [](Session& s) { s.stage.tap("btn_cancel"); },
     .answered = "暂无消息",
     .refused = "暂无消息",
     .prepare = withRequest},
    {.name = "delete",
     .command = 3403,
     .press =
         [](Session& s) {
             s.stage.tap("item");
             s.stage.tap("TextButton_Delete");
         },
     .answered = "暂无好友",
     .refused = "暂无好友",
     .prepare = withFriend},
    {"all recommended", 3401, [](Session& s) { s.stage.tap("addAll"); }, "你已向对方发送互加好友请求", "兑换码无效",
     "连接超时", "数据发送失败", "close",
     [](Session& s) {
         // Leaves one recommended player, because addAll sends one request for each, and the row
         // is about a single 3401.
         onAddTab(s);
         while (game()->getReFriModule().size() > 1) game()->delReFriModule(game()->getReFriModule().back().roleId);
         s.stage.tap("refresh");
     }},
    {"by name", 3401,
     [](Session& s) {
         typeName(s.stage, "绿林好汉");
         s.stage.tap("\"添加\"");
     },
     "你已向对方发送互加好友请求", "兑换码无效", "连接超时", "数据发送失败", "close", onAddTab},
    {"recommended", 3401, [](Session& s) { s.stage.tap("player1/add"); }, "你已向对方发送互加好友请求", "兑换码无效",
     "连接超时", "数据发送失败", "close", onAddTab},
};

}  // namespace

// Both suites take the same table, so a new row is run by each of them.
INSTANTIATE_TEST_SUITE_P(Friends, WorldsTest, testing::ValuesIn(kPresses), WorldsTest::nameOf);
INSTANTIATE_TEST_SUITE_P(Friends, BooksTest, testing::ValuesIn(kPresses), BooksTest::nameOf);

TEST(Friends, Pictures) {
    Session session(engine::Window::Mode::OffScreen);
    Stage& stage = session.stage;
    goHome(session);
    openFromHome(stage, "btn_friends");
    stage.shot("friends_none");
    stage.tap("tab3");
    stage.shot("friends_requests_none");
    stage.tap("tab2");
    while (!game()->getReFriModule().empty()) game()->delReFriModule(game()->getReFriModule().back().roleId);
    stage.tap("refresh");
    stage.shot("friends_add_none");
    stage.tap("close");
    // 49 is one below the limit, so the tap on player2/add further down is still accepted.
    for (int i = 0; i < 49; ++i) store()->addFriend(stranger(i));
    for (int i = 0; i < 5; ++i) {
        // The numbers 60 to 64 and 70 to 74 keep clear of the friends 0 to 48; a recommended
        // player who was a friend would drop out of the list.
        store()->addNeedConfirmFriend(stranger(60 + i));
        game()->getReFriModule().push_back(stranger(70 + i));
    }
    openFromHome(stage, "btn_friends");
    stage.tap("800,250");
    stage.shot("friends_menu");
    // A tap beside the menu closes it, so that it does not cover the next tabs.
    stage.tap("300,450");
    stage.tap("tab2");
    stage.tap("player2/add");
    typeName(stage, "十五个字的名字可以写得这么长啊");
    session.settle();
    stage.seconds(2);
    stage.shot("friends_add");
    stage.tap("tab3");
    stage.shot("friends_requests");
}
