/*
 * Drives the engine one frame at a time and compares what scenes, timers, actions, touches and
 * notifications did with an expected text. Hooks and callbacks append short marks to the shared
 * string told, and take() hands that text over and empties it, so a comparison covers what
 * happened since the one before. The fixture puts a plain scene on the screen first. Scene changes
 * and the like are only asked for by the tests; a call of frame(), which steps and then draws,
 * carries them out.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"

using namespace engine;

namespace {

constexpr Notice kNews("news");

std::string told;

/// Writes down its hooks: "+a" enters, "*a" entered, "-a" leaves, "~a" is gone.
template <class Base>
struct Teller : Base {
    // The base depends on the template parameter, so setName() is found only through this.
    explicit Teller(std::string name) { this->setName(std::move(name)); }
    // The base part still lives while this body runs, so the name can be read for the last mark.
    ~Teller() override { say("~"); }
    // The mark goes before the base call, so whatever the base sets off on entering is written
    // after it.
    void onEnter() override {
        say("+");
        Base::onEnter();
    }
    void onEntered() override { say("*"); }
    void onExit() override { say("-"); }
    void say(const char* what) { told += what + this->name() + " "; }
};
using TellingScene = Teller<Scene>;

class SceneTest : public testing::Test {
protected:
    // The scene enters in this first frame. Clearing told afterwards lets a test start from an
    // empty text.
    void SetUp() override {
        scene = make<Scene>();
        director.run(scene);
        frame();
        told.clear();
    }
    // The fixture drops its own reference first, so that it doesn't keep the scene alive through
    // the shutdown.
    void TearDown() override {
        scene = nullptr;
        director.shutdown();
    }
    // Drawing is part of it because beforeDraw() hooks run only then. The default is one sixtieth
    // of a second.
    void frame(float seconds = 1 / 60.0f) {
        director.step(seconds);
        director.draw(Renderer::instance());
    }
    std::string take() { return std::exchange(told, {}); }

    Director& director = Director::instance();
    Ref<Scene> scene;
};

/// Only the scene holds it; its own callback takes it off the screen.
struct Suicidal : Layer {
    ~Suicidal() override { told += "gone "; }
    // Reads its size after remove() to show that the object outlives the call that took it off.
    // The mark "closed 1" must therefore come before "gone".
    void close() {
        remove();
        told += "closed " + std::to_string(size().width == 1136) + " ";  // still usable
    }
    bool closeOnTouch(const Touch&) {
        close();
        return true;
    }
    // Closes for tag 1 alone, so the rows that leave the tag as it is aren't closed by drawing.
    void beforeDraw() override {
        if (tag() == 1) close();
    }
};

// A row arms one kind of caller, which then runs close() while the scene is the only owner. The
// expected "closed 1 gone " says that close() ran once, got to its end, and that the window died
// by the second frame.
TEST_F(SceneTest, AWindowMayRemoveItselfFromWhateverCallsIt) {
    // In the first row a delay follows the call, so the sequence still has work left when its node
    // goes away.
    const std::pair<const char*, std::function<void(Suicidal*)>> ways[] = {
        {"action", [](auto* w) { w->run(act::sequence({act::call({w, &Suicidal::close}), act::delay(1)})); }},
        {"timer", [](auto* w) { w->every(w, &Suicidal::close); }},
        {"service timer", [](auto* w) { Scheduler::instance().once(w, &Suicidal::close); }},
        {"other thread", [](auto* w) { Director::instance().runOnMain([w] { w->close(); }); }},
        {"hook", [](auto* w) { w->setTag(1); }},
        {"touch",
         [](auto* w) {
             auto listener = make<TouchListener>();
             listener->began = [w](const Touch& touch) { return w->closeOnTouch(touch); };
             w->listen(listener);
             Input::instance().touchDown(1, {5, 5});
             Input::instance().touchUp(1, {5, 5});
         }},
        {"notification",
         [this](auto* w) {
             Notifications::instance().observe(w, &Suicidal::close, kNews);
             // The notification is sent from an action of the scene, so the window goes while that
             // action is being run.
             scene->run(act::call([] { notify(kNews); }));
         }},
    };
    for (const auto& [name, arm] : ways) {
        SCOPED_TRACE(name);
        auto window = make<Suicidal>();
        scene->addChild(window);
        arm(window);
        // If this reference stayed, the window would outlive both frames and "gone" would be
        // missing from the text.
        window = nullptr;
        frame();
        // A second frame also shows that nothing calls the window again, since another close()
        // would add a second "closed".
        frame();
        EXPECT_EQ(take(), "closed 1 gone ");
    }
}

TEST_F(SceneTest, ScenesEnterAndLeaveInOrder) {
    auto a = make<TellingScene>("a");
    auto hud = make<Teller<Layer>>("hud");
    a->addChild(hud);
    // From here the scene alone holds the layer.
    hud = nullptr;
    director.replace(a);
    EXPECT_EQ(director.scene(), scene) << "a change waits for the next frame";
    frame();
    // Entering goes from parent to child, but "entered" is told to the child first.
    EXPECT_EQ(take(), "+a +hud *hud *a ");

    // The test lets go of the scene, so only the director keeps it while "b" lies on top. That
    // "~a" is missing below shows it is kept.
    a = nullptr;
    director.push(make<TellingScene>("b"));
    frame();
    EXPECT_EQ(take(), "-a -hud +b *b ");
    director.pop();
    frame();
    // The popped scene is destroyed last, after the one below it has fully entered.
    EXPECT_EQ(take(), "-b +a +hud *hud *a ~b ");

    // Passed through only: "c" never enters.
    director.push(make<TellingScene>("c"));
    // Both changes come before one frame, so "a" leaves once and only the last scene asked for
    // enters.
    director.replace(make<TellingScene>("d"));
    frame();
    EXPECT_EQ(take(), "-a -hud +d *d ~c ");

    director.replace(make<TellingScene>("e"), Transition::CrossFade, 1);
    frame();
    // During the fade both scenes are there: "e" has entered, but its "*" and the "-d" wait for
    // the end.
    EXPECT_EQ(take(), "+e ");
    EXPECT_EQ(director.scene()->name(), "e");
    frame(5);  // however long the new scene took to load, its fade begins at the beginning
    // The five seconds weren't counted, so the fade of one second now stands at 0.9. The next 0.2
    // takes it past its end.
    frame(0.9f);
    EXPECT_EQ(take(), "");
    frame(0.2f);
    EXPECT_EQ(take(), "-d *e ~d ");
    // The stack is "a" with "e" on top. Going to the root leaves "a", and the two pops after it
    // don't take the last scene away, as "a" enters below.
    director.popToRoot();
    director.pop();
    director.pop();
    frame();
    EXPECT_EQ(take(), "-e +a +hud *hud *a ~e ");
}

TEST_F(SceneTest, ActionsAndTimersRestWhileTheirNodeIsOffTheScreen) {
    auto node = Node::create();
    int ticks = 0;
    node->run(act::moveBy(1, {60, 0}));
    node->every(Scheduler::Tick([&](float) { ++ticks; }));
    // Neither the action nor the timer moves on, because the node isn't in the scene yet.
    frame(5);
    EXPECT_EQ(node->position().x, 0);
    scene->addChild(node);
    frame(5);  // the first step counts nothing, however long the frame took
    EXPECT_EQ(node->position().x, 0);
    EXPECT_EQ(ticks, 1);
    frame(0.5f);
    EXPECT_FLOAT_EQ(node->position().x, 30);

    // Detaching keeps actions and timers for a later return, unlike remove() further down.
    node->detach();
    frame(0.25f);
    scene->addChild(node);
    // A frame of no length still ticks the timer, from 2 to 3. The place stays at 30, so the
    // quarter second spent off the screen isn't made up for.
    frame(0);
    EXPECT_FLOAT_EQ(node->position().x, 30);
    EXPECT_EQ(ticks, 3);

    node->remove();
    scene->addChild(node);
    // Two frames, because a first step may count nothing; an action that had survived would show
    // in the second.
    frame(1);
    frame(1);
    EXPECT_FLOAT_EQ(node->position().x, 30) << "removal ends them for good";
    EXPECT_EQ(ticks, 3);
}

TEST_F(SceneTest, ABackgroundStayCountsNothing) {
    float seen = 0;
    Scheduler::instance().every(Scheduler::Tick(scene.get(), [&](float dt) { seen += dt; }));
    // Uses up the timer's first step, which counts nothing. Otherwise a sixtieth would be in the
    // sum.
    frame();
    director.stopFrames();
    frame(60);
    director.startFrames();
    // The first frame after the start counts nothing either, so of the three long frames only the
    // last adds its 1 second.
    frame(60);
    frame(1);
    EXPECT_FLOAT_EQ(seen, 1);
}

TEST_F(SceneTest, TimersCountWhatTheComputerHasSleptActionsDoNot) {
    auto node = Node::create();
    float seen = 0;
    node->run(act::moveBy(2, {60, 0}));
    node->every(Scheduler::Tick([&](float dt) { seen += dt; }));
    scene->addChild(node);
    frame();
    // The second argument is time slept. The timer gets 1 + 3600 seconds, while the action gets 1
    // of its 2 seconds and so goes half of 60.
    director.step(1, 3600);
    EXPECT_FLOAT_EQ(node->position().x, 30);
    EXPECT_FLOAT_EQ(seen, 3601);
}

TEST_F(SceneTest, AHiddenProgramLetsGoOfItsFingers) {
    auto button = Button::create();
    button->setSize({100, 100});
    std::string codes;
    button->onTouch([&](Widget*, TouchCode code) { codes += std::to_string(static_cast<int>(code)); });
    scene->addChild(button);
    Input::instance().touchDown(0, {10, 10});
    frame();
    Window::instance().setBackground(true);  // the finger lifts where nobody sees it
    Window::instance().setBackground(false);
    frame();
    // The button gets 0 for the press and 3 when the finger is taken away. A tap that ends
    // normally gives 0 and 2, as below.
    EXPECT_EQ(codes, "03");
    // The same finger number can press again, so the lost touch left nothing behind.
    Input::instance().touchDown(0, {10, 10});
    Input::instance().touchUp(0, {10, 10});
    frame();
    EXPECT_EQ(codes, "0302");
}

TEST_F(SceneTest, CallbacksAreKnownByTargetAndMember) {
    struct Base : Object {
        void tick(float) {}
        void tock(float) {}
    };
    struct Sub : Base {
        // Hides the base's method instead of overriding it, so the two are different members under
        // one name.
        void tick(float) {}
        Scheduler::Tick inherited() { return {this, &Base::tick}; }
    };
    struct Stranger : Object {
        void tick(float) {}
    };
    auto sub = make<Sub>();
    auto other = make<Sub>();
    auto stranger = make<Stranger>();
    // Made from a base pointer, while inherited() passes a Sub pointer with the same member. The
    // two must still be equal.
    const Scheduler::Tick tick(static_cast<Base*>(sub), &Base::tick);
    EXPECT_TRUE(tick == sub->inherited()) << "named by a subclass";
    EXPECT_FALSE(tick == Scheduler::Tick(sub, &Sub::tick)) << "another member of the same name";
    EXPECT_FALSE(tick == Scheduler::Tick(sub, &Base::tock));
    EXPECT_FALSE(tick == other->inherited());
    // This comparison leaves the target out: two objects, one member. The class still counts, as
    // the next line shows.
    EXPECT_TRUE(tick.sameMember(other->inherited()));
    EXPECT_FALSE(tick.sameMember(Scheduler::Tick(stranger, &Stranger::tick)));
    EXPECT_TRUE(tick.targets(sub));
}

TEST_F(SceneTest, WalksStandChangesByWhatTheyCall) {
    // Each observer withdraws the next one and adds another: removed ones are silent, added ones wait.
    struct Ear : Object {
        Ear* next = nullptr;
        Ref<Ear> late;
        void hear() {
            told += "h";
            if (next) Notifications::instance().removeAll(next);
            // Adds one observer at most, so the number of marks stays easy to foresee.
            if (late) return;
            late = make<Ear>();
            Notifications::instance().observe(late.get(), &Ear::hear, kNews);
        }
    };
    auto first = make<Ear>();
    auto second = make<Ear>();
    first->next = second;
    Notifications::instance().observe(first.get(), &Ear::hear, kNews);
    Notifications::instance().observe(second.get(), &Ear::hear, kNews);
    notify(kNews);
    EXPECT_EQ(take(), "h");
    // The second was withdrawn, so "hh" comes from the first and from the one it added. That one
    // adds another in turn, which again has to wait.
    notify(kNews);
    EXPECT_EQ(take(), "hh");

    // Children that remove their sisters while the frame draws them.
    struct Bully : Node {
        void beforeDraw() override {
            told += "b";
            // Removes nodes while the parent is being drawn. Of the two children only the first
            // one drawn gets to write its "b".
            for (Node* sister : parent()->children()) {
                if (sister != this) sister->remove();
            }
            parent()->addChild(make<Bully>(), -1);
        }
    };
    scene->addChild(make<Bully>());
    scene->addChild(make<Bully>());
    frame();
    EXPECT_EQ(take(), "b");
}

TEST_F(SceneTest, ATouchGoesToTheTopmostWhoClaimsIt) {
    auto listenOn = [](Node* node, std::string name, bool claims, bool swallows) {
        auto listener = make<TouchListener>();
        // The comma writes the name first and then returns claims. Capturing by value lets the
        // callback outlive this helper's arguments.
        listener->began = [=](const Touch&) { return told += name, claims; };
        listener->moved = [=](const Touch& touch) { told += name + "m" + std::to_string(int(touch.delta().x)); };
        listener->ended = [=](const Touch&) { told += name + "e"; };
        listener->swallow = swallows;
        node->listen(listener);
    };
    auto below = Layer::create();
    auto above = Layer::create();
    auto behind = Layer::create();
    auto front = Layer::create();
    scene->addChild(above, 2);
    scene->addChild(below, 1);
    above->addChild(behind, -1);
    above->addChild(front);
    listenOn(below, "0", true, true);
    listenOn(behind, "1", true, true);
    listenOn(above, "2", true, false);
    listenOn(front, "3", false, true);
    auto tap = [&] {
        Input::instance().touchDown(7, {10, 10});
        Input::instance().touchMove(7, {15, 10});
        Input::instance().touchUp(7, {15, 10});
        frame();
        return take();
    };
    // "3" is on top but doesn't claim, so its swallowing has no effect. "2" claims and lets the
    // touch through, "1" claims and swallows it, and "0" is never asked. Moves and ends go to 2
    // and 1 only, with 15 - 10 = 5 as the step.
    EXPECT_EQ(tap(), "3212m51m52e1e");
    behind->setVisible(false);
    // A hidden node isn't asked, so the touch gets through to "0".
    EXPECT_EQ(tap(), "3202m50m52e0e");

    // What leaves the screen hears nothing more of its touch.
    Input::instance().touchDown(7, {10, 10});
    frame();
    take();
    // "2" had claimed the touch too, but it leaves before the finger lifts, so only "0" hears the
    // end.
    above->detach();
    Input::instance().touchUp(7, {15, 10});
    frame();
    EXPECT_EQ(take(), "0e");
}

TEST_F(SceneTest, PlacesFollowAnchorsScalesAndTurns) {
    auto panel = Node::create();
    panel->setSize({200, 100});
    panel->setAnchor({0.5f, 0.5f});
    panel->setPosition(300, 200);
    panel->setScale(2);
    scene->addChild(panel);
    auto dot = Node::create();
    dot->setPosition(200, 100);
    panel->addChild(dot);
    // The panel's lower left corner is at 300 - 200 / 2 * 2 = 100 and 200 - 100 / 2 * 2 = 100. The
    // dot adds twice its own place: 100 + 400 and 100 + 200.
    EXPECT_EQ(dot->worldPosition(), (Vec2{500, 300}));
    EXPECT_EQ(panel->boundingBox(), (Rect{100, 100, 400, 200}));
    panel->setScale(1);
    panel->setRotation(90);  // clockwise: the upper right corner swings down
    // From the middle the dot is (100, 50) away. A clockwise quarter turn makes that (50, -100),
    // which gives (350, 100).
    EXPECT_NEAR(dot->worldPosition().x, 350, 1e-3);
    EXPECT_NEAR(dot->worldPosition().y, 100, 1e-3);
    EXPECT_NEAR(panel->toLocal({350, 100}).x, 200, 1e-3);

    auto layer = Layer::create();
    layer->setPosition(10, 20);
    scene->addChild(layer);
    // The layer's own origin lies exactly at its position, without the shift by an anchor that the
    // panel has.
    EXPECT_EQ(layer->toWorld({0, 0}), (Vec2{10, 20}));
}

}  // namespace
