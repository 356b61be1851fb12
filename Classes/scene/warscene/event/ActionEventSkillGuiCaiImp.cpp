/*
 * Raises one barrier sprite per owner and keeps it in pingZhang_ between events. The buff event
 * clears the old barrier, plays the charge and creates the new one, whose own action then starts
 * the loop and lets the playback go on. An attack or a death clears it in front of the generic
 * action, while a rest clears it at once and plays nothing.
 */
#include "scene/warscene/event/ActionEventSkillGuiCaiImp.h"

#include "scene/warscene/event/GenericEvents.h"
#include "tool/tool_war/SpecialUtils.h"

namespace {

constexpr int kBarrierZ = 100;
// The first pass runs from frame 1, later ones from here, so frames 1 to 4 are seen once.
constexpr int kFirstLoopFrame = 5;  // those before it show the barrier rising

ActionRef framesFrom(int first) { return SpecialUtils::getNewInstance()->findSkillGJAnimation("gui_cai", 0, first); }

}  // namespace

ActionRef ActionEventSkillGuiCaiImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                                    const Fighters& defenders, const EventData& data) {
    GeneralWarSprite* owner = firstOf(attackers);
    if (!owner) return nullptr;
    if (code == WAR_EVENT_ADD_BUFF) return AddBuffEvent(owner);
    if (code != WAR_EVENT_REST) {
        return act::sequence({act::call({this, &ActionEventSkillGuiCaiImp::removePingZhang}),
                              genericAction(code, attackers, defenders, data)});
    }
    removePingZhang();
    owner->ResetEvent();
    return nullptr;
}

ActionRef ActionEventSkillGuiCaiImp::AddBuffEvent(GeneralWarSprite* owner) {
    return act::sequence({
        act::call({this, &ActionEventSkillGuiCaiImp::removePingZhang}),
        act::call({owner, &GeneralWarSprite::BeginAttackEvent}),
        chargeFrames(owner),
        act::call({this, [this, owner] { createPingZhang(*owner); }}),
    });
}

void ActionEventSkillGuiCaiImp::createPingZhang(GeneralWarSprite& owner) {
    owner.ResumeAwait();
    const auto barrier = addFieldEffect(&owner, middleOfHalf(owner.isLeftSide()), kBarrierZ);
    barrier->setScale(3.5f);
    // The frames run on the barrier, not on the owner, so he can idle while it rises. The playback
    // waits for the end of this pass, since playNext comes in doAfterAddBuff.
    barrier->run(act::sequence({framesFrom(1), act::call({this, &ActionEventSkillGuiCaiImp::doAfterAddBuff})}));
    pingZhang_ = barrier;
}

void ActionEventSkillGuiCaiImp::doAfterAddBuff() {
    pingZhang_->run(act::forever(framesFrom(kFirstLoopFrame)));
    GeneralWarSprite::playNext();
}

void ActionEventSkillGuiCaiImp::removePingZhang() {
    // The member is emptied before the node goes, so a second call finds nothing to do.
    if (const auto barrier = std::exchange(pingZhang_, nullptr)) barrier->remove();
}
