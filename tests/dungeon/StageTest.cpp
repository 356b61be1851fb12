/*
 * Plays the dungeon screens by taps and compares three things: what the screen shows, what the
 * client holds and what the server of the same Session has booked. A test usually brings the
 * server's role into a known state with commands such as "clear 110103", opens a stage and taps
 * widgets by name or position. role() and stageOf() reach the client's side, session.server the
 * other, so a change made by hand to one side leaves the two apart until the other follows. The
 * table of presses near the end feeds two parameterised suites, and the last two tests take
 * pictures.
 */
#include "Dungeon.h"
#include "scene/warscene/WarScene.h"
#include "support/Finger.h"
#include "support/Worlds.h"
#include "uiLogin/LoginService.h"
#include "uiLogin/sceneHome/fuben/BuyJunlingLayer.h"
#include "uiLogin/sceneHome/fuben/OneKeyClearFubenLayer.h"

namespace {

constexpr int kTicket = UIFubenMap::kSweepTicket;

/// The pop-up of the first stage, which has three stars.
void openFirstStage(Session& session) {
    // Later checks count from these figures: the three of prop 1204 are what a full sweep uses up,
    // and the 888 gold is what purchases are measured against.
    openDungeon(session, {"clear 110103", "give 2 1204 3", "set gold 888", "set level 9", "set rewardedLevel 9"});
    tapFlag(session.stage, 1);
}

// Climbs four parents from the fight button to the window that owns it, so the result depends on
// how deep the layout nests the button. The pop-up must be open, because what find() returns is
// used untested; an ancestor of another type gives null.
UIFubenSub* popup(Stage& stage) {
    return dynamic_cast<UIFubenSub*>(stage.driver.find("btnFight")->parent()->parent()->parent()->parent());
}

// Wins a stage that has no stars yet: stars above 0 are the sign that the client has booked the
// victory, and on a stage cleared before they would be there from the start. Number 6 stands for
// stage 110106. The ASSERT leaves just this helper, so the calling test runs on after a failure.
void winStage(Session& session, int number) {
    Stage& stage = session.stage;
    tapFlag(stage, number);
    stage.tap("btnFight");
    session.server.run("win");
    stage.tap("\"开始战斗\"");
    ASSERT_TRUE(stage.waitUntil([&] { return stageOf(110100 + number).stars > 0; }));
    engine::notify(news::kExitWar, "3");
    stage.waitFor("chapterName");
}

// Empties the count on both sides, since a reset is refused by the server while its own count is
// above 0. It fits the first stage alone: entry 0 of the role's record and 110101 on the client.
void useUpAttacks(Session& session) {
    session.server.withRole([](auto&, auto& role) { role.stages[0].attackCount = 0; });
    stageOf(110101).attacksLeft = 0;
}

}  // namespace

// Starts with all four obstacles in place at once. Each tap has to name the first one still
// standing, and its mend clears just that one, so the order of the rows is the order of the
// client's checks.
TEST(Sweep, RefusalsComeInTheirOrder) {
    Session session;
    Stage& stage = session.stage;
    openFirstStage(session);
    SectionsInfo& first = stageOf(110101);
    first.stars = 2;
    first.attacksLeft = role()->military = 0;
    game()->delProp(kTicket, 3);
    const std::pair<const char*, std::function<void()>> refusals[] = {
        {"3星通关的副本才能扫荡哦", [&] { first.stars = 3; }},
        {"无副本攻打次数, 请点击重置按钮", [&] { first.attacksLeft = 3; }},
        {"无扫荡券了", [] { game()->addProp({.code = kTicket, .count = 2}); }},
        {"军令不足", [&] { first.needMilitary = 0; }},
    };
    for (const auto& [text, mend] : refusals) {
        stage.tap("saodangAll");
        EXPECT_TRUE(reads(stage, text));
        mend();
    }
    // Four refusals and still no request: the client turned each of them down by itself.
    EXPECT_TRUE(session.server.frames(3205).empty());

    session.server.run("silent 3205");  // the server knows that the stage is not free
    stage.tap("saodangAll");
    session.settle();
    ASSERT_EQ(session.server.frames(3205).size(), 1u);
    // Three attacks are left but two tickets, so the smaller number is asked for. The orders stand
    // at 0 as well, yet set no limit, because the stage costs none after the last mend.
    EXPECT_EQ(session.server.frames(3205)[0].body[12], 2) << "as many as there are tickets";
    // stageOf() gives a reference and not a copy, so the changed cost is put back for whatever
    // reads the stage next.
    first.needMilitary = 1;
}

