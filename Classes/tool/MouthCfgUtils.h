#pragma once

#include "tool/XmlUtils.h"

/// What the month card brings. `mouth_times` is -1 for a count that the table lacks.
struct MouthCfgInfo {
    int mouth_times = -1;  // cards bought
    int m_lv = 0;          // the card's level
    int reward = 0;
    int up_exp = 0;
    int time_exp = 0;
};

/// The month cards ("mouthCfg.xml").
class MouthCfgUtils : public XmlUtils {
public:
    MouthCfgUtils() { initConfigFile(); }
    static MouthCfgUtils* shareInstance();
    MouthCfgInfo getCfgValue(int mouthTimes) const;

private:
    void initConfigFile();

    std::map<int, MouthCfgInfo> cards_;
};
