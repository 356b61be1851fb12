#pragma once

#include <vector>

#include "tool/tool_war/SealTypes.h"

/// What the base attributes of a general are worth in battle, by the coefficients of the system table, and the fire
/// power that screens compare. The level counts nowhere.
class AttackFormula {
public:
    static unsigned computeAttack(unsigned power);
    static unsigned computeCrit(unsigned power);
    static int computeBlood(int health, unsigned char level = 0);
    static unsigned computeDefense(unsigned health, unsigned char level = 0);
    static unsigned computeSpeedVal(unsigned agility);
    static unsigned computeDodge(unsigned agility);

    /// A whole general. It cuts the fraction once, the other forms cut each share, so they may differ by a few.
    static int computeFirePower(unsigned health, unsigned power, unsigned agility, unsigned char level);
    /// A list of attributes. Health brings no defence here.
    static int computeFirePower(const std::vector<BattleFormulaInfo>* list, int level);
    static int computeFirePower(GENERAL_ATRRTIBUTE kind, int value, int level);
};