TEST(Sweep, GoesAsFarAsTheTicketsAndTheServerAgrees) {
    Session session;
    Stage& stage = session.stage;
    openFirstStage(session);
    // Read before the sweep, since the sweep lowers it. Three tickets pay for three battles, which
    // is why the third one is awaited and the label must then show this number less 3.
    const int attacks = stageOf(110101).attacksLeft;
    stage.tap("saodangAll");
    stage.waitFor("\"第三战\"");
    stage.tap("20,20");
    stage.waitText("countsLeft", strFormat("%d /", attacks - 3));
    stage.waitText("saodanquanLimit", "0");
    // What the client added up from the reply is compared with what it holds after a reload. A
    // reward booked twice or left out would make the two strings differ.
    const std::string held = Session::belongings();
    session.reload();
    EXPECT_EQ(Session::belongings(), held);
}

TEST(Sweep, AReplyWithoutBattlesCostsAndShowsNothing) {
    Session session;
    Stage& stage = session.stage;
    openFirstStage(session);
    session.server.run("cut 3205 1");
    stage.tap("saodangSingle");
    stage.waitText("saodanquanLimit", "2");
    EXPECT_FALSE(stage.driver.find("saoDangResult"));
}

// Needs no server: the rewards are handed to the window directly. The two entries of code 1005
// share one place, which makes the ticket the second trophy and leaves no third, and the
// experience label reads +0 because no such reward was in the list.
TEST(Sweep, ARowShowsEachThingOnceAndNoughtForWhatDidNotCome) {
    Stage stage;
    const auto window = OneKeyClearFubenLayer::create();
    window->addReward(
        {{.type = AchievementReward::kGold, .count = 5}, {.code = 1005}, {.code = 1005}, {.code = kTicket}});
    window->updateData();
    stage.show(window);
    EXPECT_EQ(textOf(window, "expValue"), "+0");
    EXPECT_EQ(textOf(window->find("trophy2"), "name"), "扫荡券");
    EXPECT_FALSE(stage.driver.find("trophy3"));
    // Ten stands alone without a leading one, while eleven keeps it, and twenty ends without a
    // digit for the units.
    for (const auto& [number, text] : {std::pair{7, "七"}, {10, "十"}, {11, "一十一"}, {20, "二十"}}) {
        EXPECT_EQ(OnKeyClearFubenItem::_getNumerString(number), text);
    }
}

// Follows one stage through the whole course: a reset refused while attacks are left, a fight
// refused once they are gone, a purchase, and at last a reset that can no longer be bought.
TEST(Reset, BuysTheAttacksBackUntilOnlyVipHelps) {
    Session session;
    Stage& stage = session.stage;
    openFirstStage(session);
    stage.tap("btnReset");
    EXPECT_TRUE(reads(stage, "剩余攻打次数为0才能重置.."));
    useUpAttacks(session);
    stage.tap("btnFight");
    EXPECT_TRUE(reads(stage, "该关卡攻打次数已经用完，请点击重置按钮"));

    // The answer is held back while the list of stages is loaded anew, so it arrives when the
    // record that was current at the tap has been replaced. The purchase must show on the new
    // record, hence the wait for 10 on the label.
    session.server.run("hold 3200");
    stage.tap("btnReset");
    stage.tap("ok");
    LoginService::getInstance()->LoadBarria();  // a new day replaces the stage's record meanwhile
    session.settle();
    session.server.run("release 3200");
    EXPECT_TRUE(reads(stage, "购买成功"));
    stage.waitText("countsLeft", "10 /");
    // The price itself is not fixed here; it is enough that both sides agree on the gold and that
    // some of it was spent.
    EXPECT_EQ(std::to_string(role()->gold), session.server.run("get gold"));
    EXPECT_LT(role()->gold, 888);

    useUpAttacks(session);
    // With state at 0 in each record the button leads to the message about used-up resets,
    // although the attacks are at 0 again and gold is left.
    for (BarriaModule* record : game()->getBarrialList()) record->state = 0;
    stage.tap("btnReset");
    stage.waitText("Detail", "副本重置次数已用完");
}

