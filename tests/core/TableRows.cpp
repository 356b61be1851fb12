// The rows that the formula tests count with, in place of the table files.

#include "tests/core/TableRows.h"

#include "data/DataService.h"
#include "scene/warscene/WarGloableFun.h"

TableRows& tableRows() {
    static TableRows rows;
    return rows;
}

namespace {
template <class T>
T* single() {
    static T instance;
    return &instance;
}
template <class Map>
auto find(Map& map, int key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}
}  // namespace

DataService* DataService::getInstance() { return single<DataService>(); }
void DataService::setGameRoleID(std::uint64_t id) { gameRoleId_ = id; }

SystemCfgUtils* SystemCfgUtils::shareInstance() { return single<SystemCfgUtils>(); }
float SystemCfgUtils::getCfgValue(const std::string& key) const { return tableRows().system[key]; }
int SystemCfgUtils::getCfgIntValue(const std::string& key) const { return static_cast<int>(getCfgValue(key)); }

GameRoleCfgUtils* GameRoleCfgUtils::shareInstance() { return single<GameRoleCfgUtils>(); }
bool GameRoleCfgUtils::getRoleInfo(int level, GameRoleCfgInfo& info) const {
    for (const auto& row : tableRows().roleLevels) {
        if (row.lv == level) return info = row, true;
    }
    return false;
}
const std::vector<GameRoleCfgInfo>* GameRoleCfgUtils::getGameRoleInfoVec() const { return &tableRows().roleLevels; }

GeneralsTrainUtils* GeneralsTrainUtils::shareInstance() { return single<GeneralsTrainUtils>(); }
int GeneralsTrainUtils::getGeneralsTrainInfo(int level) const { return tableRows().generalLevels[level]; }

HierarchyCfgUtils* HierarchyCfgUtils::shareInstance() { return single<HierarchyCfgUtils>(); }
const HierarchyCfgInfo* HierarchyCfgUtils::getCurrentHierarchyCfgInfo(int level) const {
    return find(tableRows().ranks, level);
}

CHouseInfoUtils* CHouseInfoUtils::shareInstance() { return single<CHouseInfoUtils>(); }
void CHouseInfoUtils::getHousInfo(int estateType, EconoMycfgInfo& info) const {
    if (const auto* row = find(tableRows().estates, estateType)) info = *row;
}

VipCfgUtils* VipCfgUtils::shareInstance() { return single<VipCfgUtils>(); }
VipCfgInfo VipCfgUtils::getCfgValue(int vipLevel) const { return tableRows().vip[vipLevel]; }

AllGeneralCfgUtils* AllGeneralCfgUtils::shareInstance() { return single<AllGeneralCfgUtils>(); }
AllGeneralCfgInfo* AllGeneralCfgUtils::getGeneralCfgByCode(int code) { return &tableRows().generals[code]; }

PropsInfoUtils* PropsInfoUtils::shareInstance() { return single<PropsInfoUtils>(); }
const PropsInfo* PropsInfoUtils::getcontent(int code) const { return find(tableRows().items, code); }

WarGloableFun* WarGloableFun::getInstance() { return single<WarGloableFun>(); }
std::string WarGloableFun::getGeneralResCode(int generalCode) const { return tableRows().generals[generalCode].name; }
