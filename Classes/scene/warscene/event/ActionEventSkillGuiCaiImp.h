#pragma once

#include "scene/warscene/IActionEvent.h"

/// A barrier over its owner's half of the field. It stands until he raises the next, uses his skill or falls.
class ActionEventSkillGuiCaiImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventSkillGuiCaiImp>(); }
    ActionEventSkillGuiCaiImp()
        : IActionEvent({WAR_EVENT_TEK_ATTACK, WAR_EVENT_ADD_BUFF, WAR_EVENT_DEATH, WAR_EVENT_REST}) {}
    ~ActionEventSkillGuiCaiImp() override { removePingZhang(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;

private:
    ActionRef AddBuffEvent(GeneralWarSprite* owner);
    void createPingZhang(GeneralWarSprite& owner);
    void doAfterAddBuff();
    void removePingZhang();

    engine::WeakRef<engine::Sprite> pingZhang_;
};
