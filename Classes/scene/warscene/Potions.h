#pragma once

#include "tool/BuffCfgUtils.h"

/// A potion that is drunk before a fight in the dungeon and lasts some battles.
struct Potion {
    int code;               // of the prop, and of the buff that it becomes
    const char* attribute;  // what it raises
};

/// Of each pair only one works at a time. A pair has a slot in the battle, and the picker shows one pair.
constexpr int kPotionPairs = 3;
inline constexpr Potion kPotions[kPotionPairs][2] = {
    {{4001, "攻击"}, {4021, "暴击"}},
    {{4011, "防御"}, {4041, "血量"}},
    {{4031, "速度"}, {4051, "闪避"}},
};

/// By how many percent; 0 for a code that the table lacks.
inline int potionPercent(int code) {
    const BuffCfgInfo* buff = BuffCfgUtils::shareInstance()->getBuffCfgInfo(code);
    return buff ? buff->effectVal : 0;
}
