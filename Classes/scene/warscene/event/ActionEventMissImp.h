#pragma once

#include "scene/warscene/IActionEvent.h"

/// The mark of a dodge floats up; run on the fighter who dodged.
class ActionEventMissImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventMissImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters&, const EventData&) override;

private:
    static void MissEvent(GeneralWarSprite& fighter);
};
