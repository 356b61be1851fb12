#pragma once

#include "scene/warscene/IActionEvent.h"

/// With his skill Huang Gai leaps at his target in a high arc, and the ground trembles where he lands.
class ActionEventHuangGaiImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventHuangGaiImp>(); }
    ActionEventHuangGaiImp()
        : IActionEvent({WAR_EVENT_MOVE, WAR_EVENT_MOVE_BACK, WAR_EVENT_MOVE_ANIMATION, WAR_EVENT_MOVE_ANIMATION_BACK,
                        WAR_EVENT_TEK_ATTACK}) {}
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;

private:
    static ActionRef leap(GeneralWarSprite* mover, GeneralWarSprite* target);
    static ActionRef MoveAnimationEvent(WAR_ACTION_EVENT code, GeneralWarSprite* mover, const GeneralWarSprite* target,
                                        bool skill);
    static ActionRef TekEvent(GeneralWarSprite* attacker);
};
