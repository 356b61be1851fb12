/*
 * Plays whole turns against the session's server and checks that stamina, silver, props, estates
 * and windows come out right in whatever order things happen. A turn has two halves that race each
 * other, the walk of the piece and the reply of the server. The tests fix their order by pausing
 * the piece, by holding and releasing replies, or by changing the server's data in between. Board
 * drives the street, while `sent` counts what reached the server. The table of presses at the end
 * hands the same turns to two shared suites.
 */
#include "base/GlobalFunction.h"
#include "street/Board.h"
#include "support/Replies.h"
#include "support/Worlds.h"
#include "uiLogin/sceneHome/items/BuyThingLayer.h"
#include "uiLogin/sceneHome/items/CBuyMobiltLayer.h"
#include "uiLogin/sceneHome/street/ControlDevilBoneLayer.h"
#include "uiLogin/sceneHome/street/EventMyHouseLayer.h"
#include "uiLogin/sceneHome/street/GrogShopLayer.h"
#include "uiLogin/sceneHome/street/PromptMsgBox.h"

namespace {

// Commands whose frames are counted: a visit to a stranger's estate sends kSearch, other ends of a
// turn send kReport, and using a prop sends kPropUsed.
constexpr int kSearch = 3110, kReport = 3114, kPropUsed = 3109;

struct Turn : testing::Test {
    // Three of each prop, which is the number that a test takes away when it needs an empty bag.
    Turn() { enterStreet(session, {"give 2 1001 3", "give 2 1002 3"}); }
    /// The replies come while the lord rests in mid-step.
    void answerOnTheWay(Board& board) {
        // Settling lets time pass, and without the pause the walk could end before the reply is
        // in.
        board.piece()->pause();
        session.settle();
        board.piece()->resume();
    }
    // Settles first, so that a message still on its way is counted. The count runs on until the
    // server is told to forget, so a test that loops has to do that in each pass.
    std::size_t sent(int command) {
        session.settle();
        return session.server.frames(command).size();
    }

    Session session;
    Stage& stage = session.stage;
};

}  // namespace

// A reply that comes early must wait for the end of the walk, and a walk that ends early must wait
// for the reply under an overlay. Either way a robbery window opens only for a search that
// succeeded, and the throw costs one point of stamina whatever the server says.
TEST_F(Turn, TheReplyAndTheEndOfTheWalkComeInEitherOrder) {
    enum Reply { kOnTheWay, kAfterwards, kNever };
    const struct {
        const char* server;  // what it does with the search
        Reply reply;
        bool robs;
        // Null where no message is checked.
        const char* message;
    } cases[] = {
        {"normal", kOnTheWay, true, nullptr},
        {"normal", kAfterwards, true, nullptr},
        {"refuse 3110 1005", kOnTheWay, false, nullptr},
        {"next search 1", kOnTheWay, false, "\"此处正被他人抢夺!\""},
        {"next search 1", kAfterwards, false, "\"此处正被他人抢夺!\""},
        {"next search -2", kOnTheWay, false, "\"行动力不足!\""},
        {"next search 0", kAfterwards, false, nullptr},
        {"normal", kNever, false, "\"网络加载超时...\""},
    };
    for (const bool overFork : {false, true}) {
        for (const auto& c : cases) {
            SCOPED_TRACE(show(c.server, "reply", c.reply, "fork", overFork));
            session.server.run(c.server);
            // Held before the throw, since the search leaves while he is still walking.
            if (c.reply != kOnTheWay) session.server.run("hold 3110");
            const int stamina = role()->mobility;
            Board board(stage, overFork ? kOverFork : kToLargeShop);
            board.cast(board.start.steps);
            if (overFork) stage.tap("south");
            answerOnTheWay(board);
            EXPECT_FALSE(board.street->mayAct());
            EXPECT_FALSE(board.window<EventRobLayer>());
            EXPECT_FALSE(c.message && stage.driver.find(c.message)) << "too early";

            board.walkOn();
            // The overlay shows just when the walk has ended without a reply; one that came on the
            // way has nothing left to wait for.
            EXPECT_EQ(WaitingLayer::busy() != nullptr, c.reply != kOnTheWay);
            // Lets the patience run out, frame by frame, and stops as soon as the overlay goes.
            for (int i = 0; c.reply == kNever && i < StreetTurn::kPatience && WaitingLayer::busy(); ++i)
                stage.frames(1);
            if (c.reply == kAfterwards) session.server.run("release 3110");
            ASSERT_TRUE(stage.waitUntil([] { return !WaitingLayer::busy(); }));
            EXPECT_TRUE(!c.message || stage.driver.find(c.message));
            session.server.run("release 3110");  // one that was given up opens nothing
            session.server.run("normal");
            session.settle();
            EXPECT_EQ(board.window<EventRobLayer>() != nullptr, c.robs);
            EXPECT_EQ(role()->mobility, stamina - 1);
            if (EventRobLayer* window = board.window<EventRobLayer>()) {
                EXPECT_FALSE(board.street->mayAct()) << "a second window would take its bar, and leave it hidden";
                window->remove();
            }
            EXPECT_TRUE(board.street->mayAct());
            board.drop();
        }
    }
}

