/*
 * Starts ResetEvent as an action on the first attacker himself, outside the returned step, which
 * is null in either case.
 */
#include "scene/warscene/event/ActionEventRestImp.h"

#include "scene/warscene/GeneralWarSprite.h"

ActionRef ActionEventRestImp::GetEventAction(WAR_ACTION_EVENT, const Fighters& attackers, const Fighters&,
                                             const EventData&) {
    if (GeneralWarSprite* fighter = firstOf(attackers))
        fighter->run(act::call({fighter, &GeneralWarSprite::ResetEvent}));
    return nullptr;
}
