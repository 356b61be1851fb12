/*
 * Sends collected sprites across the running scene to a target and keeps weak references to them,
 * so that those still in the air can be called back. Each sprite removes itself after `landed` has
 * run.
 */
#include "scene/posthouse/PostAction.h"

#include "engine/action/Actions.h"
#include "engine/core/Director.h"
#include "scene/posthouse/PostSprite.h"

namespace act = engine::act;
using engine::Node;

namespace {

constexpr float kLegSeconds = 0.5f;  // of the hop, and of the flight
constexpr float kHop = 60;

std::vector<engine::WeakRef<Node>> flights;

/// The child of the scene that holds the node.
const Node* windowOf(const Node* node) {
    while (node->parent() && node->parent()->parent()) node = node->parent();
    return node;
}

}  // namespace

void PostAction::playSpriteVanishAction(Node* target, Node* sprite, const engine::Callback<>& landed) {
    // Entries whose sprite is gone are swept out here, so the list doesn't grow with each flight.
    std::erase_if(flights, [](const auto& flight) { return !flight; });
    flights.emplace_back(sprite);
    engine::Director::instance().scene()->addChild(sprite, windowOf(target)->z());
    sprite->run(act::sequence({act::moveBy(kLegSeconds, {0, kHop}), act::moveTo(kLegSeconds, getCenterPosition(target)),
                               act::call(landed), act::remove()}));
}

void PostAction::stopPostAction() {
    // The list is already empty when the removals begin.
    for (const auto& flight : std::exchange(flights, {})) {
        if (flight) flight->remove();
    }
}

engine::Vec2 PostAction::getCenterPosition(const Node* node) {
    const engine::Rect box = PostSprite::getRect(node, false);
    return {box.midX(), box.midY()};
}
