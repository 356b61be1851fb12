#pragma once

#include "scene/warscene/IActionEvent.h"

/// With his skill Zhou Yu stays where he is and sends a fire that leaps twice over all his targets, in no order.
class ActionEventZhouYuImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventZhouYuImp>(); }
    ActionEventZhouYuImp()
        : IActionEvent({WAR_EVENT_MOVE, WAR_EVENT_MOVE_BACK, WAR_EVENT_MOVE_ANIMATION, WAR_EVENT_MOVE_ANIMATION_BACK,
                        WAR_EVENT_TEK_ATTACK}) {}
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;

private:
    static void doSkillFly(GeneralWarSprite* attacker);
    static ActionRef createFlyAction(const GeneralWarSprite* attacker, engine::Vec2 from, engine::Vec2 to);
};
