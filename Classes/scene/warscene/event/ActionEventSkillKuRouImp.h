#pragma once

#include "scene/warscene/event/WoundEvent.h"

/// The fighter counts the blows that he takes: his buff grows with each, is full at the third, and begins anew.
class ActionEventSkillKuRouImp : public WoundEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventSkillKuRouImp>(); }
    ActionEventSkillKuRouImp()
        : WoundEvent({WAR_EVENT_UPDATE, WAR_EVENT_MODIFY_BUFF, WAR_EVENT_RESET_LIVE, WAR_EVENT_LIVE,
                      WAR_EVENT_RECIEVE_HIT, WAR_EVENT_TEK_RECIEVE_HIT}) {}
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;

private:
    ActionRef afterHit(GeneralWarSprite* owner, bool missOrDeath) override;
    void modifyKeepBuff(GeneralWarSprite& owner);
    static void showIcon(GeneralWarSprite& fighter);

    int hitCount_ = 0;
};
