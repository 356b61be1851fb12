/*
 * Replaces the throw of a skill with a storm over the other side's half. Building the action
 * creates the storm and keeps it in the caster's throwSprite; playing it starts the frames, the
 * shaking and the sound, and the end of the frames removes the storm and lets the playback go on.
 */
#include "scene/warscene/event/ActionEventSkillYaoShuImp.h"

#include "scene/warscene/event/GenericEvents.h"
#include "tool/tool_war/SpecialUtils.h"

ActionRef ActionEventSkillYaoShuImp::GetEventAction(WAR_ACTION_EVENT, const Fighters& attackers, const Fighters&,
                                                    const EventData&) {
    constexpr int kStormZ = 98;
    GeneralWarSprite* caster = firstOf(attackers);
    if (!caster) return nullptr;
    caster->throwSprite = addFieldEffect(caster, middleOfHalf(!caster->isLeftSide()), kStormZ);
    caster->throwSprite->setSize({120, 120});
    // The storm looks the same from either side, so it is not mirrored.
    caster->throwSprite->setFlippedX(false);
    return act::callWithNode({caster, [caster](engine::Node* storm) { doDazhao(caster, storm); }});
}

void ActionEventSkillYaoShuImp::doDazhao(GeneralWarSprite* caster, engine::Node* storm) {
    caster->ResumeAwait();
    storm->run(act::sequence({SpecialUtils::getNewInstance()->findSkillGJAnimation("yao_shu", 0, 1),
                              act::call({caster, [caster, storm] { afterDazhao(caster, storm); }})}));
    caster->shakeField(10 * frameTime(), 10);
    playWarSound("jn_bing_xue");
}

void ActionEventSkillYaoShuImp::afterDazhao(GeneralWarSprite* caster, engine::Node* storm) {
    storm->remove();
    // Cleared before playNext, which may build the next throw and fill throwSprite again.
    caster->throwSprite = nullptr;
    GeneralWarSprite::playNext();
}
