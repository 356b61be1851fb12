/*
 * Loads the yield figures of the estate kinds and copies the one asked for into the caller's
 * struct.
 */
#include "tool/CHouseInfoUtils.h"

CHouseInfoUtils* CHouseInfoUtils::shareInstance() { return shared<CHouseInfoUtils>(); }

void CHouseInfoUtils::initConfigFile() {
    readRows("economyCfg.xml", [this](XmlRow row) {
        // gainCoefficient is read as a decimal and cut towards zero, so 2.9 in the table counts as
        // 2.
        kinds_.push_back({.estateType = row.number("estateType"),
                          .occupyTime = row.number("occupyTime"),
                          .levyCoefficient = row.decimal("levyCoefficient"),
                          .gainCoefficient = static_cast<int>(row.decimal("gainCoefficient"))});
    });
}

void CHouseInfoUtils::getHousInfo(int estateType, EconoMycfgInfo& info) const {
    if (const auto* kind = findRow(kinds_, &EconoMycfgInfo::estateType, estateType)) info = *kind;
}
