#pragma once

#include "scene/warscene/IActionEvent.h"

/// The fighter it runs on walks off his side of the screen and stays there.
class ActionEventXiaZhenImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventXiaZhenImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters&, const EventData&) override;

private:
    static void XiaZhenEvent(GeneralWarSprite& fighter);
};
