#pragma once

#include "scene/warscene/IActionEvent.h"

/// Zhu Rong hops to her target and back. With her skill she stays where she is and throws a knife.
class ActionEventZhuRongImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventZhuRongImp>(); }
    ActionEventZhuRongImp()
        : IActionEvent({WAR_EVENT_MOVE, WAR_EVENT_MOVE_BACK, WAR_EVENT_MOVE_ANIMATION, WAR_EVENT_MOVE_ANIMATION_BACK,
                        WAR_EVENT_TEK_ATTACK}) {}
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;

private:
    static ActionRef MoveEvent(WAR_ACTION_EVENT code, GeneralWarSprite* mover, GeneralWarSprite* target);
    static void doSkillFly(GeneralWarSprite* attacker, const GeneralWarSprite* target);
};
