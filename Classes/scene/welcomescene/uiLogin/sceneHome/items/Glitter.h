#pragma once

#include "engine/node/Node.h"

// The endless animations of the silk bags, the recharge window and the VIP window.

/// Plays numbered frames of a loaded sheet for ever, in place of those that the parent played before; `offset` counts
/// from its middle. Nothing without the first frame.
void createLayerAction(engine::Node* parent, const char* frameFormat, float secondsPerFrame, engine::Vec2 offset = {},
                       int z = 0);
void removeGlitter(engine::Node* parent);
/// Loads the sheets of the recharge and VIP windows.
void loadActionImg();
