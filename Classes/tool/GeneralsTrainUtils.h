#pragma once

#include "tool/XmlUtils.h"

struct generalsTrianInfo {
    int lv = 0;
    int exp = 0;  // that completes the level
};

/// The levels of generals ("generalsCfg.xml").
class GeneralsTrainUtils : public XmlUtils {
public:
    GeneralsTrainUtils() { initConfigFile(); }
    static GeneralsTrainUtils* shareInstance();
    /// Experience that completes the level; 0 for a level that the table lacks.
    int getGeneralsTrainInfo(int level) const;

private:
    void initConfigFile();

    std::vector<generalsTrianInfo> levels_;
};
