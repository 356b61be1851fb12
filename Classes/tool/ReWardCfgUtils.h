#pragma once

#include "data/ChaptersInfo.h"
#include "tool/XmlUtils.h"

struct ZhanlipinInfo {
    int rewardCode = 0;
    std::vector<Zhanlipin> items;  // props by falling quality, then the rest
};

/// What the reward codes stand for ("rewardCfg.xml").
class ReWardCfgUtils : public XmlUtils {
public:
    ReWardCfgUtils() { initConfigFile(); }
    static ReWardCfgUtils* shareInstance();
    /// Replaces the list; nothing for a code that the table lacks.
    void getRewardByCfg(int rewardCode, std::vector<Zhanlipin>& items) const;
    const std::map<int, ZhanlipinInfo>* getRewardByCfg() const { return &rewards_; }

private:
    void initConfigFile();

    std::map<int, ZhanlipinInfo> rewards_;
};
