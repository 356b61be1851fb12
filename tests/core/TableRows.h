/*
 * Gathers rows of eight configuration tables in one plain struct, seven as maps and the role
 * levels as a vector, and declares an accessor whose reference lets callers change the rows in
 * place.
 */
#pragma once

#include <map>
#include <string>
#include <vector>

#include "tool/AllGeneralCfgUtils.h"
#include "tool/CHouseInfoUtils.h"
#include "tool/GameRoleCfgUtils.h"
#include "tool/GeneralsTrainUtils.h"
#include "tool/HierarchyCfgUtils.h"
#include "tool/PropsInfoUtils.h"
#include "tool/SystemCfgUtils.h"
#include "tool/VipCfgUtils.h"

struct TableRows {
    std::map<std::string, float> system;
    std::vector<GameRoleCfgInfo> roleLevels;
    std::map<int, int> generalLevels;
    std::map<int, HierarchyCfgInfo> ranks;
    std::map<int, EconoMycfgInfo> estates;
    std::map<int, VipCfgInfo> vip;
    std::map<int, AllGeneralCfgInfo> generals;
    std::map<int, PropsInfo> items;
};
TableRows& tableRows();
