#pragma once

#include "scene/warscene/IActionEvent.h"

/// Instead of gathering strength the caster stands idle for half a second, at every speed.
class ActionEventSkillYiJiImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventSkillYiJiImp>(); }
    ActionEventSkillYiJiImp() : IActionEvent({WAR_EVENT_ADD_BUFF}) {}
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;
};
