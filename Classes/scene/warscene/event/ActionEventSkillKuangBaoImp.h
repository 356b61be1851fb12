#pragma once

#include "scene/warscene/event/WoundEvent.h"

/// Fury: the fighter roars at each hit, and his buff is as large as his wounds are.
class ActionEventSkillKuangBaoImp : public WoundEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventSkillKuangBaoImp>(); }
    ActionEventSkillKuangBaoImp()
        : WoundEvent({WAR_EVENT_UPDATE, WAR_EVENT_RECIEVE_HIT, WAR_EVENT_TEK_RECIEVE_HIT, WAR_EVENT_MODIFY_BUFF}) {}
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;

private:
    ActionRef afterHit(GeneralWarSprite* owner, bool missOrDeath) override;
    static void ModifyBuffer(GeneralWarSprite& fighter);
};
