/*
 * Opens the dungeon window against the session's server and plays it through taps. A fight is
 * either told to the map by two notices or really fought up to the buttons of its result; then the
 * tests look at orders, stars, the chapter on view, the guide's step and the chests. The commands
 * given to openDungeon set the progress before the client reloads. Links to a stage, lost
 * resources, empty tables and a shortened reply are covered too.
 */
#include "Dungeon.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "support/Player.h"
#include "support/Table.h"
#include "tool/ChallengeRewardsUtil.h"
#include "tool/HierarchyCfgUtils.h"
#include "tool/MonsterCfgUtils.h"
#include "tool/PropsInfoUtils.h"
#include "uiLogin/sceneHome/fuben/ChallengeRewardLayer.h"

namespace {

/// What the battle tells the map, without the battle.
void fight(Stage& stage, int number, const char* stars) {
    // The pop-up has to open although the next tap closes it, because the number enters nowhere
    // else: it tells the map which stage the coming stars belong to.
    tapFlag(stage, number);
    stage.tap("20,20");
    // Set by hand, since no start button is pressed here, and before the notices go out.
    UIFubenSub::setEnterWithClick(true);
    engine::notify(news::kStageFought, stars);
    engine::notify(news::kExitWar, stars);
    stage.frames(2);
}

/// The battle itself, from its start button to the buttons of its result.
void fightOut(Session& session, const char* outcome) {
    // The outcome is given to the server before the battle starts. The wait is bounded: 20000
    // frames of 0.1 seconds are 2000 seconds of battle, and after that a missing button shows up
    // in the caller's next tap.
    session.server.run(outcome);
    session.stage.tap("\"开始战斗\"");
    for (int frame = 0; frame < 20000 && !session.stage.driver.find("btn_OK"); ++frame) engine::runFrame(0.1f);
}

bool isChestOpen(const UIFuben* window) {
    // Compares textures, so the open chest must not share one with the closed chest.
    return window->find<engine::ImageView>("starBox")->frame()->texture ==
           engine::SpriteFrame::load("v1_fubenditu_starbox_open.png")->texture;
}

}  // namespace

TEST(DungeonMap, AFightCostsOrdersAndOnlyAWinCounts) {
    Session session;
    Stage& stage = session.stage;
    const auto window = openDungeon(session, {"clear 110101 2"});
    const int orders = role()->military;
    EXPECT_FALSE(stage.driver.find("pass3/flag"));

    fight(stage, 2, "0");
    EXPECT_EQ(role()->military, orders - 1);
    EXPECT_GT(role()->battle_exp, 0);
    EXPECT_EQ(stageOf(110102).attacksLeft, 10);
    EXPECT_FALSE(stage.wasPosted(news::kAchievement));
    EXPECT_FALSE(stage.driver.find("pass3/flag"));

    fight(stage, 2, "3");
    fight(stage, 2, "1");
    // The lost fight cost an order but no attack: three orders are gone, and 10 - 2 = 8 attacks
    // are left. The stars are 2 from the first stage and 3 from the second, whose best result the
    // later single star doesn't lower.
    EXPECT_EQ(stageOf(110102).attacksLeft, 8);
    EXPECT_EQ(textOf(window, "valueLeft"), "5");
    EXPECT_EQ(textOf(window, "junlinNum"), strFormat("%d/%d", orders - 3, role()->military_max));
    EXPECT_TRUE(stage.driver.find("pass3/flag"));

    stage.tap("close");
    engine::notify(news::kStageFought, "3");  // some other battle's
    EXPECT_EQ(role()->military, orders - 3);
    EXPECT_TRUE(stage.wasPlayed("home.mp3"));
}

TEST(DungeonMap, TheLastStageOpensTheNextChapter) {
    Session session;
    Stage& stage = session.stage;
    openFeatures();
    // Seventeen stages at three stars; with the eighteenth that makes 18 x 3 = 54. Winning it the
    // first time moves the map on, winning it again doesn't.
    const auto window = openDungeon(session, {"clear 110117"});
    EXPECT_FALSE(stage.driver.find("btnNext"));

    fight(stage, 18, "3");
    EXPECT_EQ(textOf(window, "chapterName"), "讨伐董卓");
    stage.tap("btnPrev");
    EXPECT_EQ(textOf(window, "valueLeft"), "54");
    fight(stage, 18, "3");
    EXPECT_EQ(textOf(window, "chapterName"), "黄巾之乱");
    EXPECT_TRUE(stage.driver.find("btnNext"));
}

