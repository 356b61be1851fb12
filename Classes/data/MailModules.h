#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/GameRecords.h"

/// Mail from a player.
using SmsLoadFrEmailModule = SMS_LOAD::UP_DATA;

/// Mail from the system.
struct SmsLoadSysEmailModule : SMS_LOAD::UP_DATA_SYS {
    std::vector<AchievementReward::VecData> attachments;
};

/// What another player did to the role's estates.
struct SmsLoadCombatEmailModule {
    std::uint64_t id = 0;
    int time = 0;  // seconds since 1970
    std::uint64_t rivalId = 0;
    std::string rivalName;  // at most 15 bytes
    std::int8_t readFlag = 0;
    std::int64_t silver = 0;     // a toll may still be collected
    std::int8_t reportType = 0;  // 0 toll paid, 1 robbery, 2 occupation
    int prestige = 0;
    std::int8_t succeeded = 0;  // above 0 when the other player won
    std::uint64_t battleRecordId = 0;
};
