/*
 * Shows wounds as the strength of a kept buff. The buff event for its own kind sets icon and
 * strength from the HP of that moment, while a hit adds just a roar and the charge frames;
 * WoundEvent takes the rest.
 */
#include "scene/warscene/event/ActionEventSkillKuangBaoImp.h"

#include "scene/warscene/event/GenericEvents.h"

namespace {

constexpr int kFuryBuff = 13;

}  // namespace

ActionRef ActionEventSkillKuangBaoImp::GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers,
                                                      const Fighters& defenders, const EventData& data) {
    if (code == WAR_EVENT_MODIFY_BUFF && dataAs<DO_SETTLE>(data).kind == kFuryBuff) return onFighter(ModifyBuffer);
    return WoundEvent::GetEventAction(code, attackers, defenders, data);
}

ActionRef ActionEventSkillKuangBaoImp::afterHit(GeneralWarSprite* owner, bool missOrDeath) {
    return missOrDeath ? nullptr : act::sequence({soundCue("jn_hu_xiao.mp3"), chargeFrames(owner)});
}

void ActionEventSkillKuangBaoImp::ModifyBuffer(GeneralWarSprite& fighter) {
    if (fighter.buffLayer) fighter.buffLayer->AddBuffer(kFuryBuff);
    // At 600 of 800 HP the loss is 200 of 800, a quarter of the full amount.
    fighter.AddKeepBuff(kFuryBuff, intensity(fighter.maxHp - fighter.curHp, fighter.maxHp));
    // This stands outside the buffLayer test, so a fighter without that layer does not hold up the
    // playback.
    GeneralWarSprite::playNext();
}
