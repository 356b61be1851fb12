/*
 * Turns the HP lost since a mark into the strength of a kept buff. The skill attack moves the mark
 * and clears the buff while its action is built, and afterHit measures from that mark once the hit
 * is played.
 */
#include "scene/warscene/event/ActionEventSkillFuChouImp.h"

#include "scene/warscene/event/GenericEvents.h"

namespace {

constexpr int kRevengeBuff = 27;
constexpr float kFullAtShare = 0.35f;  // of his HP

}  // namespace

ActionRef ActionEventSkillFuChouImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                                    const Fighters& defenders, const EventData& data) {
    if (GeneralWarSprite* attacker = firstOf(attackers); attacker && code == WAR_EVENT_TEK_ATTACK) {
        attacker->markedHp = attacker->curHp;
        attacker->RemoveKeepBuff(kRevengeBuff);
    }
    return WoundEvent::GetEventAction(code, attackers, defenders, data);
}

ActionRef ActionEventSkillFuChouImp::afterHit(GeneralWarSprite* owner, bool missOrDeath) {
    // A miss or a death drops the charge frames, but the buff is still set anew.
    return act::sequence(
        {missOrDeath ? nullptr : chargeFrames(owner), act::call({owner, [owner] { modifyKeepBuff(*owner); }})});
}

void ActionEventSkillFuChouImp::modifyKeepBuff(GeneralWarSprite& owner) {
    // With a maxHp of 1000 the full amount is 350, so 175 lost is half way.
    owner.AddKeepBuff(kRevengeBuff, intensity(owner.markedHp - owner.curHp, owner.maxHp * kFullAtShare));
}
