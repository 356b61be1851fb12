/*
 * Works out the figures that depend on level and experience: a general's attributes and battle
 * values, level rises, silver income and the next line-up size. The inputs come from the
 * configuration tables and from the role data in DataService. Both level loops pay the exp a level
 * asks for before they step to the next, and so can climb several levels in one call.
 */
#include <algorithm>
#include "base/AttackFormula.h"
#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "data/DataService.h"
#include "tool/CHouseInfoUtils.h"
#include "tool/GameRoleCfgUtils.h"
#include "tool/GeneralsTrainUtils.h"
#include "tool/HierarchyCfgUtils.h"
#include "tool/RoadUtils.h"
#include "tool/SystemCfgUtils.h"
#include "tool/VipCfgUtils.h"

namespace {
int highestLevel() { return SystemCfgUtils::shareInstance()->getCfgIntValue("role_level_max"); }
}  // namespace

void GlobalFunction::initGeneralInfo(GeneralModule* general) {
    const HierarchyCfgInfo* rank = HierarchyCfgUtils::shareInstance()->getCurrentHierarchyCfgInfo(general->hierarchy);
    if (!rank) return;
    const int points = general->level * rank->baseProperty;
    const int weights = general->basePower + general->baseHealth + general->baseAgility;
    // Guards the division in share. A general without weights or without a rank row stays as it
    // was.
    if (weights == 0) return;
    // The level's points go to the three attributes by weight, rounded; agility takes the rest.
    const auto share = [points, weights](int weight) {
        return truncated<int>(double(float(points) * float(weight) / float(weights)) + 0.5);
    };
    const int healthShare = share(general->baseHealth);
    const int powerShare = share(general->basePower);
    // Taking the rest keeps the sum exact: 10 points on three equal weights give 3, 3 and 4.
    const int agilityShare = points - healthShare - powerShare;

    // Level 10 with 5 points a level and 20 already spent leaves 9 * 5 - 20 = 25.
    general->freePoints = (general->level - 1) * rank->randomProperty - general->healthPoints - general->powerPoints -
                          general->agilityPoints;
    general->health = general->baseHealth + healthShare + general->healthPoints + rank->healthAdd;
    general->power = general->basePower + powerShare + general->powerPoints + rank->powerAdd;
    general->agility = general->baseAgility + agilityShare + general->agilityPoints + rank->agilityAdd;

    // These read the totals just set, so they come after them. The base values and spent points
    // aren't written, so a second call gives the same result.
    general->attack = AttackFormula::computeAttack(general->power);
    general->crit = AttackFormula::computeCrit(general->power);
    general->blood = AttackFormula::computeBlood(general->health);
    general->defense = AttackFormula::computeDefense(general->health);
    general->speed = AttackFormula::computeSpeedVal(general->agility);
    general->dodge = AttackFormula::computeDodge(general->agility);
}

bool GlobalFunction::computerRoleLv() {
    GameRoleModule* role = DataService::getInstance()->getGameRole();
    const GameRoleCfgUtils* levels = GameRoleCfgUtils::shareInstance();
    const int highest = highestLevel();
    int level = std::max(1, role->level);  // levels without a row would be climbed one by one
    GameRoleCfgInfo row;
    levels->getRoleInfo(level, row);
    // With 350 exp and needs of 100, 200 and 300, level 1 becomes level 3 with 50 left. At the
    // highest level the exp stays unspent.
    while (role->getExp() >= row.maxExp && level < highest) {
        role->subExp(row.maxExp);
        levels->getRoleInfo(++level, row);
    }
    role->max_exp = row.maxExp;
    const bool risen = level != role->level;
    role->level = level;
    return risen;
}

void GlobalFunction::computerLvWithExp(int& level, int maxLevel, int& exp) {
    // Holds level by reference, so each call asks for the level reached by then. That's why exp is
    // paid before ++level.
    const auto need = [&level] { return GeneralsTrainUtils::shareInstance()->getGeneralsTrainInfo(level); };
    const int highest = highestLevel();
    level = std::max(1, level);
    if (level == maxLevel) exp = 0;
    while (exp >= need() && level < highest) {
        exp -= need();
        ++level;
        if (level == maxLevel) exp = 0;
    }
}

int GlobalFunction::addGeneralExp(int generalCode, int exp) {
    return DataService::getInstance()->modifyGeneralExp(generalCode, exp) ? exp : 0;
}

int GlobalFunction::getOwnerYinbi(const RoadInfo* tile) {
    DataService* store = DataService::getInstance();
    EconoMycfgInfo economy;
    CHouseInfoUtils::shareInstance()->getHousInfo(tile->buildType, economy);
    const int owned = static_cast<int>(store->getEstateList().size());
    const int level = store->getGameRole()->level;
    // Three estates at level 10 give 4200 + 2000 + 1800 = 8000 for type 1. A levyInc of 25 then
    // adds 2000; the division drops fractions.
    const int silver = economy.estateType == 1 ? owned * 1400 + level * 200 + 1800 : owned * 2200 + level * 300 + 2500;
    return silver +
           silver * VipCfgUtils::shareInstance()->getCfgValue(store->getVIPInfoModule()->vipLevel).levyInc / 100;
}

int GlobalFunction::getEarchPerMin(int estateType) {
    EconoMycfgInfo economy;
    CHouseInfoUtils::shareInstance()->getHousInfo(estateType, economy);
    return economy.gainCoefficient;
}

std::string GlobalFunction::getNextEmbattleLv(int deployedCount) {
    for (const GameRoleCfgInfo& row : *GameRoleCfgUtils::shareInstance()->getGameRoleInfoVec()) {
        // Takes the first row that fits, which is the lowest level only if the table is in
        // ascending order.
        if (row.lineupMax <= deployedCount) continue;
        return strFormat("主公等级达到%d级时可上阵第%d个武将,主公请继续加油吧", row.lv, row.lineupMax);
    }
    return "上阵武将已达上限...";
}
