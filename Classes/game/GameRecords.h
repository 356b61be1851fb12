#pragma once

#include <array>
#include <cstdint>
#include <string>

class MemWR;

/// The records that the game server and the client exchange in lists.
///
/// Each is a plain value. `write` appends its bytes with reserved ones as zeros; `read` takes a whole record, or
/// nothing and gives false when fewer bytes remain. The name of a record is the command it came with first.

namespace AchievementReward {

/// What a reward item grants.
enum Type : std::int8_t {
    kGeneral = 1,  // code is the general, subType his grade
    kProp = 2,     // props, materials and fragments
    kExp = 3,
    kGeneralExp = 4,
    kSilver = 5,
    kGold = 6,
    kPrestige = 7,
    kMobility = 8,
    kBuff = 9,
    kMilitary = 10,
};

/// One reward item, 12 bytes.
struct VecData {
    std::int8_t type = kProp;
    std::int8_t subType = 0;
    std::int32_t code = 0;
    std::int32_t count = 1;

    void write(MemWR& out) const;
    bool read(MemWR& in);
    bool operator==(const VecData&) const = default;
};

}  // namespace AchievementReward

namespace LOAD_ROLE_BASE {
/// One role of the account, 92 bytes.
struct DOWN_DATA {
    std::uint64_t roleId = 0;
    std::string name;        // 16 bytes
    std::int8_t sex = 2;     // 1 man, 2 woman
    std::int8_t figure = 1;  // class: 1 merchant, 4 soldier
    std::int8_t kindC = 1;
    std::string message;  // 65 bytes; left on his estates for visitors

    void write(MemWR& out) const;
    bool read(MemWR& in);
};
}  // namespace LOAD_ROLE_BASE

namespace LOAD_GAME_ROLE {
/// Everything about the role that plays, 104 bytes. Times are seconds left.
struct DOWN_DATA {
    std::int32_t gold = 0;
    std::int32_t spareValue = 0;
    std::int8_t estateLimit = 0;
    std::int8_t streetId = 0;
    std::int32_t tileX = 0;
    std::int32_t tileY = 0;
    std::int32_t prestige = 0;
    std::int32_t activity = 0;
    std::int32_t mobility = 0;
    std::int32_t military = 0;
    std::int64_t exp = 0;
    std::int32_t level = 0;
    std::int32_t silver = 0;
    std::int32_t mobilityTime = 0;
    std::int32_t militaryTime = 0;
    std::int32_t protectTime = 0;
    std::int32_t guideStep = 0;
    std::int8_t direction = 0;
    std::int64_t robScore = 0;
    std::int8_t freeJinnangCount = 0;
    std::int32_t freeJinnangTime = 0;
    std::int32_t secondJinnangTime = 0;
    std::int32_t turntableCount = 0;
    std::int32_t limitRewardTime = 0;
    std::int32_t blackMarketTime = 0;

    void write(MemWR& out) const;
    bool read(MemWR& in);
};
}  // namespace LOAD_GAME_ROLE

namespace LOAD_GENERALS {
/// One general, 52 bytes.
struct DOWN_DATA {
    std::int32_t generalCode = 0;
    std::int32_t level = 1;
    std::int32_t hierarchy = 0;   // grade
    std::int32_t freePoints = 0;  // attribute points not yet spent, then the spent ones
    std::int32_t powerPoints = 0;
    std::int32_t healthPoints = 0;
    std::int32_t agilityPoints = 0;
    std::int32_t exp = 0;
    std::int32_t assistSkillCode = 4101;
    std::int32_t refineSkillCode = 0;
    std::int32_t promoteLevel = 1;  // skill level
    std::int32_t sortValue = 0;     // when he was won, in seconds since 1970

    void write(MemWR& out) const;
    bool read(MemWR& in);
};
}  // namespace LOAD_GENERALS

/// A general who defends the ring or a stage. Equal when the codes are.
struct GUARD_GENERAL : LOAD_GENERALS::DOWN_DATA {
    GUARD_GENERAL() { level = assistSkillCode = promoteLevel = 0; }
    bool operator==(const GUARD_GENERAL& other) const { return generalCode == other.generalCode; }
};

namespace LOAD_BUFF {
/// One buff in force, 8 bytes.
struct DOWN_DATA {
    std::int32_t code = 0;
    std::int8_t count = 0;  // uses left
    std::int8_t kind = 0;   // 1: every dungeon battle takes a use; 9: from a street event

    void write(MemWR& out) const;
    bool read(MemWR& in);
};
}  // namespace LOAD_BUFF

namespace LOAD_PROP {
/// One bag entry, 24 bytes.
struct DOWN_DATA {
    std::uint64_t id = 0;
    std::int32_t code = 0;
    std::int32_t count = 0;
    std::int8_t type = -1;
    std::int32_t extra = 0;  // sale price

    void write(MemWR& out) const;
    bool read(MemWR& in);
};
}  // namespace LOAD_PROP

namespace LOAD_ESTATE {
/// One estate, 36 bytes. Countdowns in seconds.
struct DOWN_DATA {
    std::uint64_t estateId = ~std::uint64_t{0};
    std::int32_t buildingCode = -1;
    std::int8_t flag = 0;              // guard dogs
    std::int32_t earnRate = 0;         // treasure bowl, in percent
    std::int32_t valueB = 0;           // iron wall
    std::int32_t earnCountdown = 0;    // to the next earnings
    std::int32_t secondCountdown = 0;  // protection
    std::int32_t occupyTime = 0;       // -1: the full half hour

