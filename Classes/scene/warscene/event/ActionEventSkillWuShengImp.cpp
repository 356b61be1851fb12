/*
 * Plays a skill dash under a black layer that covers the field. dashIn makes the layer hidden and
 * lifts both fighters above it; the played action shows it, waits for the charge and moves the
 * mover while he fades. The layer stays through the strike, held by blackLayer_, until the end of
 * dashBack removes it. Moves without a skill take the generic action.
 */
#include "scene/warscene/event/ActionEventSkillWuShengImp.h"

#include "scene/warscene/event/ActionEventMoveAnimationImp.h"
#include "scene/warscene/event/ActionEventMoveImp.h"
#include "scene/warscene/event/GenericEvents.h"

namespace {

// The layer must lie below both fighters, or it would hide them too; the mover is drawn over his
// target.
enum Z { kBlackZ = 80, kTargetZ = 81, kMoverZ = 82 };

}  // namespace

ActionRef ActionEventSkillWuShengImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                                     const Fighters& defenders, const EventData& data) {
    // This comes before the bool is read and the target is asked for, as the attack needs neither.
    if (code == WAR_EVENT_TEK_ATTACK) {
        return withSound("jn_wu_sheng.mp3", genericAction(code, attackers, defenders, data));
    }
    GeneralWarSprite* mover = firstOf(attackers);
    GeneralWarSprite* target = firstOf(defenders);
    if (!mover || !target) return nullptr;
    const bool skill = dataAs<bool>(data);
    if (!isWay(code)) return ActionEventMoveAnimationImp::dashFrames(code, mover, target, skill);
    if (!skill) return genericAction(code, attackers, defenders, data);
    return code == WAR_EVENT_MOVE ? dashIn(mover, target) : dashBack(mover, target);
}

ActionRef ActionEventSkillWuShengImp::dashIn(GeneralWarSprite* mover, GeneralWarSprite* target) {
    // A layer left from a dash that never came back would otherwise stay on the field with nothing
    // pointing to it.
    removeBlackLayer();
    if (engine::Node* field = mover->parent()) {
        const auto layer = engine::ColorLayer::create({0, 0, 0}, field->size());
        // Building the action may come before playing it, so the darkness waits for
        // BeginBlackEvent.
        layer->setVisible(false);
        field->addChild(layer, kBlackZ);
        blackLayer_ = layer;
    }
    target->setZ(kTargetZ);
    mover->setZ(kMoverZ);
    mover->setPassesOpacity(true);

    const engine::Vec2 stop = ActionEventMoveImp::stopShort(target->position(), mover, target);
    const float seconds = travelTime(mover->position(), stop);
    return act::sequence({
        act::call({this, &ActionEventSkillWuShengImp::BeginBlackEvent}),
        act::call({mover, &GeneralWarSprite::BeginMoveEvent}),
        act::delay(ActionEventMoveImp::chargeTime(mover)),
        act::together({act::moveTo(seconds / 2, stop), act::fadeTo(seconds / 4, 0)}),
        act::call({mover, [mover, target = engine::WeakRef(target)] { EndMoveToEvent(mover, target.get()); }}),
    });
}

ActionRef ActionEventSkillWuShengImp::dashBack(GeneralWarSprite* mover, GeneralWarSprite* target) {
    return act::sequence({
        act::call({mover, &GeneralWarSprite::BeginMoveEvent}),
        act::delay(ActionEventMoveImp::restOfBlow(mover, true)),
        act::call({this, [this, mover, target = engine::WeakRef(target)] { EndMoveBackEvnet(mover, target.get()); }}),
    });
}

void ActionEventSkillWuShengImp::BeginBlackEvent() {
    if (blackLayer_) blackLayer_->setVisible(true);
}

void ActionEventSkillWuShengImp::EndMoveToEvent(GeneralWarSprite* mover, const GeneralWarSprite* target) {
    mover->setOpacity(255);
    mover->EndMoveEvent(target);
}

/// The post comes last: it may build the next record, and with it the next darkness.
void ActionEventSkillWuShengImp::EndMoveBackEvnet(GeneralWarSprite* mover, GeneralWarSprite* target) {
    removeBlackLayer();
    // Undoes the raised z from dashIn, which would keep the target in front of the others.
    if (target) target->setGeneralZorder(target->slot);
    mover->setPosition(mover->homePoint());
    mover->EndMoveBackEvent();
}

void ActionEventSkillWuShengImp::removeBlackLayer() {
    if (const auto layer = std::exchange(blackLayer_, nullptr)) layer->remove();
}