// There is no session here, so a send fails within the call that makes it. The overlay must not be
// put up after that failure, for no reply would ever take it away.
TEST(TurnAlone, ASendThatFailsAtOnceLeavesNoOverlay) {
    Stage stage;
    for (const Start start : {kToPlainRoad, kToSilver, kToLargeShop}) {
        // Entered anew for each start, so that the stamina expected below is the same in each
        // pass.
        enterStreet();
        game()->addProp({.code = kStayProp, .count = 1});
        Board board(stage, start);
        const auto closeAll = [&] {
            EXPECT_FALSE(WaitingLayer::busy());
            stage.frames(1);
            while (auto* window = board.window<UIModelLayer>()) window->remove();
        };
        board.walk();
        closeAll();
        stage.tap(kStay);
        closeAll();
        // The walk and the stay cost one point each, which leaves 93.
        EXPECT_EQ(role()->mobility, 93);
        EXPECT_TRUE(board.street->mayAct());
        board.drop();
    }
}

TEST_F(Turn, NothingElseBeginsBeforeTheWalkHasEnded) {
    // Presses everything that could begin a turn or leave the street, and checks that none of it
    // had an effect.
    const auto pressAll = [&](Board& board, const char* when) {
        const int stamina = role()->mobility;  // a stay takes it at once; props go whenever their reply comes
        for (const char* button : {kDie, kStay, kRemoteDice, "back"}) board.poke(button);
        ASSERT_EQ(board.street->parent(), stage.scene()) << when;
        EXPECT_FALSE(board.window<ControlDevilBoneLayer>()) << when;
        EXPECT_EQ(countCalls("投掷骰子"), 0) << when;
        EXPECT_EQ(role()->mobility, stamina) << when;
    };
    {
        // Three tiles lead from (2, 4) to the fork at (2, 7), so a five passes through the flight
        // of the die, the walk and the wait at the fork with two steps left.
        Board board(stage, {2, 4, kSouth, 5});
        engine::notify(news::kFaceChosen, 5);  // the prop's own reply would change the bag at any moment
        pressAll(board, "the die flies");
        stage.seconds(0.8);
        pressAll(board, "he walks");
        board.walkOn();
        pressAll(board, "at the fork");
        board.drop();
    }
    Board board(stage, kOverExit);
    board.cast(1);
    // For a while the old map is gone and the new one hasn't come; the last check makes sure that
    // the presses fell into that gap.
    stage.waitUntil([&] { return !board.map(); });
    pressAll(board, "between two streets");
    EXPECT_FALSE(board.map());
}

TEST_F(Turn, ADieThatIsRefusedLeavesTheMapListening) {
    Board board(stage, kToPlainRoad);
    const auto window = engine::Node::create();
    // A window under this tag makes the street refuse the die. The map must still take taps once
    // that window is gone, which the tavern shows.
    stage.scene()->addChild(window, 0, kStreetWindowTag);
    stage.tap(kDie);
    window->remove();
    EXPECT_EQ(countCalls("投掷骰子"), 0);
    board.tapAt(board.lookAt(kTavern));
    EXPECT_TRUE(board.window<GrogShopLayer>());
}

