#pragma once

#include <functional>

#include "scene/warscene/GeneralWarSprite.h"

// What handlers are built from. Pieces of single events are with their handlers: `ActionEventMoveImp.h`,
// `ActionEventMoveAnimationImp.h`, `ActionEventThrowImp.h`.

/// What a fighter without handlers of his own would play. The action needs no handler to stay alive.
ActionRef genericAction(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                        const EventData& data = {});

/// A call with the fighter that it runs on, who sees to the post. On any other node it only posts.
ActionRef onFighter(std::function<void(GeneralWarSprite&)> step);
/// Shows a node that is hidden otherwise for as long as an action plays.
ActionRef whileShowing(engine::Node* node, const ActionRef& action);
/// A step with nothing to show: it only posts.
inline ActionRef endAtOnce() { return act::call(GeneralWarSprite::playNext); }
/// Plays a sound when its turn comes.
ActionRef soundCue(const char* file);
/// Lets an action begin with a sound; null stays null.
inline ActionRef withSound(const char* file, const ActionRef& action) {
    return action ? act::sequence({soundCue(file), action}) : nullptr;
}
/// The frames in which he gathers strength.
ActionRef chargeFrames(const GeneralWarSprite* fighter);
/// A hit that shows one of his lists and doesn't knock him back. Posts.
ActionRef standFirm(GeneralWarSprite* fighter, WAR_ACTION_EVENT list);
/// Puts an empty sprite on a fighter's field, as large as he is and facing as he does, for an effect to play on.
engine::Ref<engine::Sprite> addFieldEffect(const GeneralWarSprite* fighter, engine::Vec2 middle, int z);

/// Of the four events of a run, these two move the fighter; the others play his frames.
inline bool isWay(WAR_ACTION_EVENT code) { return code == WAR_EVENT_MOVE || code == WAR_EVENT_MOVE_BACK; }
/// The middle of one side's half of the screen.
engine::Vec2 middleOfHalf(bool left);
/// The point that many of his widths in front of a fighter, where he stands now.
engine::Vec2 targetEdge(const GeneralWarSprite* target, float widths = 1);
/// The length of a way in strides of 240 points, which times are measured by. Only whole points along x count.
float strides(engine::Vec2 from, engine::Vec2 to);
/// A frame for each stride, at the battle's speed. Runs and throws take half of it.
float travelTime(engine::Vec2 from, engine::Vec2 to);
