#pragma once

#include "scene/warscene/IActionEvent.h"

/// Plays the effect that comes with the event over the fighter it runs on.
class ActionEventPlayActionImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventPlayActionImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters&, const EventData& data) override;

private:
    static void PlayActionEvent(GeneralWarSprite& fighter, const ActionRef& effect);
};
