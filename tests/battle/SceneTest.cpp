// How a battle comes and goes.
#include <filesystem>
#include <fstream>

#include "base/GlobalFunction.h"
#include "battle/Battle.h"
#include "data/ConfigUtils.h"
#include "platform/PlatFormDataWatch.h"

using engine::Director;

namespace {

struct WarSceneTest : BattleTest<> {
    /// Puts a broken file in front of the packed one.
    void spoil(const std::string& file) {
        // An ofstream creates no folders; without this the write would fail silently and the
        // packed file would be used.
        std::filesystem::create_directories(stage.folder() + "res");
        // The temporary stream closes at the end of the statement, so the file is complete before
        // a scene looks for it.
        std::ofstream(stage.folder() + "res/" + file) << "broken";
    }
    void leaveByResult() {
        stage.tap("btn_OK");
        // The wait ends at whichever comes first, the opener on top or the result gone; the check
        // below accepts only the opener.
        stage.waitUntil([this] { return stage.scene() == opener || !result(); });
        EXPECT_EQ(stage.scene(), opener) << "without its result the field shows in full light";
        comeBack();
        EXPECT_EQ(posted(news::kExitWar), 1);
    }
    /// From now on all lords defend with these cells, and each holds an estate that he can lose.
    void defendOn(const std::vector<int>& cells) {
        session.server.with([&](loopback::World& world) {
            const int estate = world.rules.data["streets"][0]["estates"][0]["code"].asInt();
            for (loopback::Role* lord : world.rivals()) {
                loopback::Book book = world.book(*lord);
                // A lord who already holds the estate keeps it, so this may be called again within
                // a test.
                if (!book.estate(estate)) book.winEstate(estate, lord->id).secondCountdown = 0;
                // Clears the cells of an earlier call; otherwise {1} after {0, 1, 2} would still
                // leave three defenders.
                lord->defence.codes.fill(0);
                for (const int cell : cells) {
                    // A different general for each cell, with codes that follow one another: cell
                    // 0 gets kGuanYu, cell 8 gets kGuanYu + 8.
                    lord->defence.codes[cell] = kGuanYu + cell;
                    // The defence holds just his code; the general himself has to be in the lord's
                    // book.
                    book.addGeneral({.generalCode = kGuanYu + cell});
                }
            }
        });
    }
    static bool reported(const std::string& event) {
        // Exactly one, so an event reported twice fails as well. Callers clear the calls before
        // the fight they ask about.
        return std::ranges::count(Analytics::calls, "AnalyticsEvent::onEvent(" + event + ")") == 1;
    }
};

}  // namespace

// --- Each type to its end ---

TEST_F(WarSceneTest, AStageIsWonTellsItsStarsAndCannotBeSkippedTheFirstTime) {
    session.server.run("win");
    open();
    EXPECT_TRUE(stage.wasPlayed("barrial_fighting.mp3"));
    EXPECT_FALSE(stage.driver.find("item1"));
    start();
    EXPECT_EQ(sent(3113), 0u) << "the formation is as it was";
    // The stage has no three stars yet, so the tap brings a hint in place of the result.
    stage.tap("\"跳过战斗\"");
    EXPECT_TRUE(shows("三星通过才能跳过战斗哦～"));
    EXPECT_FALSE(result());
    playOut();
    // The stars travel as the text of the notice, so the post itself is looked up and not just
    // counted.
    const auto stars = std::ranges::find(stage.posts, news::kStageFought, &Stage::Post::notice);
    ASSERT_NE(stars, stage.posts.end());
    EXPECT_EQ(stars->text, "3");
    EXPECT_TRUE(stage.wasLogged("⭐️⭐️⭐️达成："));
    EXPECT_FALSE(stage.driver.find("loadingBar"));

    // Once more: now it may be skipped, and there is no star to win.
    stage.tap("btn_Refight");
    session.server.run("win");
    start();
    stage.tap("\"跳过战斗\"");
    EXPECT_TRUE(result());
    // The whole screen is searched, since no line about a star may show when all three are already
    // won.
    EXPECT_EQ(stage.driver.describe().find("达成"), std::string::npos);
    // One request for each of the two fights; the second does not reuse the first report.
    EXPECT_EQ(sent(3201), 2u);
    leaveByResult();
    // The skip must not leave its own pace of time behind for the screens that follow.
    EXPECT_EQ(unitTime(), 1);
}

