#pragma once

#include <string>

#include "engine/node/Sprite.h"

// Small things that the fighters, their bars and their events all need.

/// How long a frame of the battle's animations shows at normal speed. Most other times are multiples of it.
constexpr float kWarFrameSeconds = 0.08f;

/// What the battle's times are multiplied by: 1, 0.5 or 0.25, and 0 after a skip. Never divide by it.
float unitTime();
/// How long a frame shows at that speed.
inline float frameTime() { return kWarFrameSeconds * unitTime(); }
/// Plays an effect as fast as the battle runs.
void playWarSound(const std::string& file);
/// Adds a picture by its lower left corner.
void addByCorner(engine::Node* parent, engine::Node* child, engine::Vec2 corner, int z = 0);
/// The middle of a node, where its children count.
inline engine::Vec2 middleOf(const engine::Node* node) { return {node->size().width / 2, node->size().height / 2}; }
/// At most 100; 0 without a maximum above 0.
float percentOf(float value, float maximum);
