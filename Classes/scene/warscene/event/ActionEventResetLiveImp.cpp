/*
 * Starts ResetLiveEvent on the first attacker himself instead of returning it; the result is null
 * with or without an attacker.
 */
#include "scene/warscene/event/ActionEventResetLiveImp.h"

#include "scene/warscene/GeneralWarSprite.h"

ActionRef ActionEventResetLiveImp::GetEventAction(WAR_ACTION_EVENT, const Fighters& attackers, const Fighters&,
                                                  const EventData&) {
    if (GeneralWarSprite* fighter = firstOf(attackers))
        fighter->run(act::call({fighter, &GeneralWarSprite::ResetLiveEvent}));
    return nullptr;
}