TEST(DungeonMap, TheNoticeOfAFeatureNamesTheStageWonThoughTheMapHasMovedOn) {
    Session session;
    Stage& stage = session.stage;
    const FUNCTION_LOCK_XML* feature = UnLockCfgUtils::shareInstance()->getFunction(kUnlockAchievements);
    // The table is shared by the program, so the usual code goes back in at the end; otherwise
    // later tests would find the feature tied to stage 110118.
    const int usual = std::exchange(const_cast<FUNCTION_LOCK_XML*>(feature)->unlock_code, 110118);
    openDungeon(session, {"clear 110117"});
    fight(stage, 18, "3");
    EXPECT_TRUE(reads(stage, feature->name)) << stage.driver.describe();
    const_cast<FUNCTION_LOCK_XML*>(feature)->unlock_code = usual;
}

TEST(DungeonMap, AWindowBuiltBeforeTheProgressCameOpensWhereThePlayerIs) {
    Session session;
    // Built and dropped at a time when the client doesn't know the progress yet; the window opened
    // next must not be stuck with that state.
    UIFuben::create();
    const auto window = openDungeon(session, {"clear 120103"});
    EXPECT_EQ(textOf(window, "chapterName"), "讨伐董卓");
    EXPECT_TRUE(session.stage.driver.find("pass4/flag"));
}

TEST(DungeonMap, WithoutOrdersItCountsDownToTheNext) {
    Session session;
    const auto window = openDungeon(session);
    role()->military = 0;
    role()->military_time = 125;
    // Leaves the last digit open, as 125 seconds start at 02:05 and a few may have passed already.
    session.stage.waitText("junlinNum", "02:0");
    role()->military = 1;
    session.stage.waitText("junlinNum", "1/");
}

TEST(DungeonMap, TheGuideLeadsToTheFirstFightAndOutAfterIt) {
    Session session;
    Stage& stage = session.stage;
    const auto window = openDungeon(session);
    NewGuideLayer::gotoNewGuide(kGuideFirstFlag);
    engine::notify(news::kGuideStep);
    stage.tap("quan");
    EXPECT_EQ(role()->guide_step, kGuideEnterFight);
    EXPECT_TRUE(stage.driver.find("btnFight"));
    // The guide's layer has to go first, or it could take the tap meant to close the pop-up.
    stage.scene()->removeChild(NewGuideLayer::kTag);
    stage.seconds(0.4);
    stage.tap("20,20");

    fight(stage, 1, "3");
    EXPECT_EQ(role()->guide_step, kGuideTraining);
    stage.tap("quan");
    EXPECT_FALSE(window->parent());
}

TEST(DungeonMap, AFirstWinBringsItsLessonHoweverThePlayerLeaves) {
    enum Way { Leaves, LosesAnotherFight, ClosesTheProgram };
    const struct {
        int number, step;
        Way way;
        int features;  // that open with the stage
    } lessons[] = {{1, 1101, LosesAnotherFight, 0}, {3, 1301, ClosesTheProgram, 0},  {5, 1501, Leaves, 2},
                   {6, 1601, ClosesTheProgram, 1},  {8, 1701, LosesAnotherFight, 1}, {10, 1801, Leaves, 1}};
    for (const auto& [number, step, way, features] : lessons) {
        SCOPED_TRACE(step);
        Session session;
        Stage& stage = session.stage;
        const std::string before = strFormat("clear %d", 110100 + number - 1);
        openDungeon(session, {before.c_str(), "set level 9", "set rewardedLevel 9"});
        NewGuideLayer::initNewGuideInfoMap();
        tapFlag(stage, number);
        stage.tap("btnFight");
        fightOut(session, "win");
        if (way == LosesAnotherFight) {
            stage.tap("btn_Refight");
            fightOut(session, "lose");
        }
        // Closed at the result, before btn_OK: after the new login the lesson has to come from
        // what was saved.
        if (way == ClosesTheProgram) {
            stage.restart();
            session.login();
            NewGuideLayer::initNewGuideInfoMap();
            open<UIFuben>(stage);
        } else {
            stage.tap("btn_OK");
            stage.waitFor("starBox");
        }
        // Later a notice would come over the guide's line, and take the press that is meant for it.
        EXPECT_EQ(countOf<UnLock>(), features);
        // A press for each notice and one for the guide's line: with 2 features that is three.
        for (int press = 0; press <= features; ++press) stage.tap("20,20");
        stage.tap("quan");
        EXPECT_EQ(role()->guide_step, step + 1);
    }
}

TEST(DungeonMap, ALinkToAStagePointsAtItAndLeavesTheGuideAlone) {
    Session session;
    Stage& stage = session.stage;
    openDungeon(session, {"clear 120115"})->remove();
    // What was sent so far is dropped, so that frames(3602) tells of nothing but what follows the
    // link.
    session.server.forget();
    UIFuben::openFubenSection(110114);
    stage.tap("quan");
    stage.waitText("passName", stageOf(110114).name);
    session.settle();
    EXPECT_EQ(role()->guide_step, kGuideFinished);
    EXPECT_TRUE(session.server.frames(3602).empty());
}