TEST_F(WarSceneTest, ARobberyCostsStaminaAndReportsHowItWent) {
    session.server.run("set rewardedLevel 30");
    session.server.run("set level 30");  // where the stamina that he spends brings no new level
    // The levels were changed on the server, so the client has to fetch its role again.
    session.reload();
    for (const bool won : {true, false}) {
        attackEstate(WAR_TYPE_ROB);
        // Slots 0 to 8 are the player's own side, so a slot from 9 on belongs to the owner of the
        // estate.
        EXPECT_GE(fighters().back()->slot, kSlotsPerSide) << "the owner's generals stand there";
        // Read before the start, because the 3 points go when the fight starts, whether it is won
        // or lost.
        const int stamina = role()->mobility;
        Analytics::calls.clear();
        stage.sounds.clear();
        session.server.run(won ? "win" : "lose");
        start();
        EXPECT_EQ(role()->mobility, stamina - 3);
        // Checked before the playback: the event goes out with the server's answer, not with the
        // result on the screen.
        EXPECT_TRUE(reported(won ? "打劫成功" : "打劫失败"));
        playOut();
        leaveByResult();
        EXPECT_EQ(posted(news::kEstateWon), 0);
        EXPECT_TRUE(stage.wasPlayed(won ? "role_nan_add_yinbi.mp3" : "role_nan_jiao_fei.mp3"));
    }
}

TEST_F(WarSceneTest, OnlyAWonOccupationTakesTheEstate) {
    // The lost attack comes first, while the estate has not yet been taken.
    for (const bool won : {false, true}) {
        attackEstate(WAR_TYPE_OCCUPY);
        Analytics::calls.clear();
        session.server.run(won ? "win" : "lose");
        start();
        EXPECT_TRUE(reported(won ? "霸占成功" : "霸占失败"));
        // An occupation may be skipped at once, unlike a stage that is fought for the first time.
        stage.tap("\"跳过战斗\"");
        leaveByResult();
        // The bool counts as 0 or 1: no post after a defeat, one after a victory.
        EXPECT_EQ(posted(news::kEstateWon), won);
    }
}

TEST_F(WarSceneTest, AFriendsGeneralsComeWithTheReportWhateverHisNumber) {
    session.server.with([&](loopback::World& world) {
        // The right side is evaluated before the new key is inserted, so begin() is a role that
        // was there already and not the empty twin.
        loopback::Role& twin = world.roles[WarScene::kTutorialId] = world.roles.begin()->second;
        twin.id = WarScene::kTutorialId;
    });
    // The same number under WAR_TYPE_STAGE opens the tutorial; here the type has to decide.
    open(WAR_TYPE_SPAR, WarScene::kTutorialId);
    EXPECT_TRUE(stage.wasPlayed("streat_fighting.mp3"));
    // Before the start just the player's own general stands; the friend's generals are added from
    // the report.
    EXPECT_EQ(fighters().size(), 1u);
    start();
    EXPECT_EQ(sent(3404), 1u);
    EXPECT_GT(fighters().size(), 1u);
    playOut();
    leaveByResult();
}

TEST_F(WarSceneTest, TheChampionIsChallenged) {
    challengeChampion();
    EXPECT_GT(fighters().size(), 1u);
    start();
    EXPECT_EQ(sent(3554), 1u);
    playOut();
    EXPECT_NE(unitTime(), 0) << "it was broken off";
    leaveByResult();
}

