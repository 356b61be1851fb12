#pragma once

#include "scene/warscene/IActionEvent.h"

/// The way to the target and home again, run on the mover. His frames come from `ActionEventMoveAnimationImp`.
class ActionEventMoveImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventMoveImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData& data) override;

    /// How many of his widths before the target a run ends: a guard needs room.
    static float widthsBefore(const Fighters& defenders) { return defenders.size() > 1 ? 1.5f : 1; }
    /// Where a mover stops who runs to that point: the farther their weapons reach, the earlier.
    static engine::Vec2 stopShort(engine::Vec2 point, const GeneralWarSprite* mover, const GeneralWarSprite* target);
    /// The seconds that his blow or skill goes on after it has landed.
    static float restOfBlow(const GeneralWarSprite* mover, bool skill);
    /// The seconds in which he gathers strength for a dash.
    static float chargeTime(const GeneralWarSprite* mover);
    /// The whole step around a movement of one's own choice; the way back begins after the rest of the blow. Both post.
    static ActionRef runIn(GeneralWarSprite* mover, GeneralWarSprite* target, const ActionRef& movement);
    static ActionRef runBack(GeneralWarSprite* mover, bool skill, const ActionRef& movement);
};
