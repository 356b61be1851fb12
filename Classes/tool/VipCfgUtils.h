#pragma once

#include "tool/XmlUtils.h"

/// What a VIP level brings. `vipLv` is -1 for a level that the table lacks.
struct VipCfgInfo {
    int vipLv = -1;
    int rechargeCount = 0;
    int daMobility = 0;
    int dayMilitary = 0;
    int dayReset = 0;
    int dayExchange = 0;  // silver exchanges a day
    int levyInc = 0;      // percent more silver from own estates
    int robberyInc = 0;
    int estateInc = 0;  // more estate slots to buy
    int superRun = 0;
    int superWine = 0;
    int vipLvCode = 0;
    int vipWeekCode = 0;
};

/// The VIP levels ("vipConfig.xml").
class VipCfgUtils : public XmlUtils {
public:
    VipCfgUtils() { initConfigFile(); }
    static VipCfgUtils* shareInstance();
    VipCfgInfo getCfgValue(int vipLevel) const;

private:
    void initConfigFile();

    std::map<int, VipCfgInfo> levels_;
};
