#pragma once

#include <functional>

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

    /// A flight on which the projectile turns its tip to where it goes.
    static ActionRef fly(float seconds, engine::Vec2 from, engine::Vec2 to);

    // --- For generals whose skill throws by itself, from their slot ---
    /// All frames of his skill, then `launch`, which sees to the post.
    static ActionRef windUp(GeneralWarSprite* thrower, std::function<void()> launch);
    /// From a fighter's corner: where such a projectile strikes, and where it starts.
    static engine::Vec2 chestOf(const GeneralWarSprite* thrower);
    static engine::Vec2 handOf(const GeneralWarSprite* thrower);
    /// Puts it on the field, hidden.
    static engine::Ref<engine::Sprite> addSkillProjectile(const GeneralWarSprite* thrower);
    /// For the projectile: it shows during the flight, while he idles again. Posts.
    static ActionRef inFlight(GeneralWarSprite* thrower, const ActionRef& flight);

private:
    /// Puts a hidden projectile on the field, facing as he does. It is empty when that list's first frame is missing.
    static engine::Ref<engine::Sprite> addProjectile(const GeneralWarSprite* thrower, WAR_ACTION_EVENT picture,
                                                     engine::Vec2 start);
};
