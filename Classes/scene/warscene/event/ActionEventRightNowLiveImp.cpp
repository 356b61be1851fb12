/*
 * Wraps EndRightNowliveEvent in a call, so the fighter is untouched until the action runs; without
 * an attacker there is no action.
 */
#include "scene/warscene/event/ActionEventRightNowLiveImp.h"

#include "scene/warscene/GeneralWarSprite.h"

ActionRef ActionEventRightNowLiveImp::GetEventAction(WAR_ACTION_EVENT, const Fighters& attackers, const Fighters&,
                                                     const EventData&) {
    GeneralWarSprite* fighter = firstOf(attackers);
    return fighter ? act::call({fighter, &GeneralWarSprite::EndRightNowliveEvent}) : nullptr;
}
