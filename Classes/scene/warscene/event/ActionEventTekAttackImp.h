#pragma once

#include "scene/warscene/IActionEvent.h"

/// A skill up to its main frame, run on the attacker's acting body. The rest comes with his way back.
class ActionEventTekAttackImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventTekAttackImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters& attackers, const Fighters&, const EventData&) override;
};
