#include "tool/AchievementCfgUtils.h"

AchievementCfgUtils* AchievementCfgUtils::getInstance() {
    static AchievementCfgUtils instance;
    return &instance;
}

void AchievementCfgUtils::initConfigFile() {}

std::vector<const _AchievementCfg*> AchievementCfgUtils::getVecConfigInfo(_Achievemet_Type type) const {
    const auto* list = findKey(types_, type);
    return list ? *list : std::vector<const _AchievementCfg*>();
}

int AchievementCfgUtils::resetIntToZero_(int value, int digits) {
    int unit = 1;
    for (; digits > 0 && value / unit != 0; --digits) unit *= 10;
    return value / unit * unit;
}
