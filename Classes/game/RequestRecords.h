#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "game/GameRecords.h"

/// What single requests and replies carry and screens fill or read. The records that many share are in GameRecords.h,
/// those with a `read(data, length)` of their own in net/work/WorkRecords.h.
///
/// The game service writes the player's role id into a request before it sends it.

// --- Dungeon ---

namespace LOAD_CHALLENGE_REWARD {
/// Opens a star chest. 12 bytes.
struct UP_DATA {
    std::uint64_t roleId = 0;
    std::int8_t chapter = 0;  // from 1
    std::int8_t chest = 0;    // 1 to 3

    void write(MemWR& out) const;
    bool read(MemWR& in);
};
}  // namespace LOAD_CHALLENGE_REWARD

// --- Generals ---

namespace GENERAL_TRAIN {

struct UP_DATA_SUB {
    std::int32_t propCode = 0;
    std::int32_t count = 0;

    void write(MemWR& out) const;
    bool read(MemWR& in);
};

/// Feeds props to a general. 13 bytes and 8 for each kind of prop.
struct UP_DATA {
    std::uint64_t roleId = 0;
    std::int32_t generalCode = 0;
    std::vector<UP_DATA_SUB> items;

    void write(MemWR& out) const;
    bool read(MemWR& in);
};

}  // namespace GENERAL_TRAIN

namespace GENERAL_BREAK {
/// Raises a general's grade. 20 bytes.
struct UP_DATA {
    std::uint64_t roleId = 0;
    std::int32_t generalCode = 0;
    std::int32_t fragments = 0;  // that it costs
    std::int32_t spare = 0;

    void write(MemWR& out) const;
    bool read(MemWR& in);
};
}  // namespace GENERAL_BREAK

namespace GENERAL_ENLIST {
/// Recruits a general from fragments; the same fields.
using UP_DATA = GENERAL_BREAK::UP_DATA;
}  // namespace GENERAL_ENLIST

// --- Props ---

namespace PROP_USED {
using DOWN_DATA = AchievementReward::VecData;
}

namespace OPEN_JINNANG {

using UP_DATA_SUB = AchievementReward::VecData;

/// Opens silk bags; what they hold was drawn here. 11 bytes and 12 for each item.
struct UP_DATA {
    std::uint64_t roleId = 0;
    std::int8_t kind = 0;  // 1 ordinary, 2 advanced, 9 ten ordinary, 10 ten advanced
    std::int8_t paid = 0;  // 0: a free opening
    std::vector<UP_DATA_SUB> items;

    void write(MemWR& out) const;
    bool read(MemWR& in);
};

}  // namespace OPEN_JINNANG

// --- Street ---

namespace ROLE_MESSAGE {
/// What visitors of the player's estates read. 72 bytes.
struct UP_DATA {
    std::uint64_t roleId = 0;
    std::string message;  // at most 63 bytes

    void write(MemWR& out) const;
    bool read(MemWR& in);
};
}  // namespace ROLE_MESSAGE

struct bussinessInfo {
    std::array<std::int32_t, 3> values{};

    void write(MemWR& out) const;
    bool read(MemWR& in);
};

struct LoadPubBuildModule {
    std::vector<bussinessInfo> first;
    std::vector<bussinessInfo> second;
};

// --- Training ground ---

/// One general of a finalist, 12 bytes.
struct PLAYER_GENERAL {
    std::int32_t generalCode = 0;
    std::int32_t level = 0;
    std::int32_t hierarchy = 0;

    void write(MemWR& out) const;
    bool read(MemWR& in);
};

/// One of the eight in the bracket: 52 bytes, then his generals behind a count.
struct THE_FINAL_8 {
    std::uint64_t roleId = 0;  // 0: nobody, his opponent has a bye
    std::string name;          // 16 bytes
    std::uint8_t sex = 0;      // 2 woman, else man
    std::int32_t level = 0;
    std::int32_t prestige = 0;
    std::int32_t rank = 0;
    std::int32_t championCount = 0;  // how often he won, and came that far
    std::int32_t finalFourCount = 0;
    std::int32_t finalEightCount = 0;
    std::vector<PLAYER_GENERAL> generals;

    /// Without the generals.
    void write(MemWR& out) const;
    bool read(MemWR& in);
};

/// A decided match, 16 bytes. Look the winner up among the eight.
struct THE_FINAL_4 {
    std::uint64_t winnerId = 0;  // 0: not yet decided
    std::uint64_t reportId = 0;  // battle to replay; 0 after a bye

    void write(MemWR& out) const;
    bool read(MemWR& in);
};
using THE_FINAL_2 = THE_FINAL_4;

/// How the tournament stands.
struct QueryArenaModule {
    std::int8_t state = 0;  // 1 tournament, 2 champion

    // While the tournament runs. Times in seconds, as of the reply.
    std::int8_t signedUp = 0;
    std::int32_t signUpTime = 0;  // above 0: the sign-up is open
    std::int32_t betTime = 0;
    std::uint64_t betOn = 0;  // the finalist the player bet on
    std::vector<THE_FINAL_8> finalEight;
    std::vector<THE_FINAL_4> finalFour;
    std::vector<THE_FINAL_2> finalTwo;
    std::uint64_t winnerId = 0;  // of the final; 0: not yet decided
    std::uint64_t finalReportId = 0;

