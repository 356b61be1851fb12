#pragma once

#include "scene/warscene/IActionEvent.h"

/// After the blow a sweep passes over the target's column, while the playback goes on.
class ActionEventSkillHengSaoImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventSkillHengSaoImp>(); }
    ActionEventSkillHengSaoImp() : IActionEvent({WAR_EVENT_TEK_ATTACK}) {}
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;

private:
    static void HengSaoEvent(const GeneralWarSprite* attacker, int targetSlot);
    /// The middle slot of that slot's column.
    static int GetShowIndex(int slot);
};
