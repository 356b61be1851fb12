#pragma once

#include "tool/XmlUtils.h"

/// What the right to one more estate costs in gold ("estateBuyCfg.xml").
class BuyEstateCfgUtils : public XmlUtils {
public:
    BuyEstateCfgUtils() { initConfigFile(); }
    static BuyEstateCfgUtils* getInstance();
    /// Purchases count from 1. 0: there is no such purchase.
    int getConsumeCnt(int buyCount) const;

private:
    void initConfigFile();

    std::map<int, int> prices_;
};
