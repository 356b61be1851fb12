#pragma once

#include "tool/XmlUtils.h"

/// What taking a general's card apart gives.
struct DecomposesGeneralCardCfgInfo {
    int hierarchyLevel = 0;  // his rank
    int warcraftBook = 0;    // books
};

/// What general cards are worth ("decomposesGeneralCardCfg.xml").
class DecomposesGeneralCardCfgUtils : public XmlUtils {
public:
    DecomposesGeneralCardCfgUtils() { initConfigFile(); }
    static DecomposesGeneralCardCfgUtils* shareInstance();
    /// Null for 0 and for a rank that the table lacks.
    const DecomposesGeneralCardCfgInfo* getDecomposesGeneralCardCfgInfo(int level) const;

private:
    void initConfigFile();

    std::vector<DecomposesGeneralCardCfgInfo> ranks_;
};