TEST_F(WarSceneTest, NineDefendersStandAndFightToTheEnd) {
    defendOn({0, 1, 2, 3, 4, 5, 6, 7, 8});
    for (const bool champion : {false, true}) {
        champion ? challengeChampion() : attackEstate(WAR_TYPE_ROB);
        // One general of the player and nine defenders make ten.
        EXPECT_EQ(fighters().size(), 1u + kSlotsPerSide) << champion;
        stage.seconds(2);  // until all stand
        for (const Fighter* enemy : fighters()) {
            // A point in the middle of the figure and three quarters up, turned into screen
            // coordinates for the tap.
            const auto [x, y] = enemy->toWorld({enemy->size().width / 2, enemy->size().height * 0.75f});
            stage.tap(strFormat("%g,%g", x, y));
            EXPECT_TRUE(shows(enemy->getGeneralModule()->name)) << enemy->slot;
            // A tap away from the figures, so that the next name isn't read from the sheet of the
            // one before.
            stage.tap("20,620");
        }
        session.server.run("win");  // all must fall
        start();
        playOut();
        EXPECT_NE(unitTime(), 0) << "it was broken off";
        leaveByResult();
    }
}

TEST_F(WarSceneTest, ADefenceThatChangedMeanwhileFightsAsItIsNow) {
    session.server.run("set rewardedLevel 30");
    session.server.run("set level 30");  // where the first raid brings no new level
    session.reload();
    // The first defence shares no cell with {0, 1, 2}, the second keeps one of them and drops two.
    for (const std::vector<int>& now : {std::vector{4, 5, 6}, {1}}) {
        defendOn({0, 1, 2});
        attackEstate(WAR_TYPE_ROB);
        // The change falls between the opening, which showed the old defenders, and the start,
        // which brings the report with the new ones.
        defendOn(now);
        session.server.run("win");
        start();
        playOut();
        EXPECT_NE(unitTime(), 0) << "it was broken off";
        // 1 + 3 = 4 and then 1 + 1 = 2: whoever no longer defends must be gone from the field too.
        EXPECT_EQ(fighters().size(), 1 + now.size());
        leaveByResult();
    }
}

TEST_F(WarSceneTest, AnotherLordsGeneralsShowTheValuesTheyFightWith) {
    for (const bool champion : {true, false}) {
        champion ? challengeChampion() : attackEstate(WAR_TYPE_ROB);
        // The values are compared after the start, when the report has set the life he fights
        // with.
        start();
        const Fighter* enemy = fighters().back();
        // A difference of 1 is allowed for rounding.
        EXPECT_NEAR(enemy->getGeneralModule()->blood, enemy->maxHp, 1) << champion;
        playOut();
        leaveByResult();
    }
}

TEST_F(WarSceneTest, ReplaysStartAndLeaveByThemselves) {
    for (const WAR_TYPE type : {WAR_TYPE_MAIL_REPLAY_2, WAR_TYPE_MAIL_REPLAY_1, WAR_TYPE_REPLAY}) {
        open(type, loopback::World::kShowcase);
        // One of the three is skipped, so that leaving is tried after a skip as well as after a
        // full playback.
        if (type == WAR_TYPE_MAIL_REPLAY_1) stage.tap("\"跳过战斗\"");
        playOut();
        // The battle may be gone by now, so war is tested before a result is looked for.
        EXPECT_FALSE(war && result());
        comeBack();
        EXPECT_EQ(posted(news::kExitWar), 1);
    }
}

TEST_F(WarSceneTest, AReplayThatIsOpenedDuringAReconnectWaitsForIt) {
    // The reconnect begins before the scene exists, so the request for the replay falls into the
    // middle of it.
    engine::notify(news::kNetChange);
    open(WAR_TYPE_REPLAY, loopback::World::kShowcase);
    EXPECT_TRUE(stage.wasPosted(news::kReconnected));
    stage.waitFor("banner");
}

