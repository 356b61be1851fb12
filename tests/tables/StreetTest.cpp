/*
 * Checks the readers of streets, buildings and events, and the conversion between map tiles and
 * screen points. The first tests feed the readers short XML texts through Tables; the last one
 * walks the game's own streets and follows each reference from a tile to its neighbours, building
 * and event. Streets are loaded when first asked for and stay loaded, so the order of the calls
 * matters in several tests. Rows are handed out as pointers into the readers, which therefore have
 * to stay in place.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <set>

#include "engine/io/Files.h"
#include "support/Table.h"
#include "tool/BuffCfgUtils.h"
#include "tool/BuildingsUtils.h"
#include "tool/EventUtils.h"
#include "tool/MapUtils.h"
#include "tool/PropsInfoUtils.h"
#include "tool/RoadUtils.h"

using engine::Vec2;

TEST(StreetTables, TilesStayWhereTheyAreWhenAnotherStreetIsLoaded) {
    Tables tables{{"road2.xml",
                   "<t><r x='3' y='2' direction='北' buildType='4' buildID='9011' evenType='5'>"
                   "<south x='' y=''/><east x='4' y='2'/></r>"
                   "<r x='4' y='2' direction='东' buildID='0' evenType='6' nextStreetID='3' nextStreetX='1'/>"
                   "<r x='5' y='2' direction='N' buildID='9011'/></t>"},
                  {"road3.xml", "<t><r x='9' y='9'/></t>"},
                  {"road4.xml", "<t/>"}};
    RoadUtils roads;
    const auto* tiles = roads.getRoadINfo(2);
    ASSERT_EQ(tiles->size(), 3u);
    // This reference is held while street 3 is loaded below. If loading moved the tiles of street
    // 2, the checks after it would read freed memory.
    const RoadInfo& first = tiles->front();
    EXPECT_EQ(roads.getRoadINfo(3)->size(), 1u);
    EXPECT_EQ(first.buildID, 9011);
    EXPECT_EQ(first.direction, 1);
    EXPECT_EQ(first.evenType, 0);  // only tiles without a building have events
    // A neighbour with empty coordinates becomes (-1, -1), which means no way in that direction.
    // An element that is absent altogether leaves (0, 0), as for west.
    EXPECT_EQ(first.south, Vec2(-1, -1));
    EXPECT_EQ(first.west, Vec2(0, 0));
    EXPECT_EQ(first.east, Vec2(4, 2));

    EXPECT_EQ(roads.getBuildInfo(2, Vec2{4, 2})->evenType, 6);
    // Positions must match exactly: 3.5 isn't rounded to the tile at 3 or 4.
    EXPECT_EQ(roads.getBuildInfo(2, Vec2{3.5f, 2}), nullptr);
    // Two tiles carry building 9011, and the first in the table is returned.
    EXPECT_EQ(roads.getBuildInfo(2, 9011), &first);
    EXPECT_EQ(roads.getBuildInfo(2, 7), nullptr);
    const auto ways = roads.getRoadID(2, 9011);
    ASSERT_EQ(ways.size(), 1u);  // the other tile has no direction
    EXPECT_EQ(ways[0].position, Vec2(3, 2));
    // A street whose table has no rows gives an empty list, while a street without a table gives
    // null.
    EXPECT_TRUE(roads.getRoadINfo(4)->empty());
    EXPECT_EQ(roads.getRoadINfo(77), nullptr);
    EXPECT_TRUE(roads.getRoadID(77, 0).empty());
}

TEST(StreetTables, BuildingsAreFoundOnAllLoadedStreets) {
    Tables tables{{"building2.xml", "<t><b code='5' name='two' isCanclick='true'><t>text</t></b></t>"},
                  {"building3.xml", "<t><b code='5' name='three'/><b code='6' name='six'/></t>"}};
    BuildingsUtils buildings;
    // This call loads street 3 first, which decides the lookup of code 5 below. A lookup loads the
    // street it names, then searches the loaded streets in the order they came in, so a code
    // missing on street 2 is found on street 3.
    EXPECT_EQ(buildings.getBuildingInfo(3, 5)->name, "three");
    EXPECT_EQ(buildings.getBuildingInfo(2, 6)->name, "six");
    EXPECT_EQ(buildings.getBuildingInfo(2, 5)->name, "three");  // the street loaded first wins
    EXPECT_TRUE(buildings.getBuildingInfo(2)->at(0).isCanclick);
    EXPECT_EQ(buildings.getBuildingInfo(2)->at(0).text, "text");
    EXPECT_EQ(buildings.getBuildingInfo(77), nullptr);
    EXPECT_EQ(buildings.getBuildingInfo(77, 8), nullptr);
}

TEST(MapUtils, BetweenTilesAndTheScreen) {
    const engine::Size map{1000, 600};
    // Tile (2, 1) lies one column right of the middle, 500 + (2 - 1) * 50 = 550, and its height
    // counts down from the top edge: 600 - (2 + 1) * 25 - 25 = 500.
    EXPECT_EQ(MapUtils::centerCoordinates(map, 100, 50, 1, 2, 1), Vec2(550, 500));
    EXPECT_EQ(MapUtils::centerCoordinates(map, 100, 50, 0.5f, 2, 1), Vec2(275, 250));
    EXPECT_EQ(MapUtils::anchorCoordinates(map, 100, 50, 1, 2, 1), Vec2(500, 475));
    // Half scale halves the centre above, but the anchor moves the other way, from 500 to 750 and
    // from 475 to 625.
    EXPECT_EQ(MapUtils::anchorCoordinates(map, 100, 50, 0.5f, 2, 1), Vec2(750, 625));
    // Halves of odd tile sizes lose their fraction: 600 - 3 * 25 = 525, where 25.5 would give
    // 523.5.
    EXPECT_EQ(MapUtils::anchorCoordinates(map, 101, 51, 1, 1, 0), Vec2(500, 525));
    // The point is the centre of tile (2, 1) but also a corner of the box around tile (1, 1),
    // whose centre is (500, 525), and that tile is the one returned.
    EXPECT_EQ(MapUtils::convertTouchToTiledPoint(map, 100, 50, 1, 14, 14, {550, 500}), Vec2(1, 1));  // boxes overlap
    EXPECT_EQ(MapUtils::convertTouchToTiledPoint(map, 100, 50, 1, 14, 14, {550, 601}), Vec2(-1, -1));
    // Ten by twelve tiles of 100 by 50 make the same 1000 by 600 map, so the centre of tile (2, 1)
    // leads back to it. The next case shifts the map and the point alike.
    EXPECT_EQ(MapUtils::convertto2d(550, 500, {0, 0}, {10, 12}, {100, 50}), Vec2(2, 1));
    EXPECT_EQ(MapUtils::convertto2d(560, 520, {10, 20}, {10, 12}, {100, 50}), Vec2(2, 1));
    // The map is 1500 by 750 here, so the point lies -12.44 half tiles across and 14.44 down. The
    // column is (14.44 - 12.44) / 2 = 1 exactly, and the slightest rounding error downwards would
    // turn it into 0.
    EXPECT_EQ(MapUtils::convertto2d(128, 389, {0, 0}, {15, 15}, {100, 50}), Vec2(1, 13));  // on an edge
}

TEST(EventTable, DrawsAnEventAndFillsItsText) {
    Tables tables{{"codeContent.xml",
                   "<t><g type='3'><e code='1' minProb='1' maxProb='50'/><e code='2' minProb='51' maxProb='99'/></g>"
                   "<g type='4'><e minProb='1' maxProb='0'/></g>"
                   "<g type='4'><e minProb='1' maxProb='99' buffcode='2101' confirmType='9' num='77'>"
                   "<t>YY, XX, XX</t><t>never</t></e></g>"
                   "<g type='5'><e minProb='1' maxProb='99' buffcode='1' confirmType='9' num='77'><t>XX</t></e></g>"
                   "</t>"}};
    srand48(1);
    EventUtils events;
    std::set<int> drawn;
    for (int i = 0; i < 200; ++i) drawn.insert(events.getcontent(3)->code);
    EXPECT_EQ(drawn, (std::set<int>{1, 2}));

    const BuffCfgInfo* buff = BuffCfgUtils::shareInstance()->getBuffCfgInfo(2101);
    ASSERT_TRUE(buff);
    const std::string uses = std::to_string(buff->continueCount);
    // The expected text is built from the buff's own row, which isn't among the texts above. YY
    // takes the size of the effect without its sign, and only the first XX takes the number of
    // uses.
    const std::string filled = std::to_string(std::abs(buff->effectVal)) + "%, " + uses + ", XX";
    const SubEvenInfo* event = events.getcontent(4);  // the second group of the type
    ASSERT_TRUE(event);
    // Drawing the event again must not fill the text again, or the XX left over would be replaced
    // on the second draw.
    for (int i = 0; i < 50; ++i) EXPECT_EQ(events.getcontent(4)->content, filled);
    // The buff's count replaces the 77 of the table. Without a matching buff, as in type 5 below,
    // both the text and the number stay as written.
    EXPECT_EQ(event->num, buff->continueCount);
    EXPECT_EQ(events.getEvenInfo(2101), event);

    EXPECT_EQ(events.getcontent(5)->content, "XX");  // no such buff
    EXPECT_EQ(events.getcontent(5)->num, 77);
    EXPECT_EQ(events.getcontent(6), nullptr);
    // This lookup goes by buff code, so the event type 3 finds nothing.
    EXPECT_EQ(events.getEvenInfo(3), nullptr);
}

// --- The streets of the game ---

TEST(GameTables, TheLordCanWalkEveryStreet) {
    Tables tables;
    RoadUtils* roads = RoadUtils::shareInstance();
    for (int street : {2, 3}) {
        const auto* tiles = roads->getRoadINfo(street);
        ASSERT_TRUE(tiles) << street;
        for (const BuildingInfo& building : *BuildingsUtils::shareInstance()->getBuildingInfo(street)) {
            EXPECT_TRUE(engine::Files::instance().exists(building.png)) << building.png;
        }
        for (const RoadInfo& tile : *tiles) {
            for (const Vec2 next : {tile.south, tile.north, tile.west, tile.east}) {
                // Only (-1, -1) is skipped. A neighbour element left out of the table reads as (0,
                // 0) and has to be a real tile to pass.
                if (next == Vec2{-1, -1}) continue;
                EXPECT_TRUE(roads->getBuildInfo(street, next)) << street << ": " << tile.x << ' ' << tile.y;
            }
            if (tile.buildID != 0) {
                EXPECT_TRUE(BuildingsUtils::shareInstance()->getBuildingInfo(street, tile.buildID)) << tile.buildID;
            }
            if (tile.evenType != 0) {
                EXPECT_TRUE(EventUtils::shareInstance()->getcontent(tile.evenType)) << tile.evenType;
            }
        }
    }
    for (int type = 1; type <= 6; ++type) {
        // Each call draws at random, so many draws are needed to reach the rarer events of a type.
        for (int i = 0; i < 200; ++i) {
            const SubEvenInfo* event = EventUtils::shareInstance()->getcontent(type);
            ASSERT_TRUE(event) << type;
            EXPECT_NE(event->content, "") << event->code;
            EXPECT_TRUE(engine::Files::instance().exists(event->propFile)) << event->propFile;
            EXPECT_EQ(event->content.find("XX"), std::string::npos) << event->code;
            // The meaning of buffcode depends on confirmType: with 2 it is looked up as a prop,
            // with 9 as a buff.
            if (event->confirmType == 2) {
                EXPECT_NE(PropsInfoUtils::shareInstance()->getName(event->buffcode), "") << event->code;
            }
            if (event->confirmType == 9) {
                EXPECT_TRUE(BuffCfgUtils::shareInstance()->getBuffCfgInfo(event->buffcode)) << event->code;
            }
        }
    }
}
