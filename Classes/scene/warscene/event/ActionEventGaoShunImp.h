#pragma once

#include "scene/warscene/IActionEvent.h"

/// A buff puts Gao Shun into a stance in which no blow knocks him back. Once it is lifted, the next hit ends the
/// stance.
class ActionEventGaoShunImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventGaoShunImp>(); }
    ActionEventGaoShunImp()
        : IActionEvent({WAR_EVENT_UPDATE, WAR_EVENT_RECIEVE_HIT, WAR_EVENT_TEK_RECIEVE_HIT, WAR_EVENT_MODIFY_BUFF,
                        WAR_EVENT_LIVE, WAR_EVENT_REST, WAR_EVENT_RESET_LIVE}) {}
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;

private:
    void UpdateEvent(int kind);
    ActionRef ReciveHitEvent(GeneralWarSprite* fighter, const ActionRef& usualHit);
    void doShouji(GeneralWarSprite& fighter, const ActionRef& usualHit);
    void takeStance(GeneralWarSprite& fighter);
    static void afterAddBuffer(GeneralWarSprite& fighter);
    static void SwitchWaitAction(GeneralWarSprite& fighter, BUFFER_STATE state);

    BUFFER_STATE stanceState_ = BUFFER_NONE;
};
