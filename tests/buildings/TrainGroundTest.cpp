/*
 * Walks the training ground's pages through sign-up, betting and the champion's days, and checks
 * refusals, prices and what outlives a page. Plain tests run without a server: they write the
 * shared arena record through arena() and show a page on it. The Tournament tests put the server
 * into a phase, and openTrainGround fetches the record before the page appears. Both ways meet in
 * that one record, so a test that needs certain contents has to set or fetch them itself.
 */
#include "Street.h"
#include "scene/warscene/WarScene.h"
#include "support/Clock.h"
#include "support/Replies.h"
#include "tool/ArenaCfgUtils.h"
#include "uiLogin/sceneHome/street/TrainGround/ApplyBudokai.h"
#include "uiLogin/sceneHome/street/TrainGround/BetLayer.h"
#include "uiLogin/sceneHome/street/TrainGround/Budokai.h"
#include "uiLogin/sceneHome/street/TrainGround/worshipAndChallenge.h"

namespace {

// A reference into the record that the game code reads: assigning to it replaces what the pages
// find at their next look.
QueryArenaModule& arena() { return *TrainGround::getArenaModule(); }

struct Tournament : testing::Test {
    engine::Ref<TrainGround> enter(const char* phase) {
        enterStreet(session, {phase});
        // Taken after the reload and before the page opens, so spent() covers just what happens on
        // the page. It turns negative when silver is gained.
        silver = role()->sliver;
        return openTrainGround(stage);
    }
    int spent() const { return silver - role()->sliver; }

    Session session;
    Stage& stage = session.stage;
    int silver = 0;
};

}  // namespace

// With no server the query fails at once. The page must be null, and since counts are never
// negative, a sum of 0 means that neither the waiting layer nor the training ground is left.
TEST(TrainGround, LeavesNothingBehindWhenItCannotAsk) {
    Stage stage;
    enterStreet();
    EXPECT_FALSE(openTrainGround(stage));
    EXPECT_TRUE(reads(stage, "获取擂台进度失败!"));
    EXPECT_EQ(countOf<WaitingLayer>() + countOf<TrainGround>(), 0);
}

TEST(TrainGround, RefusesBetsForItsReasons) {
    Stage stage;
    // Each entry spoils one condition of a bet that would otherwise pass; 999 is one silver short.
    // The last one has exactly the 1000 needed, so it gets through the checks and fails in
    // sending.
    const std::pair<const char*, void (*)()> cases[] = {
        {"投注时间已经截止", [] { arena().betTime = 0; }},
        {"大侠已经投注过啦", [] { arena().betOn = 0x100000000; }},
        {"8强玩家是不能参与投注的", [] { store()->setGameRoleID(arena().finalEight[7].roleId); }},
        {"4强结果已出, 不能再投注了", [] { arena().finalFour[1].winnerId = 0x100000000; }},
        {"银币不足,无法下注的哦", [] { role()->sliver = 999; }},
        {"投注失败", [] { role()->sliver = 1000; }},  // it was sent
    };
    for (const auto& [toast, spoil] : cases) {
        // Rebuilds role and record for every case, so one spoiled condition does not leak into the
        // next. The spoiling has to follow it, and precede the page.
        enterStreet();
        arena() = bracket(0);
        spoil();
        showPage<Budokai>(stage);
        stage.tap("player4");
        stage.tap("betBtn");
        EXPECT_TRUE(stage.driver.find(strFormat("\"%s\"", toast))) << toast << stage.driver.describe();
        stage.scene()->removeAllChildren();
    }
}

TEST(TrainGround, AMissingTierHasNoPrice) {
    Stage stage;
    enterStreet();
    // The table has one tier, at 70. Joining both price labels and expecting "70" shows that the
    // second is blank, and betting on it must end in a logged error.
    const OtherTable table(stage, ArenaCfgUtils::getInstance(), "Arena.xml",
                           "<t><bet><betNeed1><i rewardType='5' rewardCnt='70'/></betNeed1></bet></t>");
    arena() = bracket(0);
    const auto page = showPage<Budokai>(stage);
    stage.tap("player1");
    EXPECT_EQ(textOf(page->find("betMoney1"), "money") + textOf(page->find("betMoney1_1"), "money"), "70");
    stage.tap("betMoney1_1");
    stage.tap("betBtn");
    EXPECT_TRUE(stage.wasLogged("is a error bet type 1"));
}

TEST(TrainGround, CallsEmptyPlacesAByeOnceThereIsAChampion) {
    Stage stage;
    enterStreet();
    // One round decided: the empty third place is not yet called a bye, and the next round's
    // button is barred because it has no result.
    arena() = bracket(1);
    const auto early = showPage<Budokai>(stage);
    EXPECT_NE(textOf(early->find("player3"), "name"), "轮空");
    EXPECT_FALSE(takesTouches(early, "2qiang1"));
    arena() = bracket(3);
    const auto page = showPage<Budokai>(stage);
    EXPECT_EQ(textOf(page->find("player3"), "name"), "轮空");
    EXPECT_EQ(textOf(page->find("boss"), "name"), "诸葛孔明公");
    // The winner of this match, player 4, faced the empty third place, so bracket() gives it
    // report 0 and the tap tells of a bye.
    stage.tap("4qiang2");
    EXPECT_TRUE(reads(stage, "轮空, 直接晋级啦"));
}

