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

/// The point that many of his widths in front of a fighter, where he stands now.
engine::Vec2 targetEdge(const GeneralWarSprite* target, float widths = 1);
/// The length of a way in strides of 240 points, which times are measured by. Only whole points along x count.
float strides(engine::Vec2 from, engine::Vec2 to);
/// A frame for each stride, at the battle's speed. Runs and throws take half of it.
float travelTime(engine::Vec2 from, engine::Vec2 to);
