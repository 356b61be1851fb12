#pragma once

#include "scene/warscene/IActionEvent.h"

/// Notice of a settlement to come: only generals and skills that keep count need it.
class ActionEventUpdateImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventUpdateImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters&, const EventData&) override {
        return nullptr;
    }
};
