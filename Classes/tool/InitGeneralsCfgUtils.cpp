/*
 * Flattens the groups of starting generals into one list, repeating the group number of the parent
 * row for each general inside it.
 */
#include "tool/InitGeneralsCfgUtils.h"

InitGeneralsCfgUtils* InitGeneralsCfgUtils::shareInstance() { return shared<InitGeneralsCfgUtils>(); }

void InitGeneralsCfgUtils::initConfigFile() {
    readRows("initGeneralsConf.xml", [this](XmlRow row) {
        for (XmlRow general : row) generals_.push_back({row.number("group"), general.number("code")});
    });
}
