/*
 * Applies a buff change in two halves: lasting state first, then floating tips. The sign of the
 * number says whether the buff comes or goes, its absolute value which buff it is. Moving the
 * playback on is left to the tips half.
 */
#include "scene/warscene/event/ActionEventModifyBuffImp.h"

#include <cstdlib>

#include "scene/warscene/WarGloableFun.h"
#include "scene/warscene/event/GenericEvents.h"
#include "tool/tool_war/SpecialUtils.h"

ActionRef ActionEventModifyBuffImp::GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters&,
                                                   const EventData& data) {
    return onFighter([kind = dataAs<DO_SETTLE>(data).kind](GeneralWarSprite& fighter) {
        ModifyBuffer(fighter, kind);
        TipsEvent(fighter, kind);
    });
}

void ActionEventModifyBuffImp::ModifyBuffer(GeneralWarSprite& fighter, int kind) {
    // Zero falls through both branches and changes nothing; -5 takes away what 5 added.
    if (kind > 0) {
        if (fighter.buffLayer) fighter.buffLayer->AddBuffer(kind);
        fighter.AddKeepBuff(kind, 1);
    } else if (kind < 0) {
        if (fighter.buffLayer) fighter.buffLayer->RemoveBuffer(-kind);
        fighter.RemoveKeepBuff(-kind);
    }
}

void ActionEventModifyBuffImp::TipsEvent(GeneralWarSprite& fighter, int kind) {
    BUFF_TIP_INFO info;
    SpecialUtils::getNewInstance()->FindBuffTips(WarGloableFun::getKeepBuffResCode(std::abs(kind)), info);
    // With no tip there is no end callback to move the playback on, so it is done here.
    if (info.tips.empty()) return GeneralWarSprite::playNext();

    const bool isGain = info.isDebuff != 1;
    const float seconds = unitTime() / 2;
    const engine::Vec2 top = fighter.floatPoint(), way{0, 60};
    act::Actions sounds;
    for (const std::string& name : info.tips) {
        const auto tip = engine::Sprite::create(name + ".png");
        // Gains rise from the float point; debuffs start 60 above it and sink to it.
        tip->setPosition(isGain ? top : top + way);
        // Compared by address, not by text, so a repeated name still notifies just once.
        const auto end =
            &name == &info.tips.back() ? &GeneralWarSprite::EndTipsEventNeedNotify : &GeneralWarSprite::EndTipsEvent;
        const ActionRef drift = act::moveTo(seconds, isGain ? top + way : top - way);
        const float wait =
            fighter.showFloating(tip, seconds, act::sequence({drift, act::callWithNode({&fighter, end})}));
        sounds.push_back(act::delay(wait));
        sounds.push_back(
            act::call({&fighter, [&fighter, sound = TIP_SOUND{isGain, name}] { fighter.BeginTipsEvent(sound); }}));
    }
    fighter.run(act::sequence(std::move(sounds)));
}
