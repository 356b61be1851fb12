/*
 * Both of his events are the same throw from first attacker to first defender, raised by the
 * height of the thrower's middle, and need both fighters.
 */
#include "scene/warscene/event/ActionEventZuoCiImp.h"

#include "scene/warscene/event/ActionEventThrowImp.h"
#include "scene/warscene/event/GenericEvents.h"

ActionRef ActionEventZuoCiImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                              const Fighters& defenders, const EventData&) {
    GeneralWarSprite* thrower = firstOf(attackers);
    const GeneralWarSprite* target = firstOf(defenders);
    if (!thrower || !target) return nullptr;
    // Only the plain throw passes its code on as a picture.
    const WAR_ACTION_EVENT picture = code == WAR_EVENT_THROW ? code : WAR_ACTION_EVENT{};
    return ActionEventThrowImp::throwAt(thrower, target, {.picture = picture, .raised = middleOf(thrower).y});
}
