/*
 * Changes the role's amounts in place and leaves the sums to limitedSum. Spending stamina runs on
 * into addExp, which stores the new experience before it calls GlobalFunction::computerRoleLv, so
 * one subMobility call can change stamina, experience and level.
 */
#include "data/GameRoleModule.h"

#include <algorithm>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "engine/base/Log.h"
#include "game/GameService.h"
#include "tool/GameRoleCfgUtils.h"
#include "tool/SystemCfgUtils.h"

void GameRoleModule::addSliver(int amount) { sliver = limitedSum(sliver, amount); }
void GameRoleModule::addMilitary(int amount) { military = limitedSum(military, amount); }
// The minus is applied to a double because negating the lowest int would overflow; the other
// subtractions here do the same.
void GameRoleModule::subExp(int amount) { exp = limitedSum(exp, -double(amount)); }
void GameRoleModule::subMilitary(int amount) { military = limitedSum(military, -double(amount)); }

void GameRoleModule::addGold(int amount) {
    if (engine::expect(amount >= 0, "void GameRoleModule::addGold(int)", "false")) gold = limitedSum(gold, amount);
}

void GameRoleModule::subGold(int amount) {
    if (engine::expect(amount >= 0, "void GameRoleModule::subGold(int)", "false"))
        gold = limitedSum(gold, -double(amount));
}

void GameRoleModule::subSliver(int amount) {
    const bool sound = engine::expect(amount >= 0, "void GameRoleModule::subSliver(int)", "false");
    sliver = sound ? std::max(0, limitedSum(sliver, -double(amount))) : 0;
}

void GameRoleModule::addExp(int amount) {
    if (level >= SystemCfgUtils::shareInstance()->getCfgIntValue("role_level_max")) return;
    exp = limitedSum(exp, amount);
    GlobalFunction::computerRoleLv();
}

void GameRoleModule::subMobility(int amount) {
    if (mobility <= 0) return;
    mobility = std::max(0, limitedSum(mobility, -double(amount)));
    GameRoleCfgInfo row;
    // The stamina is spent by now; a level without a row only brings no experience.
    if (!GameRoleCfgUtils::shareInstance()->getRoleInfo(level, row)) return;
    // The experience follows the amount asked for: with 3 stamina left and an amount of 5, stamina
    // ends at 0 and 5 points count.
    addExp(truncated<int>(double(amount) * row.exp * GameService::getInstance()->getActivityMulInfo()));
}
