#pragma once

#include "scene/warscene/IActionEvent.h"

/// The first attacker rises for a new fight, while he is asked; nothing to wait for.
class ActionEventLiveImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventLiveImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters& attackers, const Fighters&, const EventData&) override;
};
