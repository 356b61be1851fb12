#pragma once

#include <string>
#include <vector>

#include "game/GameRecords.h"

// What the windows of the street share with each other and with screens elsewhere.

/// Asked before a screen offers to buy stamina or orders: true when one of these props was used instead. The game never
/// spends a prop unasked, so it is always false.
bool usePropsByPriority(const std::vector<int>& propCodes);

/// True once each time that a countdown of the role runs out; it rests then, until the server sends the next.
bool takeExpiry(int& countdown);

/// Whether the role has been at a screen before; kept on this device.
///     if (FirstVisit("post", kGuidePostHouse).take()) NewGuideLayer::gotoNewGuide(kGuidePostHouse);
class FirstVisit {
public:
    static constexpr int kNever = -1;

    FirstVisit(const std::string& screen, int step);
    /// True once: the mark is 1 from then on.
    bool take() const;
    /// For screens that count on, to explain something else at a later visit.
    int mark() const;
    void setMark(int mark) const;

private:
    std::string entry_;
};

/// "恭喜获得以下奖品:" and a line for silver, gold and each known prop.
std::string rewardText(const std::vector<AchievementReward::VecData>& items);
/// That text as a long toast.
void showRewardText(const std::vector<AchievementReward::VecData>& items);
/// The toast of the tavern and the mails: analytics hears of the props too. Grants nothing.
void showReward(const std::vector<AchievementReward::VecData>& items);