TEST_F(Turn, TheDieWalksAsFarAsItShows) {
    Board board(stage, kToLargeShop);
    // Has to exist before the die is tapped, since it collects the keys as they are announced.
    const auto achievements = engine::make<Achievements>();
    stage.tap(kDie);
    EXPECT_FALSE(stage.driver.find("dice"));
    stage.seconds(1.25);
    // The role is expected to hold the destination by now. He starts at x = 3, so a face of 4
    // gives 7.
    const int face = role()->tile_x - 3;
    ASSERT_TRUE(face >= 1 && face <= 6) << face;
    EXPECT_TRUE(shows(board.street->find<engine::ImageView>("dice"), DevilsBonesLayer::faceOf(face)));
    EXPECT_TRUE(stage.driver.find("dice"));
    EXPECT_EQ(achievements->keys, "1001 2002 ");
    EXPECT_TRUE(stage.wasPlayed("tou_zi_tou_zhi.mp3"));
}

TEST_F(Turn, WithoutStaminaOrPropThePlayerIsOfferedSome) {
    Board board(stage, kToPlainRoad);
    role()->mobility = 0;
    // 3725 seconds are 1:02:05. Only the beginning is compared, since the clock goes on while the
    // test waits.
    role()->mobility_time = 3725;
    for (const char* button : {kDie, kStay, kRemoteDice}) {
        stage.tap(button);
        ASSERT_TRUE(board.window<CBuyMobiltLayer>()) << button;
        board.window<CBuyMobiltLayer>()->remove();
    }
    stage.waitText("tiLi", "01:0");
    // With stamina again, the bar changes from the time to the number of points.
    role()->mobility = 7;
    stage.waitText("tiLi", "体力：7/");
    for (const auto& [button, prop] : {std::pair{kStay, kStayProp}, {kRemoteDice, kRemoteDiceProp}}) {
        // Takes away all three from the fixture, so the same button now offers the prop for sale.
        game()->delProp(prop, 3);
        stage.tap(button);
        ASSERT_TRUE(board.window<BuyThingLayer>()) << button;
        EXPECT_FALSE(board.street->mayAct());
        board.window<BuyThingLayer>()->remove();
    }
    stage.waitText("daoJu1/number", "0");
    EXPECT_EQ(sent(kReport), 0u);
}

TEST_F(Turn, EventsAreAppliedBeforeTheFirstStepAndTheServerAgrees) {
    for (const Start start : {kToSilver, kToProp, kToBuff}) {
        const std::string before = Session::belongings();
        session.server.forget();
        Board board(stage, start);
        board.cast(1);
        // The gain is already booked when the throw is made, but the box that tells of it waits
        // for the end of the walk.
        EXPECT_NE(Session::belongings(), before);
        EXPECT_FALSE(board.window<PromptMsgBox>());
        board.walkOn();
        EXPECT_TRUE(board.window<PromptMsgBox>());
        EXPECT_EQ(sent(kReport), 1u);
        board.drop();
    }
    for (const char* sound : {"event_qian_cai.mp3", "even_get_thing.mp3", "even_dajie_up.mp3"}) {
        EXPECT_TRUE(stage.wasPlayed(sound)) << sound;
    }
    // The client booked these events itself, so loading everything anew from the server must give
    // the same belongings.
    const std::string played = Session::belongings();
    session.reload();
    EXPECT_EQ(Session::belongings(), played);
}

TEST_F(Turn, EachTurnTakesOneOfTheBuffs) {
    // Two turns long: the stay takes the first, and the walk after it takes the second and removes
    // the icon.
    game()->addBuff({2101, 2, AchievementReward::kBuff});
    const std::string icon = EventUtils::shareInstance()->getEvenInfo(2101)->propFile;
    Board board(stage, {6, 2, kEast, 1});
    EXPECT_TRUE(stage.driver.find(icon));
    stage.tap(kStay);
    EXPECT_EQ(game()->getBuffList().back()->count, 1) << "once, though a box came as well";
    stage.seconds(0.4);
    // In the last turn the icon's colour changes over time, and after 0.4 seconds it is darker
    // than full.
    EXPECT_LT(stage.driver.find(icon)->color().r, 255) << "its last turn";
    session.settle();
    stage.tap("close");
    board.walk();
    EXPECT_FALSE(stage.driver.find(icon));
}