TEST(Reset, IsNotSoldWhileTheServerCountsAttacks) {
    Session session;
    openFirstStage(session);
    // Just the client's count is emptied, unlike in useUpAttacks(). The offer therefore opens and
    // can be confirmed, but the server refuses and its gold has to stay at 888.
    stageOf(110101).attacksLeft = 0;  // the client's day lasts a little longer
    session.stage.tap("btnReset");
    session.stage.tap("ok");
    EXPECT_TRUE(reads(session.stage, "购买副本次数失败"));
    EXPECT_EQ(session.server.run("get gold"), "888");
}

TEST(StagePopup, HeldStarsAndDropsTellMore) {
    Session session;
    Stage& stage = session.stage;
    openFirstStage(session);
    for (const auto& [held, tips] :
         {std::pair{"tongGuan2/icon", "ChallengeTargetTipsLayer"}, {"trophy1/frame", "PropsTipsLayer"}}) {
        // The finger goes down here and stays down, so the tips are looked for during the press.
        // Sliding 200 away must take them off before the finger is lifted.
        Finger finger(stage, held);
        EXPECT_TRUE(stage.scene()->child(tips));
        finger.slide({0, 200});
        EXPECT_FALSE(stage.scene()->child(tips));
        finger.lift();
    }
}

TEST(StagePopup, TheBossIsMarkedOnce) {
    Session session;
    Stage& stage = session.stage;
    openDungeon(session, {"clear 110105"});
    tapFlag(stage, 6);
    const auto slot = stage.scene()->find("wuJiang3");
    // updateData() runs a second time on a pop-up that is already filled. An equal number of
    // children shows that the slot gained no second mark.
    const std::size_t children = slot->children().size();
    popup(stage)->updateData();
    EXPECT_EQ(slot->children().size(), children);
    EXPECT_FALSE(slot->find("lv")->isVisible());
    EXPECT_FALSE(stage.driver.find("wuJiang4"));
}

TEST(StagePopup, WhenNoBattleOpensTheMapCanBeUsed) {
    Session session;
    Stage& stage = session.stage;
    openFirstStage(session);
    // Looks unused but has to stay alive during the tap: with this battle scene already there, the
    // fight opens none. The pop-up must then go, and no waiting layer may be left to block the
    // map.
    const auto another = WarScene::scene(WAR_TYPE_STAGE, 110101, 0, 0, 0);
    stage.tap("btnFight");
    stage.waitGone("btnFight");
    EXPECT_FALSE(WaitingLayer::busy());
}

TEST(StagePopup, StaysUntilTheBattleComes) {
    Session session;
    Stage& stage = session.stage;
    openFirstStage(session);
    const engine::Scene* map = stage.scene();
    stage.tap("btnFight");
    // Ends at whichever comes first, the new scene or the loss of the button. The next check then
    // tells them apart: had the window closed early, the scene would still be the map.
    stage.waitUntil([&] { return stage.scene() != map || !stage.driver.find("btnFight"); });
    EXPECT_NE(stage.scene(), map) << "without the window the map shows in full light";
    engine::notify(news::kExitWar, "0");
    stage.waitFor("chapterName");
    EXPECT_FALSE(stage.driver.find("btnFight"));
}

TEST(StagePopup, ASecondFingerCannotCloseWhatTheFightNeeds) {
    for (const bool wholeDungeon : {true, false}) {
        Session session;
        Stage& stage = session.stage;
        const auto window = openDungeon(session);
        if (!wholeDungeon) tapFlag(stage, 1);
        // The first finger is put down before the fight is tapped and lifted after it. The order
        // around it differs by case: the dungeon's own close button has to be pressed before the
        // pop-up opens over it, while the spot at 20,20 closes a pop-up and needs it open first.
        Finger closing(stage, wholeDungeon ? "close" : "20,20");
        if (wholeDungeon) tapFlag(stage, 1);
        Finger(stage, "btnFight", 8).lift(0);
        closing.lift();
        stage.waitFor("\"开始战斗\"");
        EXPECT_TRUE(window->parent() && UIFubenSub::isEnterWithClick()) << wholeDungeon;
    }
}

