/*
 * Turns the counts of reward items into the numbers of a text by simple arithmetic, and fills such
 * numbers into a format. The two methods share no state and pass data only through their
 * arguments.
 */
#include "uiLogin/sceneHome/achievement/AchievementConvert.h"

#include <algorithm>

#include "base/Format.h"
#include "engine/base/Log.h"

void AchievementConvert::convertChengjiuNums_(const Items& items, std::vector<int>& out,
                                              const std::vector<std::pair<char, int>>& steps) {
    // Items and steps pair up by position, and the surplus of the longer list is ignored.
    for (std::size_t i = 0; i < std::min(items.size(), steps.size()); ++i) {
        const auto [sign, number] = steps[i];
        const double count = items[i].count;
        if (sign == '=') {
            out.push_back(number);
        } else if (sign == '*') {
            out.push_back(truncated<int>(count * number));
        } else if (sign == '+') {
            out.push_back(truncated<int>(count + number));
        } else if (sign == '-') {
            out.push_back(truncated<int>(count - number));
        } else if (sign == '/' && number != 0) {
            out.push_back(truncated<int>(count / number));
        } else {
            // Nothing is appended here, also for a division by zero, so later results move up a
            // place in `out`.
            engine::log("错误的运算符 %c", sign);
        }
    }
}

void AchievementConvert::getFormatStringByVec_(const std::string& format, std::string& out,
                                               const std::vector<int>& numbers) {
    if (numbers.empty() || numbers.size() > 4) {
        engine::log("获取的奖励数量最大4个!");
        return;
    }
    out = fillNumbers(format, numbers);
}
