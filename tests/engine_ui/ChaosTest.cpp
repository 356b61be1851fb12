/*
 * A stress test that sends random touches to scroll views whose buttons disturb their surroundings
 * from inside their own touch handlers. One generator drives the touches, the make-up of the scene
 * and the pranks, so a failing seed can be played again. A frame steps and draws, adds a view if
 * there are fewer than two, and then sends at most one touch event. The buttons do the checking,
 * by remembering whether a finger is on them.
 */
#include <gtest/gtest.h>

#include <random>

#include "engine/Engine.h"

using namespace engine;

namespace {

/// A button that does something odd to its surroundings each time it hears of a touch.
struct Prankster : Button {
    Prankster(std::minstd_rand& dice, ScrollView& view) : dice(dice), view(&view) {
        setSize({180, 60});
        onTouch(this, &Prankster::hear);
    }
    int upTo(int most) { return static_cast<int>(dice() % static_cast<unsigned>(most + 1)); }
    void hear(Widget*, TouchCode code) {
        EXPECT_TRUE(isEntered());
        // Began has to find the flag false and the other codes have to find it true, so a second
        // Began without an end between them fails here, as does an end without a Began.
        EXPECT_EQ(down, code != TouchCode::Began) << static_cast<int>(code);
        if (code != TouchCode::Moved) {
            EXPECT_EQ(isHighlighted(), code == TouchCode::Began);
        }
        // Set before the prank, which may take the button out of the scene: written afterwards, it
        // would undo the reset in onExit.
        down = code == TouchCode::Began || code == TouchCode::Moved;
        ScrollView* around = view.get();
        auto* list = dynamic_cast<ListView*>(around);
        if (!around) return;
        // Of 25 outcomes 0 to 10 are pranks and the other 14 do nothing, which leaves touches time
        // to go on.
        switch (upTo(24)) {
            case 0:
                remove();
                break;
            case 1:
                while (list && list->count() > 0) list->removeLast();
                break;
            case 2:
                if (list) list->append(make<Prankster>(dice, *list));
                break;
            case 3:
                // The index is 0 to 3 whatever the count, so it may lie past the end.
                if (list) list->removeAt(upTo(3));
                break;
            case 4:
                around->remove();
                break;
            case 5:
                around->setTouchEnabled(upTo(1));
                break;
            case 6:
                around->stopScrolling();
                break;
            case 7:
                around->scrollTo({0, -static_cast<float>(upTo(100))}, 0.1f);
                break;
            case 8:
                // 0 turns the button off; 1 and 2 both convert to true.
                setEnabled(upTo(2));
                break;
            case 9:
                setVisible(upTo(2));
                break;
            case 10:
                cancelTouch();
                break;
            case 11:
                around->jumpToTop();
                break;
            default:
                break;
        }
    }
    void onExit() override {
        Button::onExit();
        down = false;
    }
    std::minstd_rand& dice;
    // Weak because the view holds the button; once the view is gone, get() gives null and the
    // prank is skipped.
    WeakRef<ScrollView> view;
    bool down = false;
};

TEST(Chaos, TouchesBeginAndEndInTurnWhateverTheirHandlersDo) {
    Director& director = Director::instance();
    Input& input = Input::instance();
    std::minstd_rand dice;
    const auto upTo = [&](int most) { return static_cast<int>(dice() % static_cast<unsigned>(most + 1)); };
    for (unsigned seed = 1; seed <= 100 && !testing::Test::HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        dice.seed(seed);
        director.run(make<Scene>());
        for (int frame = 0; frame < 150; ++frame) {
            director.step(1 / 60.0f);
            director.draw(Renderer::instance());
            Scene& scene = *director.scene();
            if (scene.children().size() < 2) {
                Ref<ScrollView> view = upTo(1) ? Ref<ScrollView>(ListView::create()) : ScrollView::create();
                view->setSize({200, 200});
                // Views are 200 wide and start at 0, 100, 200 or 300, so two may overlap.
                view->setPosition(100.0f * static_cast<float>(upTo(3)), 0);
                scene.addChild(view);
                for (int i = 0; i < 6; ++i) {
                    auto button = make<Prankster>(dice, *view);
                    if (auto* list = dynamic_cast<ListView*>(view.get())) {
                        list->append(button);
                    } else {
                        view->setInnerSize({200, 400});
                        button->setPosition(100, 60.0f * static_cast<float>(i) + 30);
                        view->addItem(button);
                    }
                }
            }
            const int finger = upTo(2);
            const Vec2 at{static_cast<float>(upTo(400)), static_cast<float>(upTo(220))};
            // Three values in six move, one presses, one lifts, and one cancels in a quarter of
            // its cases. Whether the finger is down isn't asked, so stray moves and lifts occur
            // too.
            switch (upTo(5)) {
                case 0:
                    input.touchDown(finger, at);
                    break;
                case 1:
                    input.touchUp(finger, at);
                    break;
                case 2:
                    if (upTo(3) == 0) input.touchCancel(finger);
                    break;
                default:
                    input.touchMove(finger, at);
                    break;
            }
        }
        // Input outlives the scene, so fingers still down are taken back before the next seed.
        input.cancelTouches();
        director.step(0);
        director.shutdown();
    }
}

}  // namespace
