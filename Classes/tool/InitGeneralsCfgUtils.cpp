#include "tool/InitGeneralsCfgUtils.h"

InitGeneralsCfgUtils* InitGeneralsCfgUtils::shareInstance() {
    static InitGeneralsCfgUtils instance;
    return &instance;
}

void InitGeneralsCfgUtils::initConfigFile() {
    readRows("initGeneralsConf.xml", [this](XmlRow row) {
        for (XmlRow general : row) generals_.push_back({row.number("group"), general.number("code")});
    });
}
