/*
 * Moves the fighter to his target and home again. On the way in he starts at once and stops short
 * of the target; on the way back he first waits until his blow has played out. Both ways put the
 * movement between calls into the fighter that open and close the step.
 */
#include "scene/warscene/event/ActionEventMoveImp.h"

#include <algorithm>
#include <cmath>

#include "scene/warscene/event/GenericEvents.h"

ActionRef ActionEventMoveImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                             const Fighters& defenders, const EventData& data) {
    GeneralWarSprite* mover = firstOf(attackers);
    GeneralWarSprite* target = firstOf(defenders);
    if (!mover || !target) return nullptr;
    const engine::Vec2 edge = targetEdge(target, widthsBefore(defenders));
    if (code == WAR_EVENT_MOVE) {
        const engine::Vec2 stop = stopShort(edge, mover, target);
        return runIn(mover, target, act::moveTo(travelTime(mover->position(), stop) / 2, stop));
    }
    return runBack(mover, dataAs<bool>(data), act::moveTo(travelTime(mover->position(), edge) / 2, mover->homePoint()));
}

engine::Vec2 ActionEventMoveImp::stopShort(engine::Vec2 point, const GeneralWarSprite* mover,
                                           const GeneralWarSprite* target) {
    constexpr double kMostRoom = 38;
    // Offsets of 20 and 25 give 34.65, cut to 34; 30 and 30 give 46, held at 38.
    const double room = std::min(std::trunc((mover->moveOffset + target->moveOffset) * 0.77), kMostRoom);
    // With facing() at 1, a point at x 400 and room 34, he stops at 366.
    return {point.x - static_cast<float>(room) * mover->facing(), point.y};
}

float ActionEventMoveImp::restOfBlow(const GeneralWarSprite* mover, bool skill) {
    const AttackTimeInfo& time = mover->attackTime;
    // Times are in units: a total of 10 with the main frame at 6 leaves 4 units.
    return unitTime() * (skill ? time.tecTotalTime - time.tecTimeToMain : time.commonTotalTime - time.commonTimeToMain);
}

float ActionEventMoveImp::chargeTime(const GeneralWarSprite* mover) {
    float seconds = 0;
    for (const ActionUinit& frame : *mover->GetAcionXmlConfig(WAR_EVENT_ADD_BUFF)) seconds += frame.time;
    return seconds * unitTime();
}

ActionRef ActionEventMoveImp::runIn(GeneralWarSprite* mover, GeneralWarSprite* target, const ActionRef& movement) {
    // The target may vanish during the run; EndMoveEvent then gets null, not a dangling pointer.
    const auto arrive = [mover, target = engine::WeakRef(target)] { mover->EndMoveEvent(target.get()); };
    return act::sequence({act::call({mover, &GeneralWarSprite::BeginMoveEvent}), movement, act::call({mover, arrive})});
}

ActionRef ActionEventMoveImp::runBack(GeneralWarSprite* mover, bool skill, const ActionRef& movement) {
    return act::sequence({act::delay(restOfBlow(mover, skill)), act::call({mover, &GeneralWarSprite::BeginMoveEvent}),
                          movement, act::call({mover, &GeneralWarSprite::EndMoveBackEvent})});
}
