#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "game/GameRecords.h"
#include "tool/tool_war/SealTypes.h"

/// Requests and replies with lists.
///
/// `write` appends the fields in wire order. `read` takes the body of a reply and answers whether it held every field:
/// missing numbers are 0 then, and a list ends with its last whole item.

namespace PUBLIC_BUILDING_REPORT {
/// What a street event or the post house gave, and where the lord stands.
struct UP_DATA {
    std::uint64_t roleId = 0;
    std::int8_t street = 0;
    std::int32_t tileX = 0;
    std::int32_t tileY = 0;
    std::int8_t direction = 0;
    std::vector<AchievementReward::VecData> items{1};

    /// A first item of count 0 stands for "nothing": the count says 0, yet the items follow.
    void write(MemWR& out) const;
};
}  // namespace PUBLIC_BUILDING_REPORT

namespace SEVEN_GIFT {

struct UP_DATA {
    std::uint64_t roleId = 0;
    void write(MemWR& out) const;
};

/// The reply to a claimed VIP gift as well.
struct DOWN_DATA {
    std::vector<AchievementReward::VecData> items;
    bool read(const void* data, int length);
};

}  // namespace SEVEN_GIFT

namespace SYSTEM_NOTICE_WORK {
/// A line for the notice board.
struct DOWN_DATA {
    std::int32_t show_times = 0;
    std::int32_t length = 0;  // as announced
    std::string text;         // rich text; empty when the length was wrong
    bool read(const void* data, int length);
};
}  // namespace SYSTEM_NOTICE_WORK

namespace BUY_BLACK_MARKET_PROP {

struct UP_DATA {
    std::uint64_t roleId = 0;
    std::int32_t no = 0;  // of the offer
    void write(MemWR& out) const;
};

struct DOWN_DATA {
    std::int32_t priceType = 0;  // AchievementReward::kSilver or kGold
    std::int32_t price = 0;
    std::vector<AchievementReward::VecData> items;
    bool read(const void* data, int length);
};

}  // namespace BUY_BLACK_MARKET_PROP

namespace GET_LIMIT_REWARD {

struct UP_DATA {
    std::uint64_t roleId = 0;
    void write(MemWR& out) const;
};

struct DOWN_DATA {
    std::int32_t value = 0;
    std::vector<AchievementReward::VecData> items;
    bool read(const void* data, int length);
};

}  // namespace GET_LIMIT_REWARD

namespace LEVEL_UP_REWARD_PUSH {
/// The value is the role's new level.
using DOWN_DATA = GET_LIMIT_REWARD::DOWN_DATA;
}  // namespace LEVEL_UP_REWARD_PUSH

namespace LOAD_EMBATTLE_WORK {

struct UP_DATA {
    std::uint64_t roleId = 0;
    void write(MemWR& out) const;
};

/// Both formations and the seals. Cells count from 0; a seal out of range reads as none.
struct DOWN_DATA {
    using Cells = std::array<std::int32_t, 9>;
    using Seals = std::array<std::int8_t, 9>;

    Cells attackCodes{};
    Cells defenceCodes{};
    std::vector<MINT_MARK_DATA> seals;
    std::int8_t attack_use_mint_mark_type = 0;
    Seals attack_tian{};
    Seals attack_di{};
    std::int8_t defence_use_mint_mark_type = 0;
    Seals defence_tian{};
    Seals defence_di{};
    bool read(const void* data, int length);
};

}  // namespace LOAD_EMBATTLE_WORK

namespace MINT_MARK_UNLOCK_WORK {

struct UP_DATA {
    std::uint64_t roleId = 0;
    std::int8_t type = mmt_none;
    void write(MemWR& out) const;
};

struct DOWN_DATA {
    std::int8_t type = mmt_none;
    std::vector<AchievementReward::VecData> items;  // used up
    bool read(const void* data, int length);
};

}  // namespace MINT_MARK_UNLOCK_WORK

namespace MINT_MARK_LEVEL_UP_WORK {

struct UP_DATA {
    std::uint64_t roleId = 0;
    std::int8_t type = mmt_none;
    std::int8_t level = 0;  // the present one
    void write(MemWR& out) const;
};

struct DOWN_DATA {
    std::int8_t type = mmt_none;
    std::int8_t level = 0;
    std::int8_t progress = 0;
    std::vector<AchievementReward::VecData> items;  // used up
    bool read(const void* data, int length);
};

}  // namespace MINT_MARK_LEVEL_UP_WORK

namespace ONE_KEY_CLEAR_FUBEN_WORK {

struct UP_DATA {
    std::uint64_t roleId = 0;
    std::int32_t stageCode = 0;
    std::int32_t times = 0;
    void write(MemWR& out) const;
};

/// The drops of each battle of a sweep.
struct DOWN_DATA {
    std::vector<std::vector<AchievementReward::VecData>> battles;
    bool read(const void* data, int length);
};

}  // namespace ONE_KEY_CLEAR_FUBEN_WORK
