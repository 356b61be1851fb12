/*
 * Builds the actions behind the `act` functions: easing curves, groups that drive other actions,
 * and effects on position, scale, angle, opacity, colour, visibility, bars and sprite frames.
 * Effects that depend on the node's state read it in start(), when they begin to run and not when
 * they are made; update() then writes the state for a given share. Groups drive their members
 * through begin, advance and finish, and leftover seconds travel upwards as the return value. A
 * target() that has become null after a member's step means that this step stopped the whole
 * action.
 */
#include "engine/action/Actions.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/action/Forever.h"
#include "engine/base/Log.h"
#include "engine/node/Sprite.h"
#include "engine/ui/Widget.h"

namespace engine {

float eased(Ease ease, float t) {
    constexpr float kPi = 3.14159265358979f;
    constexpr float kOvershoot = 1.70158f;
    // Pins both ends, since some formulas miss them: ExpoIn would end at 0.999 and ElasticOut
    // slightly off 1. It also keeps shares outside 0 to 1 away from the roots and powers.
    if (t <= 0 || t >= 1) return t <= 0 ? 0.0f : 1.0f;
    switch (ease) {
        case Ease::In:
            return t * t;
        case Ease::Out2:
            return std::sqrt(t);
        case Ease::Out3:
            return std::cbrt(t);
        case Ease::SineIn:
            return 1 - std::cos(t * kPi / 2);
        case Ease::SineInOut:
            return (1 - std::cos(t * kPi)) / 2;
        case Ease::BackIn:
            // Dips below 0 first: t = 0.5 gives 0.25 * (1.35079 - 1.70158), about -0.088. Whatever
            // takes an eased share must therefore cope with values outside 0 to 1.
            return t * t * ((kOvershoot + 1) * t - kOvershoot);
        case Ease::BackOut:
            return 1 + (t - 1) * (t - 1) * ((kOvershoot + 1) * (t - 1) + kOvershoot);
        case Ease::BounceOut: {
            constexpr float k = 7.5625f;
            if (t < 1 / 2.75f) return k * t * t;
            // After the first fall come three ever smaller arcs, each with its lowest point at
            // centre / 2.75. As k is 2.75 squared, the arcs meet at 1: at t = 2 / 2.75 the second
            // gives 0.5 * 0.5 + 0.75.
            const float centre = t < 2 / 2.75f ? 1.5f : t < 2.5f / 2.75f ? 2.25f : 2.625f;
            const float height = t < 2 / 2.75f ? 0.75f : t < 2.5f / 2.75f ? 0.9375f : 0.984375f;
            t -= centre / 2.75f;
            return k * t * t + height;
        }
        case Ease::ElasticOut: {
            constexpr float kPeriod = 0.3f;
            // A sine that dies away around 1. It overshoots: t = 0.15 gives 2^-1.5 * 1 + 1, about
            // 1.35.
            return std::pow(2.0f, -10 * t) * std::sin((t - kPeriod / 4) * 2 * kPi / kPeriod) + 1;
        }
        case Ease::ExpoIn:
            return std::pow(2.0f, 10 * (t - 1)) - 0.001f;
    }
    return t;
}

float Animation::duration() const {
    float sum = 0;
    for (const AnimationFrame& frame : frames) sum += frame.seconds;
    return sum;
}

// Each picture takes its own seconds along, so the total length stays the same.
Animation Animation::reversed() const { return {{frames.rbegin(), frames.rend()}}; }

// Runs a timed action along a curve. Only this outer action counts time; the inner one is never
// stepped, it just gets begun, updated with the bent share and finished. That is why its own
// elapsed time plays no part.
class EasedAction : public TimedAction {
public:
    EasedAction(Ref<TimedAction> inner, Ease ease)
        : TimedAction(inner->duration()), inner_(std::move(inner)), ease_(ease) {}
    void setDuration(float seconds) override {
        TimedAction::setDuration(seconds);
        inner_->setDuration(seconds);  // copies are made from it
    }
    Ref<Action> copy() const override { return wrap(inner_->copy()); }
    // Keeps the same curve for the way back instead of mirroring it: with Ease::In both directions
    // begin slowly.
    Ref<Action> reverse() const override { return wrap(inner_->reverse()); }

protected:
    void start() override {
        TimedAction::start();
        // Gives the inner action its target and lets it read its starting values; its update()
        // relies on both.
        begin(*inner_, target());
    }
    void update(float share) override { inner_->update(eased(ease_, share)); }
    void stop() override { finish(*inner_); }

private:
    Ref<Action> wrap(const Ref<Action>& inner) const {
        // An inner action that can't be reversed arrives here as null, the cast keeps it null, and
        // the result is null as well.
        auto* timed = dynamic_cast<TimedAction*>(inner.get());
        return timed ? make<EasedAction>(timed, ease_) : nullptr;
    }
    Ref<TimedAction> inner_;
    Ease ease_;
};

namespace act {
namespace {

Actions withoutNulls(Actions actions) {
    std::erase(actions, nullptr);
    return actions;
}

/// An action made of others.
class Group : public Action {
public:
    explicit Group(Actions actions) : actions_(std::move(actions)) {}
    /// Every member keeps its share.
    void setDuration(float seconds) override {
        // Taken once, before any member changes, because duration() is computed from the members.
        // Setting a sequence of 1 s and 3 s to 2 s gives 0.5 s and 1.5 s. With a total of 0 there
        // are no proportions to keep, so nothing is changed.
        const float now = duration();
        if (now <= 0) return;
        for (const auto& action : actions_) action->setDuration(action->duration() / now * seconds);
    }

protected:
    Actions copies() const {
        Actions result;
        for (const auto& action : actions_) result.push_back(action->copy());
        return result;
    }
    /// The reversed members; false when one of them has no way back.
    bool reversals(Actions& result) const {
        for (const auto& action : actions_) {
            // On failure the result holds the reversals so far and a null at the end; callers must
            // drop it.
            if (!result.emplace_back(action->reverse())) return false;
        }
        return true;
    }

