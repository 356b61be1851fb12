#pragma once

#include "scene/warscene/IActionEvent.h"

/// The great shield claims no event: the playback shows all that it does.
class ActionEventSkillJuDunImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventSkillJuDunImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters&, const EventData&) override {
        return nullptr;
    }
};
