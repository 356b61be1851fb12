#pragma once

#include "engine/node/Layer.h"
#include "scene/warscene/IActionEvent.h"

/// With this skill the field goes dark but for the fighter and his target. He gathers strength, is on the target in a
/// blink, strikes, and is home again as the darkness lifts.
class ActionEventSkillWuShengImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventSkillWuShengImp>(); }
    ActionEventSkillWuShengImp()
        : IActionEvent({WAR_EVENT_MOVE_ANIMATION, WAR_EVENT_MOVE_ANIMATION_BACK, WAR_EVENT_MOVE, WAR_EVENT_MOVE_BACK,
                        WAR_EVENT_TEK_ATTACK}) {}
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;

private:
    ActionRef dashIn(GeneralWarSprite* mover, GeneralWarSprite* target);
    ActionRef dashBack(GeneralWarSprite* mover, GeneralWarSprite* target);
    void BeginBlackEvent();
    static void EndMoveToEvent(GeneralWarSprite* mover, const GeneralWarSprite* target);
    void EndMoveBackEvnet(GeneralWarSprite* mover, GeneralWarSprite* target);
    void removeBlackLayer();

    engine::WeakRef<engine::ColorLayer> blackLayer_;
};