TEST(StagePopup, AFirstWinBringsNoMoreThanItsResultShows) {
    for (const int number : {5, 6, 10}) {
        Session session;
        session.server.withRole([](auto&, auto& role) { role.props.clear(); });
        // The stage before the one to be won is cleared, for number 5 that is 110104. The
        // formatted string is a temporary that lives until the end of this whole call, so its
        // c_str() must not be kept beyond it.
        openDungeon(session,
                    {strFormat("clear %d", 110100 + number - 1).c_str(), "set level 9", "set rewardedLevel 9"});
        winStage(session, number);
        session.server.withRole([&](auto&, auto& role) { EXPECT_EQ(role.props.size(), 2u) << number; });
    }
}

// Wins stages 13, 14 and 15 in one session, each opening the next. The count under achievement
// 1000 follows the stage number up to 14 and then stands still, so the win of 15 must leave it at
// 14.
TEST(StagePopup, TheGiftsOfTheFirstChapterEndWithItsFourteenthStage) {
    Session session;
    openDungeon(session, {"clear 110112", "set level 9", "set rewardedLevel 9"});
    for (const auto& [number, gifts] : {std::pair{13, 13}, {14, 14}, {15, 14}}) {
        winStage(session, number);
        session.server.withRole([&](auto&, auto& role) { EXPECT_EQ(role.achievements[1000], gifts); });
    }
    const std::string held = Session::belongings();
    session.reload();
    EXPECT_EQ(Session::belongings(), held);
}

// The two runs differ in the number given of prop 4001 alone: none leads the guide to step 2803,
// one to step 2800, read right after the fight is tapped.
TEST(StagePopup, OnlyALordWithAPotionIsTaughtToUseOne) {
    for (const auto& [potions, step] : {std::pair{"give 2 4001 0", 2803}, {"give 2 4001 1", 2800}}) {
        Session session;
        openDungeon(session, {"clear 110111", potions});
        tapFlag(session.stage, 12);
        session.stage.tap("btnFight");
        EXPECT_EQ(role()->guide_step, step);
    }
}

TEST(Clearers, TheListSlidesOnceAndARefreshPutsItBack) {
    Session session;
    Stage& stage = session.stage;
    openFirstStage(session);
    const engine::Widget* root = popup(stage)->layoutRoot();
    stage.tap("btnPop");
    stage.waitFor("recent");
    // The place of the slid window is kept as the measure for the second opening further down.
    const float open = root->position().x;
    EXPECT_LT(open, 0);
    stage.tap("160,300");  // on the panel only since it has slid
    ASSERT_TRUE(stage.driver.find("btnFight"));

    stage.tap("saodangSingle");
    stage.waitFor("\"第一战\"");
    stage.tap("20,20");
    // The sweep has refreshed the pop-up beneath the result, which puts the window back to 0 and
    // lets the list be opened again.
    EXPECT_EQ(root->position().x, 0);
    stage.tap("btnPop");
    // This second tap hits the button while the window is moving. It must neither turn the slide
    // round nor add to it, so after a second the place equals the first one exactly.
    stage.tap("930,315");  // the same button, on its way
    stage.seconds(1);
    EXPECT_EQ(root->position().x, open);
    // The list was opened twice but asked for once.
    EXPECT_EQ(session.server.frames(3115).size(), 1u);
}

TEST(Orders, AnOfferWhosePriceNeverCameClosesByATap) {
    Session session;
    Stage& stage = session.stage;
    engine::notify(news::kNetChange);
    // Held by a Ref, so the object is still there to be asked for its parent after it has left the
    // scene.
    const engine::Ref<BuyJunlingLayer> offer = BuyJunlingLayer::create();
    stage.show(offer);
    ASSERT_TRUE(stage.waitUntil([&] { return stage.wasPosted(news::kReconnected); }));
    stage.tap("568,320");
    EXPECT_FALSE(offer->parent());
}

