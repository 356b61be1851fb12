#include "tool/BlackMarketCfgUtils.h"

#include "game/NotBuilt.h"

BlackMarketCfgUtils* BlackMarketCfgUtils::shareInstance() {
    static BlackMarketCfgUtils instance;
    return &instance;
}

void BlackMarketCfgUtils::initConfigFile() {}

void BlackMarketCfgUtils::saveSix(const std::vector<BLACK_MARKET>*) { notBuilt("saveSix"); }
bool BlackMarketCfgUtils::loadSix() {
    notBuilt("loadSix");
    return false;
}
