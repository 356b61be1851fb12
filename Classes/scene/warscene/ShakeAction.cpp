#include "scene/warscene/ShakeAction.h"

#include <cstdlib>
#include <map>

#include "engine/node/Node.h"

namespace {

/// The shake of each node that has one. It may be deep inside a sequence, where the node can't be asked for it.
std::map<const engine::Node*, ShakeAction*> running;

float upTo(float strength) { return static_cast<float>((drand48() * 2 - 1) * strength); }

}  // namespace

void ShakeAction::start() {
    TimedAction::start();
    if (const auto earlier = running.find(target()); earlier != running.end()) earlier->second->stop();
    running[target()] = this;
    rest_ = target()->position();
    shaking_ = true;
}

float ShakeAction::step(float seconds) { return shaking_ ? TimedAction::step(seconds) : seconds; }

void ShakeAction::update(float share) {
    target()->setPosition(rest_ + engine::Vec2{upTo(strength_), upTo(strength_)} * share);
}

void ShakeAction::stop() {
    if (!std::exchange(shaking_, false)) return;
    target()->setPosition(rest_);
    running.erase(target());
}
