/*
 * Gives a newcomer his HP while the action is built and lets him walk in when it runs; without an
 * attacker only the walk is returned.
 */
#include "scene/warscene/event/ActionEventShangZhenImp.h"

#include "scene/warscene/event/GenericEvents.h"

ActionRef ActionEventShangZhenImp::GetEventAction(WAR_ACTION_EVENT, const Fighters& attackers, const Fighters&,
                                                  const EventData& data) {
    if (GeneralWarSprite* fighter = firstOf(attackers)) {
        const int hp = dataAs<int>(data);
        fighter->setVisible(true);
        fighter->setBloodMax(hp);
        // All three counts start equal, so he enters at full HP.
        fighter->maxHp = fighter->curHp = fighter->markedHp = hp;
    }
    return onFighter(ShangZhenEvent);
}

void ActionEventShangZhenImp::ShangZhenEvent(GeneralWarSprite& fighter) {
    fighter.setVisible(true);
    fighter.walkTo(fighter.homePoint());
}
