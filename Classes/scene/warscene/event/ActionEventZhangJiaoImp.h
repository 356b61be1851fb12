#pragma once

#include "scene/warscene/IActionEvent.h"

/// Zhang Jiao strikes no pose before the fight, and his skill arrives at once and unseen.
class ActionEventZhangJiaoImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventZhangJiaoImp>(); }
    ActionEventZhangJiaoImp() : IActionEvent({WAR_EVENT_EMBATTLE, WAR_EVENT_TEK_THROW}) {}
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;
};
