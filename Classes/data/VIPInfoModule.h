#pragma once

#include <vector>

#include "base/MemWR.h"
#include "game/GameRecords.h"

/// The player's VIP state. 36 bytes on the wire, then the level gifts behind a count.
struct VIPInfoModule {
    int vipLevel = 0;
    int spare = 0;
    int rechargeGold = 0;       // so far
    int weekGiftState = 0;      // 1 can be claimed, 0 claimed
    int weekGiftCode = 0;       // a reward code, 0 none
    int monthCardTimes = 0;     // cards bought
    int monthCardDays = 0;      // left
    int monthCardCanClaim = 0;  // today's reward
    int firstRechargeCanClaim = 0;
    int unfilled = 0;                           // no reply has it
    std::vector<VipLvRewardModule> levelGifts;  // entry L belongs to VIP level L

    /// Without the gifts.
    void write(MemWR& out) const {
        out.writeFields(vipLevel, spare, rechargeGold, weekGiftState, weekGiftCode, monthCardTimes, monthCardDays,
                        monthCardCanClaim, firstRechargeCanClaim);
    }
    bool read(MemWR& in) {
        return in.readFields(vipLevel, spare, rechargeGold, weekGiftState, weekGiftCode, monthCardTimes, monthCardDays,
                             monthCardCanClaim, firstRechargeCanClaim);
    }
};
