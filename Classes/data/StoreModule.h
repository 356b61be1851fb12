#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/MemWR.h"
#include "game/GameRecords.h"

/// One offer of the shop. 24 bytes on the wire, then its payments behind a count.
struct CommodityDetails {
    std::uint32_t id = 0;
    int itemCode = 0;  // of a recharge: the amount of gold
    int spare = 0;
    int dailyLimit = 0;  // 0 none
    int limitTime = 0;   // seconds left when the shop was loaded; 0 no limit. Nobody counts it down
    std::uint8_t shopKind = 0;
    std::vector<STORE_DATA::PAYMENT> payments;  // screens use the first

    /// Without the payments.
    void write(MemWR& out) const {
        out.writeFields(id, itemCode, spare, dailyLimit, limitTime, shopKind, wire::gap<3>);
    }
    bool read(MemWR& in) { return in.readFields(id, itemCode, spare, dailyLimit, limitTime, shopKind, wire::gap<3>); }
};

/// One tab of the shop.
struct Commodity {
    std::string name;  // "道具类", "月卡类", "财宝类"
    std::vector<CommodityDetails> details;
};

struct StoreModule {
    int stamp = 0;  // version of the offers; 0 none
    std::vector<Commodity> tabs;
    std::int64_t loadedAt = 0;  // seconds since 1970; `limitTime` counts from here

    void reset() { tabs.clear(); }
};

/// What the player bought of one commodity today.
struct BuyRecordSearchModule {
    int id = -1;
    int count = 0;
};
