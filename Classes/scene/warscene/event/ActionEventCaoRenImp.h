#pragma once

#include "scene/warscene/IActionEvent.h"

/// Cao Ren raises his shield, and keeps it up until a later step lets him idle.
class ActionEventCaoRenImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventCaoRenImp>(); }
    ActionEventCaoRenImp() : IActionEvent({WAR_EVENT_PROTECT}) {}
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;
};