TEST_F(Turn, WhoStaysAtAnEventReadsFirstAndWaitsThen) {
    // With the report unanswered, the box of the event still has to be readable. The overlay comes
    // only when the box is closed, and goes with the reply.
    session.server.run("hold 3114");
    Board board(stage, {6, 2, kEast, 0});
    stage.tap(kStay);
    stage.seconds(0.5);
    EXPECT_FALSE(WaitingLayer::busy());
    stage.tap("close");
    stage.frames(1);
    EXPECT_TRUE(WaitingLayer::busy());
    session.settle();
    session.server.run("release 3114");
    session.settle();
    EXPECT_FALSE(WaitingLayer::busy());
    EXPECT_TRUE(board.street->mayAct());
}

TEST_F(Turn, NobodyStaysBeforeAPublicBuildingOrHisOwnEstate) {
    game()->addEstate(estateAt(kLargeShop));
    // In this row of the street, x = 8 lies before the tavern and x = 4 before the large shop,
    // which he owns here.
    for (const auto& [x, text] : {std::pair{8, "公共建筑前不能使用停留符"}, {4, "自己的房产前不能使用停留木桩"}}) {
        Board board(stage, {x, 2, kEast, 0});
        stage.tap(kStay);
        EXPECT_TRUE(reads(stage, text));
        board.drop();
    }
    EXPECT_EQ(sent(kPropUsed), 0u);
}

TEST_F(Turn, AnOwnEstatePaysOnce) {
    enterStreet(session, {kOwnLargeShop});
    const int earnings = GlobalFunction::getOwnerYinbi(RoadUtils::shareInstance()->getBuildInfo(2, kLargeShop));
    ASSERT_GT(earnings, 0);
    // The silver is added while the panel is open: 0.6 seconds are too short for it and 2.5 are
    // enough. Closing early must neither lose the earnings nor pay them twice.
    for (const double open : {0.6, 2.5}) {
        Board board(stage, kToLargeShop);
        const int silver = role()->sliver;
        board.cast(1);
        answerOnTheWay(board);
        board.walkOn();
        stage.seconds(open);
        EXPECT_EQ(role()->sliver, silver + (open > 2 ? earnings : 0));
        board.window<EventMyHouseLayer>()->remove();
        // Four more steps lead from (4, 2) to the tavern. By the time its window has been open for
        // a while, both passes must have the same silver.
        board.walk(4);
        EXPECT_TRUE(board.window<GrogShopLayer>());
        stage.seconds(2.5);
        EXPECT_EQ(role()->sliver, silver + earnings);
        board.drop();
    }
}

TEST_F(Turn, AnOwnEstatePaysOnceThoughTheServersTotalHoldsItAlready) {
    enterStreet(session, {kOwnLargeShop});
    const int silver = role()->sliver;
    Board board(stage, kToLargeShop);
    board.cast(1);
    // Asks for the total after the throw, so the answer already contains the earnings of this
    // visit. The panel must not add them once more, and the server's own figure settles it.
    game()->getEstateSiliver();
    answerOnTheWay(board);
    EXPECT_GT(role()->sliver, silver);
    board.walkOn();
    stage.seconds(2.5);
    session.settle();
    EXPECT_EQ(std::to_string(role()->sliver), session.server.run("get silver"));
}

