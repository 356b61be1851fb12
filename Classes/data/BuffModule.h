#pragma once

#include <cstdint>

/// One buff in force.
struct BuffModule {
    int code = 0;
    std::int8_t count = 0;  // uses left
    std::int8_t kind = 0;   // 1: every dungeon battle takes a use; 9: from a street event
};
