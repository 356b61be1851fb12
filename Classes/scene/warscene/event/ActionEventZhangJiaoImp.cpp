/*
 * His throw event becomes an instant throw from the first attacker to the first defender, while
 * embattling gets an action of zero length.
 */
#include "scene/warscene/event/ActionEventZhangJiaoImp.h"

#include "scene/warscene/event/ActionEventThrowImp.h"
#include "scene/warscene/event/GenericEvents.h"

ActionRef ActionEventZhangJiaoImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                                  const Fighters& defenders, const EventData&) {
    // Asked before the fighters are looked up, so it holds for empty lists too.
    if (code == WAR_EVENT_EMBATTLE) return act::delay(0);
    GeneralWarSprite* thrower = firstOf(attackers);
    const GeneralWarSprite* target = firstOf(defenders);
    return thrower && target ? ActionEventThrowImp::throwAt(thrower, target, {.instant = true}) : nullptr;
}
