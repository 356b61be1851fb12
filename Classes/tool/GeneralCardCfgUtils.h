#pragma once

#include "tool/XmlUtils.h"

/// A level of general cards: a value for each number of stars.
struct GeneralCardCfgInfo {
    int cardLevel = 0;
    int zeroStar = 0;
    int oneStar = 0;
    int twoStar = 0;
    int threeStar = 0;
    int fourStar = 0;
    int fiveStar = 0;
};

/// The levels of general cards ("generalCardCfg.xml").
class GeneralCardCfgUtils : public XmlUtils {
public:
    GeneralCardCfgUtils() { initConfigFile(); }
    static GeneralCardCfgUtils* shareInstance();
    /// Null for a level that the table lacks.
    const GeneralCardCfgInfo* getGeneralCardCfgInfo(int cardLevel) const;

private:
    void initConfigFile();

    std::vector<GeneralCardCfgInfo> levels_;
};
