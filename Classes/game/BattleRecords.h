#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/MemWR.h"
#include "game/GameRecords.h"

/// What a battle report holds. The server fights the battle; the client only plays the report.
///
/// A position names a cell of either side: 0 to 8 the attackers', 9 to 17 the defenders'. On the wire both sides count
/// from 0.

namespace REWARD {
using RewardDetail = AchievementReward::VecData;
}

namespace RECORD {

/// A fighter as he enters, 56 bytes.
struct GeneralsRecord {
    std::int32_t code = 0;
    std::uint8_t position = 0;
    std::int32_t valuesA[4] = {};
    std::int32_t blood = 0;
    std::int32_t valuesB[4] = {};
    std::int32_t skillCode = 0;
    std::int32_t valueC = 0;
    std::int32_t level = 1;

    void write(MemWR& out) const {
        out.writeFields(code, position, wire::gap<3>, valuesA, blood, valuesB, skillCode, valueC, level);
    }
    bool read(MemWR& in) {
        return in.readFields(code, position, wire::gap<3>, valuesA, blood, valuesB, skillCode, valueC, level);
    }
};

/// Somebody whom an action hits, 12 bytes.
struct RefenseRecord {
    std::uint8_t position = 0;
    std::int8_t protect = 0;  // 1: a guard who steps in front of the first target
    std::int8_t side = 0;     // 0 defender
    std::int32_t code = 0;    // skill he reacts with, 0 none
    std::int32_t spare = 0;

    void write(MemWR& out) const { out.writeFields(position, protect, side, wire::gap<1>, code, spare); }
    bool read(MemWR& in) { return in.readFields(position, protect, side, wire::gap<1>, code, spare); }
};

/// What an action does to a fighter, 12 bytes.
struct SettlementRecord {
    std::int8_t state = 0;     // 1 dies, 2 enters the field, 3 leaves it
    std::int8_t miss = 0;      // 1 dodged
    std::int8_t critical = 0;  // 1 critical strike
    std::uint8_t position = 0;
    std::int8_t kind = 0;  // above 0 adds that buff, below 0 takes it away
    std::int8_t side = 0;  // 0 defender
    std::int32_t value = 0;

    void write(MemWR& out) const { out.writeFields(state, miss, critical, position, kind, side, wire::gap<2>, value); }
    bool read(MemWR& in) { return in.readFields(state, miss, critical, position, kind, side, wire::gap<2>, value); }
};

struct ActionRecord {
    float time = 0;            // seconds from the start; whole ones, except for talk lines
    std::int8_t type = 0;      // 1 attack, 2 skill, 3 effect, 4 reinforcements, 8 talk line, 9 clock tick
    std::int8_t position = 0;  // who acts; below 0 nobody
    std::int8_t side = 0;      // 0 defender
    std::int32_t code = 0;     // skill or effect
    std::vector<RefenseRecord> defenders;
    std::vector<SettlementRecord> settlements;
    std::string speaker;  // of a talk line
    std::string line;
    std::int32_t ordinal = 0;  // orders actions of the same time

    bool read(MemWR& in);
};

}  // namespace RECORD

struct AttackRecord {
    std::uint64_t reportKey = 0;
    std::string attackerName;
    std::string defenderName;
    std::int8_t stars = 0;  // 0 lost, 1 to 3 won
    std::vector<REWARD::RewardDetail> rewards;
    std::vector<RECORD::GeneralsRecord> attackers;
    std::vector<RECORD::GeneralsRecord> defenders;
    std::vector<RECORD::ActionRecord> actions;

    /// Takes a whole report in its order; false, and half a record, when it ends early.
    bool read(MemWR& in);
    /// Adds a clock tick for each second in which nothing happens, and puts all actions in order.
    void addTimeStamps();
    void sortActions();
    /// Empties all but the key.
    void reset() {
        const auto key = reportKey;
        *this = {};
        reportKey = key;
    }
};

/// Whether action `a` comes before `b`.
inline bool ICmpAtkRecord(const RECORD::ActionRecord& a, const RECORD::ActionRecord& b) {
    return a.time != b.time ? a.time < b.time : a.ordinal < b.ordinal;
}
