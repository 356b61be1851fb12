/*
 * Moves and scales a layer by touch and wheel: one finger pans it, two pinch it, and a pan goes on
 * gliding after the last finger lifts. `began`, `moved` and `ended` share `fingers_`, the touches
 * now down with their last known places, and `lastPan_`, the last one-finger step, from which the
 * glide is made. Pans, zooms and glide targets go through `bound`, which keeps the content over
 * the window.
 */
#include "engine/node/PanZoom.h"

#include <algorithm>

#include "engine/action/Actions.h"
#include "engine/core/Director.h"
#include "engine/input/Input.h"

namespace engine {
namespace {

// Lets a new touch or the wheel stop the glide alone and leave the layer's other actions running.
constexpr int kGlideTag = 0x611de;
constexpr float kGlideSeconds = 0.4f;
constexpr float kGlideReach = 8;  // times the last step of the finger
constexpr float kZoomPerNotch = 1.1f;
constexpr float kSmallest = 1;
constexpr float kLargest = 2;

}  // namespace

Ref<PanZoom> PanZoom::create(Layer* layer, Rect bounds) {
    Ref<PanZoom> made = make<PanZoom>();
    made->layer_ = layer;
    made->bounds_ = bounds;
    return made;
}

Vec2 PanZoom::bound(Vec2 position) const {
    const Layer* layer = layer_.get();
    if (!layer) return position;
    // Scaling about the pivot moves the content's edges.
    const auto within = [](float at, float scale, float pivot, float from, float to, float window) {
        // The positions at which the content's low edge meets 0 and its high edge meets the
        // window's end. For content from 0 to 1200, pivot 500, scale 2 and a window of 1000, they
        // are 500 and -900.
        const float highest = -(pivot + (from - pivot) * scale), lowest = window - (pivot + (to - pivot) * scale);
        // Content smaller than the window is centred; `std::clamp` also requires its bounds in
        // order.
        return lowest > highest ? (lowest + highest) / 2 : std::clamp(at, lowest, highest);
    };
    const Size size = layer->size(), window = Director::kWindow;
    return {within(position.x, layer->scaleX(), size.width * layer->anchor().x, bounds_.minX(), bounds_.maxX(),
                   window.width),
            within(position.y, layer->scaleY(), size.height * layer->anchor().y, bounds_.minY(), bounds_.maxY(),
                   window.height)};
}

void PanZoom::began(const Touches& touches) {
    if (Layer* layer = layer_.get()) layer->stopAction(kGlideTag);
    // The layer may have kept the end of an earlier touch to itself.
    std::erase_if(fingers_, [&](const Touch& known) {
        return !Input::instance().isDown(known.id) ||
               std::any_of(touches.begin(), touches.end(), [&](const Touch& touch) { return touch.id == known.id; });
    });
    fingers_.insert(fingers_.end(), touches.begin(), touches.end());
    lastPan_ = {};
}

void PanZoom::moved(const Touches& touches) {
    Layer* layer = layer_.get();
    if (!layer) return;
    // Same order as `fingers_`, so equal indices mean the same finger.
    const Touches before = fingers_;
    for (const Touch& touch : touches) {
        for (Touch& finger : fingers_) {
            if (finger.id == touch.id) finger.location = touch.location;
        }
    }
    if (fingers_.size() == 1) {
        lastPan_ = fingers_[0].location - before[0].location;
        layer->setPosition(bound(layer->position() + lastPan_));
    } else if (fingers_.size() >= 2) {
        const Vec2 middle = (fingers_[0].location + fingers_[1].location) / 2;
        const float was = before[0].location.distance(before[1].location);
        layer->setPosition(layer->position() + middle - (before[0].location + before[1].location) / 2);
        // Fingers that almost touched would give a huge factor. Going from 100 to 150 apart gives
        // 1.5.
        if (was > 1) zoom(fingers_[0].location.distance(fingers_[1].location) / was, middle);
        lastPan_ = {};
    }
}

void PanZoom::wheel(Vec2 location, float notches) {
    Layer* layer = layer_.get();
    if (!layer) return;
    layer->stopAction(kGlideTag);
    zoom(std::pow(kZoomPerNotch, notches), location);
}

// The callers have made sure that the layer exists. The layer point under `centre` is noted before
// scaling, and the layer is then shifted by as much as that point has drifted, unless `bound`
// holds it back.
void PanZoom::zoom(float factor, Vec2 centre) {
    Layer* layer = layer_.get();
    const Vec2 under = layer->toLocal(centre);
    layer->setScale(std::clamp(layer->scale() * factor, kSmallest, kLargest));
    layer->setPosition(bound(layer->position() + centre - layer->toWorld(under)));
}

void PanZoom::ended(const Touches& touches) {
    for (const Touch& touch : touches) {
        std::erase_if(fingers_, [&](const Touch& known) { return known.id == touch.id; });
    }
    Layer* layer = layer_.get();
    // Glides only when the last finger lifts straight from a pan; a pinch or a fresh touch has
    // cleared `lastPan_`.
    if (!layer || !fingers_.empty() || lastPan_ == Vec2{}) return;
    // A last step of 5 points aims 40 further on, cut off at the edge.
    const Vec2 target = bound(layer->position() + lastPan_ * kGlideReach);
    layer->run(act::ease(act::moveTo(kGlideSeconds, target), Ease::Out3), kGlideTag);
    lastPan_ = {};
}

}  // namespace engine
