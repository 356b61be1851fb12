#pragma once

#include "base/Format.h"
#include "server/Role.h"
#include "server/Rules.h"

namespace loopback {

/// What clients tell may be of any size, and stops at the end of the range.
inline void add(std::int32_t& amount, double more) { amount = limitedSum(amount, more); }

/// Books on a role what the client books on its own copy, by the same rules, so that the next login agrees.
class Book {
public:
    /// `expFactor`: of the running activity.
    Book(const Rules& rules, Role& role, std::int64_t now, int expFactor = 1)
        : rules_(rules), role_(role), now_(now), expFactor_(expFactor) {}

    // --- Gains ---
    /// Rewards as the client grants them from replies, mails and gifts.
    void grant(const Items& items);
    /// Rewards of a battle report: experience goes to the fielded generals, a new general has no date.
    void grantBattle(const Items& items);
    void addExp(std::int64_t amount);
    void addProp(int code, int count);
    void addGeneral(LOAD_GENERALS::DOWN_DATA general);
    void addBuff(int code, int uses);
    void addGeneralExp(int code, int amount);
    /// It is his for its full time, and protected for half an hour.
    LOAD_ESTATE::DOWN_DATA& winEstate(int code, std::uint64_t id);
    /// The stage's record; a new one on the first fight.
    LOAD_BARRIAL::BARRIAL_INFO& openStage(int code);

    // --- Costs: they take what is there, and tell whether it was enough ---
    bool takeSilver(int amount);
    bool takeGold(int amount);
    bool takeProp(int code, int count);
    void takeMobility(int points);
    /// The experience that so many points of stamina bring.
    void addMobilityExp(int points);

    // --- Looks ---
    int props(int code) const;
    LOAD_GENERALS::DOWN_DATA* general(int code) const;
    LOAD_ESTATE::DOWN_DATA* estate(int code) const;
    LOAD_BARRIAL::BARRIAL_INFO* stage(int code) const;
    int vipLevel() const;
    const Json::Value& vip() const { return rules_.vip(vipLevel()); }
    int chapterStars(int chapter) const;

    /// Experience of a general level by level, up to the cap.
    void raiseGeneral(LOAD_GENERALS::DOWN_DATA& general, std::int64_t exp, int cap) const;
    void countFreePoints(LOAD_GENERALS::DOWN_DATA& general) const;

    // --- Time ---
    /// Brings countdowns, regeneration, income and the daily counts up to now.
    void settle(bool online);
    /// A turn on the street ends: one point of stamina and one use of the street buff.
    void endStreetTurn(bool buffWonNow = false);
    std::int64_t dayStart() const { return dayOf(now_) * 86400 - kZone; }
    int secondsToNextDay() const { return static_cast<int>(dayStart() + 86400 - now_); }
    int week() const { return static_cast<int>((dayOf(now_) + 3) / 7); }

private:
    static constexpr int kZone = 8 * 3600;  // days change at midnight in China
    static std::int64_t dayOf(std::int64_t time) { return (time + kZone) / 86400; }
    int secondsToFeast();
    void earn(std::int64_t seconds, bool online);

    const Rules& rules_;
    Role& role_;
    std::int64_t now_;
    int expFactor_;
};

}  // namespace loopback
