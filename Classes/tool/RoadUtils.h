#pragma once

#include <list>

#include "engine/base/Geometry.h"
#include "tool/XmlUtils.h"

/// One tile of a street's road. Its neighbours are (-1, -1) where no road goes.
struct RoadInfo {
    int x = 0;
    int y = 0;
    int direction = 0;     // in which the lord walks on: 1 north, 2 south, 3 west, 4 east, 0 none
    int buildType = 0;     // kind of the building beside it
    int nextStreetID = 0;  // above 0: the tile leads to that street
    int nextStreetX = 0;
    int nextStreetY = 0;
    int buildID = 0;   // the building or estate beside it, 0 none
    int evenType = 0;  // above 0: a street event of that type happens here
    engine::Vec2 south;
    engine::Vec2 north;
    engine::Vec2 west;
    engine::Vec2 east;
};

struct StreetsRoads {
    int street = 0;
    std::vector<RoadInfo> tiles;
};

/// Where a building's tile is, and how the lord passes it.
struct BuildRoad {
    int direction = 0;
    engine::Vec2 position;
};

/// The roads of the streets ("road%d.xml"). A street is loaded when it is first asked for; its tiles stay where they
/// are.
class RoadUtils : public XmlUtils {
public:
    static RoadUtils* shareInstance();
    bool checkLoadedInfo(int street) const { return findRow(streets_, &StreetsRoads::street, street); }
    void initConfigFile(int street);
    /// The tile there, or the first of that building; null when there is none.
    const RoadInfo* getBuildInfo(int street, engine::Vec2 tile);
    const RoadInfo* getBuildInfo(int street, int buildID);
    /// Null when there is no such street.
    const std::vector<RoadInfo>* getRoadINfo(int street);
    /// The building's tiles that have a direction.
    std::vector<BuildRoad> getRoadID(int street, int buildID);

private:
    const std::vector<RoadInfo>* tilesOf(int street) const;

    std::list<StreetsRoads> streets_;
    int lastStreet_ = 0;
};
