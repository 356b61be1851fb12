#pragma once

#include "scene/warscene/IActionEvent.h"

/// With his skill Dian Wei stays where he is and hurls three halberds. The playback goes on after the first.
class ActionEventDianWeiImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventDianWeiImp>(); }
    ActionEventDianWeiImp()
        : IActionEvent({WAR_EVENT_MOVE, WAR_EVENT_MOVE_BACK, WAR_EVENT_MOVE_ANIMATION, WAR_EVENT_MOVE_ANIMATION_BACK,
                        WAR_EVENT_TEK_ATTACK}) {}
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;

private:
    static ActionRef TekEvent(GeneralWarSprite* attacker, GeneralWarSprite* defender);
    static void PaoSheEvent(const GeneralWarSprite* attacker, const GeneralWarSprite* defender);
};
