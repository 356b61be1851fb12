/*
 * Builds the sequence for the first attacker: BeginAttackEvent, the frames up to the blow, then
 * landBlow. The callbacks wait until the sequence runs, and without an attacker the result is
 * null.
 */
#include "scene/warscene/event/ActionEventAttackImp.h"

#include "scene/warscene/GeneralWarSprite.h"
#include "scene/warscene/WarGloableFun.h"

ActionRef ActionEventAttackImp::GetEventAction(WAR_ACTION_EVENT, const Fighters& attackers, const Fighters&,
                                               const EventData&) {
    GeneralWarSprite* attacker = firstOf(attackers);
    if (!attacker) return nullptr;
    return act::sequence({act::call({attacker, &GeneralWarSprite::BeginAttackEvent}),
                          WarGloableFun::CreateMainFrameAction(attacker, false), landBlow(attacker)});
}

ActionRef ActionEventAttackImp::landBlow(GeneralWarSprite* attacker) {
    // IsFarawayAttack is asked while the sequence is built, not when it plays. For a distant
    // attacker a null entry stands in for the shake.
    return act::sequence({attacker->IsFarawayAttack() ? nullptr : act::call({attacker, &GeneralWarSprite::DoShaky}),
                          act::call({attacker, &GeneralWarSprite::EndAttackEvent})});
}
