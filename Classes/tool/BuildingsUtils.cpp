#include "tool/BuildingsUtils.h"

#include "game/NotBuilt.h"

BuildingsUtils* BuildingsUtils::shareInstance() {
    static BuildingsUtils instance;
    return &instance;
}

void BuildingsUtils::initConfigFile(int) { notBuilt("BuildingsUtils::initConfigFile"); }

const BuildingInfo* BuildingsUtils::getBuildingInfo(int, int) {
    notBuilt("getBuildingInfo");
    return nullptr;
}
const std::vector<BuildingInfo>* BuildingsUtils::getBuildingInfo(int) {
    notBuilt("getBuildingInfo");
    return nullptr;
}
