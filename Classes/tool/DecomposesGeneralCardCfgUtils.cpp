/*
 * Loads how many books each rank is worth and finds a rank by hierarchyLevel. Since 0 is turned
 * away before the search, a row with rank 0 would never be found.
 */
#include "tool/DecomposesGeneralCardCfgUtils.h"

DecomposesGeneralCardCfgUtils* DecomposesGeneralCardCfgUtils::shareInstance() {
    return shared<DecomposesGeneralCardCfgUtils>();
}

void DecomposesGeneralCardCfgUtils::initConfigFile() {
    readRows("decomposesGeneralCardCfg.xml",
             [this](XmlRow row) { ranks_.push_back({row.number("hierarchyLevel"), row.number("warcraftBook")}); });
}

const DecomposesGeneralCardCfgInfo* DecomposesGeneralCardCfgUtils::getDecomposesGeneralCardCfgInfo(int level) const {
    return level == 0 ? nullptr : findRow(ranks_, &DecomposesGeneralCardCfgInfo::hierarchyLevel, level);
}
