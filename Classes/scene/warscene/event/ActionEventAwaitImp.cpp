/*
 * Calls startAwait on the first attacker during the request itself, and returns null with or
 * without an attacker.
 */
#include "scene/warscene/event/ActionEventAwaitImp.h"

#include "scene/warscene/GeneralWarSprite.h"

ActionRef ActionEventAwaitImp::GetEventAction(WAR_ACTION_EVENT, const Fighters& attackers, const Fighters&,
                                              const EventData&) {
    if (GeneralWarSprite* fighter = firstOf(attackers)) fighter->startAwait();
    return nullptr;
}