    void write(MemWR& out) const;
    bool read(MemWR& in);
};
}  // namespace LOAD_ESTATE

/// What a passer-by pays at a house (kind 1) or a shop (2). It grows with the number of estates that the owner has.
inline int estateToll(int kind, int owned) { return kind == 1 ? owned * 300 + 300 : owned * 480 + 500; }

/// A friend, somebody who asks to be one, or a recommended player. 28 bytes.
struct FriendsModule {
    std::uint64_t roleId = 0;
    std::string name;      // 16 bytes
    std::uint8_t sex = 0;  // head picture: 1 man, else woman
    std::uint8_t flag = 0;
    std::uint8_t level = 0;

    void write(MemWR& out) const;
    bool read(MemWR& in);
};

namespace LOAD_FRIENDS {
using DOWN_DATA = FriendsModule;
}

namespace LOAD_BARRIAL {

/// Progress in one dungeon stage, 12 bytes.
struct BARRIAL_INFO {
    std::int32_t code = 0;
    std::int8_t state = 1;  // attack resets left today
    std::int8_t stars = 0;
    std::int32_t attackCount = 0;  // attacks left today

    void write(MemWR& out) const;
    bool read(MemWR& in);
};

/// The three star chests of a chapter, 4 bytes.
struct CHALLENGE_REWARD_STATUS {
    std::int8_t chapter = 0;              // from 1
    std::array<std::int8_t, 3> levels{};  // 1: taken

    void write(MemWR& out) const;
    bool read(MemWR& in);
};

}  // namespace LOAD_BARRIAL

namespace QUERY_BARRIER_THROUGH_RECORDS {
/// Somebody who cleared a stage, 28 bytes.
struct DOWN_DATA {
    std::string name;  // 16 bytes
    std::int8_t valueA = 0;
    std::int8_t valueB = 0;
    std::uint16_t valueC = 0;
    std::uint64_t fightId = 0;  // battle record to replay

    void write(MemWR& out) const;
    bool read(MemWR& in);
};
}  // namespace QUERY_BARRIER_THROUGH_RECORDS

/// Mails. Times are seconds since 1970.
namespace SMS_LOAD {

/// From a player, 328 bytes.
struct UP_DATA {
    std::uint64_t id = 0;
    std::string title;    // 32 bytes
    std::string content;  // 256 bytes
    std::uint64_t senderId = 0;
    std::string senderName;  // 16 bytes
    std::int32_t time = 0;
    std::uint8_t readFlag = 0;

    void write(MemWR& out) const;
    bool read(MemWR& in);
};

/// From the system, 304 bytes. The attachments follow as a list of reward items.
struct UP_DATA_SYS {
    std::uint64_t id = 0;
    std::string title;    // 32 bytes
    std::string content;  // 256 bytes
    std::int32_t time = 0;
    std::int8_t readFlag = 0;
    std::int8_t takenFlag = 0;  // 1: attachments taken

    void write(MemWR& out) const;
    bool read(MemWR& in);
};

/// What another player did to the role's estates, 64 bytes.
struct UP_DATA_COMBAT {
    std::uint64_t id = 0;
    std::int32_t time = 0;
    std::uint64_t rivalId = 0;
    std::string rivalName;  // 16 bytes
    std::uint8_t readFlag = 0;
    std::int32_t silver = 0;
    std::int8_t reportType = 0;  // 0 toll paid, 1 robbery, 2 occupation
    std::int32_t prestige = 0;
    std::int8_t succeeded = 0;  // above 0 when the other player won
    std::uint64_t battleRecordId = 0;

    void write(MemWR& out) const;
    bool read(MemWR& in);
};

}  // namespace SMS_LOAD

namespace LOAD_TOP {

/// The ranking request, 20 bytes. The marks come from the last reply, so that the server can tell what is known.
struct UP_DATA {
    std::uint64_t roleId = 0;
    std::array<std::int32_t, 3> marks{};  // of the lists of kind 1, 3 and 4

    void write(MemWR& out) const;
    bool read(MemWR& in);
};

/// One ranking row, 28 bytes.
struct DOWN_DATA {
    std::string name;  // 16 bytes
    std::uint16_t level = 0;
    std::int64_t value = 0;

    void write(MemWR& out) const;
    bool read(MemWR& in);
};

}  // namespace LOAD_TOP

namespace STORE_DATA {
/// One way to pay for a commodity, 12 bytes.
struct PAYMENT {
    std::int8_t currency = 0;    // 1 silver, 2 gold
    std::uint8_t discount = 10;  // in tenths; 10 is the full price
    std::int32_t listPrice = 0;  // before the discount
    std::int32_t price = 0;      // of one unit; in yuan for recharges

    void write(MemWR& out) const;
    bool read(MemWR& in);
};
}  // namespace STORE_DATA

/// The gift of one VIP level, 8 bytes.
struct VipLvRewardModule {
    std::uint8_t level = 0;
    std::uint8_t state = 0;  // 1 can be claimed, 0 claimed
    std::int32_t value = 0;

    void write(MemWR& out) const;
    bool read(MemWR& in);
};

/// A running activity, 8 bytes.
struct ActivityModule {
    std::uint8_t id = 0;     // 1 multiplies rewards
    std::int32_t value = 0;  // of activity 1: the multiplier

    void write(MemWR& out) const;
    bool read(MemWR& in);
};
