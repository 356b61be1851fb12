/*
 * Loads the month card table on construction, keyed by mouth_times, and returns rows by value.
 */
#include "tool/MouthCfgUtils.h"

MouthCfgUtils* MouthCfgUtils::shareInstance() { return shared<MouthCfgUtils>(); }

void MouthCfgUtils::initConfigFile() {
    readRows("mouthCfg.xml", [this](XmlRow row) {
        // If a count occurs twice, the first row is kept.
        cards_.emplace(row.number("mouth_times"), MouthCfgInfo{.mouth_times = row.number("mouth_times"),
                                                               .m_lv = row.number("m_lv"),
                                                               .reward = row.number("reward"),
                                                               .up_exp = row.number("up_exp"),
                                                               .time_exp = row.number("time_exp")});
    });
}

MouthCfgInfo MouthCfgUtils::getCfgValue(int mouthTimes) const {
    const MouthCfgInfo* row = findKey(cards_, mouthTimes);
    // The default record has mouth_times -1, which lets callers tell a missing row from one whose
    // values are 0.
    return row ? *row : MouthCfgInfo();
}
