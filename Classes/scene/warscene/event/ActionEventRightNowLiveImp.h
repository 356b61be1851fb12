#pragma once

#include "scene/warscene/IActionEvent.h"

/// The first attacker rises with the HP he has.
class ActionEventRightNowLiveImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventRightNowLiveImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters& attackers, const Fighters&, const EventData&) override;
};
