/*
 * Builds the frame animation that goes with a fighter's way to his target and back; it doesn't
 * move him. The way back first plays the rest of the blow, then the run, since both show on the
 * same body. Either way the sequence closes with EndRunEvent, after the last frame. Dashing
 * fighters use a variant with a charge before a skill.
 */
#include "scene/warscene/event/ActionEventMoveAnimationImp.h"

#include "scene/warscene/WarGloableFun.h"
#include "scene/warscene/event/GenericEvents.h"

ActionRef ActionEventMoveAnimationImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                                      const Fighters& defenders, const EventData& data) {
    GeneralWarSprite* mover = firstOf(attackers);
    const GeneralWarSprite* target = firstOf(defenders);
    if (!mover || !target) return nullptr;
    const bool back = code == WAR_EVENT_MOVE_ANIMATION_BACK;
    // A null entry stands for a part that is left out.
    return act::sequence({
        back ? restOfBlowFrames(mover, dataAs<bool>(data)) : nullptr,
        runningFrames(mover, back ? WAR_EVENT_MOVE_BACK : WAR_EVENT_MOVE, mover->homePoint(), targetEdge(target)),
        act::call({mover, &GeneralWarSprite::EndRunEvent}),
    });
}

ActionRef ActionEventMoveAnimationImp::dashFrames(WAR_ACTION_EVENT code, GeneralWarSprite* mover,
                                                  const GeneralWarSprite* target, bool skill) {
    const bool back = code == WAR_EVENT_MOVE_ANIMATION_BACK;
    return act::sequence({
        back ? restOfBlowFrames(mover, skill) : nullptr,
        skill && !back ? chargeFrames(mover) : nullptr,
        runningFrames(mover, WAR_EVENT_MOVE, mover->homePoint(), targetEdge(target)),
        act::call({mover, &GeneralWarSprite::EndRunEvent}),
    });
}

ActionRef ActionEventMoveAnimationImp::restOfBlowFrames(const GeneralWarSprite* mover, bool skill) {
    if (!skill) return WarGloableFun::CreateMainFrameAction(mover, true);
    // Start and end of the range: with the main frame at 4 and ten frames listed, 4 and 10 are
    // passed.
    const int count = std::ssize(*mover->GetAcionXmlConfig(WAR_EVENT_TEK_ATTACK));
    return WarGloableFun::CreateMainFrameTekAction(mover->attackTime.tecMainFrame, count, mover);
}

ActionRef ActionEventMoveAnimationImp::runningFrames(const GeneralWarSprite* mover, WAR_ACTION_EVENT list,
                                                     engine::Vec2 from, engine::Vec2 to) {
    // At 12 strides the factor is unitTime() itself, at 24 twice that.
    return WarGloableFun::CreateGeneralMoveAction(mover, list, unitTime() * strides(from, to) / 12);
}