TEST_F(Turn, AHouseThatWasTakenIsAStrangersAtOnce) {
    game()->registCombatEmailPush({game(), &GameService::recvCombatEmail});
    // Lets another lord occupy the shop on the server, which then tells the owner as it would in
    // play.
    const auto take = [this] {
        session.server.withRole([](loopback::World& world, loopback::Role& own) {
            world.tellOwner(own, *world.lordNear(1), loopback::kOccupation, kLargeShop, 0, true, 0);
        });
    };
    // The order matters, since the checks below compare moments with >=.
    enum Moment { kBeforeTheServerHearsOfTheVisit, kOnTheWay, kWhileThePanelIsOpen, kWhileAPropIsChosen };
    for (const Moment moment :
         {kBeforeTheServerHearsOfTheVisit, kOnTheWay, kWhileThePanelIsOpen, kWhileAPropIsChosen}) {
        SCOPED_TRACE(moment);
        enterStreet(session, {kOwnLargeShop, "give 2 2031 1", "give 2 1002 1", "set exp 0"});
        Board board(stage, kToLargeShop);
        EXPECT_TRUE(board.map()->find("flag9011"));
        if (moment == kBeforeTheServerHearsOfTheVisit) {
            // Both happen while the server stands still, so it learns of the visit only after the
            // shop has changed hands.
            session.server.with([&](auto&) { board.cast(1), take(); });  // it waits meanwhile
        } else {
            board.cast(1);
        }
        answerOnTheWay(board);
        if (moment == kOnTheWay) take(), answerOnTheWay(board);
        board.walkOn();
        // The panel for owners opens only if the shop is still his when the walk ends.
        EXPECT_EQ(board.window<EventMyHouseLayer>() != nullptr, moment >= kWhileThePanelIsOpen);
        // The panel needs this time before its button can be tapped; the choice of a prop then
        // lies on top of it.
        if (moment == kWhileAPropIsChosen) stage.seconds(1.5), stage.tap("Button1");
        if (moment >= kWhileThePanelIsOpen) take();
        session.settle();
        stage.frames(2);
        // Both the panel and a choice of props above it have to close by themselves when the shop
        // is lost.
        EXPECT_FALSE(board.window<UIModelLayer>());
        EXPECT_FALSE(board.map()->find("flag9011"));
        EXPECT_EQ(std::to_string(role()->sliver), session.server.run("get silver"));

        // She may take it back.
        stage.tap(kStay);
        session.settle();
        EXPECT_TRUE(board.window<EventRobLayer>());
        board.drop();
    }
}

TEST_F(Turn, EachPublicBuildingOpensItsWindow) {
    const std::tuple<Start, const char*, const char*> cases[] = {
        {kToTavern, "btn_nverhong", "event_jiu_guan.mp3"},
        {{9, 6, kNorth, 1}, "guizeBtn", "event_jiao_chang.mp3"},
        {{10, 12, kWest, 1}, "enter", "event_yi_zhan.mp3"},
        {{5, 6, kNorth, 1}, "refreshBtn", "event_hei_shi.mp3"},
    };
    // Done once for all four buildings, before any of them is visited.
    session.server.run("tournament signup");
    for (const auto& [start, button, sound] : cases) {
        Board board(stage, start);
        board.walk();
        stage.waitFor(button);
        EXPECT_TRUE(stage.wasPlayed(sound)) << sound;
        EXPECT_FALSE(board.street->mayAct());
        stage.seconds(0.5);
        stage.tap("close");
        EXPECT_TRUE(board.street->mayAct()) << button;
        stage.tap("back");
    }
    // One for each of the four visits, as the server isn't told to forget in between.
    EXPECT_EQ(sent(kReport), 4u);
}

TEST_F(Turn, WhereTheRoadIsBrokenTheWalkEnds) {
    // Either the row of the tile is missing altogether, or it is there without a way to the west
    // or east.
    for (const bool rowIsGone : {true, false}) {
        OtherRoads roads;
        RoadInfo& tile = roads.at(4, 2);
        tile.buildID = 0;
        tile.west = tile.east = {-1, -1};
        // From here on `tile` refers to a row that is gone and may not be used.
        if (rowIsGone) roads.erase(4, 2);
        session.server.forget();
        Board board(stage, kToLargeShop);
        // Only the first of the five steps can be walked, from (3, 2) to (4, 2).
        board.walk(5);
        EXPECT_EQ(board.map()->getCurPos(), tileAt(4, 2));
        EXPECT_EQ(sent(kReport), 1u);
        stage.tap(kDie);
        stage.seconds(1.3);
        // A throw from the broken tile leads nowhere, yet it ends as a turn and is reported like
        // the first.
        EXPECT_EQ(sent(kReport), 2u);
        board.drop();
    }
}

TEST_F(Turn, TheStepsLeftAtAnExitAreWalkedInTheNextStreet) {
    for (const int steps : {1, 3}) {
        session.server.forget();
        const int stamina = role()->mobility;
        Board board(stage, kOverExit);
        board.cast(steps);
        stage.waitUntil([&] { return !board.map(); });
        board.walkOn();
        if (steps > 1) stage.tap("east"), board.walkOn();
        // The exit uses up no step: one step ends on (1, 7), and three end on (3, 7) after a
        // choice on the way.
        EXPECT_EQ(board.map()->getCurPos(), tileAt(steps, 7));
        EXPECT_EQ(role()->street_id, 3);
        // Crossing into another street goes on with the same throw, so it costs no second point
        // and sends no second report.
        EXPECT_EQ(role()->mobility, stamina - 1);
        EXPECT_EQ(sent(kReport), 1u);
        board.drop();
    }
}

