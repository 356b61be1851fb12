#pragma once

#include "scene/warscene/IActionEvent.h"

/// An ordinary blow up to its main frame, run on the attacker's acting body. The rest comes with his way back.
class ActionEventAttackImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventAttackImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT, const Fighters& attackers, const Fighters&, const EventData&) override;

    /// The end of a blow or skill: in close combat the ground shakes. Posts.
    static ActionRef landBlow(GeneralWarSprite* attacker);
};
