#pragma once

#include "scene/warscene/IActionEvent.h"

/// Hua Xiong runs as everybody does, whatever his skill would make of it.
class ActionEventHuaXiongImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventHuaXiongImp>(); }
    ActionEventHuaXiongImp()
        : IActionEvent({WAR_EVENT_MOVE, WAR_EVENT_MOVE_BACK, WAR_EVENT_MOVE_ANIMATION, WAR_EVENT_MOVE_ANIMATION_BACK}) {
    }
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;
};