TEST_F(Turn, ThePieceKnowsBetterThanARoleThatWasLoadedAnew) {
    // Stands for a role that arrives from the server with an older place, (2, 2), while the piece
    // is elsewhere.
    const auto loadOlderRole = [] { role()->tile_x = role()->tile_y = 2; };
    {
        Board board(stage, kToLargeShop);
        board.cast(1);
        loadOlderRole();
        answerOnTheWay(board);
        board.walkOn();
        ASSERT_TRUE(board.window<EventRobLayer>());
        board.window<EventRobLayer>()->remove();
        stage.tap(kStay);
        // One search for the walk and one for the stay. The second shows that the tile of the
        // piece was asked for, since the role points to (2, 2).
        EXPECT_EQ(sent(kSearch), 2u);
        board.drop();
    }
    Board board(stage, kOverExit);
    board.cast(1);
    stage.waitUntil([&] { return !board.map(); });
    // No map exists at this moment, so the place in the new street can't be read from a piece, and
    // it must not come from the role either.
    loadOlderRole();
    board.walkOn();
    EXPECT_EQ(board.map()->getCurPos(), tileAt(1, 7));
}

TEST_F(Turn, AnEstateIsWonAndLost) {
    Board board(stage, kToLargeShop);
    engine::notify(news::kEstateWon);
    // A victory is booked for the estate he is visiting, and before the walk there is none.
    EXPECT_TRUE(game()->getEstateList().empty()) << "nobody was met";
    board.walk();
    session.settle();
    engine::notify(news::kEstateWon);
    const EstateModule* estate = game()->getEstateModuleByCode(kLargeShop);
    ASSERT_TRUE(estate);
    // Six hours, in seconds: 21600.
    EXPECT_EQ(estate->occupyTime, 6 * 3600);
    EXPECT_TRUE(board.map()->find("flag9011"));

    engine::notify(news::kEstateLost, std::string("9021"));
    // The news named 9021, so the flag on 9011 has to stay.
    EXPECT_TRUE(board.map()->find("flag9011"));
    engine::notify(news::kEstateLost, std::string("9011"));
    EXPECT_FALSE(board.map()->find("flag9011"));
    // One tip after the other.
    for (const auto& [seconds, shown] : {std::pair{1.0, true}, {6.0, true}, {6.0, false}}) {
        stage.seconds(seconds);
        EXPECT_EQ(stage.driver.find("\"您有房产被霸占\"") != nullptr, shown);
    }
}

TEST(TurnAnew, TheFirstEstateLeadsToItsDefenceThoughTheProgramWasClosedMeanwhile) {
    for (const bool closed : {false, true}) {
        SCOPED_TRACE(closed);
        Session session;
        Stage& stage = session.stage;
        enterStreet(session, {"give 2 1201 1"});
        Board(stage, kToLargeShop).walk();
        session.settle();
        stage.seconds(3);  // the panel drops in
        session.server.run("win");
        stage.tap("btn_baZhan");
        stage.tap("\"开始战斗\"");
        // The limit keeps a fight that never ends from hanging the test: 20000 frames of 0.1
        // seconds are 2000 seconds of play.
        for (int frame = 0; frame < 20000 && !stage.driver.find("btn_OK"); ++frame) engine::runFrame(0.1f);
        // Closing here skips the button that ends the fight, so after the new login the guide has
        // to resume from what was stored.
        if (closed) {
            stage.restart();
            session.login();
            Board(stage, kToPlainRoad);
        } else {
            stage.tap("btn_OK");
        }
        stage.tap("close");  // of the notice that the defence is open
        stage.tap("quan");
        EXPECT_EQ(role()->guide_step, kGuideDefenders);
        Board(stage, kToPlainRoad);
        // Entering once more must not start the guide again.
        EXPECT_FALSE(stage.driver.find("quan"));
    }
}

