#pragma once

#include "tool/XmlUtils.h"

/// What a kind of estate brings.
struct EconoMycfgInfo {
    int estateType = 0;
    int occupyTime = 0;
    float levyCoefficient = 0;
    int gainCoefficient = 0;  // silver a minute
};

/// The kinds of estates ("economyCfg.xml").
class CHouseInfoUtils : public XmlUtils {
public:
    CHouseInfoUtils() { initConfigFile(); }
    static CHouseInfoUtils* shareInstance();
    /// Copies nothing for a kind that the table lacks.
    void getHousInfo(int estateType, EconoMycfgInfo& info) const;

private:
    void initConfigFile();

    std::vector<EconoMycfgInfo> kinds_;
};
