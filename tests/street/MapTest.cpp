/*
 * Sends touches to the street map and checks which of them hit a house, drag, zoom or do nothing,
 * and which panel a house opens. Each test builds a Board on the fixture's stage, which enters the
 * street for the role as it then is. lookAt comes before a touch, because it moves the map and
 * returns a window point that holds only for that position. The last tests cover the search for an
 * owner and the flags on estates.
 */
#include "data/CGameSchedule.h"
#include "engine/input/Input.h"
#include "street/Board.h"
#include "uiLogin/sceneHome/street/EventHouseLayer.h"
#include "uiLogin/sceneHome/street/EventMyHouseLayer.h"
#include "uiLogin/sceneHome/street/EventOtherHouseLayer.h"
#include "uiLogin/sceneHome/street/GrogShopLayer.h"

using engine::Input;
using engine::Vec2;

namespace {

// The members are built before the constructor's body runs, so the stage exists when enterStreet
// needs it.
struct Map : testing::Test {
    Map() { enterStreet(); }
    Stage stage;
    Input& input = Input::instance();
};

}  // namespace

TEST_F(Map, OnlyOpaquePixelsAreHit) {
    // Its upper half is opaque, but for the right column, which is just too faint.
    engine::Bitmap picture{.width = 2, .height = 2, .rgba = {0, 0, 0, 100, 0, 0, 0, 99, 0, 0, 0, 0, 0, 0, 0, 0}};
    std::filesystem::create_directories(stage.folder() + "res");
    ASSERT_TRUE(picture.save(stage.folder() + "res/half.png"));
    // The y axis points up: 0.5,1.5 is the upper left pixel with alpha 100, and 1.5,1.5 its
    // neighbour with 99. A coordinate of 2 is already outside the picture.
    const std::pair<Vec2, bool> cases[] = {{{0.5f, 1.5f}, true}, {{0.5f, 0.5f}, false}, {{1.5f, 1.5f}, false},
                                           {{0.5f, 2}, false},   {{2, 1.5f}, false},    {{-0.5f, 1.5f}, false}};
    // The picture was written plain, so the cipher is off while it is read. The flag is global and
    // has to be on again before the board loads.
    resourceCipherOn = false;
    for (const auto& [point, hit] : cases) {
        EXPECT_EQ(MapLayer::isClickTheRealSprite("half.png", point), hit) << point.x << " " << point.y;
    }
    resourceCipherOn = true;

    Board board(stage, kToPlainRoad);
    board.lookAt(kTavern);
    const engine::Node* tavern = board.house(kTavern);
    // This point lies inside the tavern's rectangle, 2 from its left and upper edges, but on a
    // transparent corner.
    board.tapAt(tavern->toWorld({2, tavern->size().height - 2}));
    EXPECT_FALSE(board.window<UIModelLayer>());
}

TEST_F(Map, ATouchThatMovesFarOrIsCancelledOpensNothing) {
    const struct {
        float way;
        bool cancelled, opens;
    } cases[] = {{19, false, true}, {20.1f, false, false}, {0, true, false}};
    for (const auto& c : cases) {
        Board board(stage, kToPlainRoad);
        // The order matters: lookAt moves the map, so the position to compare with is read after
        // it.
        const Vec2 house = board.lookAt(kTavern), before = board.map()->position();
        input.touchDown(0, house);
        input.touchMove(0, house + Vec2{c.way, 0});
        c.cancelled ? input.touchCancel(0) : input.touchUp(0, house + Vec2{c.way, 0});
        stage.frames(1);
        EXPECT_EQ(board.window<GrogShopLayer>() != nullptr, c.opens) << c.way;
        // The map follows the finger even by the 19 that still count as a tap.
        EXPECT_NEAR(board.map()->position().x - before.x, c.way, 0.01);
        board.drop();
    }
}

TEST_F(Map, TwoFingersZoomWithinLimitsAndTapNothing) {
    Board board(stage, kToPlainRoad);
    const auto pinch = [&](float from, float to) {
        const Vec2 still = board.lookAt(kTavern);
        input.touchDown(0, still);
        stage.frames(1);
        input.touchDown(1, still + Vec2{from, 0});
        stage.frames(1);
        input.touchMove(1, still + Vec2{to, 0});
        stage.frames(1);
        input.touchUp(1, still + Vec2{to, 0});
        stage.frames(1);
        // This finger never moved and lifts on the tavern, so only the second finger's part in the
        // gesture keeps it from being a tap.
        input.touchUp(0, still);
        stage.frames(1);
        EXPECT_FALSE(board.window<UIModelLayer>());
        const engine::Size size = board.map()->size();
        // The map's corners must cover the window of 1136 by 640, whatever the zoom.
        const Vec2 low = board.map()->toWorld({0, 0}), high = board.map()->toWorld({size.width, size.height});
        EXPECT_TRUE(low.x < 0.1f && low.y < 0.1f && high.x > 1135.9f && high.y > 639.9f) << "an edge shows";
        return board.map()->scale();
    };
    EXPECT_NEAR(pinch(170, 150), 1.5, 0.01);
    // Each pinch goes on from the scale that the last one left. Three times 1.5 would be 4.5 and
    // stops at 2; a tenth of that would be 0.2 and stops at 1.
    EXPECT_FLOAT_EQ(pinch(100, 300), 2);
    EXPECT_FLOAT_EQ(pinch(300, 30), 1);
    input.wheel({568, 320}, 1);
    stage.frames(1);
    EXPECT_GT(board.map()->scale(), 1);
}

