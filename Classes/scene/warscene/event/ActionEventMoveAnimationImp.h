#pragma once

#include "scene/warscene/IActionEvent.h"

/// The frames of the way to the target, and of the rest of the blow and the way home; run on the mover's acting body.
class ActionEventMoveAnimationImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventMoveAnimationImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;

    /// The whole step for one who dashes: he gathers strength before a skill, and runs home as he ran there. Posts.
    static ActionRef dashFrames(WAR_ACTION_EVENT code, GeneralWarSprite* mover, const GeneralWarSprite* target,
                                bool skill);
    /// His blow or skill from its main frame on.
    static ActionRef restOfBlowFrames(const GeneralWarSprite* mover, bool skill);
    /// One of his lists, played once, the slower the longer the way is.
    static ActionRef runningFrames(const GeneralWarSprite* mover, WAR_ACTION_EVENT list, engine::Vec2 from,
                                   engine::Vec2 to);
};
