#pragma once

#include "scene/warscene/IActionEvent.h"

/// The fighter it runs on gains or loses a buff: its icon, its lasting animation, and in both cases its tips.
class ActionEventModifyBuffImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventModifyBuffImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters&, const EventData& data) override;

    /// Icon and lasting animation alone: above 0 adds that buff, below 0 takes it away.
    static void ModifyBuffer(GeneralWarSprite& fighter, int kind);
    /// The tips alone. Posts when the last has gone, or at once without any.
    static void TipsEvent(GeneralWarSprite& fighter, int kind);
};
