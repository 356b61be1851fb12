/*
 * Loads level gifts with their rewards on demand and hands them out by position in the file, not
 * by plv.
 */
#include "tool/LevelUpData.h"

LevelUpData* LevelUpData::shareInstance() { return shared<LevelUpData>(); }

void LevelUpData::initConfigFile() {
    readRows("level_up_gift.xml", [this](XmlRow row) {
        LEVELUP_DATA_XML gift{.plv = row.number("plv"),
                              .shangpu = row.number("shangpu"),
                              .shangzhen = row.number("shangzhen"),
                              .wujianglv = row.number("wujianglv")};
        initRewardData(row, &gift.rewards);
        gifts_.push_back(std::move(gift));
    });
}

LEVELUP_DATA_XML LevelUpData::getLvData(int index) {
    // No constructor loads the table, so this does. As long as the table stays empty, each call
    // reads it again.
    if (gifts_.empty()) initConfigFile();
    return index >= 0 && index < static_cast<int>(gifts_.size()) ? gifts_[index] : LEVELUP_DATA_XML();
}
