#pragma once

#include "scene/warscene/IActionEvent.h"

/// In the next frame the first attacker stands on his slot with full HP; nothing to wait for.
class ActionEventRestImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventRestImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters& attackers, const Fighters&, const EventData&) override;
};
