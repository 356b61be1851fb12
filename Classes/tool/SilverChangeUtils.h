#pragma once

#include "tool/XmlUtils.h"

/// What each silver exchange of a day costs in gold ("currencyCfg.xml").
class SilverChangeUtils : public XmlUtils {
public:
    SilverChangeUtils() { initConfigFile(); }
    static SilverChangeUtils* getInstance();
    /// Exchanges count from 1. 0: there is no such exchange.
    int getConsumeCnt(int buyCount) const;

private:
    void initConfigFile();

    std::map<int, int> prices_;
};
