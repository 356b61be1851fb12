#pragma once

#include "scene/warscene/IActionEvent.h"

/// Starts the first attacker's idle loop; nothing to wait for.
class ActionEventAwaitImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventAwaitImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters& attackers, const Fighters&, const EventData&) override;
};
