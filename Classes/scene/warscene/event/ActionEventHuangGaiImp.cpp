/*
 * Replaces the way out and the blow of a skill by a leap. The work is split over three steps: leap
 * moves him along the arc, MoveAnimationEvent plays the skill's frames up to the main frame, and
 * TekEvent adds the shake and EndAttackEvent. Moves without the skill, and the way back, go to
 * genericAction.
 */
#include "scene/warscene/event/ActionEventHuangGaiImp.h"

#include "scene/warscene/WarGloableFun.h"
#include "scene/warscene/event/ActionEventMoveAnimationImp.h"
#include "scene/warscene/event/ActionEventMoveImp.h"
#include "scene/warscene/event/GenericEvents.h"

ActionRef ActionEventHuangGaiImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                                 const Fighters& defenders, const EventData& data) {
    GeneralWarSprite* mover = firstOf(attackers);
    GeneralWarSprite* target = firstOf(defenders);
    const bool skill = dataAs<bool>(data);
    // The blow needs no target, so it comes before the check that asks for both fighters.
    if (mover && code == WAR_EVENT_TEK_ATTACK) return TekEvent(mover);
    if (!mover || !target) return nullptr;
    if (!isWay(code)) return MoveAnimationEvent(code, mover, target, skill);
    if (code == WAR_EVENT_MOVE && skill) return leap(mover, target);
    return genericAction(code, attackers, {target}, data);  // he leaves no room for a guard
}

/// It takes as long at every speed.
ActionRef ActionEventHuangGaiImp::leap(GeneralWarSprite* mover, GeneralWarSprite* target) {
    const engine::Vec2 stop = ActionEventMoveImp::stopShort(targetEdge(target), mover, target);
    // The arc's time belongs to the frames MoveAnimationEvent plays up to tecMainFrame; change one
    // without the other and he no longer lands on the blow.
    const ActionRef arc = act::jumpTo(mover->attackTime.tecTimeToMain, stop, 200);
    return ActionEventMoveImp::runIn(mover, target, act::ease(arc, engine::Ease::SineIn));
}

ActionRef ActionEventHuangGaiImp::MoveAnimationEvent(WAR_ACTION_EVENT code, GeneralWarSprite* mover,
                                                     const GeneralWarSprite* target, bool skill) {
    const bool back = code == WAR_EVENT_MOVE_ANIMATION_BACK;
    // There are three cases: the way back plays the rest of the blow and then the running frames,
    // the way out with the skill plays the skill's frames from 0, and the way out without it just
    // runs. EndRunEvent closes them all.
    return act::sequence({
        back ? ActionEventMoveAnimationImp::restOfBlowFrames(mover, skill) : nullptr,
        skill && !back
            ? WarGloableFun::CreateMainFrameTekAction(0, mover->attackTime.tecMainFrame, mover)
            : ActionEventMoveAnimationImp::runningFrames(mover, WAR_EVENT_MOVE, mover->position(), target->position()),
        act::call({mover, &GeneralWarSprite::EndRunEvent}),
    });
}

/// His frames have played during the leap.
ActionRef ActionEventHuangGaiImp::TekEvent(GeneralWarSprite* attacker) {
    // The callback just starts the shake, so EndAttackEvent follows without waiting for the ground
    // to come to rest.
    return act::sequence({act::call({attacker, [attacker] { attacker->shakeField(6 * frameTime(), 9); }}),
                          act::call({attacker, &GeneralWarSprite::EndAttackEvent})});
}
