/*
 * Answers every event code with a null action, so it gives the caller nothing to run and touches
 * no fighter.
 */
#pragma once

#include "scene/warscene/IActionEvent.h"

/// Gathering strength: only some skills show it.
class ActionEventAddBuffImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventAddBuffImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters&, const EventData&) override {
        return nullptr;
    }
};
