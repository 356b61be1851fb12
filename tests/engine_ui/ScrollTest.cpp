/*
 * These tests drive scrolling containers with a finger, step by step, and compare the content's
 * position with what the handlers heard. A list's content hangs from the top: with 10 entries of
 * 100 in a view of 300 the inner position starts at 300 - 1000 = -700 and rises to 0 at the last
 * entry. Entries report to told as name plus code, where 0 is Began, 1 Moved, 2 Ended and 3
 * Cancelled, so "23" means that entry 2 lost its touch.
 */
#include "engine/ui/Scroll.h"

#include "engine_ui/Finger.h"

using namespace engine;

namespace {

class ScrollTest : public Finger {
protected:
    /// 200 x 300 at (0, 0) with entries of 200 x 100 named "0", "1", ...
    template <class List = ListView>
    Ref<List> list(int entries) {
        auto made = make<List>();
        made->setSize({200, 300});
        made->setAnchor({0, 0});
        for (int i = 0; i < entries; ++i) made->append(pad(std::to_string(i), {}, {200, 100}));
        return made;
    }
};

TEST_F(ScrollTest, ADragScrollsAndPressesNothing) {
    auto view = list(10);
    scene->addChild(view);
    // The positions below are read after a frame has passed, in which the list can place its
    // entries.
    frames(1);
    EXPECT_EQ(view->innerPosition().y, -700);
    EXPECT_EQ(view->at(0)->position(), (Vec2{0, 900}));

    // Five units in ten steps stay below what counts as a scroll, so entry 0 gets its Ended.
    drag({100, 250}, {100, 255});
    up({100, 255});
    EXPECT_EQ(told.back(), "02") << "a trembling finger still presses";
    EXPECT_EQ(view->innerPosition().y, -700);

    told.clear();
    // The finger lands at 50 + 700 = 750 in the content, on entry 2, which spans 700 to 800. That
    // entry must hear one Cancelled when the list takes over the touch, and no Ended.
    drag({100, 50}, {100, 150});
    EXPECT_EQ(view->innerPosition().y, -600) << "the content stays under the finger";
    frames(60);
    up({100, 150});
    EXPECT_EQ(view->innerPosition().y, -600) << "a finger that rests before it lifts throws nothing";
    EXPECT_EQ(std::count(told.begin(), told.end(), "23"), 1);
    EXPECT_EQ(std::count(told.begin(), told.end(), "22"), 0);
}

TEST_F(ScrollTest, ACancelledDragThrowsNothingAndTheNextTapIsTaken) {
    auto view = list(30);
    scene->addChild(view);
    frames(1);
    drag({100, 50}, {100, 250}, 8);
    Input::instance().touchCancel(0);
    frames(2);
    EXPECT_FALSE(view->isScrolling());
    tap({100, 50});
    // Shows that the content stayed put: 30 entries start at -2700 and the drag adds 200, so the
    // finger at 50 meets 2550, which is in entry 4. A glide would have brought up another entry or
    // swallowed the tap.
    EXPECT_EQ(told.back(), "42");
}

TEST_F(ScrollTest, ThrownContentGlidesAndComesBackFromBeyondItsEdge) {
    auto view = list(30);
    scene->addChild(view);
    frames(1);
    // 200 units in 8 frames are 25 a frame, and lifting without a rest keeps that speed for the
    // throw.
    drag({100, 50}, {100, 250}, 8);
    up({100, 250});
    const float lifted = view->innerPosition().y;
    frames(20);
    EXPECT_GT(view->innerPosition().y, lifted + 100);
    EXPECT_TRUE(view->isScrolling());
    told.clear();
    tap({100, 50});
    EXPECT_EQ(told.back().back(), '3') << "the touch that stops a fast glide presses nothing";
    EXPECT_FALSE(view->isScrolling());

    view->jumpToTop();
    const float top = view->innerPosition().y;
    // Pulls down from the top, where there is nothing more to show. The content must follow by
    // more than 20 but less than the finger's 200.
    drag({100, 250}, {100, 50});
    EXPECT_LT(view->innerPosition().y, top - 20);
    EXPECT_GT(view->innerPosition().y, top - 200) << "beyond the edge it resists";
    up({100, 50});
    frames(90);
    EXPECT_EQ(view->innerPosition().y, top);
    EXPECT_FALSE(view->isScrolling());

    view->setBounce(false);
    // The same pull without bounce doesn't move the content at all.
    drag({100, 250}, {100, 50});
    EXPECT_EQ(view->innerPosition().y, top);
    up({100, 50});

    // An inner position of zero is the lower end of the list, not its top.
    view->scrollTo({}, 0.2f);
    frames(16);
    EXPECT_EQ(view->innerPosition().y, 0);
}

TEST_F(ScrollTest, AfterAThrowAPlayerWaitsBeforePressing) {
    auto view = list(30);
    scene->addChild(view);
    frames(1);
    ASSERT_TRUE(stage.drag("2", {0, 250}));
    EXPECT_TRUE(view->isScrolling());
    // In the test before, a finger put down during a fast glide pressed nothing. This tap has to
    // press entry 7, so the glide must have been dealt with before the finger comes down.
    ASSERT_TRUE(stage.tap("7"));
    EXPECT_EQ(told.back(), "72");
    EXPECT_FALSE(view->isScrolling());
}

/// What the game's own lists hook into.
struct HookedList : ListView {
    // Has to be set before the first touch, since the hooks write through it unasked. The
    // fixture's list() builds the view without arguments, so it is filled in afterwards.
    std::vector<std::string>* told = nullptr;
    void touchBegan(const Touch& touch) override {
        // Noted before the base class goes on, so the order in told shows whether the list or the
        // entry heard first.
        told->push_back("began");
        ListView::touchBegan(touch);
    }
    void handleMove(const Touch& touch) override {
        told->push_back("move");
        ListView::handleMove(touch);
    }
    void touchEnded(const Touch& touch) override {
        told->push_back("ended");
        ListView::touchEnded(touch);
    }
};

TEST_F(ScrollTest, TheListHearsTouchesOnItsEntriesFirst) {
    auto view = list<HookedList>(3);
    view->told = &told;
    scene->addChild(view);
    frames(1);
    // Takes the place of the handler from pad(). It also notes currentIndex(), which has to be 1
    // already at Began.
    view->at(1)->onTouch({[&](Widget*, TouchCode code) {
        told.push_back(std::to_string(static_cast<int>(code)) + " in " + std::to_string(view->currentIndex()));
    }});
    tap({100, 150});
    EXPECT_EQ(told, (Told{"began", "0 in 1", "ended", "2 in 1"}));

    told.clear();
    // Entry 2 covers the lowest 100 units. With its touch off, the finger at 50 reaches the list
    // itself and the hooks are all that is heard.
    view->at(2)->setTouchEnabled(false);
    drag({100, 50}, {100, 52}, 1);
    up({100, 52});
    EXPECT_EQ(told, (Told{"began", "move", "ended"})) << "a touch on the list itself";
}

TEST_F(ScrollTest, AnEntryThatRemovesItselfLeavesTheListUsable) {
    auto view = list(5);
    scene->addChild(view);
    frames(1);
    // The entry goes at Began, in the middle of its own touch. The count of 4 below shows that the
    // rest of the tap removes nothing more.
    view->at(0)->onTouch({[&](Widget* sender, TouchCode) { view->removeAt(view->indexOf(sender)); }});
    tap({100, 250});
    EXPECT_EQ(view->count(), 4);
    EXPECT_EQ(view->at(0)->position().y, view->innerSize().height - 100);
    drag({100, 50}, {100, 120});
    // Four entries start at 300 - 400 = -100; the drag of 70 leads to -30, still short of the end
    // at 0.
    EXPECT_EQ(view->innerPosition().y, 300 - 400 + 70);
}

TEST_F(ScrollTest, OfScrollsInsideEachOtherOneMoves) {
    auto pages = PageView::create();
    pages->setAnchor({0, 0});
    pages->setSize({200, 300});
    int turned = 0;
    pages->onTurned({[&](PageView*) { ++turned; }});
    tap({100, 100});
    auto first = list(10);
    pages->addPage(first);
    pages->addPage(list(10));
    scene->addChild(pages);
    frames(1);

    // 30 sideways and 100 up: the list inside takes the drag and the pages stay.
    drag({100, 50}, {130, 150});
    up({130, 150});
    EXPECT_EQ(pages->innerPosition().x, 0);
    EXPECT_GT(first->innerPosition().y, -700);
    // Lets the glide of the list run out, so that the position noted next can only change through
    // the second drag.
    frames(300);

    const float before = first->innerPosition().y;
    // 100 sideways and 15 up: now the pages take it, and the page of width 200 ends at -200.
    drag({180, 50}, {80, 65});
    up({80, 65});
    frames(30);
    EXPECT_EQ(first->innerPosition().y, before);
    EXPECT_EQ(pages->innerPosition().x, -200);
    EXPECT_EQ(pages->currentPage(), 1);
    EXPECT_EQ(turned, 1);
}

TEST_F(ScrollTest, ALayerScrollViewArrivesInTheFrameOfATimerOfTheSameLength) {
    auto view = make<LayerScrollView>();
    view->setViewSize({500, 300});
    view->setContentSize({1500, 300});
    view->setDirection(Direction::Horizontal);
    scene->addChild(view);
    frames(1);
    Vec2 seen;
    view->setOffsetInDuration({-500, 0}, 0.25f);
    // Reads the offset when a timer of the same 0.25 seconds fires. The scroll must have arrived
    // in full by then, not one frame later.
    view->once({view, [&](float) { seen = view->offset(); }}, 0.25f);
    frames(10);
    EXPECT_LT(view->offset().x, 0);
    EXPECT_GT(view->offset().x, -500);
    frames(10);
    EXPECT_EQ(seen, (Vec2{-500, 0}));

    // Moves 50 to the left and 80 up; a horizontal view follows the first alone, from -500 to
    // -550.
    drag({300, 100}, {250, 180});
    EXPECT_EQ(view->offset(), (Vec2{-550, 0}));
    up({250, 180});
    view->stopAllTimers();
    frames(10);
    EXPECT_EQ(view->offset(), (Vec2{-550, 0})) << "the glide is a timer of the view";
}

TEST_F(ScrollTest, ASwitcherKeepsWhatItHides) {
    auto switcher = LayerSwitcher::create();
    auto one = Layer::create(), two = Layer::create();
    one->setTag(11);
    two->setTag(12);
    switcher->addLayer(one);
    switcher->addLayer(two);
    scene->addChild(switcher);
    EXPECT_EQ(switcher->child(11), one.get());
    switcher->switchTo(1);
    // Just the layer on show is a child of the switcher.
    EXPECT_EQ(switcher->children().size(), 1u);
    EXPECT_EQ(switcher->child(12), two.get());
    // There is no layer 7, so the second one has to stay.
    switcher->switchTo(7);
    EXPECT_EQ(switcher->child(12), two.get());
}

}  // namespace
