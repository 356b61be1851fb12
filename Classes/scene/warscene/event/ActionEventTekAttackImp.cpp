/*
 * Plays a skill attack in three steps: the attacker's begin event, his skill frames from 0 up to
 * tecMainFrame, and the landing of the blow, which it shares with ActionEventAttackImp. Without an
 * attacker there is no action.
 */
#include "scene/warscene/event/ActionEventTekAttackImp.h"

#include "scene/warscene/GeneralWarSprite.h"
#include "scene/warscene/WarGloableFun.h"
#include "scene/warscene/event/ActionEventAttackImp.h"

ActionRef ActionEventTekAttackImp::GetEventAction(WAR_ACTION_EVENT, const Fighters& attackers, const Fighters&,
                                                  const EventData&) {
    GeneralWarSprite* attacker = firstOf(attackers);
    if (!attacker) return nullptr;
    return act::sequence({act::call({attacker, &GeneralWarSprite::BeginTeckAttackEvent}),
                          WarGloableFun::CreateMainFrameTekAction(0, attacker->attackTime.tecMainFrame, attacker),
                          ActionEventAttackImp::landBlow(attacker)});
}
