/*
 * Tests an action that moves a line of pictures through a clipped window, as on a reel or an
 * endless background. The helper runs the action for ever, counts its events and passes each
 * departure to a function that the test may set. From there the tests stop the reel, exchange
 * pictures or change the speed. The line must keep its order and stay closed whatever the frame
 * times are.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "engine/ui/Text.h"
#include "engine/ui/Widget.h"
#include "support/Stage.h"
#include "uiCommon/control/ScrollAction.h"

using engine::Node;
using engine::Panel;
using engine::Ref;
using engine::Vec2;

namespace {

/// A window of 100 x 100 on pictures that run through it.
struct Reel : engine::Object {
    Reel(Stage& stage, Vec2 speed, int count) {
        window->setSize({100, 100});
        window->setPosition(500, 300);
        window->setClipping(true);
        // The speed is a way and the time it takes: 100 in 0.2 seconds, or about 8.3 in a sixtieth
        // of a second.
        scroller = ScrollAction::create(0.2f, speed, engine::Rect{0, 0, 100, 100});
        for (int i = 0; i < count; ++i) scroller->addItem(picture(i));
        scroller->addScrollEventListener({this, &Reel::hear});
        window->run(engine::act::forever(scroller));
        stage.show(window);
    }
    // The tag keeps the picture's number so that tests can follow the order; the backgrounds
    // repeat after six.
    static Ref<Panel> picture(int number) {
        auto picture = Panel::create();
        picture->setSize({100, 100});
        picture->setTag(number);
        picture->setBackground("kit_slot_" + std::to_string(number % 6) + ".png");
        auto text = engine::Text::create(std::to_string(number), 60);
        text->setPosition(50, 50);
        text->setAnchor({0.5f, 0.5f});
        picture->addChild(text);
        return picture;
    }
    void hear(Node* first, ScrollAEventType event) {
        ++events[event];
        // The function is empty in tests that don't need it, so it is checked before the call.
        if (event == SCROLLA_EVENT_ITEM_OUT && leaves) leaves(first);
    }
    /// The widest gap between neighbours; an overlap counts as one when `exact`.
    float gap(bool exact = false) const {
        float widest = 0;
        const auto items = scroller->getItem();
        for (std::size_t i = 1; i < items.size(); ++i) {
            // Neighbours that touch are 100 apart, the size of a picture, so this is nought for
            // them in either direction.
            const float between = items[i - 1]->position().distance(items[i]->position()) - 100;
            widest = std::max(widest, exact ? std::abs(between) : between);
        }
        return widest;
    }

    Ref<Panel> window = Panel::create();
    Ref<ScrollAction> scroller;
    // Indexed by the event type itself.
    int events[4] = {};
    std::function<void(Node*)> leaves;
};

}  // namespace

TEST(Reel, SpinsAndStopsOnTheWantedPicture) {
    Stage stage(engine::Window::Mode::OffScreen);
    const auto reel = engine::make<Reel>(stage, Vec2{0, -100}, 5);
    constexpr int kWanted = 3;
    reel->leaves = [&](Node*) {
        // While picture 0 of the line leaves, picture 1 is the one coming into the window.
        // Stopping as the wanted one stands there leaves it at the front, and the loop number lets
        // the reel go round once before.
        if (reel->scroller->getLoopNum() == 1 && reel->scroller->getItem(1)->tag() == kWanted) {
            reel->scroller->endScrollAction();
        }
    };
    stage.frames(20);
    stage.shot("reel-spins");
    EXPECT_LT(reel->gap(), 0.01f);
    ASSERT_TRUE(stage.waitUntil([&] { return reel->events[SCROLLA_EVENT_STOPPED] > 0; }));
    EXPECT_EQ(reel->events[SCROLLA_EVENT_LOOP_END], 1);
    stage.seconds(1);
    stage.shot("reel-stands");
    EXPECT_EQ(reel->scroller->getItem(0)->tag(), kWanted);
    EXPECT_EQ(reel->scroller->getItem(0)->position(), (Vec2{0, 0}));
    // The others are at least a window's height away, so none shows beside the wanted picture.
    for (int i = 1; i < 5; ++i) EXPECT_GE(std::abs(reel->scroller->getItem(i)->position().y), 100) << i;
}

TEST(Reel, GoesOnAfterAPauseAsBefore) {
    Stage stage;
    const auto reel = engine::make<Reel>(stage, Vec2{-100, 0}, 3);
    stage.frames(5);
    reel->scroller->resumeScrollAction();  // nothing to resume
    EXPECT_EQ(reel->scroller->getMoveOffset(), (Vec2{-100, 0}));
    reel->scroller->pauseScrollAction();
    // The second pause must not take the standstill for the speed to go back to, or the resume
    // would leave the reel standing.
    reel->scroller->pauseScrollAction();
    const Vec2 stood = reel->scroller->getItem(0)->position();
    const int frames = reel->events[SCROLLA_EVENT_MOVING];
    stage.frames(10);
    EXPECT_EQ(reel->scroller->getItem(0)->position(), stood);
    EXPECT_EQ(reel->events[SCROLLA_EVENT_MOVING], frames + 10) << "once a frame, also while it stands";
    reel->scroller->resumeScrollAction();
    EXPECT_EQ(reel->scroller->getMoveOffset(), (Vec2{-100, 0}));
    // The pause has to leave the time per step alone too, or the reel would go on at another pace.
    EXPECT_EQ(reel->scroller->duration(), 0.2f);
    stage.frames(3);
    EXPECT_LT(reel->scroller->getItem(0)->position().x, stood.x);
}

TEST(Reel, NewScreensComeWithoutGapsHoweverSpeedAndFrameTimesChange) {
    Stage stage;
    const auto reel = engine::make<Reel>(stage, Vec2{-100, 0}, 3);
    int next = 3;
    reel->leaves = [&](Node* first) {
        // Taken out of the line first and then off its parent, which may free it, so it isn't used
        // afterwards. The new picture joins at the end and keeps the line at three.
        reel->scroller->eraseItem(0);
        first->remove();
        reel->scroller->addItem(Reel::picture(next++));
        // Shortens the time for 100 by 0.002 seconds at each departure, so the reel gets steadily
        // faster.
        reel->scroller->setSpeedOffset(0, -0.002f);
    };
    for (int frame = 0; frame < 200; ++frame) {
        // Mixes long frames of 0.05 seconds with ordinary ones. At the first speed a long frame
        // moves the line by 25, so pictures leave at uneven points in a frame.
        engine::runFrame(frame % 3 == 0 || frame % 7 == 0 ? 0.05f : 1 / 60.0f);
        const auto* second = reel->scroller->getItem(1);
        ASSERT_EQ(reel->scroller->getItem().size(), 3u);
        // Consecutive numbers show that no picture was skipped or put in the wrong place.
        ASSERT_EQ(second->tag(), reel->scroller->getItem(0)->tag() + 1);
        ASSERT_LT(reel->gap(true), 1) << frame;
    }
    // Numbering starts at 3, so at least ten new pictures have joined by now.
    EXPECT_GT(next, 12);
}

TEST(Reel, SlowsDownWithoutAJump) {
    Stage stage;
    const auto reel = engine::make<Reel>(stage, Vec2{-100, 0}, 5);
    // 100 in 0.05 seconds is about 33.3 in a sixtieth of a second, which fits under the limit of
    // 40 below.
    reel->scroller->setSpeed(-100, 0.05f);
    reel->scroller->requireStopScroll(3, 100);
    // The last of five: only three pictures leave before the loop ends, so this one doesn't go
    // round to the back, which would look like a jump.
    Node* item = reel->scroller->getItem(4);
    float before = item->position().x;
    float step = 0;
    while (reel->events[SCROLLA_EVENT_ITEM_OUT] < 3) {
        stage.frames(1);
        step = before - item->position().x;
        before = item->position().x;
        // The line may not run backwards, not even for one frame.
        ASSERT_GE(step, 0);
        ASSERT_LT(step, 40);
    }
    EXPECT_LT(step, 34) << "slower than at first";
}
