#pragma once

#include "scene/warscene/IActionEvent.h"

/// Zuo Ci throws from above his head, and his skill flies unseen.
class ActionEventZuoCiImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventZuoCiImp>(); }
    ActionEventZuoCiImp() : IActionEvent({WAR_EVENT_THROW, WAR_EVENT_TEK_THROW}) {}
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;
};
