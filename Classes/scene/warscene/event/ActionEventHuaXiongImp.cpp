/*
 * Hands code, fighters and data on to genericAction unchanged, with no state or branch of its own.
 */
#include "scene/warscene/event/ActionEventHuaXiongImp.h"

#include "scene/warscene/event/GenericEvents.h"

ActionRef ActionEventHuaXiongImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                                 const Fighters& defenders, const EventData& data) {
    return genericAction(code, attackers, defenders, data);
}
