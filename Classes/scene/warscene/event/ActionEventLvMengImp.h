#pragma once

#include "scene/warscene/IActionEvent.h"

/// With his skill Lv Meng vanishes, comes out on top of his target, and after the blow is home at once.
class ActionEventLvMengImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventLvMengImp>(); }
    ActionEventLvMengImp()
        : IActionEvent({WAR_EVENT_MOVE, WAR_EVENT_MOVE_BACK, WAR_EVENT_MOVE_ANIMATION, WAR_EVENT_MOVE_ANIMATION_BACK,
                        WAR_EVENT_TEK_ATTACK}) {}
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;

private:
    static ActionRef vanish(GeneralWarSprite* mover, GeneralWarSprite* target);
    static ActionRef TekEvent(GeneralWarSprite* mover);
};
