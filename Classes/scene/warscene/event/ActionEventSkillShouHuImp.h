#pragma once

#include "scene/warscene/IActionEvent.h"

/// Guarding a friend claims no event: the playback shows all that it does.
class ActionEventSkillShouHuImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventSkillShouHuImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters&, const EventData&) override {
        return nullptr;
    }
};