    // Once there is a champion.
    std::int8_t challengesLeft = 0;
    std::int8_t worshipsLeft = 0;
    std::int32_t secondValue = 0;
    std::int32_t prize = 0;
    std::uint64_t championId = 0;  // 0: nobody holds the ring
    std::string championName;      // 16 bytes
    std::int8_t championSex = 0;   // 2 woman, else man
    std::int8_t secondByte = 0;
    std::int32_t championLevel = 0;
    std::vector<GUARD_GENERAL> guardGenerals;
};

struct WorshipCHampionModule {
    std::int32_t prize = 0;
    std::vector<AchievementReward::VecData> items;
};

// --- Tavern and exchange ---

/// 8 bytes.
struct LoadTavernModule {
    std::int32_t refreshTime = 0;  // seconds to the next offer
    std::int32_t generalCode = 0;

    void write(MemWR& out) const;
    bool read(MemWR& in);
};

/// 8 bytes.
struct SiliverExchangeNumModule {
    std::int8_t count = 0;   // exchanges left today
    std::int32_t price = 0;  // of the next one, in gold

    void write(MemWR& out) const;
    bool read(MemWR& in);
};

struct SiliverExchangeModule {
    std::int32_t silver = 0;  // that the role has now
};

struct BuyTurntableModule {
    std::int32_t count = 0;  // above 0: the fifth reel is owned
};

namespace REPORT_TAVERN_REWARD {
struct UP_DATA {};
}  // namespace REPORT_TAVERN_REWARD

// --- Stamina and military orders ---

namespace LOAD_MOBILT_PRICE {
/// 8 bytes.
struct DOWN_DATA {
    std::int8_t count = 0;   // purchases left today
    std::int32_t price = 0;  // in gold

    void write(MemWR& out) const;
    bool read(MemWR& in);
};
}  // namespace LOAD_MOBILT_PRICE

namespace BUY_MOBILT {
/// 16 bytes; count and price as the price reply gave them.
struct UP_DATA {
    std::uint64_t roleId = 0;
    std::int8_t count = 0;
    std::int32_t price = 0;

    void write(MemWR& out) const;
    bool read(MemWR& in);
};
}  // namespace BUY_MOBILT

// --- Friends and mail ---

/// What became of a friendship, 32 bytes.
struct FriendChange {
    std::int8_t change = 0;  // 1 request arrived, 2 now friends, 3 request removed, 4 friend removed
    FriendsModule player;

    void write(MemWR& out) const;
    bool read(MemWR& in);
};

/// A mail to another player, 320 bytes.
struct SmsSendModule {
    std::uint64_t senderId = 0;
    std::string senderName;  // 16 bytes
    std::uint64_t receiverId = 0;
    std::string title;    // 32 bytes
    std::string content;  // 256 bytes

    void write(MemWR& out) const;
    bool read(MemWR& in);
};

using ExtractSmsAppendixModule = AchievementReward::VecData;

namespace FEED_BACK_DATA {
/// A letter to the makers, 268 bytes.
struct UP_DATA {
    std::uint64_t roleId = 0;
    std::uint8_t kind = 1;
    std::string content;  // at most 255 bytes

    void write(MemWR& out) const;
    bool read(MemWR& in);
};
}  // namespace FEED_BACK_DATA

namespace RECOMM_FRIEND_DATA {
struct UP_DATA {
    std::uint64_t roleId = 0;
};
}  // namespace RECOMM_FRIEND_DATA

// --- Rewards and gifts ---

namespace AchievementReward {
/// Claims one step of an achievement, 16 bytes.
struct UP_DATA {
    std::uint64_t roleId = 0;
    std::int32_t code = 0;
    std::int32_t times = 0;  // the step, from 1

    void write(MemWR& out) const;
    bool read(MemWR& in);
};
}  // namespace AchievementReward

/// The seven-day gifts, 8 bytes.
struct SevenDaysModule {
    std::int32_t nextDayTime = 0;  // seconds to the next gift day
    std::int8_t dayIndex = 0;      // gifts claimed so far
    std::int8_t taken = 0;         // today's gift

    void write(MemWR& out) const;
    bool read(MemWR& in);
};

namespace EXCHANGE_CODE {
/// 24 bytes.
struct UP_DATA {
    std::uint64_t roleId = 0;
    std::string code;  // 16 bytes

    void write(MemWR& out) const;
    bool read(MemWR& in);
};
}  // namespace EXCHANGE_CODE

namespace GET_VIP_JIANGLI {
/// Claims a VIP gift, 12 bytes.
struct UP_DATA {
    std::uint64_t roleId = 0;
    std::int8_t type = 0;   // 1 level gift, 2 weekly, 3 month card, 4 first recharge
    std::int8_t level = 0;  // of types 1 and 2

    void write(MemWR& out) const;
    bool read(MemWR& in);
};
}  // namespace GET_VIP_JIANGLI
