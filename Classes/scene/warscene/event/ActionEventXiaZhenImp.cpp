/*
 * Every event code gets the same answer, a call that takes its fighter from the node it runs on.
 */
#include "scene/warscene/event/ActionEventXiaZhenImp.h"

#include "engine/core/Director.h"
#include "scene/warscene/event/GenericEvents.h"

ActionRef ActionEventXiaZhenImp::GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters&, const EventData&) {
    return onFighter(XiaZhenEvent);
}

void ActionEventXiaZhenImp::XiaZhenEvent(GeneralWarSprite& fighter) {
    // Half a screen width behind his home point, at the same height.
    fighter.walkTo(fighter.homePoint() - engine::Vec2{fighter.facing() * engine::winSize().width / 2, 0});
}
