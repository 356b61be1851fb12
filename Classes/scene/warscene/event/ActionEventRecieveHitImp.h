#pragma once

#include "scene/warscene/IActionEvent.h"

/// The first defender flinches and is knocked back; run on his acting body.
class ActionEventRecieveHitImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventRecieveHitImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData&) override;
};
