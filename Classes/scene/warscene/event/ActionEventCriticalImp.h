#pragma once

#include "scene/warscene/event/GenericEvents.h"

/// A critical strike shows with its number; this step only ends.
class ActionEventCriticalImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventCriticalImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters&, const EventData&) override {
        return endAtOnce();
    }
};
