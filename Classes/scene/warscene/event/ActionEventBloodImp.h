#pragma once

#include "scene/warscene/IActionEvent.h"

/// HP are lost or won: the bar slides at once and the number floats up. Run on the fighter.
/// For 0 HP nothing shows and nothing is posted: don't wait for it.
class ActionEventBloodImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventBloodImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters&, const EventData& data) override;

private:
    static void BloodChange(GeneralWarSprite& fighter, const DO_SETTLE& settle);
    static void showNumber(GeneralWarSprite& fighter, const DO_SETTLE& settle);
    static ActionRef CreateMoveAction(engine::Vec2 from, engine::Vec2 to);
};
