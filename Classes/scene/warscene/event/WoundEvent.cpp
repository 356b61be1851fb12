/*
 * The outcome of a blow is remembered from the update event and used when the hit arrives, so the
 * update must come first. The update itself still goes on to the generic action.
 */
#include "scene/warscene/event/WoundEvent.h"

#include <algorithm>

#include "scene/warscene/event/ActionEventRecieveHitImp.h"
#include "scene/warscene/event/GenericEvents.h"

ActionRef WoundEvent::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                                     const EventData& data) {
    if (code == WAR_EVENT_UPDATE) {
        const auto settle = dataAs<DO_SETTLE>(data);
        missOrDeath_ = settle.miss || settle.dead;
    }
    GeneralWarSprite* owner = firstOf(defenders);
    const bool hit = code == WAR_EVENT_RECIEVE_HIT || code == WAR_EVENT_TEK_RECIEVE_HIT;
    if (!hit || !owner) return genericAction(code, attackers, defenders, data);
    return ActionEventRecieveHitImp::reel(code, firstOf(attackers), owner, afterHit(owner, missOrDeath_));
}

// Percent become a fraction, 25 giving 0.25, and a negative share becomes 0.
float WoundEvent::intensity(float lost, float full) { return std::max(percentOf(lost, full) / 100, 0.0f); }
