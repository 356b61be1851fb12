#pragma once

#include "scene/warscene/IActionEvent.h"

/// The fighter it runs on strikes his pose every few seconds from now on. The only action that never posts.
class ActionEventEmbattleImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventEmbattleImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters&, const Fighters&, const EventData& data) override;

private:
    static void EmbattleEvent(GeneralWarSprite& fighter, bool playNow);
};
