/*
 * Checks the map and its figures without the scene around them: which way a walk goes, what the
 * map reports, what hides what, and which pictures a figure plays. The fixture listens to the map
 * and writes its reports into one string, so a case can compare their order as well as their
 * values. A second fixture answers forks and street changes itself and plays a thousand throws in
 * a row. Tests that need a dead end or a missing street change the road table first and then
 * create the map.
 */
#include "street/Board.h"
#include "support/Replies.h"
#include "tool/EventUtils.h"

using engine::Vec2;

namespace {

/// A map without its scene, and all that its piece says.
struct Piece : testing::Test, UserRoleListener {
    Piece() {
        enterStreet();
        Pedestrian::initImageFrameCash();
    }
    // Clears `heard` last, so that nothing said by the old map or during the creation of the new
    // one counts for the case.
    void place(Start start) {
        if (map) map->remove();
        map = MapLayer::create(2, 4, start.heading, start.x, start.y);
        map->addUserRoleListener(this);
        stage.show(map);
        heard.clear();
    }

    // Reports that others follow end in "; ", while those that close a walk don't. The timing
    // check in FollowsTheRoad relies on this to see whether a walk is still going on.
    void willArrivTiled(int x, int y, int heading) override { heard += show("to", x, y, heading) + "; "; }
    void willThrowPos(const std::vector<Vec2>& route) override { heard += show(route.size(), "tiles; "); }
    void endWalk(int x, int y, int heading) override { heard += show("at", x, y, heading); }
    void onDirectionChange(int remaining, int x, int y, int) override {
        heard += show("fork", x, y, "left", remaining);
    }
    void maplayerChange(int, int remaining, int x, int y, int, int street) override {
        heard += show("street", street, x, y, "left", remaining);
        // The member is null before the map is removed, so a later place() doesn't remove it
        // twice. The exchanged reference keeps the map until remove() has returned, though the
        // call comes from the map itself.
        std::exchange(map, nullptr)->remove();
    }

    Stage stage;
    engine::Ref<MapLayer> map;
    std::string heard;
};

}  // namespace

TEST_F(Piece, FollowsTheRoad) {
    OtherRoads roads;
    // Makes (5, 5) a dead end: two steps north from (5, 6) go there and come back to (5, 6), now
    // heading south.
    roads.at(5, 5).east = {-1, -1};
    const struct {
        Start start;
        Heading chosen;
        int tiles;
        // In the street changes below, the exit tile uses up no step. Three steps from (12, 7)
        // spend one on (13, 7) and hand over 2, the first of which is standing on (1, 7) of street
        // 3.
        const char* heard;
    } cases[] = {
        {{3, 2, kWest, 3}, kNoHeading, 3, "to 2 4 2; 3 tiles; at 2 4 2"},   // round a corner
        {{5, 6, kNorth, 2}, kNoHeading, 2, "to 5 6 2; 2 tiles; at 5 6 2"},  // back out of a dead end
        {{2, 5, kSouth, 2}, kNoHeading, 2, "to 2 7 2; 2 tiles; at 2 7 2"},  // onto a fork
        {{2, 5, kSouth, 5}, kNoHeading, 2, "2 tiles; fork 2 7 left 3"},
        {{2, 7, kSouth, 4}, kNoHeading, 0, "fork 2 7 left 4"},
        {{2, 7, kSouth, 5}, kEast, 3, "3 tiles; fork 5 7 left 2"},  // the choice holds for one fork
        {{12, 7, kEast, 3}, kEast, 2, "2 tiles; street 3 1 7 left 2"},
        {{13, 7, kEast, 1}, kNoHeading, 1, "1 tiles; street 3 1 7 left 1"},
        {{5, 2, kEast, 0}, kNoHeading, 0, "to 5 2 4; at 5 2 4"},
    };
    for (const auto& c : cases) {
        place(c.start);
        map->walk(c.start.steps, c.chosen, c.chosen != kNoHeading);
        // The end has to come within a tenth of a second of the expected time, either way. A walk
        // of no tiles reports at once, so there is nothing to wait for.
        if (c.tiles > 0) {
            stage.seconds(kSecondsPerTile * c.tiles - 0.1);
            EXPECT_TRUE(heard.ends_with("; ")) << "too quick: " << heard;
            stage.seconds(0.2);
        }
        EXPECT_EQ(heard, c.heard);
    }
}

