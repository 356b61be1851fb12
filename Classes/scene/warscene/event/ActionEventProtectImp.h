#pragma once

#include "scene/warscene/IActionEvent.h"

/// A guard takes the blow as its target would have.
class ActionEventProtectImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventProtectImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;
};
