#pragma once

#include <cstdio>

#include "engine/input/Input.h"
#include "support/Stage.h"

/// A finger that rests on a target, or on a place like "20,20", while others tap.
class Finger {
public:
    Finger(Stage& stage, const std::string& target, int id = 7) : stage_(stage), id_(id) {
        if (std::sscanf(target.c_str(), "%f,%f", &at_.x, &at_.y) != 2 && stage.waitFor(target)) {
            const engine::Node* node = stage.driver.find(target);
            at_ = node->toWorld({node->size().width / 2, node->size().height / 2});
        }
        engine::Input::instance().touchDown(id_, at_);
        stage.frames(1);
    }
    void slide(engine::Vec2 way) {
        at_ = at_ + way;
        engine::Input::instance().touchMove(id_, at_);
        stage_.frames(1);
    }
    /// With no frames the next finger can be lifted at the same moment.
    void lift(int frames = 1) {
        engine::Input::instance().touchUp(id_, at_);
        stage_.frames(frames);
    }

private:
    Stage& stage_;
    int id_;
    engine::Vec2 at_;
};
