#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/input/Input.h"
#include "engine/ui/Widget.h"
#include "support/Stage.h"

/// Tests that need every step of a touch: a finger on the running scene, and widgets that tell what they hear.
class Finger : public testing::Test {
protected:
    void frames(int count) { stage.frames(count); }
    void down(engine::Vec2 at) {
        engine::Input::instance().touchDown(0, at);
        frames(1);
    }
    void move(engine::Vec2 to) {
        engine::Input::instance().touchMove(0, to);
        frames(1);
    }
    void up(engine::Vec2 at) {
        engine::Input::instance().touchUp(0, at);
        frames(1);
    }
    void tap(engine::Vec2 at) {
        down(at);
        up(at);
    }
    /// A drag of some steps, one a frame; the finger stays down.
    void drag(engine::Vec2 from, engine::Vec2 to, int steps = 10) {
        down(from);
        for (int i = 1; i <= steps; ++i) move(from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)));
    }

    /// A widget that takes touches, its lower left corner at `at`. What its handler hears goes to `told`: the name, the
    /// code, and a star while it looks pressed.
    engine::Ref<engine::Panel> pad(const std::string& name, engine::Vec2 at, engine::Size size) {
        auto widget = engine::Panel::create();
        widget->setName(name);
        widget->setPosition(at);
        widget->setSize(size);
        widget->setTouchEnabled(true);
        widget->onTouch({[this](engine::Widget* sender, engine::TouchCode code) {
            told.push_back(sender->name() + std::to_string(static_cast<int>(code)) +
                           (sender->isHighlighted() ? "*" : ""));
        }});
        return widget;
    }

    using Told = std::vector<std::string>;
    Told told;
    Stage stage;
    engine::Scene* scene = stage.scene();
};
