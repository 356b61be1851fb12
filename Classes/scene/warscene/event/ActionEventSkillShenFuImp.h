#pragma once

#include "scene/warscene/IActionEvent.h"

/// The talisman claims no event: the playback shows all that it does.
class ActionEventSkillShenFuImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventSkillShenFuImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters&, const EventData&) override {
        return nullptr;
    }
};
