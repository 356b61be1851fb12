/*
 * Gives an action that works on the node it runs on, and does nothing if that is no
 * GeneralWarSprite. EmbattleEvent strikes the pose first if the flag is set, then schedules
 * SechduleBuzhen with an interval taken from RandomNumber.
 */
#include "scene/warscene/event/ActionEventEmbattleImp.h"

#include "scene/warscene/GeneralWarSprite.h"

ActionRef ActionEventEmbattleImp::GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters&,
                                                 const EventData& data) {
    return act::callWithNode([playNow = dataAs<bool>(data)](engine::Node* node) {
        if (auto* fighter = dynamic_cast<GeneralWarSprite*>(node)) EmbattleEvent(*fighter, playNow);
    });
}

void ActionEventEmbattleImp::EmbattleEvent(GeneralWarSprite& fighter, bool playNow) {
    if (playNow) fighter.strikePose();
    fighter.every(&fighter, &GeneralWarSprite::SechduleBuzhen, fighter.RandomNumber());
}
