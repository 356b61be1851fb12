#pragma once

#include <string>
#include <vector>

#include "engine/action/Action.h"
#include "engine/base/Callback.h"

namespace engine {

class SpriteFrame;

enum class Ease {
    In,    // t^2
    Out2,  // t^(1/2)
    Out3,  // t^(1/3)
    SineIn,
    SineInOut,
    BackIn,  // overshoots by 1.70158
    BackOut,
    BounceOut,
    ElasticOut,  // period 0.3
    ExpoIn,
};
/// The eased share; 0 and 1 stay what they are.
float eased(Ease ease, float share);

/// One picture of a frame animation and how long it shows.
struct AnimationFrame {
    Ref<SpriteFrame> frame;
    float seconds = 0;
};
/// A run of pictures; a value that animations are made from.
struct Animation {
    std::vector<AnimationFrame> frames;
    bool empty() const { return frames.empty(); }
    float duration() const;
    Animation reversed() const;
};

/// The actions. Null members of a sequence are left out; null goes through everything else as "no action".
///
///     node->run(act::sequence({act::moveBy(0.2f, {0, 30}), act::call([this] { landed(); })}));
namespace act {

using Actions = std::vector<Ref<Action>>;

Ref<Action> delay(float seconds);
Ref<Action> call(Callback<> callback);
/// Calls with the node it runs on.
Ref<Action> callWithNode(Callback<Node*> callback);

/// One after the other. Surplus time passes on; steps that end in the same frame end in order.
Ref<Action> sequence(Actions actions);
/// Side by side; ends with its longest member.
Ref<Action> together(Actions actions);
/// Starts the inner action anew each round and steps it exactly once a frame.
Ref<Action> forever(Ref<Action> action);
/// The action repeated by `forever`, null for any other.
Action* repeated(Action* forever);
/// Works on every action with a length of its own, not on sequences.
Ref<Action> ease(Ref<Action> action, Ease ease);

Ref<Action> moveBy(float seconds, Vec2 offset);
/// Absolute: of two at once the one started later wins.
Ref<Action> moveTo(float seconds, Vec2 target);
Ref<Action> jumpTo(float seconds, Vec2 target, float height);
/// Through the given points, starting on the first.
Ref<Action> curve(float seconds, std::vector<Vec2> points);
Ref<Action> scaleTo(float seconds, float scale);
Ref<Action> scaleTo(float seconds, float x, float y);
/// Plays full turns.
Ref<Action> rotateBy(float seconds, float degrees);
/// Takes the short way.
Ref<Action> rotateTo(float seconds, float degrees);
Ref<Action> rotateTo(float seconds, float x, float y);
Ref<Action> fadeTo(float seconds, int opacity);
Ref<Action> fadeIn(float seconds);
Ref<Action> fadeOut(float seconds);
Ref<Action> tintBy(float seconds, int r, int g, int b);
/// Visibility is afterwards as before.
Ref<Action> blink(float seconds, int times);
/// Fills a bar (`ProgressBar`, `LoadingBar`) from one percentage to another.
Ref<Action> fill(float seconds, float from, float to);
/// Shows the frames on a sprite; the last one stays.
Ref<Action> animate(const Animation& animation);

// At once:
Ref<Action> place(Vec2 position);
Ref<Action> show();
Ref<Action> hide();
Ref<Action> setOpacity(int opacity);
Ref<Action> setScale(float scale);
Ref<Action> remove();

}  // namespace act
}  // namespace engine