TEST(DungeonMap, OpenedByALinkItLiesBelowWhatItOpens) {
    Session session;
    Stage& stage = session.stage;
    const auto window = openDungeon(session, {"clear 110106"});
    // A window shown again with this z would cover the chest window it opens, and the last tap
    // would miss.
    window->setZ(kWindowZ);  // as the home screen leaves it
    window->remove();
    UIFuben::openFubenSection(110103);
    stage.tap("20,20");
    stage.tap("starBox");
    stage.tap("starBoxItem1/btn");
}

TEST(DungeonMap, WithoutItsFlameItOpensAllTheSame) {
    Session session;
    loseResources(session.stage, {"chp_fightting_std"});
    const auto window = openDungeon(session);
    session.stage.seconds(0.5);
    EXPECT_TRUE(window->find("flag")->children().empty());
}

namespace {

/// An update may leave a table behind what the server sends.
template <class Reader>
void visitWithout(Session& session, Reader* reader, const char* file, std::initializer_list<const char*> taps) {
    SCOPED_TRACE(file);
    // Declared before the window, so the window's reference is released while the empty table is
    // still in place.
    const OtherTable empty(session.stage, reader, file, "<t/>");
    const auto window = openDungeon(session, {"clear 110106", "give 2 1204 1"});
    for (const char* target : taps) {
        session.stage.tap(target);
        session.settle();
        session.stage.seconds(0.5);
    }
    EXPECT_FALSE(window->parent());
    UIModelLayer::clearPrestrainLayer();
}

}  // namespace

TEST(DungeonMap, WorksWithAnyTableEmpty) {
    Session session;
    visitWithout(session, ChallengeRewardsUtil::shareInstance(), "challengeRewards.xml", {"starBox", "close"});
    visitWithout(session, MonsterCfgUtils::shareInstance(), "monsterCfg.xml", {"pass6/flag", "close"});
    visitWithout(session, ChaptersInfoUtils::shareInstance(), "chaptersInfo.xml", {"starBox", "close", "close"});
    const auto sweep = {"pass6/flag", "trophy1/frame", "saodangSingle", "20,20", "close", "close"};
    visitWithout(session, PropsInfoUtils::shareInstance(), "resConfig.xml", sweep);
    visitWithout(session, HierarchyCfgUtils::shareInstance(), "hierarchyCfg.xml", sweep);
}

TEST(StarChests, OpenAtEighteenStarsEachAndStayTaken) {
    Session session;
    Stage& stage = session.stage;
    // Six stages at three stars are 18, just enough for the first chest.
    const auto window = openDungeon(session, {"clear 110106"});
    EXPECT_FALSE(isChestOpen(window));
    const int silver = role()->sliver;
    stage.tap("starBox");
    EXPECT_EQ(textOf(stage.scene()->find("starBoxItem2"), "btnTxt"), "未完成");
    stage.tap("starBoxItem1/btn");
    stage.waitFor("starBoxItem1/yiLingQu");
    EXPECT_EQ(role()->sliver, silver + 5000);
    stage.tap("20,20");
    EXPECT_TRUE(isChestOpen(window));

    // The same belongings after a reload show that the client booked the chest as the server did.
    const std::string held = Session::belongings();
    session.reload();
    EXPECT_EQ(Session::belongings(), held);
    // The first chest is taken, so 35 stars offer nothing and 36 open the second. Chapters count
    // from 0 here, which makes 8 the ninth.
    EXPECT_FALSE(ChallengeRewardLayer::hasClaimable(0, 35));
    EXPECT_TRUE(ChallengeRewardLayer::hasClaimable(0, 36));
    EXPECT_FALSE(ChallengeRewardLayer::hasClaimable(8, 54)) << "the ninth chapter has no chests";
}

TEST(StarChests, AReplyCutShortGrantsTheItemsThatCameWhole) {
    Session session;
    openDungeon(session, {"clear 110106", "cut 3204 20"});
    const int silver = role()->sliver;
    const std::size_t props = game()->getPropList().size();
    session.stage.tap("starBox");
    session.stage.tap("starBoxItem1/btn");
    session.stage.waitFor("starBoxItem1/yiLingQu");
    // The silver and the mark on the chest come through, while an item whose record was cut adds
    // nothing to the bag.
    EXPECT_EQ(role()->sliver, silver + 5000);
    EXPECT_EQ(game()->getPropList().size(), props);
}
