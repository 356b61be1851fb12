/*
 * Reads a battle report from the wire and prepares its actions for playing. Reading moves both
 * sides onto one board, attackers in cells 0 to 8 and defenders from 9, and numbers the actions in
 * the order they came. addTimeStamps works on the actions read before, fills the seconds in which
 * nothing happens and sorts the result.
 */
#include "game/BattleRecords.h"

#include <algorithm>
#include <limits>

#include "engine/base/Log.h"

namespace {

constexpr int kCells = 9;

/// Both sides count their cells from 0 on the wire; here the defenders' follow the attackers'.
template <class Position>
void placeOnSide(Position& position, int side) {
    constexpr int kHighest = std::numeric_limits<Position>::max();
    // Side 0 is the defenders: their cell 4 becomes 13. The sum is made in int and capped, so a
    // large number can't wrap around to a negative one. Negative positions stay as they are.
    if (side == 0 && position >= 0) position = static_cast<Position>(std::min(position + kCells, kHighest));
}

bool readFighters(MemWR& in, std::vector<RECORD::GeneralsRecord>& fighters, int side) {
    if (!in.readList<std::uint8_t>(fighters)) return false;
    // Done before the shift, while both sides still count from 0. An attacker in cell 12 would
    // otherwise share the number of the defender in cell 3.
    std::erase_if(fighters, [](const RECORD::GeneralsRecord& fighter) {
        if (fighter.position < kCells) return false;
        engine::log("battle report: general %d stands in cell %d", fighter.code, fighter.position);
        return true;
    });
    for (auto& fighter : fighters) placeOnSide(fighter.position, side);
    return true;
}

}  // namespace

bool RECORD::ActionRecord::read(MemWR& in) {
    std::int8_t second;
    if (!in.readFields(second, type, position, side, code)) return false;
    time = second;
    placeOnSide(position, side);
    if (!in.readList<std::uint8_t>(defenders) || !in.readList<std::uint8_t>(settlements)) return false;
    // Each target is moved by its own side, not by that of the acting general.
    for (auto& defender : defenders) placeOnSide(defender.position, defender.side);
    for (auto& settlement : settlements) placeOnSide(settlement.position, settlement.side);
    return true;
}

bool AttackRecord::read(MemWR& in) {
    using wire::gap;
    using wire::text;
    // The reads stand in wire order and stop at the first that fails, so after false the record
    // may be partly filled.
    if (!in.readFields(reportKey, text<16>(attackerName), gap<16>, text<16>(defenderName), gap<16>, stars) ||
        !in.readList<std::uint8_t>(rewards) || !readFighters(in, attackers, 1) || !readFighters(in, defenders, 0) ||
        !in.readList<std::uint8_t>(actions)) {
        return false;
    }
    for (std::size_t i = 0; i < actions.size(); ++i) actions[i].ordinal = static_cast<std::int32_t>(i);
    return true;
}

// Adds an action of type 9 for each whole second between actions. Actions at 1 and 4 seconds get
// ticks at 2 and 3, with ordinals 2 and 3 behind the existing 0 and 1. Nothing is added after the
// last action. The times must be ascending; a step back would make seconds repeat.
void AttackRecord::addTimeStamps() {
    // Collected apart, because appending to the actions while the loop runs over them would
    // invalidate its iterators.
    std::vector<int> quiet;
    int last = 0;
    for (const auto& action : actions) {
        for (int second = last + 1; static_cast<float>(second) < action.time; ++second) quiet.push_back(second);
        last = static_cast<int>(action.time);
    }
    actions.reserve(actions.size() + quiet.size());
    for (const int second : quiet) {
        auto& tick = actions.emplace_back();
        tick.time = static_cast<float>(second);
        tick.type = 9;
        tick.ordinal = static_cast<std::int32_t>(actions.size()) - 1;
    }
    sortActions();
}

void AttackRecord::sortActions() {
    if (!std::is_sorted(actions.begin(), actions.end(), ICmpAtkRecord)) {
        // Stable, so actions that compare equal keep their order.
        std::stable_sort(actions.begin(), actions.end(), ICmpAtkRecord);
    }
}