TEST(Orders, TooFewForAFightAreOfferedAndFilledUp) {
    Session session;
    Stage& stage = session.stage;
    openDungeon(session, {"set military 0", "set gold 888"});
    tapFlag(stage, 1);
    stage.tap("btnFight");
    stage.waitFor("\"军令购买\"");
    stage.tap("20,20");
    // Just the client's gold is emptied, so the refusal comes from the client's own check; the
    // server still has 888 and accepts the purchase once the figure is restored.
    role()->gold = 0;
    stage.tap("exchangeBtn");
    EXPECT_TRUE(reads(stage, "金元宝不足购买军令了, 请充值"));
    role()->gold = 888;
    stage.tap("exchangeBtn");
    EXPECT_TRUE(reads(stage, "购买成功"));
    EXPECT_EQ(role()->military, role()->military_max);
    // The pop-up lies under the offer and has to show the new number without being opened again.
    EXPECT_EQ(textOf(popup(stage), "junlingLimit"), std::to_string(role()->military));
    EXPECT_EQ(std::to_string(role()->gold), session.server.run("get gold"));
    stage.tap("exchangeBtn");
    EXPECT_TRUE(reads(stage, "军令已满~"));

    stage.tap("close");
    role()->military = 0;
    session.server.run("refuse 3014");  // which counts as no purchase left
    stage.tap("btnFight");
    stage.tap("exchangeBtn");
    EXPECT_TRUE(reads(stage, "当天购买军令次数达到上限, 您可以充值VIP增加购买次数，或者明天再来试试吧~"));
}

namespace {

// One row for each press that sends a command. prepare brings the screen to where press can be
// made, answered and refused are the texts expected after either outcome, and leave is where to
// tap to close a result. Rows whose two texts are equal open their window even when the server
// refuses. The clearers fight is written by position because it fills the two further texts
// between refused and leave, so a new field in Press would shift its values.
const Press kPresses[] = {
    {.name = "a chest",
     .command = 3204,
     .press = [](Session& s) { s.stage.tap("starBoxItem1/btn"); },
     .answered = "奖励领取成功！",
     .refused = "领取奖励失败",
     .prepare =
         [](Session& s) {
             openDungeon(s, {"clear 110106"});
             s.stage.tap("starBox");
         }},
    {.name = "a sweep",
     .command = 3205,
     .press = [](Session& s) { s.stage.tap("saodangSingle"); },
     .answered = "第一战",
     .refused = "扫荡失败...",
     .leave = "20,20",
     .prepare = openFirstStage},
    {.name = "all sweeps",
     .command = 3205,
     .press = [](Session& s) { s.stage.tap("saodangAll"); },
     .answered = "第二战",
     .refused = "扫荡失败...",
     .leave = "20,20",
     .prepare = openFirstStage},
    {.name = "a reset",
     .command = 3200,
     .press = [](Session& s) { s.stage.tap("ok"); },
     .answered = "购买成功",
     .refused = "购买副本次数失败",
     .prepare =
         [](Session& s) {
             openFirstStage(s);
             // The server must agree that no attacks are left, or the answered case of this row
             // would be refused.
             useUpAttacks(s);
             s.stage.tap("btnReset");
         }},
    {.name = "clearers",
     .command = 3115,
     .press = [](Session& s) { s.stage.tap("btnPop"); },
     .answered = "最近通关",
     .refused = "最近通关",
     .prepare = openFirstStage},
    {"a clearers fight", 3203, [](Session& s) { s.stage.tap("player1"); }, "跳过战斗", "兑换码无效，正在退出战斗",
     "连接超时，正在退出战斗", "数据发送失败，正在退出战斗", nullptr,
     [](Session& s) {
         openFirstStage(s);
         s.stage.tap("btnPop");
         s.stage.waitFor("player1");
     }},
    {"the price of orders", 3014, [](Session& s) { open<BuyJunlingLayer>(s.stage); }, "军令购买", "军令购买"},
    {.name = "orders",
     .command = 3503,
     .press = [](Session& s) { s.stage.tap("exchangeBtn"); },
     .answered = "购买成功",
     .refused = "购买失败，请重试",
     .prepare =
         [](Session& s) {
             // Both sides are emptied: a client with full orders would not send the purchase.
             s.server.run("set military 0");
             role()->military = 0;
             open<BuyJunlingLayer>(s.stage);
         }},
};

}  // namespace

// Both suites run over the same rows, so a new press has to satisfy the two of them.
INSTANTIATE_TEST_SUITE_P(Dungeon, WorldsTest, testing::ValuesIn(kPresses), WorldsTest::nameOf);
INSTANTIATE_TEST_SUITE_P(Dungeon, BooksTest, testing::ValuesIn(kPresses), BooksTest::nameOf);

