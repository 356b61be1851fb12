/*
 * Runs the effect that came with the event on a layer of the fighter and reports to him when it
 * ends.
 */
#include "scene/warscene/event/ActionEventPlayActionImp.h"

#include "scene/warscene/event/GenericEvents.h"

ActionRef ActionEventPlayActionImp::GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters&,
                                                   const EventData& data) {
    return onFighter(
        [effect = dataAs<ActionRef>(data)](GeneralWarSprite& fighter) { PlayActionEvent(fighter, effect); });
}

void ActionEventPlayActionImp::PlayActionEvent(GeneralWarSprite& fighter, const ActionRef& effect) {
    constexpr int kEffectZ = 6;
    playWarSound("jn_dian_ji.mp3");
    // The layer itself runs the sequence, so it is the node handed to EndPlayActionEvent.
    fighter.addLayer(kEffectZ)->run(
        act::sequence({effect, act::callWithNode({&fighter, &GeneralWarSprite::EndPlayActionEvent})}));
}
