#pragma once

#include "tool/XmlUtils.h"

namespace Arena {

using Items = std::vector<AchievementReward::VecData>;

struct Apply {
    int minHour = 0;
    int maxHour = 0;
    Items needs;  // the fee; pages take the first count as silver
};

struct Time {
    int week = 0;
    int hour = 0;
};

struct Bet {
    struct needData {
        Items needs;  // the price, likewise
        float rewardRate = 0;
    };
    std::vector<needData> needs;  // one for each tier
};

}  // namespace Arena

/// What the tournament costs and when it begins ("Arena.xml"). The server decides which phase it is in.
class ArenaCfgUtils : public XmlUtils {
public:
    ArenaCfgUtils() { initConfigFile(); }
    static ArenaCfgUtils* getInstance();
    const Arena::Apply* getApplyInfo() const { return &apply_; }
    const std::vector<Arena::Time>* getBeginTimeInfo() const { return &times_; }
    const Arena::Bet* getBetInfo() const { return &bet_; }

private:
    void initConfigFile();

    Arena::Apply apply_;
    std::vector<Arena::Time> times_;
    Arena::Bet bet_;
};
