#pragma once

#include "engine/render/Renderer.h"

namespace engine {

/// How a frame is drawn into an area: whole, or with corners that keep their size while the middle stretches. A value
/// that sprites, images, buttons and bars share.
struct Picture {
    Ref<SpriteFrame> frame;
    bool sliced = false;
    Rect source;       // of a sliced picture: the part to use, in pixels of the untrimmed frame, y down; empty = all
    Rect middle;       // what stretches, within `source`; empty = the middle third
    float filled = 1;  // share of the width that shows, from the left
    bool flippedX = false;

    explicit operator bool() const { return frame != nullptr; }
    /// The size at which it shows pixel by pixel.
    Size size() const;
    /// A sliced picture fills `area`. Any other one is drawn at its own size with its anchor point on the area's, or
    /// stretched to the area when `stretch` is set.
    void draw(Renderer& renderer, const Affine& world, Size area, Vec2 anchor, bool stretch, Color color,
              Paint paint = Paint::Normal) const;
};

}  // namespace engine
