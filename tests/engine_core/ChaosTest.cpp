/*
 * Shakes the node tree with random changes made at awkward moments. Unruly nodes add, remove, move
 * and stop things from inside their own hooks, timers, actions, notices and touches, while two
 * flags in each node check that entering and leaving alternate. The dice are seeded anew for each
 * world, so a failure can be repeated from its seed. The test itself supplies frames, touches and
 * drawing and makes sure that a scene does not stay empty.
 */
#include <gtest/gtest.h>

#include <random>

#include "engine/Engine.h"

using namespace engine;

namespace {

std::minstd_rand dice;
// Both ends are included: upTo(1) tosses a coin, upTo(3) == 0 holds about once in four. The
// argument must not be -1, which would divide by zero, so a list is tested for being empty before
// its size less one is passed.
int upTo(int most) { return static_cast<int>(dice() % static_cast<unsigned>(most + 1)); }

constexpr Notice kChaos("chaos");

std::vector<Ref<Node>> kept;  // nodes held outside the tree

/// Does anything to the tree from each of its hooks, actions, timers and observers, and checks its own life.
struct Unruly : Layer {
    Unruly() { setSize({200, 200}); }
    ~Unruly() override { EXPECT_FALSE(inside) << "gone without leaving"; }
    void onEnter() override {
        // The flag is set and tested before anything else happens, since act() may take this very
        // node out again. Acting on either side of the base call changes the tree both before and
        // after the base class has done its part.
        EXPECT_FALSE(std::exchange(inside, true)) << "entered twice";
        if (upTo(1)) act();
        Layer::onEnter();
        if (upTo(3) == 0) act();
    }
    void onEntered() override {
        // The node may have been taken out between entering and this call, in which case the call
        // must not come.
        EXPECT_TRUE(inside);
        EXPECT_FALSE(std::exchange(announced, true)) << "announced twice";
        act();
    }
    void onExit() override {
        EXPECT_TRUE(std::exchange(inside, false)) << "left twice";
        // Cleared so that a node put back later may be announced once more.
        announced = false;
        if (upTo(3) == 0) act();
        Layer::onExit();
    }
    void beforeDraw() override {
        EXPECT_TRUE(inside);
        if (upTo(9) == 0) act();
    }
    void tick(float) {
        // A timer may fire only while its node is in the tree. hear() makes no such demand, as it
        // also serves callbacks that run on other nodes.
        EXPECT_TRUE(isEntered());
        act();
    }
    void hear() { act(); }

    void act();
    bool inside = false;
    bool announced = false;
};

/// Any node of the tree.
Node* any(Node* from) {
    // Goes one level down about three times in four, so the root and the inner nodes are met as
    // well as the leaves. A null start comes back as null, which act() tests for.
    while (from && !from->children().empty() && upTo(3)) {
        const Children below = from->children();
        from = below[static_cast<std::size_t>(upTo(static_cast<int>(below.size()) - 1))];
    }
    return from;
}

void Unruly::act() {
    Director& director = Director::instance();
    // Held by a Ref because the cases below may take the node out of the tree and with it the last
    // other reference. About one time in four the node changes itself.
    const Ref<Node> node = upTo(3) ? any(director.scene()) : this;
    if (!node) return;
    // Seventeen outcomes, of which three add a child, so that the tree tends to grow; 16 falls to
    // the default.
    switch (upTo(16)) {
        case 0:
        case 1:
        case 2:
            // The child is also held outside, so it outlives its removal and can be put back by
            // case 5. At 200 held nodes no more are made here.
            if (kept.size() < 200) {
                auto child = make<Unruly>();
                kept.emplace_back(child);
                node->addChild(child, upTo(4) - 2);
            }
            break;
        case 3:
            if (node->parent()) node->remove();
            break;
        case 4:
            if (node->parent()) node->detach();
            break;
        case 5:
            if (!kept.empty()) {
                const Ref<Node> back = kept[static_cast<std::size_t>(upTo(static_cast<int>(kept.size()) - 1))];
                bool above = false;
                // Walks from the target up to the root, because adding a node below itself or
                // below one of its own descendants would close the tree into a ring.
                for (Node* n = node; n; n = n->parent()) above = above || n == back;
                if (!above && !back->parent()) node->addChild(back);
            }
            break;
        case 6:
            // Drops up to 19 of the oldest, fewer than are held, and lets those that nothing else
            // refers to be destroyed in the middle of a frame.
            if (kept.size() > 20) kept.erase(kept.begin(), kept.begin() + upTo(19));
            break;
        case 7:
            // The sequence runs on the chosen node but calls this one, and its last step removes
            // the node it is running on.
            node->run(act::sequence({act::delay(0.02f), act::call({this, &Unruly::hear}), act::remove()}));
            break;
        case 8:
            every(this, &Unruly::tick, 0.05f);
            break;
        case 9:
            node->stopAllTimers();
            node->stopAllActions();
            break;
        case 10:
            Notifications::instance().observe(this, &Unruly::hear, kChaos);
            if (upTo(5) == 0) notify(kChaos);
            break;
        case 11:
            Notifications::instance().removeAll(this);
            node->setZ(upTo(4) - 2);
            break;
        case 12:
            if (upTo(9) == 0) {
                auto scene = make<Scene>();
                scene->addChild(make<Unruly>());
                upTo(1) ? director.push(scene)
                        : director.replace(scene, upTo(1) ? Transition::CrossFade : Transition::None, 0.1f);
            }
            break;
        case 13:
            if (upTo(4) == 0) director.pop();
            break;
        case 14: {
            auto listener = make<TouchListener>();
            listener->swallow = upTo(1);
            // The comma lets the tree change first and then tosses for whether the touch is
            // claimed.
            listener->began = [this](const Touch&) { return act(), upTo(1); };
            listener->ended = [this](const Touch&) { act(); };
            listen(listener);
            break;
        }
        case 15:
            Scheduler::instance().once(this, &Unruly::hear, 0.02f);
            if (upTo(3) == 0) dropListeners();
            break;
        default:
            node->run(act::forever(act::sequence({act::moveBy(0.01f, {1, 0}), act::call({this, &Unruly::hear})})), 7);
            // Half of the time the endless action is stopped right after it was started, before it
            // had a step.
            if (upTo(1)) node->stopAction(7);
            break;
    }
}

TEST(Chaos, NodesEnterAndLeaveInTurnWhateverTheirHooksDo) {
    Director& director = Director::instance();
    for (unsigned seed = 1; seed <= 100; ++seed) {
        SCOPED_TRACE(seed);
        dice.seed(seed);
        auto scene = make<Scene>();
        for (int i = 0; i < 5; ++i) scene->addChild(make<Unruly>());
        director.run(scene);
        // Gives up the test's own reference, so a replaced scene can really be destroyed while the
        // world runs on.
        scene = nullptr;
        for (int frame = 0; frame < 60; ++frame) {
            // There may be no scene left after a pop, and one whose nodes have removed each other
            // gets a new child, so that something goes on happening.
            if (director.scene() && director.scene()->children().size() < 3) director.scene()->addChild(make<Unruly>());
            Input::instance().touchDown(0, {10, 10});
            Input::instance().touchUp(0, {10, 10});
            director.step(1 / 60.0f);
            director.draw(Renderer::instance());
        }
        // Nodes held outside are let go first; those still in the tree then have to leave it
        // during the shutdown, or their destructors report it.
        kept.clear();
        director.shutdown();
        // Stops at the first bad seed, which the trace names, instead of burying it under the
        // failures of later ones.
        if (testing::Test::HasFailure()) break;
    }
}

}  // namespace
