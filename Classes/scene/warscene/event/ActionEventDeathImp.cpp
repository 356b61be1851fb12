/*
 * Gives an action that calls DeathEvent on the fighter it runs on; the blinking started there ends
 * with EndDeathEvent.
 */
#include "scene/warscene/event/ActionEventDeathImp.h"

#include "base/GlobalFunction.h"
#include "scene/warscene/event/GenericEvents.h"

ActionRef ActionEventDeathImp::GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters&, const EventData&) {
    return onFighter(DeathEvent);
}

void ActionEventDeathImp::DeathEvent(GeneralWarSprite& fighter) {
    fighter.run(act::sequence({act::blink(GlobalFunction::getCurSettleUnitTime() / 2, 3),
                               act::call({&fighter, &GeneralWarSprite::EndDeathEvent})}));
    // Comes right after the blinking is started and does not wait for its end.
    fighter.RemoveAllKeepBuff();
}
