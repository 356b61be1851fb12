#pragma once

#include <cstdint>
#include <string>

/// One estate of the player. Times are seconds left; the game clock counts them down.
struct EstateModule {
    std::uint64_t estateId = 0;
    int buildingCode = 0;  // / 100 is its street
    int estateType = 0;    // row of the economy table
    int positionX = 0;
    int positionY = 0;
    int earnCountdown = 0;  // to the next earnings
    std::string title;      // the building's name; the estate window fills it
    int tag = 0;            // sequence number of the request that made it, or -1
    int spareValue = 0;
    int streetBonus = 0;      // for several estates on one street
    int earnRate = 0;         // treasure bowl, in percent
    int valueB = 0;           // iron wall
    std::int8_t flag = 0;     // guard dogs
    int secondCountdown = 0;  // protection
    int occupyTime = 0;
};

struct EstateBuyUpperLimitModule {
    int limit = 0;
};