// Walks through the screens in one session, from the third chapter back to the first, so each
// picture depends on the taps before it. The half second ahead of a shot lets movements come to
// rest.
TEST(Dungeon, Pictures) {
    Session session(engine::Window::Mode::OffScreen);
    Stage& stage = session.stage;
    const auto shot = [&](const char* name) {
        stage.seconds(0.5);
        stage.shot(std::string("dungeon_") + name);
    };
    openDungeon(session, {"clear 130105 2", "clear 110112", "give 2 1204 4"});
    shot("chapter3");
    stage.tap("btnPrev");
    shot("chapter2");
    stage.tap("btnPrev");
    stage.drag("568,520", {500, 0});
    stage.seconds(2);
    shot("chapter1");
    stage.tap("starBox");
    stage.tap("starBoxItem1/btn");
    stage.waitFor("yiLingQu");
    stage.seconds(2);
    shot("chests");
    stage.tap("close");
    UIFuben::openFubenSection(110106);
    shot("pointer");
    stage.tap("quan");
    shot("stage");
    // Kept down during the shot, since the tips belong to a held finger, and lifted before the
    // next tap.
    Finger finger(stage, "tongGuan2/icon");
    shot("targets");
    finger.lift();
    stage.tap("btnPop");
    stage.waitFor("recent");
    shot("clearers");
    // The orders are raised on both sides, the stars on the client alone, which is enough for its
    // check that a sweep needs three.
    role()->military = 99;
    session.server.run("set military 99");
    stageOf(110106).stars = 3;
    stage.tap("saodangAll");
    stage.waitFor("saoDangResult");
    shot("sweep");
    stage.tap("20,20");
    stage.tap("btnReset");
    shot("reset");
    stage.tap("close");
    open<BuyJunlingLayer>(stage);
    stage.waitFor("exchangeBtn");
    shot("orders");
}

// Takes the same screens at their two extremes: a new player without orders or clearers, then one
// near the end with large numbers, a long name and the longest story. shot() makes its taps first,
// waits for the answers and then a second more for movements.
TEST(Dungeon, PicturesOfTheLeastAndTheMost) {
    Session session(engine::Window::Mode::OffScreen);
    Stage& stage = session.stage;
    const auto shot = [&](const char* name, std::initializer_list<const char*> taps = {}) {
        for (const char* target : taps) stage.tap(target);
        session.settle();
        stage.seconds(1);
        stage.shot(std::string("dungeon_") + name);
    };
    openDungeon(session, {"set military 0", "refuse 3115"});
    role()->name = "常山赵子龙W";
    shot("new");
    shot("chests_locked", {"starBox"});
    shot("stage_new", {"close", "pass1/flag"});
    shot("clearers_none", {"btnPop"});
    // The same session is used again for the second player, so the windows of the first one are
    // cleared away before the dungeon is opened anew.
    stage.scene()->removeAllChildren();
    UIModelLayer::clearPrestrainLayer();

    // Static, so that the lambda below can use it with an empty capture list even where the
    // subscript binds it to a reference.
    static constexpr int kBoss = 110118;  // has the longest story
    openDungeon(session, {"normal", "clear 130118", "give 2 1204 99999", "set military 999", "set level 60",
                          "set rewardedLevel 60"});
    session.server.withRole([](auto& world, auto&) { world.clears[kBoss].assign(5, {"常山赵子龙W", 60, 3, 1}); });
    shot("cleared");
    for (const char* button : {"btnNext", "btnNext"}) stage.tap(button);
    for (int swipe = 0; swipe < 3; ++swipe) stage.drag("1000,520", {-900, 0});
    shot("end");
    UIFuben::openFubenSection(kBoss);
    shot("stage_largest", {"quan", "btnPop"});
    shot("sweep_once", {"saodangSingle"});
    stageOf(kBoss).attacksLeft = 0;
    for (BarriaModule* progress : game()->getBarrialList()) progress->state = 0;
    shot("reset_none_left", {"20,20", "btnReset"});
    stage.tap("close");

    const auto result = OneKeyClearFubenLayer::create();
    for (int battle = 0; battle < 2; ++battle) {
        // INT32_MAX has ten digits, 2147483647, the widest number such a count can put on a label.
        // Two battles with four things each fill the rows.
        result->addReward({{.type = AchievementReward::kExp, .count = INT32_MAX},
                           {.type = AchievementReward::kSilver, .count = INT32_MAX},
                           {.code = 2003},
                           {.code = 2004},
                           {.code = 30050},
                           {.code = 9011}});
    }
    result->updateData();
    stage.show(result);
    shot("sweep_largest");
}
