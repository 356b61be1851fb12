/*
 * Adds to a general's stored points what his level and rank give him, split in proportion to the
 * three base values in his rules row.
 */
#include "server/Growth.h"

#include <algorithm>

namespace loopback {

LOAD_GENERALS::DOWN_DATA withGrowth(const Rules& rules, LOAD_GENERALS::DOWN_DATA general) {
    const auto* row = rules.general(general.generalCode);
    const auto* rank = rules.rank(general.hierarchy);
    if (!row || !rank) return general;
    const int points = general.level * rank->points;
    // Keeps the divisor above 0 when all bases are 0.
    const int weight = std::max(1, row->power + row->health + row->agility);
    const auto share = [&](int base) { return static_cast<int>(float(points) * float(base) / float(weight) + 0.5); };
    const int power = share(row->power), health = share(row->health);
    general.powerPoints += power + rank->power;
    general.healthPoints += health + rank->health;
    // Agility takes what rounding leaves, so the sum stays exact: 50 points over bases 3, 2 and 2
    // give 21, 14 and 15.
    general.agilityPoints += points - power - health + rank->agility;
    return general;
}

std::vector<LOAD_GENERALS::DOWN_DATA> withGrowth(const Rules& rules, std::vector<LOAD_GENERALS::DOWN_DATA> generals) {
    for (auto& general : generals) general = withGrowth(rules, general);
    return generals;
}

}  // namespace loopback
