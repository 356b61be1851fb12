/*
 * Builds the sequence for the first defender: BeginRecieveHit, the charge frames, then
 * doAfterProtect. The attackers play no part, and without a defender the result is null.
 */
#include "scene/warscene/event/ActionEventCaoRenImp.h"

#include "scene/warscene/event/GenericEvents.h"

ActionRef ActionEventCaoRenImp::GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters& defenders,
                                               const EventData&) {
    GeneralWarSprite* fighter = firstOf(defenders);
    if (!fighter) return nullptr;
    return act::sequence({act::call({fighter, &GeneralWarSprite::BeginRecieveHit}), chargeFrames(fighter),
                          act::call({fighter, &GeneralWarSprite::doAfterProtect})});
}
