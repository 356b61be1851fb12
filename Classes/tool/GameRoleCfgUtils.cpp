/*
 * Loads what each role level allows and requires, and offers it either as a copy of one level or
 * as the whole table. Levels are matched by lv and not by position, so the order of rows matters
 * only to users of the whole table.
 */
#include "tool/GameRoleCfgUtils.h"

GameRoleCfgUtils* GameRoleCfgUtils::shareInstance() { return shared<GameRoleCfgUtils>(); }

void GameRoleCfgUtils::initConfigFile() {
    readRows("gameRoleCfg.xml", [this](XmlRow row) {
        levels_.push_back({.lv = row.number("lv"),
                           .exp = row.number("exp"),
                           .maxExp = row.number("maxExp"),
                           .maxTongbi = row.number("maxTongbi"),
                           .estateMax = row.number("estateMax"),
                           .lineupMax = row.number("lineupMax"),
                           .generalsLevMax = row.number("generalsLevMax"),
                           .uplevelRewardCode = row.number("uplevelRewardCode")});
    });
}

bool GameRoleCfgUtils::getRoleInfo(int level, GameRoleCfgInfo& info) const {
    const auto* row = findRow(levels_, &GameRoleCfgInfo::lv, level);
    // The caller gets a copy, so changing it leaves the table as it was.
    if (row) info = *row;
    return row;
}

const std::vector<GameRoleCfgInfo>* GameRoleCfgUtils::getGameRoleInfoVec() const { return &levels_; }
