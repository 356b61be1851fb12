/*
 * Enters the street under good and bad conditions and checks where the player ends up, where the
 * lord is put and what happens to his tolls. MainScene::create only starts the loading; the scene
 * changes some frames later, so the tests wait for that or for the failure. They hold the street
 * weakly, which lets them see that it is gone. The toll tests fill the store with combat mails
 * first, because the street collects them when it is entered.
 */
#include "scene/warscene/ShowNumberNode.h"
#include "street/Board.h"
#include "support/Shown.h"
#include "support/Worlds.h"

namespace {

void addMail(std::uint64_t id, std::int8_t kind, std::int64_t silver) {
    SMS_LOAD::UP_DATA_COMBAT mail;
    mail.id = id;
    mail.reportType = kind;
    mail.silver = silver;
    store()->addCombatEmail(mail, false);
}

/// The number that rises over the street; empty when there is none.
std::string gainShown() {
    // Every digit is a sprite of its own, so the number is read back by comparing frames with the
    // ten yellow pictures. Sprites with other frames add nothing.
    std::string digits;
    for (const auto* number : allShown<ShowNumberNode>()) {
        for (const auto* picture : allShown<engine::Sprite>(number)) {
            for (char digit = '0'; digit <= '9'; ++digit) {
                const auto frame = engine::FrameCache::instance().frame(strFormat("yellow_%c.png", digit));
                // Without the check for null, a sprite that has no frame could equal a picture
                // that was not found.
                if (frame && picture->frame() == frame) digits += digit;
            }
        }
    }
    return digits;
}

}  // namespace

TEST(Entering, AStreetThatLoadsIsNotPushedOverAnotherScene) {
    Stage stage;
    enterStreet();
    const engine::WeakRef<MainScene> street = MainScene::create();
    const auto splash = engine::Scene::create();
    // The running scene changes while the street still loads. The street must then give up and be
    // freed, not cover the new scene.
    engine::Director::instance().replace(splash);
    EXPECT_TRUE(stage.waitUntil([&] { return !street; }));
    stage.frames(3);
    EXPECT_EQ(stage.scene(), splash.get());
}

TEST(Entering, ABrokenMapLeavesThePlayerWhereHeWas) {
    for (const bool sceneFile : {true, false}) {
        Stage stage;
        enterStreet();
        // Lives for one round only: its destructor puts the shared road table back, so the emptied
        // rows do not reach the next test.
        OtherRoads roads;
        if (sceneFile) {
            std::filesystem::create_directories(stage.folder() + "res");
            std::ofstream(stage.folder() + "res/map2.json") << "node -\n";
        } else {
            roads.rows.clear();
        }
        const engine::Scene* hub = stage.scene();
        const engine::WeakRef<MainScene> street = MainScene::create();
        EXPECT_TRUE(reads(stage, "加载地图文件失败"));
        stage.frames(2);
        EXPECT_EQ(stage.scene(), hub);
        EXPECT_EQ(countOf<WaitingLayer>(), 0);
        EXPECT_FALSE(street);
    }
}

TEST(Entering, TheLordIsPutOnTheRoadOfTheFirstStreet) {
    // A tile of the road is kept and only a heading that does not fit it is turned: at 5,2 north
    // becomes west, at 2,2 north stays. From a tile outside street 2 the lord goes to 3,2 and
    // faces east.
    const struct {
        Start stored, placed;
    } cases[] = {
        {{1, 7, kEast, 0}, {3, 2, kEast, 0}},  // a tile of the next street
        {{5, 2, kNorth, 0}, {5, 2, kWest, 0}},
        {{2, 4, kEast, 0}, {2, 4, kSouth, 0}},
        {{2, 2, kNorth, 0}, {2, 2, kNorth, 0}},
    };
    Stage stage;
    for (const auto& [stored, placed] : cases) {
        enterStreet();
        role()->street_id = 3;
        Board board(stage, stored);
        EXPECT_EQ(role()->street_id, 2);
        EXPECT_EQ(tileAt(role()->tile_x, role()->tile_y), tileAt(placed.x, placed.y));
        EXPECT_EQ(role()->direction, placed.heading);
        EXPECT_EQ(board.piece()->figure()->heading(), placed.heading);
        stage.tap("back");
        EXPECT_FALSE(board.street);
    }
}

TEST(Tolls, AreCollectedOnceWithAWordAndTheirMailsGo) {
    Stage stage;
    enterStreet();
    const int silver = role()->sliver;
    // Mails of kind 0 are tolls: 0 + 40 + 25 make the 65. The negative one takes nothing away but
    // goes with the others, and only the robbery is left.
    addMail(1, 0, 0);
    addMail(2, 0, 40);
    addMail(3, 1, 500);  // a robbery
    addMail(4, 0, 25);
    addMail(5, 0, -3);
    // The second visit finds no tolls, so no number rises and the silver stays at the same sum.
    for (const char* gain : {"65", ""}) {
        Board board(stage, kToPlainRoad);
        EXPECT_EQ(gainShown(), gain);
        board.drop();
        EXPECT_EQ(role()->sliver, silver + 65);
        EXPECT_EQ(store()->getCombatEmails().size(), 1u);
    }
}

TEST(Tolls, WaitForTheirButtonOnceThereIsOne) {
    Stage stage;
    enterStreet();
    const int silver = role()->sliver;
    Board board(stage, kToPlainRoad);
    board.street->runGetRoadToll();
    addMail(1, 0, 40);
    // Covers the street and, through drop, uncovers it again. After runGetRoadToll this return
    // collects nothing, and the 40 wait for the tap.
    engine::Director::instance().push(engine::Scene::create());
    stage.frames(1);
    board.drop();
    EXPECT_EQ(role()->sliver, silver);
    stage.tap("roadToll");
    EXPECT_EQ(role()->sliver, silver + 40);
}

namespace {

void oneToll(Session& session) {
    enterStreet(session);
    game()->registCombatEmailPush({game(), &GameService::recvCombatEmail});
    session.server.run("push report 0 40 0");
}

// Building the Board is the whole press, since its constructor enters the street. The street
// outlives this temporary, which holds it only weakly.
const Press kEntering[] = {{"collect a toll", 6003, [](Session& session) { Board(session.stage, kToPlainRoad); },
                            nullptr, nullptr, nullptr, nullptr, "back", oneToll}};

}  // namespace

INSTANTIATE_TEST_SUITE_P(Tolls, WorldsTest, testing::ValuesIn(kEntering), WorldsTest::nameOf);
INSTANTIATE_TEST_SUITE_P(Tolls, BooksTest, testing::ValuesIn(kEntering), BooksTest::nameOf);
