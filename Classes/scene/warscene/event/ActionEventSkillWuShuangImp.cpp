/*
 * Sends the mover to the front of the enemy's side while he grows to double size, and brings him
 * home at normal size. Both ways need a mover and a target; without a skill the generic move is
 * used, and the animation events get the dash frames. The width count from the defenders shapes
 * the stop on the way in and the travel time on the way back.
 */
#include "scene/warscene/event/ActionEventSkillWuShuangImp.h"

#include "scene/warscene/event/ActionEventMoveAnimationImp.h"
#include "scene/warscene/event/ActionEventMoveImp.h"
#include "scene/warscene/event/GenericEvents.h"

namespace {

// Both parts last equally long, so he reaches his full size just as he arrives.
ActionRef dash(float seconds, engine::Vec2 end, float scale) {
    return act::together({act::moveTo(seconds, end), act::scaleTo(seconds, scale)});
}

}  // namespace

ActionRef ActionEventSkillWuShuangImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                                      const Fighters& defenders, const EventData& data) {
    GeneralWarSprite* mover = firstOf(attackers);
    GeneralWarSprite* target = firstOf(defenders);
    if (!mover || !target) return nullptr;
    const bool skill = dataAs<bool>(data);
    if (!isWay(code)) return ActionEventMoveAnimationImp::dashFrames(code, mover, target, skill);
    if (!skill) return genericAction(code, attackers, defenders, data);
    const float widths = ActionEventMoveImp::widthsBefore(defenders);
    return code == WAR_EVENT_MOVE ? dashIn(mover, target, widths) : dashBack(mover, target, widths);
}

ActionRef ActionEventSkillWuShuangImp::dashIn(GeneralWarSprite* mover, GeneralWarSprite* target, float widths) {
    const int frontSlot = target->isLeftSide() ? 0 : 11;  // of the upper row, wherever the target stands
    // Space in front of that slot, on the side the target faces: a width of 100 with widths at 1
    // gives 158 points.
    const engine::Vec2 room{(target->size().width * widths + 58) * target->facing(), 0};
    const engine::Vec2 stop = ActionEventMoveImp::stopShort(mover->getGeneralSrcPoint(frontSlot) + room, mover, target);
    return ActionEventMoveImp::runIn(mover, target,
                                     act::sequence({act::delay(ActionEventMoveImp::chargeTime(mover)),
                                                    dash(travelTime(mover->position(), stop) / 2, stop, 2)}));
}

ActionRef ActionEventSkillWuShuangImp::dashBack(GeneralWarSprite* mover, const GeneralWarSprite* target, float widths) {
    return act::sequence({
        act::call({mover, &GeneralWarSprite::BeginMoveEvent}),
        act::delay(ActionEventMoveImp::restOfBlow(mover, true)),
        dash(travelTime(mover->position(), targetEdge(target, widths)) / 2, mover->homePoint(), 1),
        act::call({mover, &GeneralWarSprite::EndMoveBackEvent}),
    });
}
