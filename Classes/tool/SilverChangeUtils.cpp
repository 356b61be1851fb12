/*
 * Reads the price of each numbered exchange into a map when the shared reader is made; of two rows
 * with the same buyCount the first stays.
 */
#include "tool/SilverChangeUtils.h"

SilverChangeUtils* SilverChangeUtils::getInstance() { return shared<SilverChangeUtils>(); }

void SilverChangeUtils::initConfigFile() {
    readRows("currencyCfg.xml", [this](XmlRow row) { prices_.emplace(row.number("buyCount"), row.number("costVal")); });
}

int SilverChangeUtils::getConsumeCnt(int buyCount) const {
    const int* price = findKey(prices_, buyCount);
    return price ? *price : 0;
}
