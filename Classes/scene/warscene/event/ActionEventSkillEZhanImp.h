#pragma once

#include "scene/warscene/IActionEvent.h"

/// Its buff lights up on the fighter as he starts the run for his skill.
class ActionEventSkillEZhanImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventSkillEZhanImp>(); }
    ActionEventSkillEZhanImp() : IActionEvent({WAR_EVENT_MOVE_ANIMATION, WAR_EVENT_MOVE_ANIMATION_BACK}) {}
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;
};
