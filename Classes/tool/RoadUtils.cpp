#include "tool/RoadUtils.h"

#include "game/NotBuilt.h"

RoadUtils* RoadUtils::shareInstance() {
    static RoadUtils instance;
    return &instance;
}

void RoadUtils::initConfigFile(int) { notBuilt("RoadUtils::initConfigFile"); }

const RoadInfo* RoadUtils::getBuildInfo(int, engine::Vec2) {
    notBuilt("getBuildInfo");
    return nullptr;
}
const RoadInfo* RoadUtils::getBuildInfo(int, int) {
    notBuilt("getBuildInfo");
    return nullptr;
}
const std::vector<RoadInfo>* RoadUtils::getRoadINfo(int) {
    notBuilt("getRoadINfo");
    return nullptr;
}
std::vector<BuildRoad> RoadUtils::getRoadID(int, int) {
    notBuilt("getRoadID");
    return {};
}
