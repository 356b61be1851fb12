#pragma once

#include "scene/warscene/IActionEvent.h"

/// In place of a projectile a storm breaks over the enemy's half of the field.
class ActionEventSkillYaoShuImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventSkillYaoShuImp>(); }
    ActionEventSkillYaoShuImp() : IActionEvent({WAR_EVENT_TEK_THROW}) {}
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;

private:
    static void doDazhao(GeneralWarSprite* caster, engine::Node* storm);
    static void afterDazhao(GeneralWarSprite* caster, engine::Node* storm);
};
