/*
 * Tests how the post-house course is drawn and how a run over it goes. The drawing tests build
 * single screens from a seed and turn them into three lines of text, so whole layouts can be
 * compared or searched for a way through. The running tests replace PostHouse.xml with a small
 * table and drive a real game frame by frame. Screens follow the seed because srand48 is called
 * right before the items are placed.
 */
#include "posthouse/Runner.h"
#include "support/Player.h"
#include "support/Table.h"

namespace {

using engine::Node;

// At 90 points a column, 13 columns make a screen 1170 points wide, slightly more than the 1136
// that are visible.
constexpr int kColumns = 13;
const PostHouseMap::Geometry kGeometry{{90, 90}, {330, 230, 130}, {25, 0, 40, 100}, kColumns};

// The table is read again and the item classes are set up from it before the map is filled. The
// map itself ends with this function, while the returned reference keeps the screen and its items.
engine::Ref<Node> screenOf(long seed, const PostHouseMap::Geometry& geometry = kGeometry, bool first = false) {
    PostHouseCfgUtils::getInstance()->reloadXml();
    SpriteAddSilver::initClass();
    SpriteSubSilver::initClass();
    SpriteBlock::initClass();
    PostHouseMap map(geometry);
    const auto screen = Node::create();
    // Seeded last, since a random draw between here and the filling would shift the layout.
    srand48(seed);
    map._initGameMap(screen);
    if (first) map._checkFirstEnterGame(screen);
    return screen;
}

/// Three lines: # a stake, + and - the coins.
std::string picture(const Node* screen) {
    std::string lanes[3];
    for (auto& lane : lanes) lane.assign(kColumns, '.');
    for (PostSprite* item : allShown<PostSprite>(screen)) {
        char& cell = lanes[item->getMapIndex().row][item->getMapIndex().column];
        // An occupied cell is reported before it is overwritten, as the picture alone would hide
        // the overlap.
        EXPECT_EQ(cell, '.') << "two on one cell";
        cell = dynamic_cast<SpriteBlock*>(item) ? '#' : dynamic_cast<SpriteAddSilver*>(item) ? '+' : '-';
    }
    return lanes[0] + "\n" + lanes[1] + "\n" + lanes[2];
}

/// Coins but no stakes, and one band; the course is 200 metres long.
constexpr const char* kFlatCourse =
    "<t><Items><Item1 className='SpriteAddSilver' imageName='yz_yinbi_1.png' type='buff' count='6'/></Items>"
    "<Player><SubSpeed meter='50' beginSecond='0.2' subSecond='-0.05' minSecond='0.11'/></Player>"
    "<GameEnd><Distance1 min='200' max='9999'><reward><r rewardType='5' rewardCnt='1'/></reward></Distance1>"
    "</GameEnd></t>";

TEST(Course, ASeedDrawsTheSameItems) {
    Stage stage;
    EXPECT_EQ(picture(screenOf(7)),
              ".#...+-.#..#+\n"
              ".+......#.+..\n"
              ".+...-......+");
    EXPECT_NE(picture(screenOf(8)), picture(screenOf(7)));
}

TEST(Course, EveryScreenHasStakesAndAWayThroughThem) {
    Stage stage;
    for (long seed = 0; seed < 300; ++seed) {
        const auto screen = screenOf(seed);
        SCOPED_TRACE(picture(screen));
        Stakes stakes;
        for (SpriteBlock* stake : allShown<SpriteBlock>(screen)) {
            stakes.emplace(stake->getMapIndex().column, stake->getMapIndex().row);
        }
        // Has to come first: the next check reads the smallest column through begin(), which an
        // empty set doesn't have.
        ASSERT_GE(stakes.size(), 2u);
        ASSERT_GT(stakes.begin()->first, 0) << "the first column joins the ways of two screens";
        ASSERT_GE(openLane(stakes, 0, 1, kColumns), 0);
    }
}

TEST(Course, TheStartIsClear) {
    Stage stage;
    for (long seed = 0; seed < 30; ++seed) {
        std::string expected = picture(screenOf(seed));
        for (std::size_t at = 0; at < expected.size(); ++at) {
            // A line takes 14 characters with its break, so the remainder is the column. Coins
            // vanish from columns 0 to 2 and other items from 0 to 10. The line break has
            // remainder 13 and is left alone.
            if (at % (kColumns + 1) <= (expected[at] == '+' ? 2 : 10)) expected[at] = '.';
        }
        ASSERT_EQ(picture(screenOf(seed, kGeometry, true)), expected);
    }
}

TEST(Course, LanesBetweenWholePointsGetNoItems) {
    Stage stage;
    auto geometry = kGeometry;
    // Half points instead of whole ones, on all three lanes, must leave the screen without a
    // single item.
    geometry.laneY = {330.5f, 230.5f, 130.5f};
    EXPECT_TRUE(screenOf(1, geometry)->children().empty());
}

TEST(Course, WithoutBandsNoGameStartsAndThePostHouseStaysUsable) {
    // An empty table has no distance bands. The failed start has to leave the post house open and
    // closable.
    Tables stage{{"PostHouse.xml", "<t/>"}};
    Runner runner(stage, 1);
    EXPECT_TRUE(stage.wasLogged("not find distance!"));
    EXPECT_EQ(countOf<PostHouseGame>(), 0);
    stage.tap("close");
    EXPECT_EQ(countOf<PostHouse>(), 0);
}

TEST(Course, ALongOneSpeedsUpJoinsEndToEndAndHasItsFinish) {
    Tables stage{{"PostHouse.xml", kFlatCourse}};
    fillRole();
    Runner runner(stage, 1);
    EXPECT_TRUE(allShown<SpriteSilver>().empty()) << "without stakes no coins";
    // The background's parent holds the two screens that follow one another. The reference keeps
    // it valid when the game ends.
    const engine::Ref<Node> holder = stage.scene()->find("bg")->parent();
    std::map<int, float> paceAt;  // points a frame, by fifties of metres
    for (int frame = 0; frame < 3000 && !runner.isOver(); ++frame) {
        ASSERT_EQ(holder->children().size(), 2u);
        const engine::Ref<Node> one = holder->children()[0], other = holder->children()[1];
        const float x = one->position().x;
        const float left = std::min(x, other->position().x), right = std::max(x, other->position().x);
        ASSERT_LT(left, 5) << "a gap at the left edge";
        // The right edge of the left screen has to meet the left edge of the other. Both are
        // capped at 1136 because a gap beyond the visible width can't be seen.
        ASSERT_NEAR(std::min(left + 1170, 1136.0f), std::min(right, 1136.0f), 0.05) << runner.read("lengthValue");
        stage.frames(1);
        const int meters = std::stoi(runner.read("lengthValue"));
        // Samples the pace halfway through each fifty, at 25, 75, 125 and 175 metres, clear of the
        // speed changes. A frame in which the screen jumped back to the right is skipped, as its
        // difference isn't a pace.
        if (meters % 50 == 25 && one->position().x < x) paceAt[meters / 50] = x - one->position().x;
    }
    ASSERT_TRUE(runner.isOver());
    EXPECT_GE(std::stoi(runner.read("lengthValue")), 200);
    // The pace is 1.5 divided by the table's seconds: 0.2 gives 7.5, 0.15 gives 10 and 0.10 gives
    // 15. The step to 0.10 is still taken whole although it passes the minimum of 0.11, and after
    // it no further one follows.
    EXPECT_NEAR(paceAt[0], 7.5, 0.1);
    EXPECT_NEAR(paceAt[1], 10, 0.1);
    EXPECT_NEAR(paceAt[2], 15, 0.1);
    EXPECT_NEAR(paceAt[3], 15, 0.1) << "no faster than the table allows";
}

TEST(Course, ARunOutsideAllBandsEndsWithoutAReport) {
    Tables stage{{"PostHouse.xml", kFlatCourse}};
    fillRole();
    Runner runner(stage, 1);
    // Ends the run at once, far below the 200 metres where the single band begins, so no reward
    // applies. The game must still close and leave the post house.
    PostHouseGame::EndGame();
    stage.seconds(1.2);
    EXPECT_TRUE(stage.wasLogged("not find distance!"));
    EXPECT_EQ(countOf<PostHouseGame>(), 0);
    EXPECT_EQ(countOf<PostHouse>(), 1);
}

}  // namespace
