#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/BattleRecords.h"

namespace loopback {

/// Lasting buffs, as `resources/tables/buffs.txt` has them.
enum Buff {
    kAttackUp = 1,
    kDefenseUp = 2,
    kSpeedUp = 3,
    kDodgeUp = 4,
    kCritUp = 5,
    kPoison = 7,
    kCharm = 8,
    kSlow = 9,
    kWeak = 10,
    kFury = 13,
    kStance = 19,
    kScourge = 21,
    kAttackFormation = 28,
    kDefenseFormation = 29,
    kTalisman = 39,
};

/// Skills with rules of their own.
enum SkillCode {
    kEffectEnds = 1000,  // no skill: the code of a step in which a buff runs out
    kSkillBorrow = 1005,
    kSkillShield = 1006,
    kSkillPoison = 1008,
    kSkillFormation = 1011,
    kSkillBarrier = 1012,
    kSkillFury = 1016,
    kSkillStartle = 1018,
    kSkillLastWish = 1019,
    kSkillScourge = 1020,
    kSkillLifeTransfer = 1031,
    kSkillStance = 1033,
    kSkillTalisman = 1039,
};

/// The player's form of a skill; that of the enemies is 5000 higher.
constexpr int ownSkill(int code) { return code % 5000; }

/// A battle report in the making: who fights, and the steps that the client will play.
///
/// Cells are those the client uses: 0 to 8 attackers, 9 to 17 defenders. The client ends a replay at the first step it
/// can't play, so each step is checked as it is added; `fault` tells the first that doesn't fit.
class Report {
public:
    /// What a step does to one fighter.
    struct Hit {
        int cell = 0;
        int value = 0;  // of his blood: below 0 lost, above 0 won
        int buff = 0;   // above 0 won, below 0 lost
        bool miss = false;
        bool critical = false;
        bool target = true;  // false: only the outcome concerns him, nobody strikes at him
        bool guard = false;  // steps in front of the first target
        int answer = 0;      // skill he reacts with: 1006 raises a shield, 1012 a barrier
    };

    std::string attackerName, defenderName;
    int stars = 0;
    std::vector<REWARD::RewardDetail> rewards;

    /// A fighter with blood 0 waits outside until he is called in.
    void add(int cell, int general, int skill, int level, int blood);

    void attack(int second, int actor, const std::vector<Hit>& hits);
    /// An attack with a heart over the actor's head.
    void charmedAttack(int second, int actor, const std::vector<Hit>& hits);
    /// He starts in surprise, and does nothing.
    void startle(int second, int actor);
    void skill(int second, int actor, int code, const std::vector<Hit>& hits);
    /// Buffs and blood that change without a strike.
    void effect(int second, int actor, int code, const std::vector<Hit>& hits);
    /// Somebody comes in with that much blood, or (below 0 for none) leaves.
    void reinforce(int second, int in, int blood, int out = -1);
    /// The fallen rises with blood that another gives.
    void transferLife(int second, int fallen, int giver, int blood);
    /// The talisman of `actor` goes to another fighter; `from` below 0 when nobody has it.
    void jumpTalisman(int second, int actor, int from, int to);
    /// The strategist and his first partner act together; all named win the buff.
    void joint(int second, int actor, const std::vector<int>& partners, int buff);
    /// A step as it is, to see what the client makes of one that doesn't fit.
    void unchecked(const RECORD::ActionRecord& step) { actions_.push_back(step); }

    int blood(int cell) const { return blood_[cell]; }
    int skillOf(int cell) const { return skill_[cell]; }
    bool stands(int cell) const { return inField_[cell] && blood_[cell] > 0; }
    std::size_t steps() const { return actions_.size(); }
    /// Empty when every step can be played.
    const std::string& fault() const { return fault_; }
    std::vector<std::uint8_t> bytes(std::uint64_t key) const;

    static constexpr int kLastSecond = 88;  // the client's clock ends at 90

private:
    RECORD::ActionRecord& step(int second, int type, int actor, int code);
    void settle(RECORD::ActionRecord& to, const std::vector<Hit>& hits);
    void strike(RECORD::ActionRecord& to, const std::vector<Hit>& hits);
    void need(bool condition, const char* what, int cell);

    std::vector<RECORD::GeneralsRecord> fighters_[2];  // attackers, defenders
    std::vector<RECORD::ActionRecord> actions_;
    int blood_[18] = {};
    bool known_[18] = {};
    bool inField_[18] = {};
    int skill_[18] = {};
    std::string fault_;
};

}  // namespace loopback
