/*
 * These tests check how widgets take, lose and pass on touches, and how check boxes, copies and
 * rich text behave. Most of them put pads on the scene, move a finger and compare told with an
 * exact list, in which a star marks a widget that looked pressed. Handlers often change what is
 * calling them: a window removes itself, or a handler cancels the fingers of its own frame. Such
 * tests look at what is heard afterwards as well as at what is left.
 */
#include "engine/action/Actions.h"
#include "engine/core/Notifications.h"
#include "engine/ui/RichText.h"
#include "engine/ui/Scroll.h"
#include "engine/ui/Text.h"
#include "engine_ui/Finger.h"

using namespace engine;

namespace {

constexpr Notice kLeave("leave");

class WidgetTest : public Finger {};

/// Closes itself and then still uses what it keeps.
struct Window : Panel {
    int* closed = nullptr;
    // Longer than what a string usually keeps inside itself, so its characters lie in memory of
    // their own, and adding to it after the window's end would touch freed memory.
    std::string farewell = "a text that doesn't fit into the object itself";
    Ref<Button> button = Button::create();

    void open(int& counter) {
        closed = &counter;
        button->setSize({100, 50});
        button->onTouch(this, &Window::pressed);
        addChild(button);
    }
    void pressed(Widget* sender, TouchCode code) {
        // Without this Began would close the window already and the tap would never get to its
        // Ended.
        if (code != TouchCode::Ended) return;
        close();
        // The sender is a child of the window that has just removed itself, so both must outlive
        // the handler that is still running.
        sender->setVisible(false);
    }
    void close() {
        // Takes away the scene's hold on the window before its members are used, which is the
        // point of the test: whoever made the call has to keep the window alive until close()
        // returns.
        remove();
        farewell += "!";
        ++*closed;
    }
};

TEST_F(WidgetTest, WindowsCloseThemselvesFromWhateverTheyHear) {
    struct Way {
        const char* name;
        // A plain function pointer is enough here, while a trigger may need the fixture and is
        // therefore a std::function.
        void (*start)(Window&);
        std::function<void()> trigger;
    };
    // The action has a delay of 1 after its call, so the sequence is still unfinished when the
    // window goes. The timer repeats, and the observer isn't taken off by hand.
    const Way ways[] = {
        {"button", [](Window&) {}, [this] { tap({10, 10}); }},
        {"action",
         [](Window& w) { w.run(act::sequence({act::delay(0.01f), act::call({&w, &Window::close}), act::delay(1)})); },
         [this] { frames(3); }},
        {"timer", [](Window& w) { w.every(&w, &Window::close); }, [this] { frames(3); }},
        {"notification", [](Window& w) { Notifications::instance().observe(&w, &Window::close, kLeave); },
         [] { notify(kLeave); }},
    };
    for (const Way& way : ways) {
        int closed = 0;
        auto window = make<Window>();
        window->open(closed);
        // Starts before the window is in the scene, so actions and timers are set up on a widget
        // that isn't running yet.
        way.start(*window);
        scene->addChild(window);
        const WeakRef<Window> gone = window;
        // Gives up the test's own hold, otherwise the window would live on and the weak reference
        // would prove nothing.
        window = nullptr;
        frames(1);
        way.trigger();
        // A second go must find nobody left to hear it, so the counter stays at 1.
        way.trigger();
        EXPECT_EQ(closed, 1) << way.name;
        EXPECT_FALSE(gone) << way.name;
    }
}

TEST_F(WidgetTest, APressBesideThePictureIsNoneButADragMayLeaveIt) {
    // Reaches from -100 to 100, so its left half lies outside the picture, which begins at 0.
    scene->addChild(pad("a", {-100, 100}, {200, 50}));
    tap({-10, 110});
    // The touch begins outside the picture, and moving onto the pad later doesn't make up for
    // that.
    drag({-10, 110}, {50, 110});
    up({50, 110});
    EXPECT_EQ(told, Told{});
    down({0, 110});
    // Still on the pad though no longer in the picture, so the move is heard with its star.
    move({-10, 110});
    up({-10, 110});
    EXPECT_EQ(told, (Told{"a0*", "a1*", "a2"}));
}

TEST_F(WidgetTest, HandlersHearTheWholeTouchAndSeeThePressedLook) {
    scene->addChild(pad("a", {100, 100}, {50, 50}));
    down({110, 110});
    move({300, 300});
    // Coming back onto the pad brings the pressed look back, and lifting there counts as Ended.
    move({120, 120});
    up({120, 120});
    EXPECT_EQ(told, (Told{"a0*", "a1", "a1*", "a2"}));

    told.clear();
    down({110, 110});
    // Lifted outside the pad, which gives Cancelled (3), the same as a touch that is taken away.
    up({300, 300});
    down({110, 110});
    Input::instance().touchCancel(0);
    frames(1);
    EXPECT_EQ(told, (Told{"a0*", "a3", "a0*", "a3"}));
}

TEST_F(WidgetTest, FingersThatAreTakenAwayPressNothing) {
    Input& input = Input::instance();
    // Makes a handler that notes each finger it is given, such as "map23" for finger 2 and code 3.
    const auto tell = [this](const char* code) {
        return [this, code](const Touches& touches) {
            for (const Touch& touch : touches) told.push_back("map" + std::to_string(touch.id) + code);
        };
    };
    auto map = make<TouchesListener>();
    map->ended = tell("2");
    map->cancelled = tell("3");
    scene->listen(map);
    scene->addChild(pad("a", {100, 100}, {50, 50}));
    const auto opener = pad("opener", {200, 100}, {50, 50});
    scene->addChild(opener);
    // Indexed by finger: 0 is on "a", 1 on the opener, and 2 and 3 touch no pad, so the map hears
    // them.
    const Vec2 places[] = {{110, 110}, {210, 110}, {310, 110}, {320, 110}};
    using Step = void (Input::*)(int, Vec2);
    const auto all = [&](Step step) {
        // Finger 1 is neither first nor last, so when the opener's handler runs there are others
        // both before and after it in the same frame.
        for (const int finger : {2, 1, 0, 3}) (input.*step)(finger, places[finger]);
        frames(1);
    };

    all(&Input::touchDown);
    told.clear();
    input.cancelTouches();
    EXPECT_EQ(told, (Told{"opener3", "a3", "map23", "map33"})) << "at once";

    // A handler does it: its own touch is gone too unless it has just ended, and so are all others of that frame.
    const struct {
        TouchCode code;
        Step step;
        Told told;
    } cases[] = {
        {TouchCode::Began, &Input::touchDown, {"opener3", "map23"}},
        {TouchCode::Moved, &Input::touchMove, {"opener3", "a3", "map23", "map33"}},
        {TouchCode::Ended, &Input::touchUp, {"map23", "a3", "map33"}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(static_cast<int>(c.code));
        opener->onTouch([&](Widget*, TouchCode code) {
            if (code == c.code) {
                input.cancelTouches();
                // Cleared after the cancelling, so the expected lists hold just what is heard once
                // this call is over.
                told.clear();
            } else if (code == TouchCode::Cancelled) {
                told.push_back("opener3");
            }
        });
        // For Began the step itself puts the fingers down.
        if (c.code != TouchCode::Began) all(&Input::touchDown);
        all(c.step);
        EXPECT_EQ(told, c.told);
        told.clear();
        // The fingers are still on the glass as far as the input knows. Lifting them must not be
        // heard, but it frees them for the tap at the end.
        all(&Input::touchUp);
        EXPECT_EQ(told, Told{}) << "a finger counts again once it was lifted";
    }
    tap(places[0]);
    EXPECT_EQ(told, (Told{"a0*", "a2"}));
}

TEST_F(WidgetTest, TouchesGoThroughWhatCannotBePressed) {
    const struct {
        const char* name;
        void (*change)(Widget& cover, Panel& holder);
        bool through;
    } cases[] = {
        {"as it is", [](Widget&, Panel&) {}, false},
        {"touch off", [](Widget& w, Panel&) { w.setTouchEnabled(false); }, true},
        {"disabled", [](Widget& w, Panel&) { w.setEnabled(false); }, true},
        {"hidden", [](Widget& w, Panel&) { w.setVisible(false); }, true},
        {"in a hidden panel", [](Widget&, Panel& p) { p.setVisible(false); }, true},
        {"clipped away", [](Widget&, Panel& p) { p.setClipping(true); }, true},
        {"shrunk to nothing", [](Widget&, Panel& p) { p.setScale(0); }, true},
        {"listeners dropped", [](Widget& w, Panel&) { w.dropListeners(); }, true},
    };
    for (const auto& c : cases) {
        scene->removeAllChildren();
        told.clear();
        auto holder = Panel::create();
        // Much smaller than the cover of 100 x 100 inside it. The tap at (50, 50) is on the cover
        // but outside the holder, so clipping alone decides whether it hits.
        holder->setSize({20, 20});
        auto cover = pad("cover", {0, 0}, {100, 100});
        holder->addChild(cover);
        scene->addChild(pad("below", {0, 0}, {100, 100}));
        // Added after "below" and so on top of it.
        scene->addChild(holder);
        c.change(*cover, *holder);
        tap({50, 50});
        EXPECT_EQ(told, c.through ? (Told{"below0*", "below2"}) : (Told{"cover0*", "cover2"})) << c.name;
    }
}

TEST_F(WidgetTest, ACheckBoxTurnsAfterItsHandler) {
    auto box = CheckBox::create();
    box->setSize({40, 40});
    std::vector<bool> seen;
    box->onTouch({[&](Widget*, TouchCode) { seen.push_back(box->isChecked()); }});
    scene->addChild(box);
    tap({5, 5});
    // Still unchecked at Began and at Ended; the box turns once the handler has returned.
    EXPECT_EQ(seen, (std::vector{false, false}));
    EXPECT_TRUE(box->isChecked());
}

TEST_F(WidgetTest, ACopyHasEverythingButHandlers) {
    auto row = pad("row", {10, 20}, {300, 80});
    row->setScale(0.8f);
    row->setUserValue(5);
    auto list = ListView::create();
    list->setName("list");
    list->setSize({100, 60});
    list->setSpacing(7);
    for (int i = 0; i < 3; ++i) {
        auto text = Text::create("第" + std::to_string(i), 22);
        text->setName("text");
        text->setTag(i);
        text->setOutline(Color::hex(0x102030), 2);
        list->append(text);
    }
    // This list never enters the scene, so it is laid out by hand before its entries are copied
    // and compared.
    list->layoutNow();
    row->addChild(list, 4, 9);

    const Ref<Widget> copy = row->clone();
    // Just the copy is in the scene, so anything in told would come from a handler that was copied
    // along.
    scene->addChild(copy);
    tap({30, 30});
    EXPECT_TRUE(told.empty());
    EXPECT_TRUE(copy->isTouchEnabled());
    EXPECT_FALSE(copy->userValue().has_value());
    EXPECT_EQ(copy->position(), row->position());
    EXPECT_EQ(copy->size(), row->size());
    EXPECT_EQ(copy->scale(), 0.8f);
    auto* other = dynamic_cast<ListView*>(copy->child(9));
    ASSERT_TRUE(other);
    ASSERT_EQ(other->count(), 3);
    EXPECT_EQ(other->z(), 4);
    for (int i = 0; i < 3; ++i) {
        const auto* text = dynamic_cast<Text*>(other->at(i));
        ASSERT_TRUE(text);
        // The entries must be copies as well, not the same objects in two lists.
        EXPECT_NE(text, list->at(i));
        EXPECT_EQ(text->text(), "第" + std::to_string(i));
        EXPECT_EQ(text->tag(), i);
        EXPECT_EQ(text->position(), list->at(i)->position());
        EXPECT_EQ(text->style(), static_cast<Text*>(list->at(i))->style());
    }
}

TEST_F(WidgetTest, RichTextWrapsByCharacterAndFollowsItsLines) {
    const TextStyle style{.size = 20};
    const Size one = Text::measure("国", style);
    auto rich = RichText::create();
    // The width holds four characters, measured rather than assumed, so the test doesn't hang on a
    // font. The height of 0 is replaced by that of the lines.
    rich->setSize({one.width * 4, 0});
    const Color red = Color::hex(0xff0000);
    auto gap = Node::create();
    gap->setSize({one.width * 4, 10});
    rich->append(RichElement::ofText(1, red, "一二三", "", 20));
    rich->append(RichElement::ofText(2, {}, "四五六七八九", "", 20));
    rich->append(RichElement::ofNode(3, {}, gap));
    rich->append(RichElement::ofText(4, {}, "十", "", 20));
    rich->format();

    std::vector<std::string> lines;
    for (const auto& line : rich->lines()) {
        std::string all;
        for (Node* node : line) {
            auto* text = dynamic_cast<Text*>(node);
            // A bar closes each piece of text, so "一二三|四|" shows two elements sharing one line.
            all += text ? text->text() + "|" : "gap";
        }
        lines.push_back(all);
    }
    // The second element fills the one free place of the first line, then a line of four, and
    // leaves one character over. The gap is as wide as a whole line and so gets its own, which
    // makes four lines of text plus 10 in height.
    EXPECT_EQ(lines, (Told{"一二三|四|", "五六七八|", "九|", "gap", "十|"}));
    EXPECT_EQ(rich->size(), (Size{one.width * 4, one.height * 4 + 10}));
    EXPECT_EQ(rich->lines()[0][0]->color(), red);

    rich->removeAllElements();
    // The old lines go when the text is formatted again, and with no elements the height falls
    // back to 0.
    rich->format();
    EXPECT_TRUE(rich->children().empty());
    EXPECT_EQ(rich->size().height, 0);
}

}  // namespace
