/*
 * Picks the skill or the plain hit event by the flag in the data and passes the rest on unchanged
 * to genericAction.
 */
#include "scene/warscene/event/ActionEventProtectImp.h"

#include "scene/warscene/event/GenericEvents.h"

ActionRef ActionEventProtectImp::GetEventAction(WAR_ACTION_EVENT, const Fighters& attackers, const Fighters& defenders,
                                                const EventData& data) {
    return genericAction(dataAs<bool>(data) ? WAR_EVENT_TEK_RECIEVE_HIT : WAR_EVENT_RECIEVE_HIT, attackers, defenders,
                         data);
}