TEST_F(WarSceneTest, AReconnectThatTakesTheRequestAwayLeavesTheStartButton) {
    open();
    // Holds back one reply; the request of the second press is answered.
    session.server.run("hold 3201 x1");
    stage.tap("\"开始战斗\"");
    // The request must have reached the server, or the reconnect would have nothing to take away.
    ASSERT_TRUE(stage.waitUntil([&] { return sent(3201) == 1; }));
    engine::notify(news::kNetChange);
    // Both are needed: the connection is back, and no waiting layer lies over the button.
    ASSERT_TRUE(stage.waitUntil([&] { return stage.wasPosted(news::kReconnected) && !WaitingLayer::busy(); }));
    stage.tap("\"开始战斗\"");
    stage.waitFor("banner");
}

TEST_F(WarSceneTest, PicturesThatArriveAfterALogOutEnlistNobody) {
    // Pushed and not opened, because the test has to step in while the pictures are still loading.
    push(WAR_TYPE_STAGE, kFirstStage);
    while (!war->find("generals")) stage.frames(1);
    // This reference keeps the scene alive after the pop, so the late pictures still find it.
    const engine::Ref<WarScene> left = war.get();  // as the frame of a log-out keeps it
    engine::Director::instance().pop();
    DataService::reset();
    bool loaded = false;
    // This picture queues behind those of the battle; once it has arrived, theirs have been
    // delivered too.
    engine::TextureCache::instance().loadInBackground("v1_loading.png", [&](engine::Texture*) { loaded = true; });
    ASSERT_TRUE(stage.waitUntil([&] { return loaded; }));
    // 9 + 4 = 13 is a slot of the enemy's side, 0 one of the player's; both must have stayed
    // empty.
    EXPECT_FALSE(left->GetChildeByPosition(kSlotsPerSide + 4) || left->GetChildeByPosition(0));
}

TEST_F(WarSceneTest, TheTutorialWaitsForEachLineAndEndsAtHome) {
    open(WAR_TYPE_STAGE, WarScene::kTutorialId);
    ASSERT_TRUE(playUntil([&] { return stage.driver.find("talk"); }));
    EXPECT_TRUE(shows("哨兵"));
    // The line has only just appeared, so this tap must not count as read.
    stage.tap("568,400");
    EXPECT_EQ(posted(news::kWarTalkNext), 0) << "too early";
    int lines = 0;
    // A failed check ends the loop too; otherwise a tutorial that is stuck would keep it running
    // for good.
    while (!result() && !HasFailure()) {
        const int steps = posted(news::kWarPlayNext);
        stage.seconds(1);
        // A second goes by without a tap, and the playback must not have moved on.
        EXPECT_EQ(posted(news::kWarPlayNext), steps);
        stage.tap("568,400");
        // One tap moves on by exactly one line.
        EXPECT_EQ(posted(news::kWarTalkNext), ++lines);
        playUntil([&] { return result() || stage.driver.find("talk"); });
    }
    EXPECT_EQ(lines, 4);
    stage.seconds(1.5);
    stage.tap("568,400");
    stage.waitFor("btn_config");
    // The tutorial is fought without asking the server for a report.
    EXPECT_EQ(sent(3201), 0u);
}

// --- Coming and going ---

TEST_F(WarSceneTest, OnlyOneIsOpenAndItNeedsNoGround) {
    spoil("warmap_bk_0.jpg");
    // This scene is neither pushed nor kept, so it doesn't stand in the way of the open() below.
    EXPECT_TRUE(WarScene::scene(WAR_TYPE_SPAR, rivals().front()));
    open();
    EXPECT_FALSE(WarScene::scene(WAR_TYPE_STAGE, kFirstStage));
    // The end of the session must free the place for a new battle.
    engine::notify(news::kSessionEnds);
    EXPECT_TRUE(WarScene::scene(WAR_TYPE_STAGE, kFirstStage));
}

