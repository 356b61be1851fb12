#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <vector>

#include "game/GameRecords.h"

/// One ranking list.
struct TopInfo {
    std::uint8_t kind = 0;  // 1 wealth, 2 activity, 3 prestige, 4 robbery
    std::vector<LOAD_TOP::DOWN_DATA> rows;
};

struct TopModule {
    LOAD_TOP::UP_DATA request;      // goes out with the marks that the last reply left in it
    std::array<int, 4> ownRanks{};  // by kind; 0 not ranked
    std::vector<TopInfo> lists;     // at most one of a kind

    /// Forgets the list of that kind.
    void reset(int kind) {
        const auto list = std::find_if(lists.begin(), lists.end(), [&](const TopInfo& i) { return i.kind == kind; });
        if (list != lists.end()) lists.erase(list);
    }
};
