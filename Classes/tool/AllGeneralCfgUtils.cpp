/*
 * Reads the generals into a map by code, where a later row replaces an earlier one with the same
 * code.
 */
#include "tool/AllGeneralCfgUtils.h"

AllGeneralCfgUtils* AllGeneralCfgUtils::shareInstance() { return shared<AllGeneralCfgUtils>(); }

void AllGeneralCfgUtils::initConfigFile() {
    readRows("allGenerals.xml", [this](XmlRow row) {
        generals_[row.number("code")] = {row.text("name"), row.number("code"), row.number("skillCode")};
    });
}

// The lookup itself adds the empty row, whose code stays 0.
AllGeneralCfgInfo* AllGeneralCfgUtils::getGeneralCfgByCode(int code) { return &generals_[code]; }
