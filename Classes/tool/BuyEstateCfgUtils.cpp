/*
 * Reads the prices into a map keyed by the number of the purchase; emplace keeps the first row
 * when a number repeats.
 */
#include "tool/BuyEstateCfgUtils.h"

BuyEstateCfgUtils* BuyEstateCfgUtils::getInstance() { return shared<BuyEstateCfgUtils>(); }

void BuyEstateCfgUtils::initConfigFile() {
    readRows("estateBuyCfg.xml",
             [this](XmlRow row) { prices_.emplace(row.number("buyCount"), row.number("costVal")); });
}

int BuyEstateCfgUtils::getConsumeCnt(int buyCount) const {
    const int* price = findKey(prices_, buyCount);
    return price ? *price : 0;
}
