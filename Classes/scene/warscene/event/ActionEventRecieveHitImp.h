#pragma once

#include "scene/warscene/IActionEvent.h"

/// The first defender flinches and is knocked back; run on his acting body.
class ActionEventRecieveHitImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventRecieveHitImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData&) override;

    /// The whole step, with something of one's own before he idles again. The attacker may be null. Posts.
    static ActionRef reel(WAR_ACTION_EVENT code, const GeneralWarSprite* attacker, GeneralWarSprite* defender,
                          const ActionRef& afterwards = nullptr);
};
