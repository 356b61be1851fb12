#pragma once

#include "tool/XmlUtils.h"

/// One good of the black market.
struct BLACK_MARKET {
    int no = 0;
    int position = 0;  // its class, 1 to 6; the market offers one of each. Not stored with an offer
    int code = 0;
    std::string name;
    int count = 0;
    int silver = 0;  // price
    int gold = 0;
    int rand = 0;
    std::int8_t discount = 0;  // in tenths of the price; 10 or more: none
    std::int8_t method = 0;    // 5 paid in silver, 6 in gold
    std::int8_t order = 0;
    std::int8_t used = 0;  // of an offer: 120 for sale, 110 sold
};

/// The goods of the black market ("blackProps.xml") and the six that the role is offered now, which stay on this
/// device.
class BlackMarketCfgUtils : public XmlUtils {
public:
    BlackMarketCfgUtils() { initConfigFile(); }
    static BlackMarketCfgUtils* shareInstance();
    void saveSix(const std::vector<BLACK_MARKET>* six);
    /// False when they aren't all there: draw new ones.
    bool loadSix();
    const std::vector<std::vector<BLACK_MARKET>>* getClassifyProps() const { return &vecClassify_; }
    std::vector<BLACK_MARKET>* getSix() { return &vecSix_; }
    const std::vector<BLACK_MARKET>* getAll() const { return &vecAll_; }

private:
    void initConfigFile();

    std::vector<BLACK_MARKET> vecAll_;
    std::vector<BLACK_MARKET> vecSix_;
    std::vector<std::vector<BLACK_MARKET>> vecClassify_;
};