TEST_F(WarSceneTest, LeavesOnceHoweverOftenItIsTold) {
    // A scene between the opener and the battle: a second pop would remove it too and bring up the
    // opener.
    const auto street = engine::Scene::create();
    Director::instance().push(street);
    open();
    engine::notify(news::kExitWar, "0");
    engine::notify(news::kExitWar, "0");
    stage.frames(3);
    EXPECT_EQ(stage.scene(), street.get());
}

TEST_F(WarSceneTest, PicturesAndRepliesMayComeWhenItIsGone) {
    session.server.run("hold 3203");
    push(WAR_TYPE_REPLAY, loopback::World::kSkillsOnParade);
    // The scene may go only after its request has arrived; then the held reply comes back to
    // nobody.
    ASSERT_TRUE(stage.waitUntil([&] { return !session.server.frames(3203).empty(); }));
    Director::instance().pop();
    comeBack();
    session.server.run("release 3203");
    // Lets the late reply come in before the second half begins.
    session.settle();

    push(WAR_TYPE_STAGE, 110118);
    ASSERT_TRUE(playUntil([&] { return war->find("generals"); }));  // the pictures have just been asked for
    Director::instance().pop();
    comeBack();
    // A load that was left halfway must not leave its own pixel format as the default for later
    // textures.
    EXPECT_EQ(engine::Texture::defaultFormat(), engine::PixelFormat::RGBA8888);
    open();  // its pictures come behind the others
}

TEST_F(WarSceneTest, TheGroundComesToRestAfterTwoShakes) {
    open();
    for (int i = 0; i < 2; ++i) {
        // The second shake begins four frames after the first, while the ground is still
        // displaced. If it took that place for the place of rest, the ground would end up beside
        // it.
        fighter(0)->DoShaky();
        stage.frames(4);
    }
    // Shows that the ground really moves, so the check after the pause means something.
    EXPECT_NE(war->find("backMap")->position(), engine::Vec2{});
    stage.seconds(0.3);
    EXPECT_EQ(war->find("backMap")->position(), engine::Vec2{});
}

TEST_F(WarSceneTest, AGeneralWithoutHisFileStaysAway) {
    recruit({kGuanYu}, {kZhangFei, kGuanYu});
    // Only slot 1 loses its file; the battle must still open and put up slot 0.
    spoil("guan_yu.xml");
    open();
    EXPECT_TRUE(fighter(0));
    EXPECT_FALSE(fighter(1));
}

TEST_F(WarSceneTest, AReportWithoutFightersToLoadPlays) {
    Report report;
    // The report names no fighters, its one record has a type outside the known 1 to 4, and the
    // position is no slot.
    report.unchecked({.time = 2, .type = 9, .position = -1});
    watch(report);
    playOut();
    EXPECT_EQ(posted(news::kWarPlayNext), 2);
}

// --- When the fight doesn't come ---

TEST_F(WarSceneTest, AReportWithoutActionsSaysSoBeforeItLeaves) {
    // The duel has its fighters but no record of a blow.
    prepare(duel());
    push(WAR_TYPE_REPLAY, 7);
    ASSERT_TRUE(reads(stage, "无战斗记录。"));
    // Just short of two seconds, so the message must stay long enough to be read.
    stage.seconds(1.9);
    EXPECT_TRUE(shows("无战斗记录。"));
    comeBack();
    EXPECT_EQ(posted(news::kExitWar), 1);
}

