/*
 * Plays the runner game through its touches and buttons and compares what the screen, the role's
 * silver and the server's log of reports show afterwards. A run starts in the entry window, goes
 * through steering or a thrown stake to report 3114, and ends in the result layer, a retry box or
 * the way back to the post house. Tests that need no server make a Stage; the others make a
 * Session, whose server can be told to refuse, hold or release the report. Runner seeds the course
 * before it enters, so expected metres can be exact.
 */
#include "posthouse/Runner.h"
#include "scene/posthouse/PostResultLayer.h"
#include "support/Player.h"
#include "support/Worlds.h"
#include "uiCommon/modelwindow/UIMessgaeLayer.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"

namespace {

// Runner hands it to srand48 before entering. The 12 metres of the unsteered run below belong to
// this course, so another seed may need other numbers.
constexpr long kSeed = 7;
// The script lines for the server spell the same number as text, so both have to change together.
constexpr int kReport = 3114;

// std::stoi takes the leading digits and drops the rest, so "1m" gives 1. A label that starts with
// no number throws.
int numberOf(Stage& stage, const char* name) { return std::stoi(textOf(stage.scene(), name)); }

void rideToTheEnd(Runner& runner) {
    // The cap makes a ride that doesn't end fail in a later expectation instead of hanging.
    for (int frame = 0; frame < 2000 && !runner.isOver(); ++frame) runner.dodge();
}

void expectSameAfterLogin(Session& session) {
    const std::string before = Session::belongings();
    session.reload();
    EXPECT_EQ(Session::belongings(), before);
}

// --- Steering and collecting ---

TEST(Runner, ASwipeOfFiftyPointsOrAButtonChangesOneLane) {
    Stage stage;
    Runner runner(stage, kSeed);
    const float middle = Runner::rider()->position().y;
    const auto lanesUp = [&] {
        // Ten frames let a change of lane finish. Lanes lie about 100 apart, so the rounded
        // quotient is 1 for one lane up and -1 for one down.
        stage.frames(10);
        return std::lround((Runner::rider()->position().y - middle) / 100);
    };
    runner.swipe(49);
    EXPECT_EQ(lanesUp(), 0);
    runner.swipe(50);
    runner.swipe(-50);  // while he is between two lanes
    EXPECT_EQ(lanesUp(), 1);
    stage.tap("upBtn");
    EXPECT_EQ(lanesUp(), 1) << "the road ends";
    // 400 points are eight times the threshold of 50 and still move him by one lane.
    stage.drag("600,500", {0, -400});
    EXPECT_EQ(lanesUp(), 0) << "one lane for each touch";
    stage.tap("downBtn");
    EXPECT_EQ(lanesUp(), -1);
}

TEST(Runner, CoinsCountWhenTheyLand) {
    Stage stage;
    Runner runner(stage, kSeed);
    Runner::throwAtRider(SpriteAddSilver::kClass);
    Runner::throwAtRider(SpriteSubSilver::kClass);
    stage.seconds(0.9);
    EXPECT_EQ(countOf<SpriteSilver>(), 2) << "in the air";
    EXPECT_EQ(runner.read("gainValue"), "0");
    stage.seconds(0.3);
    EXPECT_EQ(countOf<SpriteSilver>(), 0);
    EXPECT_EQ(runner.read("gainValue"), "-10");
}

TEST(Runner, AGameThatGoesTakesItsCoinsAlongAndTheNextOneStartsAfresh) {
    Stage stage;
    Runner first(stage, kSeed);
    Runner::throwAtRider(SpriteAddSilver::kClass);
    stage.seconds(0.5);
    ASSERT_EQ(countOf<SpriteSilver>(), 1);
    // The coins have to go with the node itself, so they are counted before EndGame() is called.
    allShown<PostHouseGame>().at(0)->remove();
    EXPECT_EQ(countOf<SpriteSilver>(), 0);
    PostHouseGame::EndGame();

    run(stage, engine::Scene::create());
    Runner second(stage, kSeed);
    // Longer than the 0.9 + 0.3 seconds in which the coins above landed, so one left over from the
    // first game would have counted by now.
    stage.seconds(1.3);
    EXPECT_EQ(second.read("gainValue"), "0");
    EXPECT_EQ(second.read("lengthValue"), "1m");
}

// --- The reward ---

TEST(Runner, SwipesPassTheStakesToTheFinishAndTheBestReward) {
    Session session;
    Stage& stage = session.stage;
    const int silver = role()->sliver;
    Runner runner(stage, kSeed);
    rideToTheEnd(runner);
    // Both labels are read now because they go with the game once the result layer comes.
    const int meters = numberOf(stage, "lengthValue");
    const int coins = numberOf(stage, "gainValue");
    EXPECT_GE(meters, 60);
    EXPECT_NE(coins, 0);

    stage.waitFor("distanceValue");
    EXPECT_EQ(countOf<PostHouseGame>() + countOf<PostHouse>(), 0);
    EXPECT_EQ(numberOf(stage, "distanceValue"), meters);
    // A ride of 60 metres would give 1200 + 10 * 60 = 1800; the coins are listed apart and added
    // to the silver below.
    EXPECT_EQ(numberOf(stage, "shouyiValue"), 1200 + 10 * meters);
    EXPECT_EQ(numberOf(stage, "shouyiValue2"), coins);
    EXPECT_TRUE(stage.driver.find("award3"));
    EXPECT_EQ(role()->sliver, silver + 1200 + 10 * meters + coins);
    EXPECT_EQ(session.server.frames(kReport).size(), 1u);
    expectSameAfterLogin(session);
}

TEST(Runner, AStakeEndsTheRunWithTheRewardOfItsMetres) {
    Session session;
    Stage& stage = session.stage;
    Runner runner(stage, kSeed);
    // Nobody steers, so a stake stops him at 12 metres, which are worth 150 + 48 = 198.
    stage.waitFor("distanceValue");
    EXPECT_EQ(numberOf(stage, "distanceValue"), 12);
    EXPECT_EQ(numberOf(stage, "shouyiValue"), 150 + 4 * 12);
    EXPECT_EQ(std::ranges::count(stage.posts, news::kAchievement, &Stage::Post::notice), 2);
    EXPECT_EQ(session.server.frames(kReport).size(), 1u);
    expectSameAfterLogin(session);
}

TEST(Runner, ACoinTouchedTogetherWithAStakeLandsButCountsNoMore) {
    Session session;
    // While the answer is held no result layer replaces the game, and gainValue can be read to the
    // end.
    session.server.run("hold 3114");
    Runner runner(session.stage, kSeed);
    // No frame passes between the two throws, so the same test for collisions meets both the stake
    // and the coin.
    Runner::throwAtRider(SpriteBlock::kClass);
    Runner::throwAtRider(SpriteAddSilver::kClass);
    session.stage.seconds(0.5);
    EXPECT_EQ(countOf<SpriteSilver>(), 1);
    session.stage.seconds(1);
    EXPECT_EQ(countOf<SpriteSilver>(), 0);
    EXPECT_EQ(runner.read("gainValue"), "0");
}

TEST(Runner, TwoAcceptedRetriesBringOneReward) {
    Session session;
    Stage& stage = session.stage;
    session.server.run("refuse 3114 1009 x1");
    const int silver = role()->sliver;
    Runner runner(stage, kSeed);
    // Keeps the game object in existence after the first accepted answer has taken it off the
    // scene, for the second answer is still to come.
    const engine::Ref<PostHouseGame> outlivesItsRemoval = allShown<PostHouseGame>().at(0);
    runner.fall();
    EXPECT_TRUE(reads(stage, "结算奖励失败,请检查网络连接"));
    stage.seconds(15);
    stage.waitText("Detail", "获取奖励失败，点击确认重新获取");
    // With the answers held, both taps send a report before either is answered: one refused and
    // two retried make 3.
    session.server.run("hold 3114");
    stage.tap("ok");
    stage.tap("ok");
    session.settle();
    session.server.run("release 3114");
    session.settle();

    const auto reports = session.server.frames(kReport);
    ASSERT_EQ(reports.size(), 3u);
    EXPECT_EQ(reports[2].body, reports[0].body);
    EXPECT_EQ(countOf<PostResultLayer>(), 1);
    EXPECT_EQ(role()->sliver, silver + 50);
}

TEST(Runner, LaterBoxesLeadBackToThePostHouse) {
    Session session;
    Stage& stage = session.stage;
    session.server.run("refuse 3114");
    Runner(stage, kSeed).fall();
    // A box comes about every 15 seconds, so 45 bring three. The first offers a retry, as in the
    // test above, but the topmost one leads back, and the count of reports stays at 1.
    stage.seconds(45);
    EXPECT_EQ(allShown<UIMessgaeLayer>().size(), 3u);
    EXPECT_TRUE(reads(stage, "请检查网络, 回到驿站休息下吧"));
    stage.tap("ok");
    EXPECT_EQ(countOf<PostHouseGame>(), 0);
    EXPECT_EQ(countOf<PostHouse>(), 1);
    session.settle();
    EXPECT_EQ(session.server.frames(kReport).size(), 1u);
}

TEST(Runner, ALateAnswerPaysForTheRunThatWasGivenUpAndLeavesTheNextOneAlone) {
    Session session;
    Stage& stage = session.stage;
    const int silver = role()->sliver;
    // x1 holds one report, so the second run gets its own answer and reaches its result in the
    // last line.
    session.server.run("hold 3114 x1");
    Runner(stage, kSeed).fall();
    stage.seconds(30);
    stage.tap("ok");
    ASSERT_EQ(countOf<PostHouseGame>(), 0);
    stage.tap("enter");
    stage.seconds(1);
    Runner::throwAtRider(SpriteAddSilver::kClass);
    stage.seconds(0.2);
    session.server.run("release 3114");
    session.settle();
    EXPECT_EQ(role()->sliver, silver + 50);
    EXPECT_EQ(countOf<PostResultLayer>(), 0);
    EXPECT_EQ(countOf<PostHouse>(), 1);
    // The coin of the second run is still in the air, so the late answer didn't end that run.
    EXPECT_EQ(countOf<SpriteSilver>(), 1);
    stage.waitFor("distanceValue");
}

TEST(Runner, MoreSilverThanTheCoinsWereWorthIsNotReported) {
    Session session;
    Stage& stage = session.stage;
    Runner runner(stage, kSeed);
    stage.seconds(1);
    PostHouseGame::changeGameSilver(21);
    runner.fall();
    stage.waitText("Detail", "游戏数据异常，请重启游戏");
    // Gives a report time to reach the server, without which an empty log would prove little.
    session.settle();
    EXPECT_TRUE(session.server.frames(kReport).empty());
}

const Press kPresses[] = {
    {.name = "a run",
     .command = kReport,
     .press =
         [](Session& session) {
             Runner runner(session.stage, kSeed);
             runner.fall();
         },
     .answered = "跑商结果",
     .refused = "结算奖励失败,请检查网络连接",
     .leave = nullptr},
};
INSTANTIATE_TEST_SUITE_P(PostHouse, WorldsTest, testing::ValuesIn(kPresses), WorldsTest::nameOf);
INSTANTIATE_TEST_SUITE_P(PostHouse, BooksTest, testing::ValuesIn(kPresses), BooksTest::nameOf);

// --- The entry window ---

TEST(PostHouse, TheFirstVisitIsGuidedIntoARun) {
    Session session;
    Stage& stage = session.stage;
    NewGuideLayer::initNewGuideInfoMap();
    const auto house = open<PostHouse>(stage);
    house->checkNewGuide();
    EXPECT_EQ(role()->guide_step, kGuidePostHouse);
    for (int page = 0; page < 9 && !stage.driver.find("quan"); ++page) stage.tap("900,500");
    stage.tap("quan");
    EXPECT_EQ(countOf<PostHouseGame>(), 1);

    house->checkNewGuide();
    EXPECT_EQ(role()->guide_step, 2201);
    EXPECT_EQ(countOf<NewGuideLayer>(), 0);
}

TEST(PostHouse, FromAfarOnlyTheHelpOpensAndItTellsTheTable) {
    Stage stage;
    const auto house = open<PostHouse>(stage);
    house->setAllBtnEnabled(false);
    const engine::Vec2 start = house->find("enter")->worldPosition();
    // The tap goes to the button's place on the screen, in the "x,y" form, and must not start a
    // game.
    stage.tap(strFormat("%g,%g", start.x, start.y));
    EXPECT_EQ(countOf<PostHouseGame>(), 0);
    stage.tap("jiangli");
    // No Runner is made here, whose constructor would have reloaded the table.
    PostHouseCfgUtils::getInstance()->reloadXml();
    for (const auto& band : PostHouseCfgUtils::getInstance()->getCfg()->gameEnd.distances) {
        // A band of 150 with a rate of 4 is looked up as "150 + 每米 4".
        EXPECT_TRUE(stage.driver.find(strFormat("\"%d + 每米 %g\"", band.reward[0].count, band.distanceRate)));
    }
}

TEST(PostHouse, Pictures) {
    Session session(engine::Window::Mode::OffScreen);
    Stage& stage = session.stage;
    const auto house = open<PostHouse>(stage);
    stage.shot("post_entry");
    house->setAllBtnEnabled(false);
    stage.frames(1);
    stage.shot("post_entry_from_afar");
    stage.tap("jiangli");
    stage.shot("post_help");
    // Runner opens a post house of its own, so the one photographed so far has to go first.
    stage.scene()->removeAllChildren();

    Runner runner(stage, kSeed);
    stage.shot("post_ready");
    while (numberOf(stage, "lengthValue") < 19) runner.dodge();
    stage.shot("post_running");
    rideToTheEnd(runner);
    stage.seconds(1);
    stage.shot("post_finish");
    stage.waitFor("distanceValue");
    stage.shot("post_result_finish");
    stage.tap("close");

    session.server.run("refuse 3114 1009 x1");
    // isOver() asks whether the notice was ever posted. With the posts of the first run kept, the
    // blind one would seem over at once.
    stage.posts.clear();
    Runner blind(stage, kSeed);
    stage.waitUntil([&] { return blind.isOver(); });
    stage.shot("post_stake");
    stage.seconds(1);
    stage.shot("post_fallen");
    stage.waitFor("ok");
    stage.shot("post_retry");
    stage.tap("ok");
    stage.waitFor("distanceValue");
    stage.shot("post_result_stake");
    allShown<PostResultLayer>().at(0)->setResultInfo({.distance = 3, .reward = {{5, 0, 0, 56}, {5, 0, 0, -30}}});
    stage.frames(1);
    stage.shot("post_result_no_goods");
}

}  // namespace
