/*
 * Replaces the run and the blow of a skill; plain attacks still run in and back. The steps depend
 * on each other: the skill's move step only remembers the target, the blow step takes it and sends
 * the fighter through him, and the animation step of the way back puts him home. So the move must
 * be built before the blow, or there is no charge.
 */
#include "scene/warscene/event/ActionEventSkillBenXiImp.h"

#include "scene/warscene/WarGloableFun.h"
#include "scene/warscene/event/ActionEventAttackImp.h"
#include "scene/warscene/event/ActionEventMoveAnimationImp.h"
#include "scene/warscene/event/ActionEventMoveImp.h"
#include "scene/warscene/event/GenericEvents.h"

namespace {

constexpr int kFlashZ = 5;

}  // namespace

ActionRef ActionEventSkillBenXiImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                                   const Fighters& defenders, const EventData& data) {
    GeneralWarSprite* mover = firstOf(attackers);
    GeneralWarSprite* target = firstOf(defenders);
    if (mover && code == WAR_EVENT_TEK_ATTACK) return TekEvent(mover);
    if (!mover || !target) return nullptr;
    const bool skill = dataAs<bool>(data);
    return isWay(code) ? MoveEvent(code, mover, target, skill) : MoveAnimationEvent(code, mover, target, skill);
}

ActionRef ActionEventSkillBenXiImp::MoveEvent(WAR_ACTION_EVENT code, GeneralWarSprite* mover, GeneralWarSprite* target,
                                              bool skill) {
    const bool back = code == WAR_EVENT_MOVE_BACK;
    // A plain move or a way back clears it, so no later blow charges at an old target.
    target_ = skill && !back ? target : nullptr;
    if (skill) return back ? mover->PlayDelayTime() : endAtOnce();
    const engine::Vec2 home = mover->homePoint(), edge = targetEdge(target);
    // Both ways are timed by the full distance between home and edge, so they last equally long.
    const ActionRef way = act::moveTo(travelTime(home, edge) / 2, back ? home : edge);
    return back ? ActionEventMoveImp::runBack(mover, false, way) : ActionEventMoveImp::runIn(mover, target, way);
}

ActionRef ActionEventSkillBenXiImp::MoveAnimationEvent(WAR_ACTION_EVENT code, GeneralWarSprite* mover,
                                                       const GeneralWarSprite* target, bool skill) {
    const bool back = code == WAR_EVENT_MOVE_ANIMATION_BACK;
    if (skill && !back) return endAtOnce();
    ActionRef frames = back ? ActionEventMoveAnimationImp::restOfBlowFrames(mover, skill) : nullptr;
    if (skill) {
        // He is home before the post: the next record may be aimed at him, and is built from where he stands.
        frames = act::sequence(
            {frames, act::delay(2 * frameTime()), act::call({mover, [mover] { doAfterTeckMoveOutView(mover); }})});
    } else if (!frames || frames->duration() == 0) {
        // A plain attack with no rest of the blow to show gets the run frames instead.
        frames =
            ActionEventMoveAnimationImp::runningFrames(mover, WAR_EVENT_MOVE, mover->position(), target->position());
    }
    return act::sequence({frames, act::call({mover, &GeneralWarSprite::EndRunEvent})});
}

ActionRef ActionEventSkillBenXiImp::TekEvent(GeneralWarSprite* attacker) {
    // Taken and cleared while building, and held weakly: if the target is gone when this runs,
    // there is no charge.
    const auto charge = [attacker, target = std::exchange(target_, nullptr)] { doTeckMoveTo(attacker, target.get()); };
    return act::sequence({
        act::call({attacker, &GeneralWarSprite::BeginAttackEvent}),
        WarGloableFun::CreateMainFrameTekAction(0, attacker->attackTime.tecMainFrame + 1, attacker),
        soundCue("jn_ben_xi.mp3"),
        act::call({attacker, charge}),
        act::delay(frameTime()),
        ActionEventAttackImp::landBlow(attacker),
    });
}

void ActionEventSkillBenXiImp::doTeckMoveTo(GeneralWarSprite* mover, const GeneralWarSprite* target) {
    if (!target) return;
    const engine::Vec2 aim = target->position(), way = aim - mover->position();
    const float onwards = 500 * mover->facing();
    // From 100,100 through 300,200 with facing() at 1, the slope is 0.5, so he ends at 800,450. A
    // vertical way would divide by zero, so he goes on level.
    const engine::Vec2 beyond = aim + engine::Vec2{onwards, way.x == 0 ? 0 : way.y / way.x * onwards};

    const auto flashLayer = engine::ColorLayer::create({255, 255, 255});
    flashLayer->setOpacity(200);
    mover->parent()->addChild(flashLayer, kFlashZ);
    // The flash lasts until he reaches the target; TekEvent waits the same frameTime(), so the
    // blow lands as he gets there.
    mover->run(act::sequence({
        act::ease(act::moveTo(frameTime(), aim), engine::Ease::ExpoIn),
        act::call({flashLayer, &engine::Node::remove}),
        act::moveTo(frameTime(), beyond),
    }));
}

void ActionEventSkillBenXiImp::doAfterTeckMoveOutView(GeneralWarSprite* mover) {
    mover->ResumeAwait();
    // The charge left him 500 past his target, so he is put back without a walk, then drawn in his
    // slot's order again.
    mover->setPosition(mover->homePoint());
    mover->setGeneralZorder(mover->slot);
}