TEST_F(WarSceneTest, AnEmptyReplyIsNeitherALostFightNorTheLastOne) {
    setStars(kFirstStage, 3);
    open();
    start();
    // Three stars allow the skip, which gives the scene a finished report before the second try.
    stage.tap("\"跳过战斗\"");
    choose(news::kWarAgain);
    // The next reply to 3201 comes without content.
    session.server.run("cut 3201 0");
    stage.waitFor("\"开始战斗\"");
    // From here on the posts of the first fight no longer count.
    stage.posts.clear();
    stage.tap("btn_right");
    EXPECT_TRUE(reads(stage, "无战斗记录。"));
    comeBack();
    // No fight was reported, so it isn't taken for a defeat; and no step was played, so the
    // earlier report did not run again.
    EXPECT_EQ(posted(news::kStageFought), 0);
    EXPECT_EQ(posted(news::kWarPlayNext), 0);
}

TEST_F(WarSceneTest, AfterARefusalTheButtonsAreDead) {
    session.server.run("refuse 3201 1005");
    open();
    stage.tap("btn_right");
    ASSERT_TRUE(reads(stage, GlobalFunction::getMsgCode(1005) + "，正在退出战斗"));
    stage.seconds(1);
    // The message is still up; these taps must neither send a second request nor begin a change of
    // the formation.
    stage.tap("btn_right");
    stage.tap("btn_left");
    EXPECT_TRUE(shows("换将"));
    comeBack();
    EXPECT_EQ(sent(3201), 1u);
}

// --- Speed, skip, again ---

TEST_F(WarSceneTest, TheSpeedIsKeptForTheNextBattle) {
    ConfigUtils::shareInstance()->setValue("war_play_speed", "4");
    open(WAR_TYPE_REPLAY, loopback::World::kShowcase);
    // A stored 4 opens with a unit of 0.5, the same that the last tap below stores as 2.
    EXPECT_EQ(unitTime(), 0.5f);
    stage.tap("\"速度X2\"");
    EXPECT_EQ(unitTime(), 1);
    stage.tap("\"速度X1\"");
    EXPECT_EQ(unitTime(), 0.5f);
    EXPECT_EQ(ConfigUtils::shareInstance()->getValue("war_play_speed"), "2");
}

TEST_F(WarSceneTest, TimeRunsAgainAfterASkipWithoutAStoredSpeed) {
    ConfigUtils::shareInstance()->setValue("war_play_speed", "");
    open(WAR_TYPE_REPLAY, loopback::World::kShowcase);
    stage.tap("\"跳过战斗\"");
    comeBack();
    EXPECT_EQ(unitTime(), 1);
}

TEST_F(WarSceneTest, WhatASkipLeftBehindDoesNotReachTheNextFight) {
    setStars(kFirstStage, 3);
    open();
    Report report = duel(enemySlot());
    report.skill(1, 0, 1017, {{.cell = enemySlot(), .value = -1000}});
    prepare(report);
    start();
    // More than 20 from home: the attacker is on his way when the skip interrupts him.
    playUntil([&] { return fighter(0)->position().distance(fighter(0)->homePoint()) > 20; });
    // The touch goes straight to the button while he is still away.
    war->find<engine::Widget>("btn_right")->sendTouch(engine::TouchCode::Ended);
    choose(news::kWarAgain);
    // The report acts in second 1, so five seconds are enough for a leftover step to show itself.
    stage.seconds(5);
    EXPECT_TRUE(shows("开始战斗"));
    EXPECT_FALSE(result());
    expectAllAtHome();
}

TEST_F(WarSceneTest, WhoWasNeverCalledInIsBackForTheNextFight) {
    recruit({kGuanYu}, {kZhangFei, kGuanYu});
    open();
    Report report = duel(enemySlot());
    // In the report he has no life at the start and no record lets him enter, though he stands in
    // the player's formation.
    report.add(1, kGuanYu, 1009, 1, 0);
    report.attack(1, 0, {{.cell = enemySlot(), .value = -1000}});
    prepare(report);
    start();
    // The start hides him, and nothing in this fight shows him again; the return to the formation
    // has to do it.
    EXPECT_FALSE(fighter(1)->isVisible());
    playOut();
    choose(news::kWarAgain);
    stage.frames(3);
    expectAllAtHome();
}
