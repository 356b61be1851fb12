#include "tool/GropRandom.h"

#include "game/NotBuilt.h"

GropRandom* GropRandom::getInstance() {
    static GropRandom instance;
    return &instance;
}

void GropRandom::initConfigFile() {}

const GROP_RAND_XML* GropRandom::getRandom() const {
    notBuilt("getRandom");
    return nullptr;
}
const GROP_RAND_XML* GropRandom::getGropData(int key) const { return findKey(fields_, key); }
const char* GropRandom::getPicName(int) const {
    notBuilt("getPicName");
    return nullptr;
}
std::vector<std::string> GropRandom::getPicName() const {
    notBuilt("getPicName");
    return {};
}
std::vector<GROP_RAND_XML> GropRandom::getAllData() const {
    notBuilt("getAllData");
    return {};
}
int GropRandom::getRandomProbility(int) const {
    notBuilt("getRandomProbility");
    return 0;
}
const std::vector<AchievementReward::VecData>* GropRandom::getReward(int, int) {
    notBuilt("getReward");
    return nullptr;
}
