#pragma once

#include "scene/warscene/IActionEvent.h"

/// A reinforcement: the first attacker gets his HP while he is asked, and walks to his slot when the action runs on
/// him.
class ActionEventShangZhenImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventShangZhenImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters& attackers, const Fighters&,
                             const EventData& data) override;

private:
    static void ShangZhenEvent(GeneralWarSprite& fighter);
};
