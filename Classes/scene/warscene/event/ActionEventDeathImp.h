#pragma once

#include "scene/warscene/IActionEvent.h"

/// The fighter it runs on loses his lasting buffs, blinks and is gone.
class ActionEventDeathImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventDeathImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters&, const EventData&) override;

private:
    static void DeathEvent(GeneralWarSprite& fighter);
};
