/*
 * Replaces the run of a skill by vanishing and coming out elsewhere. The animation step does it
 * all in vanish, so the move step is null; TekEvent takes up the frames where vanish left off, and
 * the way back is a single jump to homePoint. Moves without the skill go to genericAction.
 */
#include "scene/warscene/event/ActionEventLvMengImp.h"

#include <cmath>

#include "scene/warscene/WarGloableFun.h"
#include "scene/warscene/event/GenericEvents.h"

namespace {

/// The frames of his skill that play before he vanishes.
constexpr int kFramesAtHome = 3;

}  // namespace

ActionRef ActionEventLvMengImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                               const Fighters& defenders, const EventData& data) {
    GeneralWarSprite* mover = firstOf(attackers);
    GeneralWarSprite* target = firstOf(defenders);
    if (mover && code == WAR_EVENT_TEK_ATTACK) return TekEvent(mover);
    if (!mover || !target) return nullptr;
    // The frames of the way back are the usual ones even with the skill.
    if (!dataAs<bool>(data) || code == WAR_EVENT_MOVE_ANIMATION_BACK)
        return genericAction(code, attackers, defenders, data);
    if (code == WAR_EVENT_MOVE_ANIMATION) return vanish(mover, target);
    if (code == WAR_EVENT_MOVE) return nullptr;
    // Of the codes named in the constructor, just WAR_EVENT_MOVE_BACK gets this far.
    return act::sequence({act::place(mover->homePoint()), act::call({mover, &GeneralWarSprite::EndMoveBackEvent})});
}

ActionRef ActionEventLvMengImp::vanish(GeneralWarSprite* mover, GeneralWarSprite* target) {
    const engine::Vec2 edge = targetEdge(target);
    // He comes out one body width past the edge, in the direction he faces: with the edge at 300
    // and a width of 80.6, that is 380 for facing 1 and 220 for facing -1.
    const engine::Vec2 appearPoint{edge.x + std::trunc(mover->size().width) * mover->facing(), edge.y};
    // Hidden first, so that the jump to the new place is not seen.
    const auto beforeVisirbal = [mover, appearPoint] {
        mover->setVisible(false);
        mover->DisableBar();
        mover->setPosition(appearPoint);
    };
    // Runs after the delay, when the target may be gone, hence the weak reference.
    const auto atferVisirbal = [mover, target = engine::WeakRef(target)] {
        mover->setVisible(true);
        mover->EndMoveEvent(target.get());
    };
    // The wait grows with the way from home to the target's edge: 4 strides keep him hidden for
    // 0.6 seconds.
    return act::sequence({
        act::call({mover, &GeneralWarSprite::StopAwait}),
        WarGloableFun::CreateMainFrameTekAction(0, kFramesAtHome, mover),
        act::call({mover, beforeVisirbal}),
        act::delay(strides(mover->homePoint(), edge) * 0.15f),  // as long at every speed
        act::call({mover, atferVisirbal}),
    });
}

// Begins at kFramesAtHome because vanish has played the frames before it; beginning at 0 would
// show them twice.
ActionRef ActionEventLvMengImp::TekEvent(GeneralWarSprite* mover) {
    return act::sequence({
        act::call({mover, &GeneralWarSprite::BeginAttackEvent}),
        soundCue("jn_bai_yi.mp3"),
        WarGloableFun::CreateMainFrameTekAction(kFramesAtHome, mover->attackTime.tecMainFrame, mover),
        act::call({mover, &GeneralWarSprite::EndAttackEvent}),
        act::call({mover, &GeneralWarSprite::DoShaky}),
    });
}
