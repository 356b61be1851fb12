#pragma once

#include <cstdint>
#include <string>

/// Progress in one dungeon stage.
struct BarriaModule {
    int code = 0;
    std::int8_t state = 1;  // attack resets left today
    std::int8_t stars = 0;  // the best so far
    int attackCount = 0;    // attacks left today
};

/// Somebody who cleared a stage.
struct BarrialRecordModule {
    std::string name;
    int valueA = -1;
    int valueB = -1;
    int valueC = 0;
    std::uint64_t fightId = 0;  // battle record to replay
};
