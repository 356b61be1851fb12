#pragma once

#include "engine/node/Layer.h"

namespace engine {

/// Moves and scales a layer under the player's fingers: one finger pans, and the layer glides on for a moment when it
/// lifts; two fingers zoom. The layer always covers the window. Feed it the touch lists that the layer gets.
class PanZoom : public Object {
public:
    /// `bounds` is the content, in the layer's space.
    static Ref<PanZoom> create(Layer* layer, Rect bounds);

    void began(const Touches& touches);
    void moved(const Touches& touches);
    void ended(const Touches& touches);
    /// The mouse wheel stands for the two fingers: it zooms about the pointer.
    void wheel(Vec2 location, float notches);

    /// The nearest position at which the layer, at its present scale, covers the window.
    Vec2 bound(Vec2 position) const;

private:
    void zoom(float factor, Vec2 centre);
    WeakRef<Layer> layer_;
    Rect bounds_;
    Touches fingers_;
    Vec2 lastPan_;
};

}  // namespace engine