namespace {

/// One who has nothing yet, throws on and on, and goes anywhere at a fork.
struct Newcomer : Piece {
    void enter(int number, Vec2 at, int heading) {
        street = number;
        map = MapLayer::create(street, 4, heading, static_cast<int>(at.x), static_cast<int>(at.y));
        map->addUserRoleListener(this);
        stage.scene()->addChild(map);  // without a frame: this may be in the middle of one
    }
    // The three reports tell cast() how to go on: 0 ends the throw, and a positive number is
    // walked from where he stands now.
    void endWalk(int, int, int) override { left = 0; }
    void onDirectionChange(int remaining, int, int, int) override { left = remaining; }
    void maplayerChange(int, int remaining, int x, int y, int heading, int next) override {
        map->remove();
        enter(next, tileAt(x, y), heading);
        // Standing on the first tile of the new street counts as a step, so a remainder of 1 ends
        // the throw right here.
        left = remaining - 1;
    }
    Vec2 tile() const { return map->getUserRoleSprite()->tile(); }
    const RoadInfo& road() const { return *RoadUtils::shareInstance()->getBuildInfo(street, tile()); }
    /// Any way that doesn't lead back, as the street offers them.
    int way() {
        std::vector<int> ways;
        for (const int heading : {kNorth, kSouth, kWest, kEast}) {
            if (linkOf(road(), heading) && heading != oppositeOf(map->getUserRoleSprite()->heading())) {
                ways.push_back(heading);
            }
        }
        // With one way or none there is nothing to choose, and the map follows the road or turns
        // back by itself.
        return ways.size() > 1 ? ways[dice() % ways.size()] : kNoHeading;
    }
    void cast() {
        for (left = 1 + static_cast<int>(dice() % 6); left > 0;) {
            const int heading = way();
            // Hands over the steps and sets `left` to -1, meaning under way, before walk() runs. A
            // fork under his feet is reported within the call, and a later assignment would wipe
            // out that answer.
            map->walk(std::exchange(left, -1), heading, heading != kNoHeading);
            while (left < 0) engine::runFrame(0.1f);
        }
    }

    // A fixed seed repeats the same throws in each run, so the number of a failing throw can be
    // looked up again.
    std::mt19937 dice{1};
    int street = 0, left = 0;
};

}  // namespace

TEST_F(Newcomer, MostThrowsBringHimSomethingAndEachBringsHimOn) {
    enter(2, {3, 2}, kNorth);
    int events = 0, houses = 0;
    for (int i = 0; i < 1000; ++i) {
        // The street belongs to the comparison, since two streets have tiles with the same
        // coordinates.
        const std::pair from{street, tile()};
        cast();
        EXPECT_NE(std::pair(street, tile()), from) << "throw " << i;
        // A tile with both a house and an event counts twice in the sum below.
        houses += road().buildID != 0;
        events += EventUtils::shareInstance()->getcontent(road().evenType) != nullptr;
    }
    EXPECT_GT(events + houses, 500) << events << " events, " << houses << " houses";
}

TEST_F(Piece, WalksOverAnExitToAStreetThatIsNotThere) {
    OtherRoads roads;
    roads.at(14, 7).nextStreetID = 4;
    place(kOverExit);
    map->walk(2, kNoHeading, false);
    // The exit acts as a dead end: one tile to (14, 7), one back to (13, 7), heading west.
    EXPECT_EQ(heard, "to 13 7 3; 2 tiles; ");
}

TEST_F(Piece, StandsBeforeOrBehindTheHouses) {
    const struct {
        Start start;
        int house;
        bool inFront;
    } cases[] = {
        {{4, 2, kEast, 0}, kLargeShop, true}, {{4, 2, kEast, 0}, 1302, false}, {{2, 5, kSouth, 0}, 9031, true}};
    for (const auto& c : cases) {
        place(c.start);
        EXPECT_EQ(map->getUserRoleSprite()->parent()->z() > map->child(1)->child(c.house)->z(), c.inFront) << c.house;
    }
}

