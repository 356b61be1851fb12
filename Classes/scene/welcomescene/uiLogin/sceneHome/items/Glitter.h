#pragma once

#include "engine/node/Sprite.h"

// The endless animations of the silk bags, the recharge window and the VIP window.

/// Plays numbered frames of a loaded sheet on the parent, for ever. Null, and nothing added, without the first frame.
engine::Sprite* addGlitter(engine::Node* parent, const char* frameFormat, float secondsPerFrame, engine::Vec2 position,
                           int z = 0);
