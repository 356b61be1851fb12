/*
 * Turns base attributes into battle values by multiplying each with a coefficient from the system
 * table, and weighs such values into one fire power figure. The form for a whole general derives
 * six values from health, power and agility and adds their weighted parts. The list form adds up
 * the single-attribute form, which derives base attributes first and weighs battle values as they
 * come.
 */
#include "base/AttackFormula.h"

#include "base/Format.h"
#include "engine/base/Log.h"
#include "tool/SystemCfgUtils.h"

namespace {
constexpr float kAttackWeight = 0.5f;
constexpr float kCritWeight = 0.3f;
constexpr float kDefenseWeight = 0.3f;
constexpr float kBloodWeight = 0.1f;
constexpr float kSpeedWeight = 0.6f;
constexpr float kDodgeWeight = 0.6f;

// The argument's type sets the range of the result: an unsigned product below zero becomes 0, an
// int one stays negative. 200 with a coefficient of 1.5 gives 300.
template <class Int>
Int derived(Int attribute, const char* coefficient) {
    return truncated<Int>(static_cast<float>(attribute) * SystemCfgUtils::shareInstance()->getCfgValue(coefficient));
}

int share(float weight, int value) { return truncated<int>(weight * static_cast<float>(value)); }
}  // namespace

unsigned AttackFormula::computeAttack(unsigned power) { return derived(power, "attack_val"); }
unsigned AttackFormula::computeCrit(unsigned power) { return derived(power, "crit_val"); }
int AttackFormula::computeBlood(int health, unsigned char) { return derived(health, "blood_val"); }
unsigned AttackFormula::computeDefense(unsigned health, unsigned char) { return derived(health, "defense_val"); }
unsigned AttackFormula::computeSpeedVal(unsigned agility) { return derived(agility, "speed_val"); }
unsigned AttackFormula::computeDodge(unsigned agility) { return derived(agility, "dodge_val"); }

int AttackFormula::computeFirePower(unsigned health, unsigned power, unsigned agility, unsigned char level) {
    const auto blood = static_cast<unsigned>(computeBlood(static_cast<int>(health), level));
    return truncated<int>(kAttackWeight * static_cast<float>(computeAttack(power)) +
                          kCritWeight * static_cast<float>(computeCrit(power)) +
                          kBloodWeight * static_cast<float>(blood) +
                          kDefenseWeight * static_cast<float>(computeDefense(health, level)) +
                          kSpeedWeight * static_cast<float>(computeSpeedVal(agility)) +
                          kDodgeWeight * static_cast<float>(computeDodge(agility)));
}

int AttackFormula::computeFirePower(const std::vector<BattleFormulaInfo>* list, int level) {
    int sum = 0;
    // Three arguments select the single-attribute form below. The list must not be null; an empty
    // one gives 0.
    for (const BattleFormulaInfo& entry : *list) sum += computeFirePower(entry.type, entry.value, level);
    return sum;
}

int AttackFormula::computeFirePower(GENERAL_ATRRTIBUTE kind, int value, int) {
    switch (kind) {
        // Crit is a battle value already, so no coefficient applies: 200 gives 60.
        case ga_crit:
            return share(kCritWeight, value);
        case ga_attack:
            return share(kAttackWeight, value);
        case ga_defense:
            return share(kDefenseWeight, value);
        case ga_health:
            return share(kBloodWeight, computeBlood(value));
        case ga_speed:
            return share(kSpeedWeight, value);
        case ga_power:
            // Power feeds two values, and each share is cut by itself: an attack of 101 and a crit
            // of 103 give 50 + 30 = 80, where the whole-general form adds 50.5 + 30.9 and gets 81.
            return share(kAttackWeight, computeAttack(value)) + share(kCritWeight, computeCrit(value));
        case ga_dodge:
            return share(kDodgeWeight, value);
        case ga_agility:
            return share(kSpeedWeight, computeSpeedVal(value)) + share(kDodgeWeight, computeDodge(value));
    }
    engine::expect(false, "AttackFormula::computeFirePower", "is error effect_type!");
    return 0;
}
