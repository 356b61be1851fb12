/*
 * Adds a sweep effect to the generic skill attack. Once the blow is done, a call puts a sprite on
 * the middle slot of the target's column; it plays its frames by itself and then removes itself,
 * so the attack does not wait for it.
 */
#include "scene/warscene/event/ActionEventSkillHengSaoImp.h"

#include "scene/warscene/event/GenericEvents.h"
#include "tool/tool_war/SpecialUtils.h"

ActionRef ActionEventSkillHengSaoImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                                     const Fighters& defenders, const EventData& data) {
    GeneralWarSprite* attacker = firstOf(attackers);
    const GeneralWarSprite* defender = firstOf(defenders);
    const ActionRef blow = genericAction(code, attackers, defenders, data);
    if (!attacker || !defender) return blow;
    // The slot is copied while the action is built, so the call needs no defender who may be gone
    // by then.
    return act::sequence(
        {blow, act::call({attacker, [attacker, slot = defender->slot] { HengSaoEvent(attacker, slot); }})});
}

void ActionEventSkillHengSaoImp::HengSaoEvent(const GeneralWarSprite* attacker, int targetSlot) {
    constexpr int kSweepZ = 100;
    const auto sweep = addFieldEffect(attacker, attacker->getGeneralSrcPoint(GetShowIndex(targetSlot)), kSweepZ);
    sweep->run(act::sequence({SpecialUtils::getNewInstance()->findSkillGJAnimation("heng_sao", 0, 1), act::remove()}));
}

int ActionEventSkillHengSaoImp::GetShowIndex(int slot) {
    // Whole-number division finds the column: slot 5 gives 5 / 3 * 3 + 1 = 4, and slot 9 gives 10.
    // A slot out of range falls back to 0.
    return slot >= 0 && slot < 2 * kSlotsPerSide ? slot / 3 * 3 + 1 : 0;
}
