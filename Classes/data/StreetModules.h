#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "base/MemWR.h"
#include "game/GameRecords.h"

/// The owner of the estate that was searched last. 108 bytes on the wire, then his generals behind a count.
struct OtherPlayerWithDiceModule {
    std::int8_t result = 0;  // 2 owned; 1 being robbed by somebody else, -2 no stamina, -1 and 0 nothing to show
    bool held = false;       // a search found an owner
    std::string message;     // 64 bytes; what he left for visitors
    std::uint64_t ownerId = 0;
    std::string ownerName;  // 16 bytes
    std::int8_t sex = 0;    // 2 woman
    int level = 0;
    int silver = 0;  // in stock
    int toll = 0;
    std::int8_t guardDogs = 0;
    std::int8_t canOccupy = 0;
    std::vector<LOAD_GENERALS::DOWN_DATA> generals;

    /// The owner's block alone.
    void write(MemWR& out) const {
        out.writeFields(wire::text<64>(message), ownerId, wire::text<16>(ownerName), sex, wire::gap<3>, level, silver,
                        toll, guardDogs, canOccupy, wire::gap<2>);
    }
    /// As many fields as came.
    bool read(MemWR& in) {
        return in.readEach(wire::text<64>(message), ownerId, wire::text<16>(ownerName), sex, wire::gap<3>, level,
                           silver, toll, guardDogs, canOccupy, wire::gap<2>);
    }
};

/// Answer to a report from a public building. No reply fills it.
struct PBEventModule {
    std::array<int, 6> values{};
};
