#pragma once

#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Geometry.h"

namespace engine {

/// One finger, from going down to lifting. Locations are in window coordinates.
struct Touch {
    int id = 0;
    Vec2 start;
    Vec2 previous;
    Vec2 location;
    Vec2 delta() const { return location - previous; }
};
using Touches = std::vector<Touch>;

/// Gets touches one by one. `began` answers whether this listener claims the touch; only then the rest of it arrives.
/// A listener that doesn't swallow lets the ones below see the touch as well. Unbound handlers are legal, but without
/// `began` nothing is claimed.
///
///     auto listener = make<TouchListener>();
///     listener->began = [this](const Touch& touch) { return hits(touch); };
///     node->listen(listener);
struct TouchListener : Object {
    std::function<bool(const Touch&)> began;
    std::function<void(const Touch&)> moved;
    std::function<void(const Touch&)> ended;
    std::function<void(const Touch&)> cancelled;
    bool swallow = false;  // read when the listener is registered
};

/// Gets all fingers of an event at once, after the one-by-one listeners and without what they swallowed.
struct TouchesListener : Object {
    std::function<void(const Touches&)> began;
    std::function<void(const Touches&)> moved;
    std::function<void(const Touches&)> ended;
    std::function<void(const Touches&)> cancelled;
};

enum class Key { Back = 6, Enter = 35, Backspace = 7, Other = 0 };

/// Hears keys being released.
struct KeyListener : Object {
    std::function<void(Key)> released;
};

}  // namespace engine
