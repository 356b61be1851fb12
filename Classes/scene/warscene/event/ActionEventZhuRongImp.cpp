/*
 * A skill attack is wound up first, and its callback then throws a knife at the target. The two
 * events that move her become jumps when there is a target; her frames, and moves without a
 * target, are left to the generic action. When the event's data is true she doesn't move at all.
 */
#include "scene/warscene/event/ActionEventZhuRongImp.h"

#include "scene/warscene/event/ActionEventMoveImp.h"
#include "scene/warscene/event/ActionEventThrowImp.h"
#include "scene/warscene/event/GenericEvents.h"

ActionRef ActionEventZhuRongImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                                const Fighters& defenders, const EventData& data) {
    GeneralWarSprite* attacker = firstOf(attackers);
    GeneralWarSprite* target = firstOf(defenders);
    if (!attacker) return nullptr;
    if (code == WAR_EVENT_TEK_ATTACK) {
        // The target is held weakly because he may be gone when the wind-up ends; doSkillFly
        // accepts null.
        return ActionEventThrowImp::windUp(
            attacker, [attacker, target = engine::WeakRef(target)] { doSkillFly(attacker, target.get()); });
    }
    if (dataAs<bool>(data)) return isWay(code) ? nullptr : endAtOnce();
    return isWay(code) && target ? MoveEvent(code, attacker, target) : genericAction(code, attackers, defenders, data);
}

ActionRef ActionEventZhuRongImp::MoveEvent(WAR_ACTION_EVENT code, GeneralWarSprite* mover, GeneralWarSprite* target) {
    // Duration and landing point are given apart. A way from x 100 to x 580 is two strides, so the
    // hop takes one frame.
    const auto hop = [mover](engine::Vec2 timedBy, engine::Vec2 end) {
        return act::jumpTo(travelTime(mover->position(), timedBy) / 2, end, 100);
    };
    const engine::Vec2 edge = targetEdge(target);
    if (code == WAR_EVENT_MOVE_BACK) return ActionEventMoveImp::runBack(mover, false, hop(edge, mover->homePoint()));
    const engine::Vec2 stop = ActionEventMoveImp::stopShort(edge, mover, target);
    return ActionEventMoveImp::runIn(mover, target, hop(stop, stop));
}

void ActionEventZhuRongImp::doSkillFly(GeneralWarSprite* attacker, const GeneralWarSprite* target) {
    // Without a target she aims at her own home point, which makes the flight time 0.
    const engine::Vec2 home = attacker->homePoint(), aim = target ? target->position() : home;
    const auto knife = ActionEventThrowImp::addSkillProjectile(attacker);
    const ActionRef flight = ActionEventThrowImp::fly(travelTime(home, aim) / 2, knife->position(),
                                                      aim + ActionEventThrowImp::chestOf(attacker));
    knife->run(ActionEventThrowImp::inFlight(attacker, flight));
}
