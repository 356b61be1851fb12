#pragma once

#include "engine/node/Node.h"

/// The flights of collected things to the runner's counter.
class PostAction {
public:
    /// Puts the sprite on the running scene, lets it hop and fly to the target in one second, calls `landed` and
    /// removes it.
    static void playSpriteVanishAction(engine::Node* target, engine::Node* sprite, const engine::Callback<>& landed);
    /// Removes all that is in the air; nothing of it lands.
    static void stopPostAction();
    /// The node's middle, in its parent.
    static engine::Vec2 getCenterPosition(const engine::Node* node);
};
