/*
 * Counts hits in hitCount_ and shows the count as the strength of a kept buff. WoundEvent handles
 * the hits and comes back through afterHit, which plays the charge and then raises the count;
 * coming alive or the negated buff kind sets it to zero.
 */
#include "scene/warscene/event/ActionEventSkillKuRouImp.h"

#include "scene/warscene/event/GenericEvents.h"

namespace {

constexpr int kEnduranceBuff = 21;
constexpr int kFullAtHits = 3;

}  // namespace

ActionRef ActionEventSkillKuRouImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                                   const Fighters& defenders, const EventData& data) {
    if (code == WAR_EVENT_LIVE || code == WAR_EVENT_RESET_LIVE) hitCount_ = 0;
    // The data is read as DO_SETTLE for this one event; the others get kind 0, which matches
    // neither test below.
    const int kind = code == WAR_EVENT_MODIFY_BUFF ? dataAs<DO_SETTLE>(data).kind : 0;
    if (kind == kEnduranceBuff) return onFighter(showIcon);
    const ActionRef action = WoundEvent::GetEventAction(code, attackers, defenders, data);
    // Here the count is cleared when the sequence is played, ahead of the base action, and not
    // while it is built.
    return kind == -kEnduranceBuff ? act::sequence({act::call({this, [this] { hitCount_ = 0; }}), action}) : action;
}

ActionRef ActionEventSkillKuRouImp::afterHit(GeneralWarSprite* owner, bool missOrDeath) {
    if (missOrDeath) return nullptr;
    return act::sequence({chargeFrames(owner), act::call({this, [this, owner] { modifyKeepBuff(*owner); }})});
}

void ActionEventSkillKuRouImp::modifyKeepBuff(GeneralWarSprite& owner) {
    owner.AddKeepBuff(kEnduranceBuff, intensity(++hitCount_, kFullAtHits));
    // Three hits give 1, 2 and 3 of 3; the remainder then turns 3 into 0, so the fourth shows as 1
    // again.
    hitCount_ %= kFullAtHits;
}

void ActionEventSkillKuRouImp::showIcon(GeneralWarSprite& fighter) {
    if (fighter.buffLayer) fighter.buffLayer->AddBuffer(kEnduranceBuff);
    GeneralWarSprite::playNext();
}
