/*
 * Computes level curves and settles stamina and training against them. The curves are worked out
 * in floating point and cut by `truncated`, so large levels stop at the end of the range instead
 * of wrapping. Both settling methods work in steps on the caller's variables: they add experience,
 * carry it over into levels and look up the curve again after each level gained.
 */
#include "base/GameRoleFormula.h"

#include <algorithm>
#include <cmath>
#include <ctime>

#include "base/Format.h"

namespace {
/// A piece of a circle, lying on its back: flat at first, steep where the level comes near the radius.
double arc(double height, double factor, double radius, unsigned level) {
    // From the radius on the root stays 0 instead of becoming no number, and the result is
    // `height`. For level 60, height 1000, factor 10 and radius 100 it is 1000 - 10 * 80 = 200.
    return height - factor * std::sqrt(std::max(0.0, radius * radius - double(level) * level));
}

unsigned trainingPerMinute(double first, unsigned level) {
    return truncated<unsigned>(first * std::pow(1.12, double(level) - 1));
}
}  // namespace

unsigned GameRoleFormula::computeRoleExp(unsigned level) {
    return truncated<unsigned>(arc(1000, 10, 100, level) * level * 1100);
}

int GameRoleFormula::expendMobility(unsigned& level, unsigned long long& exp, unsigned char count) {
    unsigned need = 0;
    unsigned perPoint = 0;
    const auto prepare = [&] {
        need = computeRoleExp(level);
        // About 65 % of the level's need, spread over a number of points that grows with the
        // level. Level 1 needs 55 and gets 35.75 / 5, cut to 7, per point.
        perPoint = truncated<unsigned>(need * 0.65 / truncated<int>(arc(125, 1, 120, level) * level));
    };
    prepare();
    for (; count > 0; --count) {
        exp += perPoint;
        // Experience equal to the need doesn't raise the level yet. From level 1 with none, 8
        // points make 56: level 2 with 1 left.
        while (exp > need) {
            exp -= need;
            ++level;
            prepare();
        }
    }
    return 0;
}

int GameRoleFormula::getStreedRich(int n) { return 5 * (n - 1) + 30; }

int GameRoleFormula::computeProfitRate(int code, int n, unsigned count) {
    // For n = 3 and a count of 10, a code below 2000 gives 9 * 40 * 10 = 3600, others 2000.
    return (code >= 2000 ? 5 : 9) * getStreedRich(n) * static_cast<int>(count);
}

int GameRoleFormula::computeTrainExpAndMoney(signed char& mode, int& endTime, unsigned& level, int& lastTime,
                                             unsigned long long& exp, unsigned& money) {
    if (lastTime == 0 || endTime == 0) return -1;
    const unsigned rate = mode;  // counts for the last minutes, too
    int now = static_cast<int>(std::time(nullptr));
    if (now > endTime) {
        now = endTime;
        endTime = 0;
        mode = 0;
    }
    // A step once begun counts whole: 7 minutes settle two steps and move `lastTime` by 600
    // seconds. It then lies ahead of the clock, so a call soon after doesn't charge them again.
    for (int minutes = (now - lastTime) / 60; minutes > 0; minutes -= 5) {
        const unsigned long long cost = 5ull * trainingPerMinute(5, level) * rate;
        if (money < cost) {
            endTime = 0;
            mode = 0;
            return -1;
        }
        money -= static_cast<unsigned>(cost);
        exp += 5ull * trainingPerMinute(2, level) * rate;
        for (unsigned need = computeGeneralsExp(level); exp > need; need = computeGeneralsExp(level)) {
            exp -= need;
            ++level;
        }
        lastTime += 300;
    }
    // Once the end has passed, `endTime` is 0 here, so both become 0 and the next call returns -1
    // at the top.
    if (lastTime >= endTime) lastTime = endTime = 0;
    return 0;
}

unsigned GameRoleFormula::computeGeneralsExp(unsigned level) {
    // 1.2f lies slightly above 1.2, so level 1 gives 359 and not 360; level 2 gives 432.
    return truncated<unsigned>(432 * std::pow(double(1.2f), double(level) - 2));
}

void GameRoleFormula::computerGeneralsExp_SpeadGod_PerMin(unsigned level, unsigned& goldPerMinute,
                                                          unsigned long long& expPerMinute) {
    // The line below would give 0 at level 2, hence the fixed values. Level 10 gives 40 * 1.12,
    // cut to 44.
    goldPerMinute = level < 3 ? 5 : truncated<unsigned>((5.0 * level - 10) * 1.12);
    expPerMinute = level < 3 ? 2 : truncated<unsigned long long>(2 * (level - 2.0) * 1.1);
}

int GameRoleFormula::computerPointWithLevel(unsigned) { return 10; }
