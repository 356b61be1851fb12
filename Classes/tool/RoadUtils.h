#pragma once

/// One tile of a street's road.
struct RoadInfo {
    int buildType = 0;  // kind of the building beside it
};