TEST_F(Turn, TheFirstEventLeadsToTheRemoteDice) {
    Board board(stage, kToSilver, true);
    board.walk();
    session.settle();
    // The first round closes the box of the event, and the second opens the remote dice. In each,
    // the talk is tapped away before the marked spot can be used.
    for (int step = 0; step < 2; ++step) {
        stage.seconds(0.5);
        while (stage.driver.find("duibaikuang")) stage.tap("568,500");
        stage.tap("quan");
    }
    EXPECT_FALSE(board.window<PromptMsgBox>());
    EXPECT_TRUE(board.window<ControlDevilBoneLayer>());
}

// --- Every press that sends ---

namespace {

/// The street stays with its scene.
auto at(Start start) {
    return [start](Session& session) {
        // The server gets the same tile as the board, or it would reckon the walk from another
        // place.
        enterStreet(session, {"give 2 1001 1", "give 2 1002 1", strFormat("set tileX %d", start.x).c_str(),
                              strFormat("set tileY %d", start.y).c_str()});
        Board(session.stage, start);
    };
}

void pickOne(Session& session) {
    session.stage.tap(kRemoteDice);
    // Always a one, so the starts in the table lie one step before their goal. The wait covers the
    // throw and that step.
    session.stage.tap("face1");
    session.stage.seconds(1.8);
}

/// Until the panel has dropped in.
void walkHome(Session& session) {
    pickOne(session);
    session.stage.seconds(2);
}

void goEast(Session& session) {
    session.stage.tap("east");
    session.stage.seconds(2);
}

void stay(Session& session) { session.stage.tap(kStay); }

// The node's name ends in the code of the large shop.
void tapTheShop(Session& session) { session.stage.tap("house9011"); }

// A row gives the command that must be sent, the press, and last the way to the state before it.
// The same press may stand in several rows, since one throw with the remote dice sends both the
// use of the prop and the report of the walk.
const Press kPresses[] = {
    {"remote dice", kPropUsed, pickOne, nullptr, nullptr, nullptr, nullptr, "back", at(kToPlainRoad)},
    {"walk to plain road", kReport, pickOne, nullptr, nullptr, nullptr, nullptr, "back", at(kToPlainRoad)},
    {"walk to an event", kReport, pickOne, " x ", " x ", " x ", " x ", "close", at(kToSilver)},
    {"walk to the tavern", kReport, pickOne, nullptr, nullptr, nullptr, nullptr, "close", at(kToTavern)},
    {"walk to an estate", kSearch, pickOne, "打 劫", nullptr, nullptr, nullptr, nullptr, at(kToLargeShop)},
    {"walk to his own estate", kReport, walkHome, "到访征收", "到访征收", "到访征收", "到访征收", "close",
     [](Session& session) {
         enterStreet(session, {kOwnLargeShop, "give 2 1001 1"});
         Board(session.stage, kToLargeShop);
     }},
    {"a way at the fork", kReport, goEast, " x ", " x ", " x ", " x ", "close",
     [](Session& session) {
         at(kOverFork)(session);
         session.stage.tap(kRemoteDice);
         session.stage.tap("face3");
         // Time to reach the fork during the preparation, so that the press under test is the
         // choice of a way alone.
         session.stage.seconds(4);
     }},
    {"stay", kPropUsed, stay, nullptr, nullptr, nullptr, nullptr, "back", at(kToPlainRoad)},
    {"stay at an event", kReport, stay, " x ", " x ", " x ", " x ", "close", at({6, 2, kEast, 0})},
    {"stay at an estate", kSearch, stay, "打 劫", nullptr, nullptr, nullptr, nullptr, at({4, 2, kEast, 0})},
    {"tap the estate beside him", kSearch, tapTheShop, "房产道具", nullptr, nullptr, nullptr, nullptr,
     at({4, 2, kEast, 0})},
};

}  // namespace

// Both suites run all the rows, so a new press has to be added to the table only.
INSTANTIATE_TEST_SUITE_P(Street, WorldsTest, testing::ValuesIn(kPresses), WorldsTest::nameOf);
INSTANTIATE_TEST_SUITE_P(Street, BooksTest, testing::ValuesIn(kPresses), BooksTest::nameOf);
