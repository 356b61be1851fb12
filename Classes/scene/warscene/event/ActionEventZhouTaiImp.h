#pragma once

#include "scene/warscene/IActionEvent.h"

/// Neither a skill nor a blow that he takes for a friend knocks Zhou Tai back.
class ActionEventZhouTaiImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventZhouTaiImp>(); }
    ActionEventZhouTaiImp() : IActionEvent({WAR_EVENT_TEK_RECIEVE_HIT, WAR_EVENT_PROTECT}) {}
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;
};
