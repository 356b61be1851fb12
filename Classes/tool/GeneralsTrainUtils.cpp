/*
 * Loads the experience table of generals at construction and answers by level, turning a missing
 * row into 0 so callers need no null check.
 */
#include "tool/GeneralsTrainUtils.h"

GeneralsTrainUtils* GeneralsTrainUtils::shareInstance() { return shared<GeneralsTrainUtils>(); }

void GeneralsTrainUtils::initConfigFile() {
    readRows("generalsCfg.xml", [this](XmlRow row) { levels_.push_back({row.number("lv"), row.number("exp")}); });
}

int GeneralsTrainUtils::getGeneralsTrainInfo(int level) const {
    const auto* row = findRow(levels_, &generalsTrianInfo::lv, level);
    return row ? row->exp : 0;
}