TEST_F(Map, TheCameraFollowsTheLordAndNoFingerMeanwhile) {
    Board board(stage, {5, 6, kSouth, 0});
    const auto lord = [&] { return Board::middleOf(board.piece()); };
    EXPECT_LT(lord().distance({568, 258}), 1);
    board.cast(3);
    stage.tap("east");
    // Holds the lord on his way, so that the drag falls into the walk. A map that took those 200
    // could leave him far from the middle.
    board.piece()->pause();
    stage.seconds(1);
    stage.drag("568,320", {200, 0});
    board.piece()->resume();
    board.walkOn();
    EXPECT_LT(lord().distance({568, 250}), 10);
}

TEST_F(Map, AHouseOpensThePanelThatFitsIt) {
    game()->addEstate(estateAt(kLargeShop));
    // The lord stops before the tavern at x 8 and before the large shop at x 4, as kToTavern (7 +
    // 1) and kToLargeShop (3 + 1) say. From x 2 the tavern's panel does not rest the board, and
    // even his own shop opens the common EventHouseLayer.
    const struct {
        int lordX, code;
        const std::type_info& panel;
        bool restsTheBoard;
    } cases[] = {
        {8, kTavern, typeid(GrogShopLayer), true},         {2, kTavern, typeid(GrogShopLayer), false},
        {4, kLargeShop, typeid(EventMyHouseLayer), false}, {2, kLargeShop, typeid(EventHouseLayer), false},
        {2, kSmallShop, typeid(EventHouseLayer), false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.code);
        Board board(stage, {c.lordX, 2, kEast, 0});
        board.tapAt(board.lookAt(c.code));
        const UIModelLayer* panel = board.window<UIModelLayer>();
        ASSERT_TRUE(panel);
        EXPECT_EQ(typeid(*panel), c.panel);
        EXPECT_EQ(panel->tag() == kStreetWindowTag, c.restsTheBoard);
        stage.seconds(0.3);
        EXPECT_LT(board.house(c.code)->color().r, 255) << "it pulses";
        EXPECT_EQ(stage.driver.find("inputArea") != nullptr, c.code == kLargeShop) << "his own message board";
        EXPECT_FALSE(stage.driver.find("PanelWords")) << "nobody has asked for an owner";
        if (c.code == kTavern) {
            EXPECT_FALSE(takesTouches(panel, "btn_nverhong"));
        }
        board.drop();
    }
}

TEST(MapWithServer, TheOwnerBesideTheLordIsAskedForUntilHeIsKnown) {
    Session session;
    enterStreet(session);
    Board board(session.stage, {4, 2, kEast, 0});
    session.server.run("next search 1");
    // The counts are totals. The first tap asks and opens nothing, the second asks again and opens
    // the panel, and the third opens it without asking.
    for (const auto& [requests, opens] : {std::pair{1u, false}, {2u, true}, {2u, true}}) {
        board.tapAt(board.lookAt(kLargeShop));
        session.settle();
        EXPECT_EQ(session.server.frames(3110).size(), requests);
        ASSERT_EQ(board.window<EventOtherHouseLayer>() != nullptr, opens);
        if (opens) board.window<EventOtherHouseLayer>()->remove();
    }
    // Nor is he taken for the owner of the next estate, when that search fails.
    session.server.run("refuse 3110 1005 x1");
    board.walk(7);
    session.settle();
    board.tapAt(board.lookAt(kSmallShop));
    session.settle();
    // Two more requests after a single tap: the walk itself causes one, which is refused, and the
    // tap asks anew.
    EXPECT_EQ(session.server.frames(3110).size(), 4u);
}

TEST_F(Map, AFlagFallsWhenTheTimeIsUp) {
    game()->addEstate(estateAt(kLargeShop));
    game()->addEstate(estateAt(9061));  // in the next street
    Board board(stage, kToPlainRoad);
    EXPECT_TRUE(board.map()->find("flag9011"));
    // Called only so that the schedule exists while the time runs; the result is not needed.
    CGameSchedule::getInstance();
    game()->getEstateModuleByCode(kLargeShop)->occupyTime = 1;
    stage.seconds(3);
    EXPECT_FALSE(board.map()->find("flag9011"));
}
