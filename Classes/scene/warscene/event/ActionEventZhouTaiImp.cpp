/*
 * Both of his events play the frames of a skill hit on the first defender, through standFirm; with
 * no defender there is no action.
 */
#include "scene/warscene/event/ActionEventZhouTaiImp.h"

#include "scene/warscene/event/GenericEvents.h"

ActionRef ActionEventZhouTaiImp::GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters& defenders,
                                                const EventData&) {
    GeneralWarSprite* fighter = firstOf(defenders);
    return fighter ? standFirm(fighter, WAR_EVENT_TEK_RECIEVE_HIT) : nullptr;
}
