#pragma once

#include "scene/warscene/IActionEvent.h"

/// A projectile. Building the action makes it and leaves it in the thrower's `throwSprite`; the action is run on it.
class ActionEventThrowImp : public IActionEvent {
public:
    static engine::Ref<IActionEvent> create() { return engine::make<ActionEventThrowImp>(); }
    ActionRef GetEventAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                             const EventData&) override;

    /// How a throw may differ from the generic one.
    struct Style {
        WAR_ACTION_EVENT picture{};  // the frame list whose first frame flies; without one nothing is seen
        float raised = 0;            // points above the usual start
        bool instant = false;        // it arrives at once
    };
    /// The whole step. Posts.
    static ActionRef throwAt(GeneralWarSprite* thrower, const GeneralWarSprite* target, const Style& style);

    /// How far in front of a thrower his projectiles start.
    static constexpr float kReach = 92.4f;
    /// Puts a hidden projectile on the field, facing as he does. It is empty when that list's first frame is missing.
    static engine::Ref<engine::Sprite> addProjectile(const GeneralWarSprite* thrower, WAR_ACTION_EVENT picture,
                                                     engine::Vec2 start);
    /// A flight on which the projectile turns its tip to where it goes.
    static ActionRef fly(float seconds, engine::Vec2 from, engine::Vec2 to);
};
