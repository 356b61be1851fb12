/*
 * Runs ResumeAwait on the first attacker's acting body, then calls LiveEvent on him directly. The
 * result is null with or without an attacker.
 */
#include "scene/warscene/event/ActionEventLiveImp.h"

#include "scene/warscene/GeneralWarSprite.h"

ActionRef ActionEventLiveImp::GetEventAction(WAR_ACTION_EVENT, const Fighters& attackers, const Fighters&,
                                             const EventData&) {
    if (GeneralWarSprite* fighter = firstOf(attackers)) {
        fighter->actionBody->run(act::call({fighter, &GeneralWarSprite::ResumeAwait}));
        fighter->LiveEvent();
    }
    return nullptr;
}
