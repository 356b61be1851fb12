/*
 * Puts a dodge mark over the fighter the action runs on; the mark rises 60 and fades, with a call
 * into the fighter before and after.
 */
#include "scene/warscene/event/ActionEventMissImp.h"

#include "scene/warscene/event/GenericEvents.h"

ActionRef ActionEventMissImp::GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters&, const EventData&) {
    return onFighter(MissEvent);
}

void ActionEventMissImp::MissEvent(GeneralWarSprite& fighter) {
    // Fade and rise share this length, so the mark is fully faded just as it stops moving.
    const float seconds = unitTime() / 2;
    const engine::Vec2 start = fighter.floatPoint();
    const auto mark = engine::Sprite::create("war_dodge.png");
    mark->setScale(2);
    mark->setPosition(start);
    fighter.missSprite = mark;
    fighter.showFloating(mark, seconds / 2,
                         act::sequence({
                             act::call({&fighter, &GeneralWarSprite::BeginMissEvent}),
                             act::together({act::fadeOut(seconds), act::moveTo(seconds, {start.x, start.y + 60})}),
                             act::callWithNode({&fighter, &GeneralWarSprite::EndMissEvent}),
                         }));
}
