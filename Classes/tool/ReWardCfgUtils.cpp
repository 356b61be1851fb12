#include "tool/ReWardCfgUtils.h"

ReWardCfgUtils* ReWardCfgUtils::shareInstance() {
    static ReWardCfgUtils instance;
    return &instance;
}

void ReWardCfgUtils::initConfigFile() {}

void ReWardCfgUtils::getRewardByCfg(int rewardCode, std::vector<Zhanlipin>& items) const {
    const ZhanlipinInfo* reward = findKey(rewards_, rewardCode);
    items = reward ? reward->items : std::vector<Zhanlipin>();
}
