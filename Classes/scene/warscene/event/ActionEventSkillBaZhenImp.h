#pragma once

#include "scene/warscene/IActionEvent.h"

/// The skill lays a formation under the fighter's side, which pulses until its buff ends or he falls. He throws
/// nothing: all his targets are struck where they stand.
class ActionEventSkillBaZhenImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventSkillBaZhenImp>(); }
    ActionEventSkillBaZhenImp()
        : IActionEvent({WAR_EVENT_THROW, WAR_EVENT_TEK_THROW, WAR_EVENT_TEK_ATTACK, WAR_EVENT_DEATH, WAR_EVENT_REST,
                        WAR_EVENT_UPDATE}) {}
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;

private:
    enum class Formation { Attack, Defence, None };

    void UpdateEvent(int kind);
    ActionRef TeckEvent(GeneralWarSprite* attacker);
    void BeginCreateBaZhenEvent(const GeneralWarSprite* fighter);
    void EndCreateBaZhenEvent();
    void RemoveBaZhen();
    ActionRef ThrowEvent(WAR_ACTION_EVENT code, GeneralWarSprite* thrower) const;

    Formation formationState_ = Formation::None;
    engine::WeakRef<engine::Sprite> formationSprite_;
};
