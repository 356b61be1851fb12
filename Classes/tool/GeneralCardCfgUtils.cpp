/*
 * Loads a table of card levels when the object is built and finds a level's row by its number.
 */
#include "tool/GeneralCardCfgUtils.h"

GeneralCardCfgUtils* GeneralCardCfgUtils::shareInstance() { return shared<GeneralCardCfgUtils>(); }

void GeneralCardCfgUtils::initConfigFile() {
    readRows("generalCardCfg.xml", [this](XmlRow row) {
        // The values fill the struct by position, so they must keep its field order.
        levels_.push_back({row.number("cardLevel"), row.number("zeroStar"), row.number("oneStar"),
                           row.number("twoStar"), row.number("threeStar"), row.number("fourStar"),
                           row.number("fiveStar")});
    });
}

const GeneralCardCfgInfo* GeneralCardCfgUtils::getGeneralCardCfgInfo(int cardLevel) const {
    return findRow(levels_, &GeneralCardCfgInfo::cardLevel, cardLevel);
}
