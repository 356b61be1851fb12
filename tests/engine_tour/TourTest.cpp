/*
 * Plays tours, scripts with one step a line, against an off-screen stage, and checks what they
 * tap, report and leave behind. The fixture's play() writes the steps to a file, runs a Tour on
 * the stage's driver and returns its result. Lines that start with "push" stand for steps the
 * program itself provides: they are collected in `others`, which keeps growing over several plays
 * in one test and so shows which steps were reached.
 */
#include "engine/tour/Tour.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/action/Actions.h"
#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "engine/io/Files.h"
#include "engine/ui/Text.h"
#include "engine/ui/Widget.h"
#include "support/Stage.h"

using namespace engine;

namespace {

/// A window over the whole screen that swallows every touch outside its button.
Ref<Layer> modalWindow(const std::string& text) {
    auto window = make<Layer>();
    auto listener = make<TouchListener>();
    listener->swallow = true;
    // Taking each touch, together with swallowing, keeps it from whatever lies under the window.
    listener->began = [](const Touch&) { return true; };
    window->listen(listener);
    auto button = make<Button>();
    button->setName("close");
    button->setSize({120, 50});
    button->setPosition(568, 320);
    // The lambda holds a plain pointer: the window owns the button and the button its handler, so
    // a counted reference would keep the window alive in a circle.
    button->onTouch({window.get(), [w = window.get()](Widget*, TouchCode code) {
                         if (code == TouchCode::Ended) w->remove();
                     }});
    auto label = Text::create(text);
    label->setPosition(60, 25);
    button->addChild(label);
    window->addChild(button);
    return window;
}

}  // namespace

struct TourTest : testing::Test {
    Stage stage{Window::Mode::OffScreen};
    std::vector<std::string> others;

    Tour::Result play(const std::string& steps, int firstLine = 1) {
        // The unnamed stream is closed at the end of the statement, so the file is complete before
        // the tour reads it.
        std::ofstream(stage.folder() + "t.tour") << steps;
        Tour tour(stage.driver, stage.folder() + "shots");
        tour.otherSteps = [this](const Tour::Words& words, const std::string& line) -> std::optional<std::string> {
            // No value means that the step isn't known here, an empty string that it went well.
            if (words[0] != "push") return std::nullopt;
            others.push_back(line);
            return "";
        };
        return tour.play(stage.folder() + "t.tour", firstLine);
    }
};

TEST_F(TourTest, TapsWhatAPlayerCouldTap) {
    stage.show(modalWindow("确定"));
    stage.show(modalWindow("取消"));
    // The tap below is meant to fail, and this shortens the wait for it.
    stage.driver.timeout = 0.2;
    // The upper window lies over the lower one with its button at the same place.
    EXPECT_FALSE(stage.driver.tap("\"确定\""));
    // Having the right text isn't enough: a button under another window can't be tapped, and the
    // message names what covers it.
    EXPECT_NE(stage.driver.error().find("covered by \"close\""), std::string::npos) << stage.driver.error();

    const Tour::Result result = play(R"(
# windows go one by one
wait "确定"
shot before
tap close
gone "取消"
tap "确定"
gone close
push level 5
)");
    EXPECT_EQ(result.failure, "");
    // Neither the blank first line nor the remark counts as a step.
    EXPECT_EQ(result.steps, 7);
    EXPECT_EQ(others, std::vector<std::string>{"push level 5"});
    EXPECT_TRUE(Files::instance().exists(stage.folder() + "shots/before.png"));
}

TEST_F(TourTest, AimsAtAButtonOnceItHasArrived) {
    // It overshoots and swings back as fast as it came, so that it passes one place twice.
    for (int late = 0; late < 16; ++late) {
        const auto window = modalWindow("确定");
        stage.show(window);
        // Up 180 in 0.15 s and down 60 in 0.05 s are the same speed, 1200 a second. Two looks on
        // either side of the turn can therefore find the button at one place though it is still
        // moving.
        window->run(
            act::sequence({act::moveBy(0.15f, {0, 180}), act::moveBy(0.05f, {0, -60}), act::moveBy(0.05f, {0, 10})}));
        stage.driver.frames(late);
        // Odd rounds aim by the text, even ones by the name.
        stage.tap(late % 2 ? "\"确定\"" : "close");
        // Only a tap that hit the button removes the window. The loop ends at a miss, as a
        // leftover window would disturb the next round.
        ASSERT_FALSE(window->parent()) << "begun " << late << " frames late";
    }
}

TEST_F(TourTest, StopsAtTheFirstFailureAndTellsWhatIsOnTheScreen) {
    stage.show(modalWindow("确定"));
    // Each step fails for its own reason, and the complaint is the part of the message that tells
    // it.
    const struct {
        const char* step;
        const char* complaint;
    } cases[] = {
        {"wait main/close", "main/close didn't show within 0.1 s"},
        {"tap close#2", "close#2 isn't there"},
        {"expect close \"取消\"", "it reads \"\""},
        {"wait \"确定\" \"取消\"", "but \"确定\""},
        {"type \"abc\"", "no field has the keyboard"},
        {"log \"hello\"", "wasn't logged"},
        {"jump", "there is no such step"},
        {"tap", "wrong number of words"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.step);
        const Tour::Result result = play(std::string("timeout 0.1\n") + c.step + "\npush never\n");
        EXPECT_NE(result.failure.find(std::string("t.tour:2: ") + c.step), std::string::npos) << result.failure;
        EXPECT_NE(result.failure.find(c.complaint), std::string::npos) << result.failure;
        // Whatever failed, the message also tells the text that is on the screen.
        EXPECT_NE(result.failure.find("\"确定\""), std::string::npos);
        EXPECT_TRUE(Files::instance().exists(stage.folder() + "shots/failed-2.png"));
    }
    EXPECT_TRUE(others.empty());
}

TEST_F(TourTest, ARestartLeavesTheOtherStepsToANewProgram) {
    const std::string steps = "push a\nrestart\npush b\n";
    // The tour stops at the restart and returns the line to go on from, so "push b" isn't played
    // yet.
    const int next = play(steps).restartAt;
    EXPECT_EQ(others, std::vector<std::string>{"push a"});
    // Played from that line, the tour runs to its end, and 0 says that no further restart is
    // wanted.
    EXPECT_EQ(play(steps, next).restartAt, 0);
    EXPECT_EQ(others.back(), "push b");
}

TEST_F(TourTest, TypesDragsAndLeavesTheProgram) {
    auto field = TextField::create("名字");
    field->setName("name");
    field->setSize({200, 40});
    field->setPosition(568, 400);
    stage.show(field);
    auto panel = make<Panel>();
    panel->setName("panel");
    panel->setSize({100, 100});
    panel->setTouchEnabled(true);
    Vec2 last;
    // Each touch event overwrites the place, so the last one of the drag remains.
    panel->onTouch([&](Widget* w, TouchCode) { last = w->touch().location; });
    stage.show(panel);
    const Tour::Result result = play(R"(
tap name
type "刘备"
key erase
key enter
expect name "刘"
drag panel 200 30
background
frames 5
foreground
)");
    EXPECT_EQ(result.failure, "");
    // The drag starts in the middle of the panel, at 50, 50, and goes 200 across and 30 up.
    EXPECT_EQ(last, (Vec2{250, 80}));
}
