#pragma once

#include "scene/warscene/IActionEvent.h"

/// In the next frame the first attacker has full HP and no buffs; nothing to wait for.
class ActionEventResetLiveImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventResetLiveImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters& attackers, const Fighters&, const EventData&) override;
};