TEST_F(Piece, NoHouseHidesTheRoadOrTheLord) {
    for (const int street : {2, 3}) {
        for (const RoadInfo& road : *RoadUtils::shareInstance()->getRoadINfo(street)) {
            map = MapLayer::create(street, 4, kEast, road.x, road.y);
            const engine::Node *root = map->child(1), *piece = map->getUserRoleSprite();
            const auto houseAt = [&](Vec2 away) {
                // The offsets start from the middle of the piece, and the test for clicks serves
                // to tell what a house covers.
                return map->getClickBuild(root->toLocal(Board::middleOf(piece)) + away);
            };
            SCOPED_TRACE(show("street", street, "tile", road.x, road.y));
            for (const Vec2 ground : {Vec2{0, 0}, {-36, 0}, {36, 0}, {0, -16}, {0, 16}}) EXPECT_FALSE(houseAt(ground));
            // A house may reach behind his body, as long as it is drawn before him and so lies
            // beneath.
            for (const Vec2 body : {Vec2{-10, 30}, {30, 30}, {-10, 70}, {30, 70}}) {
                const engine::Node* house = houseAt(body);
                EXPECT_TRUE(!house || house->z() < piece->parent()->z()) << house->tag();
            }
        }
    }
}

TEST_F(Piece, TheFigureGreetsOnceAndShowsEachHeading) {
    const auto figure = BusinessPedestrian::create(true, kEast, {128, 64});
    stage.show(figure);
    const auto plays = [&](const char* frame) {
        // Looks before it lets a frame pass, so a picture that is already showing counts too.
        for (int i = 0; i < 120; ++i, stage.frames(1)) {
            if (figure->image()->frame() == engine::FrameCache::instance().frame(frame)) return true;
        }
        return false;
    };
    EXPECT_TRUE(plays("role_man_init_02.png"));
    for (const Heading heading : {kNorth, kSouth, kWest, kEast}) {
        figure->move(heading);
        // Two views serve four headings: north and east are shown as drawn, west is the north view
        // mirrored, and south the east view mirrored.
        const bool away = heading == kNorth || heading == kWest;
        EXPECT_TRUE(
            plays(away ? "businessPedestrianman_move_north00003.png" : "businessPedestrianman_move_east00003.png"));
        EXPECT_EQ(figure->image()->isFlippedX(), heading == kSouth || heading == kWest);
    }
    figure->stopMove();
    figure->await();
    EXPECT_FALSE(plays("role_man_init_02.png"));
    EXPECT_TRUE(plays("businessPedestrianman_wait_east10002.png"));
}

TEST_F(Piece, WalkersGoTheirRoundsInTheirOrderOfDepth) {
    place(kToPlainRoad);
    engine::TileMap* tiles = map->getTiledMap();
    EXPECT_FALSE(CNPSprites::create(3, tiles, map)) << "that street has none";
    std::filesystem::create_directories(stage.folder() + "res");
    // The stream is a temporary, so the file is closed at the end of this statement and complete
    // when create() reads it. The first walker is placed by tiles with offsets that are
    // subtracted, the second by plain coordinates.
    std::ofstream(stage.folder() + "res/tiledmap7_NPC.xml")
        << "<w><a type='1' x='2' y='3' offsetX='10' offsetY='20' speedPix='100' delayPerUnit='0.1'>"
           "<p x='6' y='3' offsetX='5' delaytime='1'><f>npc_xing_ren_1.png</f><f>npc_xing_ren_2.png</f></p></a>"
           "<a type='0' x='50' y='60' speedPix='0' delayPerUnit='0.1'><p x='500' y='60'/></a></w>";
    const auto walkers = CNPSprites::create(7, tiles, map);
    ASSERT_TRUE(walkers);
    map->setWalkers(walkers);
    const engine::Node *walker = childOf<engine::Sprite>(tiles), *stander = map->children()[0];
    for (const auto& child : tiles->children()) {
        // The moving walker is recognised by its running actions.
        if (child->runningActions() > 0) walker = child;
    }
    EXPECT_EQ(walker->position(), footOf(*tiles, {2, 3}) - Vec2(10, 20));
    stage.frames(2);
    const int depth = walker->z();
    // The position is compared to a hundredth, so this moment has to fall into his rest at the far
    // point.
    stage.seconds(3.2);
    EXPECT_LT(walker->position().distance(footOf(*tiles, {6, 3}) - Vec2(5, 20)), 0.01);
    // Four tiles along x, from 2 to 6, raise the depth by four.
    EXPECT_EQ(walker->z(), depth + 4);
    EXPECT_EQ(stander->position(), Vec2(50, 60));
}
