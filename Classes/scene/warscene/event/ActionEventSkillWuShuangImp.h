#pragma once

#include "scene/warscene/IActionEvent.h"

/// With this skill the fighter gathers strength and dashes before the enemy's front, growing to twice his size.
class ActionEventSkillWuShuangImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventSkillWuShuangImp>(); }
    ActionEventSkillWuShuangImp()
        : IActionEvent({WAR_EVENT_MOVE_ANIMATION, WAR_EVENT_MOVE_ANIMATION_BACK, WAR_EVENT_MOVE, WAR_EVENT_MOVE_BACK}) {
    }
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;

private:
    static ActionRef dashIn(GeneralWarSprite* mover, GeneralWarSprite* target, float widths);
    static ActionRef dashBack(GeneralWarSprite* mover, const GeneralWarSprite* target, float widths);
};
