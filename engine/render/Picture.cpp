/*
 * Turns a frame and an area into textured quads for the renderer. A full, unstretched picture goes
 * out as one quad; a partly filled one calls draw again as if stretched to its own size. Stretched
 * and sliced pictures pass through `part`, which works in the untrimmed frame, cuts away what was
 * trimmed and then what the fill hides. Slicing calls it nine times, with the borders that Cuts
 * finds for each axis.
 */
#include "engine/render/Picture.h"

#include <algorithm>

namespace engine {
namespace {

/// Where the three columns (or rows) of a sliced picture begin and end, in the picture and on the screen.
struct Cuts {
    float source[4];
    float target[4];
    // `middle` counts from `start`, not from the frame's edge. With length 30 and a middle of 10
    // to 20, an area of 100 gives target borders 0, 10, 90, 100. An area of 12 can't hold both
    // corners, so they shrink by 0.6 to 0, 6, 6, 12 and the middle vanishes.
    Cuts(float start, float length, float middle, float middleLength, float area) {
        const float before = std::clamp(middle, 0.0f, length);
        const float after = length - std::clamp(middle + middleLength, before, length);
        // Corners that don't fit shrink evenly.
        const float shrink = before + after > area && before + after > 0 ? area / (before + after) : 1;
        const float from[] = {start, start + before, start + length - after, start + length};
        const float to[] = {0, before * shrink, area - after * shrink, area};
        std::copy_n(from, 4, source);
        std::copy_n(to, 4, target);
    }
};

}  // namespace

Size Picture::size() const {
    if (!frame) return {};
    return sliced && source.width > 0 && source.height > 0 ? source.size() : frame->size;
}

void Picture::draw(Renderer& renderer, const Affine& world, Size area, Vec2 anchor, bool stretch, Color color,
                   Paint paint) const {
    if (!frame || !frame->texture) return;
    const SpriteFrame& f = *frame;
    if (paint == Paint::Gray) color = {};
    if (!sliced && !stretch) {
        // Flipping swaps the trimmed margins: with a full width of 100, offset 10 and a piece of
        // 60, the piece starts at 30.
        const float x = flippedX ? f.size.width - f.offset.x - f.rect.width : f.offset.x;
        const float y = f.offset.y;
        const Vec2 corner{(area.width - f.size.width) * anchor.x, (area.height - f.size.height) * anchor.y};
        if (filled >= 1) {
            renderer.picture(f.texture, f.rect, {corner.x + x, corner.y + y, f.rect.width, f.rect.height}, world, color,
                             flippedX, Blend::Normal, paint);
            return;
        }
        // `stretch` is set for this second call, so it can't come back here; an area of the
        // frame's own size keeps the scale at 1.
        Picture whole = *this;
        whole.draw(renderer, world * Affine{1, 0, 0, 1, corner.x, corner.y}, f.size, {}, true, color, paint);
        return;
    }

    // One part of the untrimmed picture (pixels, y down), cut to what the trimmed frame has of it and to the fill.
    const Rect kept{f.offset.x, f.size.height - f.offset.y - f.rect.height, f.rect.width, f.rect.height};
    const float end = area.width * filled;
    const auto part = [&](Rect from, Rect to) {
        if (to.width <= 0 || to.height <= 0) return;
        // Source pixels per unit of the target. The cuts below take target units and use this to
        // shorten both rectangles alike.
        const float perX = from.width / to.width, perY = from.height / to.height;
        const auto cutRight = [&](float by) {
            from.width -= by * perX;
            to.width -= by;
        };
        const auto cutLeft = [&](float by) {
            from.x += by * perX;
            to.x += by;
            cutRight(by);
        };
        // The source counts down and the target up, so a cut at the top moves only the source's
        // origin, and one at the bottom only the target's.
        const auto cutTop = [&](float by) {
            from.y += by * perY;
            from.height -= by * perY;
            to.height -= by;
        };
        const auto cutBottom = [&](float by) {
            from.height -= by * perY;
            to.y += by;
            to.height -= by;
        };
        // If 100 pixels fill 200 units, perX is 0.5; a left margin of 10 pixels then cuts 20
        // units.
        if (perX > 0 && from.x < kept.x) cutLeft((kept.x - from.x) / perX);
        if (perX > 0 && from.maxX() > kept.maxX()) cutRight((from.maxX() - kept.maxX()) / perX);
        if (perY > 0 && from.y < kept.y) cutTop((kept.y - from.y) / perY);
        if (perY > 0 && from.maxY() > kept.maxY()) cutBottom((from.maxY() - kept.maxY()) / perY);
        // Mirrored after the trimming, which follows the source, but before the fill, which runs
        // from the left on screen. On a flipped picture the hidden right end shows the source's
        // left, hence the step of from.x below.
        if (flippedX) to.x = area.width - to.maxX();
        if (const float by = to.maxX() - end; by > 0) {
            to.width -= by;
            from.width -= by * perX;
            if (flippedX) from.x += by * perX;
        }
        if (to.width <= 0 || to.height <= 0) return;
        // From the untrimmed frame to the place of the trimmed piece in the texture.
        renderer.picture(f.texture, {f.rect.x + from.x - kept.x, f.rect.y + from.y - kept.y, from.width, from.height},
                         to, world, color, flippedX, Blend::Normal, paint);
    };

    if (!sliced) {
        part({0, 0, f.size.width, f.size.height}, {0, 0, area.width, area.height});
        return;
    }
    Rect use = source.width > 0 && source.height > 0 ? source : Rect{0, 0, f.size.width, f.size.height};
    // The origin is clamped first, so that the width and height left for it can't be negative.
    use.x = std::clamp(use.x, 0.0f, f.size.width);
    use.y = std::clamp(use.y, 0.0f, f.size.height);
    use.width = std::min(use.width, f.size.width - use.x);
    use.height = std::min(use.height, f.size.height - use.y);
    const Rect inner = middle.width > 0 && middle.height > 0
                           ? middle
                           : Rect{use.width / 3, use.height / 3, use.width / 3, use.height / 3};
    const Cuts x(use.x, use.width, inner.x, inner.width, area.width);
    const Cuts y(use.y, use.height, inner.y, inner.height, area.height);
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            // Row 0 is the top one: in an area 100 high with a top corner of 10 it lands at y 90.
            part({x.source[column], y.source[row], x.source[column + 1] - x.source[column],
                  y.source[row + 1] - y.source[row]},
                 {x.target[column], area.height - y.target[row + 1], x.target[column + 1] - x.target[column],
                  y.target[row + 1] - y.target[row]});
        }
    }
}

}  // namespace engine
