#pragma once

#include "scene/warscene/event/WoundEvent.h"

/// Revenge: a glow grows on the fighter with the HP that he loses, until his skill spends it.
class ActionEventSkillFuChouImp : public WoundEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventSkillFuChouImp>(); }
    ActionEventSkillFuChouImp()
        : WoundEvent({WAR_EVENT_UPDATE, WAR_EVENT_RECIEVE_HIT, WAR_EVENT_TEK_RECIEVE_HIT, WAR_EVENT_TEK_ATTACK}) {}
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;

private:
    ActionRef afterHit(GeneralWarSprite* owner, bool missOrDeath) override;
    static void modifyKeepBuff(GeneralWarSprite& owner);
};
