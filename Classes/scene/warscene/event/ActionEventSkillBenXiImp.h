#pragma once

#include "scene/warscene/IActionEvent.h"

/// With this skill the fighter doesn't run up: the blow itself carries him through his target, under a white flash, and
/// far beyond. Afterwards he is simply home again.
class ActionEventSkillBenXiImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventSkillBenXiImp>(); }
    ActionEventSkillBenXiImp()
        : IActionEvent({WAR_EVENT_MOVE_ANIMATION, WAR_EVENT_MOVE_ANIMATION_BACK, WAR_EVENT_MOVE, WAR_EVENT_MOVE_BACK,
                        WAR_EVENT_TEK_ATTACK}) {}
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;

private:
    ActionRef MoveEvent(WAR_ACTION_EVENT code, GeneralWarSprite* mover, GeneralWarSprite* target, bool skill);
    static ActionRef MoveAnimationEvent(WAR_ACTION_EVENT code, GeneralWarSprite* mover, const GeneralWarSprite* target,
                                        bool skill);
    ActionRef TekEvent(GeneralWarSprite* attacker);
    static void doTeckMoveTo(GeneralWarSprite* mover, const GeneralWarSprite* target);
    static void doAfterTeckMoveOutView(GeneralWarSprite* mover);

    engine::WeakRef<GeneralWarSprite> target_;  // from the move step of a skill to its blow
};
