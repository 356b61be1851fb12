#pragma once

#include <random>
#include <vector>

#include "server/Report.h"
#include "server/Role.h"
#include "server/Rules.h"

namespace loopback {

/// One fighter with the values he fights with.
struct Fighter {
    int cell = 0;  // 0 to 8
    int general = 0, skill = 0, skillLevel = 1, level = 1;
    double attack = 0, crit = 0, blood = 0, defense = 0, speed = 0, dodge = 0;
};
using Side = std::vector<Fighter>;

/// The player's formation with seals and potions.
Side sideOf(const Rules& rules, const Role& role, const Formation& formation);
/// Generals by cell, as other players' garrisons are sent.
Side sideOf(const Rules& rules, const std::vector<LOAD_GENERALS::DOWN_DATA>& generals);
/// Who defends a player's estates and his place in the ring, by cell.
std::vector<LOAD_GENERALS::DOWN_DATA> garrisonOf(const Role& role);
/// The same as fighters, with their seals.
Side sideOf(const Rules& rules, const Role& role);
/// The enemies of a dungeon stage.
Side sideOf(const Json::Value& stage);

/// How a fight must end: tests ask for it.
enum class Outcome { kOpen, kWin, kLose };

/// Fights the battle. The report has fighters, steps and stars; names and rewards are the caller's.
Report fight(const Rules& rules, const Side& attackers, const Side& defenders, std::mt19937& random,
             Outcome wanted = Outcome::kOpen);

/// The battle that a new player watches first.
Report tutorial(const Rules& rules);
/// One step of every kind that a report can hold.
Report showcase(const Rules& rules);
/// The eleven generals who fight in a way of their own, each with an ordinary blow and his skill.
Report generalsOnParade(const Rules& rules);
/// A full field, in which every skill with a show of its own plays.
Report skillsOnParade(const Rules& rules);

}  // namespace loopback
