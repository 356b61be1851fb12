/*
 * Runs an inner action round after round by finishing and beginning it again, and carries the time
 * left over from one round into the next frame.
 */
#pragma once

#include <cmath>
#include <utility>

#include "engine/action/Action.h"

namespace engine {

/// Repeats an action without end; `act::forever` makes one. Can be derived from.
class Forever : public Action {
public:
    explicit Forever(Ref<Action> inner) : inner_(std::move(inner)) {}
    Ref<Action> copy() const override { return make<Forever>(inner_->copy()); }
    Ref<Action> reverse() const override {
        auto back = inner_->reverse();
        return back ? make<Forever>(back) : nullptr;
    }
    Action* inner() const { return inner_; }

protected:
    void start() override {
        surplus_ = 0;
        begin(*inner_, target());
    }
    float step(float seconds) override {
        const float left = advance(*inner_, seconds + std::exchange(surplus_, 0.0f));
        if (!target() || left < 0) return kGoesOn;
        const float round = inner_->duration();
        // Whole rounds are dropped: a round of 0.5 s with 1.2 s left keeps 0.2 s. A round without
        // length keeps nothing, as fmod by 0 gives no number.
        surplus_ = round > 0 ? std::fmod(left, round) : 0;
        finish(*inner_);
        // Finishing may have stopped this action as well.
        if (target()) begin(*inner_, target());
        return kGoesOn;
    }
    void stop() override { finish(*inner_); }

private:
    Ref<Action> inner_;
    float surplus_ = 0;
};

}  // namespace engine