TEST(TrainGround, TheChampionCannotAlwaysBeApproached) {
    Stage stage;
    enterStreet();
    const struct {
        std::uint64_t champion;
        const char *worship, *challenge;
    } cases[] = {
        {0, "暂无擂主！", "暂无擂主！"},
        {7, "您不能膜拜自己！", "您不能挑战自己！"},
        {0x100000007, "本日膜拜次数已用完！", "每日挑战次数已用完！"},
    };
    showPage<worshipAndChallenge>(stage);
    for (const auto& [champion, worship, challenge] : cases) {
        // Fields not named here fall back to their defaults, so nothing carries over from the case
        // before. The page is not rebuilt, so the taps must read the record afresh.
        arena() = {.state = 2, .championId = champion};
        stage.tap("mobaiBtn");
        EXPECT_TRUE(reads(stage, worship));
        stage.tap("tiaozhanBtn");
        EXPECT_TRUE(reads(stage, challenge));
    }
}

TEST_F(Tournament, EachPhaseHasItsPageAndATapOnTheMapOnlyLooks) {
    for (const auto& [phase, button] : {std::pair{"tournament signup", "signup"},
                                        {"tournament betting", "player1"},
                                        {"tournament champion", "tiaozhanBtn"}}) {
        session.server.run(phase);
        for (const bool usable : {true, false}) {
            const auto page = openTrainGround(stage, usable);
            // ASSERT ends the test here, since the lines below would follow a null page or button.
            ASSERT_TRUE(page && page->find(button)) << phase;
            EXPECT_EQ(takesTouches(page, button), usable) << phase;
            EXPECT_EQ(page->find(button)->isGray(), !usable) << phase;
            // Clears the window's place for the next pass, and shows that closing works even when
            // the other buttons are barred.
            stage.tap("close");
        }
    }
}

TEST_F(Tournament, SigningUpCostsTheFeeOnce) {
    const auto page = enter("tournament signup");
    stage.tap("signup");
    session.settle();
    // Fee of 2000 paid, button barred, one analytics call. Reopening below asks the server again,
    // so the bar must come from its record and not from the old page.
    EXPECT_EQ(show(spent(), takesTouches(page, "signup"), countCalls("擂台报名人数")), "2000 0 1");
    stage.tap("close");
    EXPECT_FALSE(takesTouches(openTrainGround(stage), "signup"));
}

TEST_F(Tournament, EachBetSaysWhatItBrings) {
    enter("tournament betting");
    stage.tap("player1");
    // The cast drops any fraction of the product, as the text shows a whole number.
    for (const auto& tier : ArenaCfgUtils::getInstance()->getBetInfo()->needs)
        EXPECT_TRUE(reads(stage, strFormat("押中得%d", static_cast<int>(tier.needs[0].count * tier.rewardRate))));
}

TEST_F(Tournament, ABetStandsThoughItsPageHasGone) {
    enter("tournament betting");
    session.server.run("hold 3553");
    const std::uint64_t player = arena().finalEight[1].roleId;
    stage.tap("player2");
    stage.tap("betBtn");
    EXPECT_EQ(countOf<WaitingLayer>(), 1);
    // Replaces the scene while the reply is held back. No silver may go before the reply; once
    // released it must still book the 1000 and the chosen player, though no page is there to
    // receive it.
    run(stage, engine::Scene::create());
    session.settle();
    EXPECT_EQ(spent(), 0);
    session.server.run("release 3553");
    stage.waitUntil([] { return arena().betOn != 0; });
    EXPECT_EQ(show(spent(), arena().betOn), show(1000, player));
}

TEST_F(Tournament, ThePagesKeepTheirPlayersOverANewReply) {
    enter("tournament betting");
    const std::uint64_t player = arena().finalEight[0].roleId;
    // Feeds a fresh reply into the record the open page was built from. It runs once before a
    // player is chosen and once after, so neither the page's list nor the choice may depend on the
    // replaced data.
    const auto askAgain = [&] {
        game()->revBudokaiProgress(session.ask([](auto& done) { game()->queryBudokaiProgress(done); }), &arena());
    };
    askAgain();
    stage.tap("player1");
    askAgain();
    stage.tap("betMoney1_1");
    stage.tap("betBtn");
    session.settle();
    // The second tier costs 5000, and the server's own record names the player, so the right id
    // was sent.
    EXPECT_EQ(show(spent(), session.server.run("get betOn")), show(5000, player));
}

TEST_F(Tournament, WorshipPaysAndIsCounted) {
    enter("tournament champion");
    const int left = arena().worshipsLeft;
    stage.tap("mobaiBtn");
    session.settle();
    // Below zero means that worship pays out; the message must name the same sum.
    EXPECT_LT(spent(), 0);
    EXPECT_TRUE(reads(stage, strFormat("银币    X%d", -spent())));
    EXPECT_EQ(arena().worshipsLeft, left - 1);
}

TEST_F(Tournament, AChallengeThatOpensNoBattleBlocksNothing) {
    const auto page = enter("tournament champion");
    // Held to the end of the test, so the challenge can open no battle. The page must still close
    // afterwards.
    const auto other = WarScene::scene(WAR_TYPE_STAGE, 110101);
    stage.tap("tiaozhanBtn");
    stage.tap("close");
    EXPECT_FALSE(page->parent());
}

TEST_F(Tournament, TheChampionStaysOnViewWhenNoNewsCome) {
    const auto page = enter("tournament champion");
    const std::string champion = textOf(page, "name");
    // The server will not answer the query that leaving a war sets off. Once the clock has moved
    // past the waiting time the failure is told, but neither the record nor the name on the page
    // may be wiped.
    session.server.run("silent 3552");
    engine::notify(news::kExitWar);
    session.settle();
    letPass(30001);
    EXPECT_TRUE(reads(stage, "获取擂台进度失败!"));
    EXPECT_NE(arena().championId, 0u);
    EXPECT_EQ(textOf(page, "name"), champion);
}