    Actions actions_;
};

class Sequence : public Group {
public:
    using Group::Group;
    float duration() const override {
        float sum = 0;
        for (const auto& action : actions_) sum += action->duration();
        return sum;
    }
    Ref<Action> copy() const override { return make<Sequence>(copies()); }
    Ref<Action> reverse() const override {
        Actions back;
        if (!reversals(back)) return nullptr;
        // The way back needs both: reversed members and reversed order.
        std::reverse(back.begin(), back.end());
        return make<Sequence>(std::move(back));
    }

protected:
    void start() override {
        index_ = 0;
        running_ = false;
    }
    float step(float seconds) override {
        // One frame can run through several members. With 0.1 s left in the current one, a step of
        // 0.3 s finishes it and hands 0.2 s to the next. Instant members return all the time they
        // get, so they pass in the same step.
        while (index_ < actions_.size()) {
            const Ref<Action> action = actions_[index_];
            if (!running_) begin(*action, target());
            running_ = true;
            const float left = advance(*action, seconds);
            // A member such as a callback may stop this sequence during its own step. stop() has
            // then already finished the member, so the index must not move on and no further
            // member may begin.
            if (!target() || left < 0) return kGoesOn;
            finish(*action);
            running_ = false;
            ++index_;
            seconds = left;
        }
        // All members are done, or there were none: the remaining time goes to the caller, which
        // ends the sequence.
        return seconds;
    }
    void stop() override {
        // Only the current member can be running: earlier ones were finished in step(), later ones
        // never began.
        if (running_) finish(*actions_[index_]);
        running_ = false;
    }

private:
    std::size_t index_ = 0;
    bool running_ = false;
};

class Together : public Group {
public:
    using Group::Group;
    float duration() const override {
        float longest = 0;
        for (const auto& action : actions_) longest = std::max(longest, action->duration());
        return longest;
    }
    Ref<Action> copy() const override { return make<Together>(copies()); }
    Ref<Action> reverse() const override {
        Actions back;
        return reversals(back) ? make<Together>(std::move(back)) : nullptr;
    }

protected:
    void start() override {
        for (const auto& action : actions_) begin(*action, target());
    }
    float step(float seconds) override {
        // Becomes the surplus of the member that ended last. If members with 0.1 s and 0.3 s to go
        // get 0.5 s, they leave 0.4 and 0.2, and the group returns 0.2. An empty group returns all
        // its time.
        float least = seconds;
        bool goesOn = false;
        for (const auto& action : actions_) {
            // A finished member has no target any more; this is how the group knows not to step it
            // again.
            if (!action->target()) continue;
            const float left = advance(*action, seconds);
            // The member's step has stopped the whole group, and stop() has finished the others,
            // so they must not be advanced.
            if (!target()) return kGoesOn;
            if (left < 0) {
                goesOn = true;
            } else {
                finish(*action);
                least = std::min(least, left);
            }
        }
        return goesOn ? kGoesOn : least;
    }
    void stop() override {
        // finish() does nothing for members without a target, so those that ended earlier aren't
        // stopped twice.
        for (const auto& action : actions_) finish(*action);
    }
};

/// Something that happens at once.
class Instant : public Action {
public:
    using Deed = std::function<void(Node*)>;
    explicit Instant(Deed deed, Deed opposite = nullptr) : deed_(std::move(deed)), opposite_(std::move(opposite)) {}
    Ref<Action> copy() const override { return make<Instant>(deed_, opposite_); }
    // Without an opposite the deed itself is repeated, so a sequence that contains a callback can
    // still be reversed and calls it on the way back too.
    Ref<Action> reverse() const override { return opposite_ ? make<Instant>(opposite_, deed_) : copy(); }

protected:
    float step(float seconds) override {
        deed_(target());
        // Takes no time and hands all of it on. As the result isn't negative, the action ends with
        // this step.
        return seconds;
    }

private:
    Deed deed_;
    Deed opposite_;
};

/// Goes from what `read` finds at the start to a target, or by an amount; N numbers at once.
template <int N>
class Blend : public TimedAction {
public:
    using Values = std::array<float, N>;
    using Read = Values (*)(const Node&);
    using Write = void (*)(Node&, const Values&);
    /// From the start and the wanted values to the way to go.
    using Way = Values (*)(Values& start, const Values& wanted);
    // `reversible` belongs to amounts only, where the negated amount is the way back. Towards a
    // target the starting value isn't known until the action runs, so those blends pass false and
    // reverse() gives null.
    Blend(float seconds, Values wanted, Read read, Write write, Way way, bool reversible = false)
        : TimedAction(seconds), wanted_(wanted), read_(read), write_(write), way_(way), reversible_(reversible) {}
    Ref<Action> copy() const override { return make<Blend>(duration_, wanted_, read_, write_, way_, reversible_); }
    Ref<Action> reverse() const override {
        if (!reversible_) return nullptr;
        Values back = wanted_;
        for (float& value : back) value = -value;
        return make<Blend>(duration_, back, read_, write_, way_, true);
    }

protected:
    void start() override {
        TimedAction::start();
        start_ = read_(*target());
        // `way_` may also rewrite the start, as shortWay does, so it has to run after the read and
        // before the first update.
        distance_ = way_(start_, wanted_);
    }
    // Computes from the values at the start, not from the node's present ones: changes made to the
    // same property meanwhile are overwritten, unlike with MoveBy.
    void update(float share) override {
        Values now;
        for (int i = 0; i < N; ++i) now[i] = share == 1 ? start_[i] + distance_[i] : start_[i] + distance_[i] * share;
        write_(*target(), now);
    }

private:
    Values wanted_, start_{}, distance_{};
    Read read_;
    Write write_;
    Way way_;
    bool reversible_;
};

// The wanted values are the way itself, whatever the start is.
template <int N>
typename Blend<N>::Values by(typename Blend<N>::Values&, const typename Blend<N>::Values& wanted) {
    return wanted;
}
template <int N>
typename Blend<N>::Values to(typename Blend<N>::Values& start, const typename Blend<N>::Values& wanted) {
    typename Blend<N>::Values way;
    // From 200 to a target of 50 the way is -150.
    for (int i = 0; i < N; ++i) way[i] = wanted[i] - start[i];
    return way;
}

/// Ends exactly on the target, whatever rounding did on the way.
class MoveTo : public TimedAction {
public:
    // Serves moveTo with height 0 and jumpTo with the height of the arc. It has no reverse, as the
    // starting point is only read when it begins.
    MoveTo(float seconds, Vec2 end, float height) : TimedAction(seconds), end_(end), height_(height) {}
    Ref<Action> copy() const override { return make<MoveTo>(duration_, end_, height_); }

protected:
    void start() override {
        TimedAction::start();
        start_ = target()->position();
    }
    void update(float share) override {
        if (share == 1) return target()->setPosition(end_);
        const Vec2 onLine = start_ + (end_ - start_) * share;
        // The factor 4 * share * (1 - share) is 0 at both ends and 1 halfway, so `height` is the
        // top of the arc above the straight line. With height 100, a share of 0.25 adds 75.
        target()->setPosition({onLine.x, onLine.y + height_ * 4 * share * (1 - share)});
    }

private:
    Vec2 start_, end_;
    float height_;
};

class ScaleTo : public TimedAction {
public:
    ScaleTo(float seconds, Vec2 end) : TimedAction(seconds), end_(end) {}
    Ref<Action> copy() const override { return make<ScaleTo>(duration_, end_); }

protected:
    void start() override {
        TimedAction::start();
        start_ = {target()->scaleX(), target()->scaleY()};
    }
    void update(float share) override {
        // Takes the target itself at the end, so rounding can't leave a scale of 0.9999.
        const Vec2 now = share == 1 ? end_ : start_ + (end_ - start_) * share;
        target()->setScale(now.x, now.y);
    }

private:
    Vec2 start_, end_;
};

class Curve : public TimedAction {
public:
    Curve(float seconds, std::vector<Vec2> points) : TimedAction(seconds), points_(std::move(points)) {}
    Ref<Action> copy() const override { return make<Curve>(duration_, points_); }

protected:
    void update(float share) override {
        const int last = static_cast<int>(points_.size()) - 1;
        if (last < 0) return;
        const float place = std::clamp(share, 0.0f, 1.0f) * last;
        // Picks the segment: with 5 points a share of 0.6 gives place 2.4, so segment 2 at t =
        // 0.4. The upper limit keeps share 1 on the last segment with t = 1, and a single point
        // gives index 0.
        const int i = std::min(static_cast<int>(place), std::max(last - 1, 0));
        const float t = place - i;
        // The first and last points stand in for the neighbours missing beyond the ends.
        auto at = [&](int k) { return points_[std::clamp(k, 0, last)]; };
        const Vec2 p0 = at(i - 1), p1 = at(i), p2 = at(i + 1), p3 = at(i + 2);
        // A Catmull-Rom spline: t = 0 gives p1 and t = 1 gives p2, so the path runs through the
        // points, while p0 and p3 only shape the bends.
        target()->setPosition(share >= 1 ? points_.back()
                                         : (p1 * 2 + (p2 - p0) * t + (p0 * 2 - p1 * 5 + p2 * 4 - p3) * (t * t) +
                                            (p1 * 3 - p0 - p2 * 3 + p3) * (t * t * t)) *
                                               0.5f);
    }

private:
    std::vector<Vec2> points_;
};

class Blink : public TimedAction {
public:
    Blink(float seconds, int times) : TimedAction(seconds), times_(times) {}
    Ref<Action> copy() const override { return make<Blink>(duration_, times_); }

protected:
    void start() override {
        TimedAction::start();
        before_ = target()->isVisible();
    }
    void update(float share) override {
        const float place = share * times_;
        // Each period is hidden in its first half and visible in its second. With 3 times, share
        // 0.1 is place 0.3 and hidden, share 0.25 is place 0.75 and visible.
        target()->setVisible(share >= 1 ? before_ : place - std::floor(place) > 0.5f);
    }
    // Without this, stopping during a hidden half would leave the node invisible.
    void stop() override { target()->setVisible(before_); }

private:
    int times_;
    bool before_ = true;
};

class Fill : public TimedAction {
public:
    Fill(float seconds, float from, float to) : TimedAction(seconds), from_(from), to_(to) {}
    Ref<Action> copy() const override { return make<Fill>(duration_, from_, to_); }
    // Both ends are given and not read from the bar, so swapping them is enough.
    Ref<Action> reverse() const override { return make<Fill>(duration_, to_, from_); }

protected:
    void update(float share) override {
        const float percent = share == 1 ? to_ : from_ + (to_ - from_) * share;
        // The two bar types are tried separately; on any other node the action just lets its time
        // pass.
        if (auto* bar = dynamic_cast<ProgressBar*>(target())) bar->setPercent(percent);
        if (auto* bar = dynamic_cast<LoadingBar*>(target())) bar->setPercent(percent);
    }

private:
    float from_, to_;
};

class Animate : public TimedAction {
public:
    // The length is read before the animation is moved, because the base class is initialised
    // before the members.
    explicit Animate(Animation animation) : TimedAction(animation.duration()), animation_(std::move(animation)) {}
    Ref<Action> copy() const override { return make<Animate>(animation_); }
    Ref<Action> reverse() const override { return make<Animate>(animation_.reversed()); }

protected:
    void update(float share) override {
        auto* sprite = dynamic_cast<Sprite*>(target());
        if (!sprite || animation_.empty()) return;
        const float now = share * duration_;
        float end = 0;
        // The last picture is the default for share 1 and for times that no frame's end exceeds.
        SpriteFrame* frame = animation_.frames.back().frame;
        for (const AnimationFrame& candidate : animation_.frames) {
            // `end` is the moment at which the candidate gives way. With frames of 0.1, 0.2 and
            // 0.1 s, share 0.5 is 0.2 s: past the first end at 0.1, before the second at 0.3, so
            // the second frame shows.
            end += candidate.seconds;
            if (now < end && share < 1) {
                frame = candidate.frame;
                break;
            }
        }
        // Sets the frame only when it changes, not at each step.
        if (frame != sprite->frame()) sprite->setFrame(frame);
    }

private:
    Animation animation_;
};

}  // namespace

Ref<Action> delay(float seconds) {
    using Wait = Blend<1>;
    // A blend of one zero that writes nothing. It is marked reversible so that a sequence with
    // pauses can be reversed, and being a timed action it can be eased.
    return make<Wait>(
        seconds, Wait::Values{}, [](const Node&) { return Wait::Values{}; }, [](Node&, const Wait::Values&) {}, &by<1>,
        true);
}

Ref<Action> call(Callback<> callback) {
    return make<Instant>([callback = std::move(callback)](Node*) { callback(); });
}

Ref<Action> callWithNode(Callback<Node*> callback) {
    return make<Instant>([callback = std::move(callback)](Node* node) { callback(node); });
}

Ref<Action> sequence(Actions actions) { return make<Sequence>(withoutNulls(std::move(actions))); }

Ref<Action> together(Actions actions) { return make<Together>(withoutNulls(std::move(actions))); }

Ref<Action> forever(Ref<Action> action) { return action ? make<Forever>(std::move(action)) : nullptr; }

Action* repeated(Action* action) {
    auto* forever = dynamic_cast<Forever*>(action);
    // The pointer is borrowed: the Forever holds the reference.
    return forever ? forever->inner() : nullptr;
}

Ref<Action> ease(Ref<Action> action, Ease ease) {
    if (!action) return nullptr;
    auto* timed = dynamic_cast<TimedAction*>(action.get());
    // Groups, instant deeds and `forever` aren't timed actions; they come back unchanged and run
    // without the curve.
    if (!expect(timed, "act::ease", "the action has a length of its own")) return action;
    return make<EasedAction>(timed, ease);
}

Ref<Action> moveBy(float seconds, Vec2 offset) { return make<MoveBy>(seconds, offset); }

Ref<Action> moveTo(float seconds, Vec2 target) { return make<MoveTo>(seconds, target, 0.0f); }

Ref<Action> jumpTo(float seconds, Vec2 target, float height) { return make<MoveTo>(seconds, target, height); }

Ref<Action> curve(float seconds, std::vector<Vec2> points) { return make<Curve>(seconds, std::move(points)); }

Ref<Action> scaleTo(float seconds, float scale) { return scaleTo(seconds, scale, scale); }

Ref<Action> scaleTo(float seconds, float x, float y) { return make<ScaleTo>(seconds, Vec2{x, y}); }

namespace {
using Turn = Blend<2>;
Turn::Values angles(const Node& node) { return {node.rotationX(), node.rotationY()}; }
void turn(Node& node, const Turn::Values& angle) { node.setRotation(angle[0], angle[1]); }
/// Towards an angle: the start counts modulo a turn, and one turn less is gone when that is shorter.
Turn::Values shortWay(Turn::Values& start, const Turn::Values& wanted) {
    Turn::Values way;
    for (int i = 0; i < 2; ++i) {
        // Writing the remainder back to the start changes the stored angle by whole turns, which
        // looks the same. From 350 to 10 the way is -340, which becomes +20, so the node turns on
        // to 370.
        start[i] = std::fmod(start[i], 360.0f);
        way[i] = wanted[i] - start[i];
        if (way[i] > 180) way[i] -= 360;
        if (way[i] < -180) way[i] += 360;
    }
    return way;
}

using Fade = Blend<1>;
Ref<Action> fade(float seconds, float opacity) {
    return make<Fade>(
        seconds, Fade::Values{opacity}, [](const Node& node) { return Fade::Values{float(node.opacity())}; },
        [](Node& node, const Fade::Values& now) { node.setOpacity(static_cast<int>(now[0] + 0.5f)); }, &to<1>);
}
}  // namespace

Ref<Action> rotateBy(float seconds, float degrees) {
    // Uses `by`, so the amount isn't reduced: 720 plays two turns, and a negative amount turns the
    // other way.
    return make<Turn>(seconds, Turn::Values{degrees, degrees}, &angles, &turn, &by<2>, true);
}

Ref<Action> rotateTo(float seconds, float degrees) { return rotateTo(seconds, degrees, degrees); }

Ref<Action> rotateTo(float seconds, float x, float y) {
    return make<Turn>(seconds, Turn::Values{x, y}, &angles, &turn, &shortWay);
}

Ref<Action> fadeTo(float seconds, int opacity) { return fade(seconds, static_cast<float>(opacity)); }

Ref<Action> fadeIn(float seconds) { return fade(seconds, 255); }

Ref<Action> fadeOut(float seconds) { return fade(seconds, 0); }

Ref<Action> tintBy(float seconds, int r, int g, int b) {
    using Tint = Blend<3>;
    return make<Tint>(
        seconds, Tint::Values{float(r), float(g), float(b)},
        [](const Node& node) {
            const Color c = node.color();
            return Tint::Values{float(c.r), float(c.g), float(c.b)};
        },
        [](Node& node, const Tint::Values& now) {
            // An amount may lead out of a channel's range, and converting such a float to a byte
            // is undefined. Only the written value is limited: 200 plus 100 stays at 255 from
            // share 0.55 on.
            auto channel = [](float value) { return static_cast<std::uint8_t>(std::clamp(value, 0.0f, 255.0f)); };
            node.setColor({channel(now[0]), channel(now[1]), channel(now[2])});
        },
        &by<3>, true);
}

Ref<Action> blink(float seconds, int times) { return make<Blink>(seconds, times); }

Ref<Action> fill(float seconds, float from, float to) { return make<Fill>(seconds, from, to); }

Ref<Action> animate(const Animation& animation) { return make<Animate>(animation); }

Ref<Action> place(Vec2 position) {
    // Has no opposite, so its reverse places the node at the same position again.
    return make<Instant>([position](Node* node) { node->setPosition(position); });
}

Ref<Action> show() {
    return make<Instant>([](Node* node) { node->setVisible(true); }, [](Node* node) { node->setVisible(false); });
}

// The reversed `show` has both deeds swapped, so reversing `hide` gives `show` again.
Ref<Action> hide() { return show()->reverse(); }

Ref<Action> setOpacity(int opacity) {
    return make<Instant>([opacity](Node* node) { node->setOpacity(opacity); });
}

Ref<Action> setScale(float scale) {
    return make<Instant>([scale](Node* node) { node->setScale(scale); });
}

Ref<Action> remove() {
    // Without an opposite, the reverse removes the node too.
    return make<Instant>([](Node* node) { node->remove(); });
}

}  // namespace act
}  // namespace engine
