#pragma once

#include "engine/action/Action.h"

/// Throws its node about, the more the longer it lasts, and puts it back. One that starts on a node that is shaking
/// ends the earlier shake first, so that it doesn't take a displaced point for the node's place.
class ShakeAction : public engine::TimedAction {
public:
    /// `strength`: the farthest it goes along each axis, in points.
    static engine::Ref<engine::Action> create(float seconds, float strength) {
        return engine::make<ShakeAction>(seconds, strength);
    }
    ShakeAction(float seconds, float strength) : TimedAction(seconds), strength_(strength) {}
    engine::Ref<engine::Action> copy() const override { return create(duration_, strength_); }

protected:
    void start() override;
    float step(float seconds) override;
    void update(float share) override;
    void stop() override;

private:
    float strength_;
    engine::Vec2 rest_;
    bool shaking_ = false;
};
