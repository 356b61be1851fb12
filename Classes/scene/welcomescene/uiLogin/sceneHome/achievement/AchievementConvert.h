#pragma once

#include <string>
#include <utility>
#include <vector>

#include "tool/AchievementCfgUtils.h"

/// Works out the numbers of reward texts.
class AchievementConvert {
public:
    using Items = std::vector<AchievementReward::VecData>;

    /// A copy.
    static _AchievementCfg convertChengjiu(int, const _AchievementCfg& achievement) { return achievement; }
    /// Appends, for each pair of an operator (* + - / or =) and a number, what becomes of that item's count. "=" gives
    /// the number itself.
    static void convertChengjiuNums_(const Items& items, std::vector<int>& out,
                                     const std::vector<std::pair<char, int>>& steps);
    /// Puts one to four numbers into the text.
    static void getFormatStringByVec_(const std::string& format, std::string& out, const std::vector<int>& numbers);
};
