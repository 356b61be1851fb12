/*
 * Checks how actions change a node over time, on a director that is stepped by hand, so the time
 * passed is known and the expected values can be worked out. The fixture puts one node into a
 * running scene for each test and shuts the shared director down afterwards. An action spends its
 * first step on starting, which is why the tests let one step go by before they count time.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"

using namespace engine;

namespace {

class ActionTest : public testing::Test {
protected:
    void SetUp() override {
        auto scene = make<Scene>();
        node = Node::create();
        scene->addChild(node);
        director.run(scene);
        // A step of no length, so that the scene is already running when the test makes its own
        // first step.
        director.step(0);
    }
    void TearDown() override { director.shutdown(); }
    /// Steps of 1/60 s; the first one only starts what is new.
    void frames(int count) {
        for (int i = 0; i < count; ++i) director.step(1 / 60.0f);
    }
    Director& director = Director::instance();
    Ref<Node> node;
};

// Samples each action at half its length and at its end. The node begins at x 10 with an angle of
// 10, so a move by 10 reads 15 and then 20. The jump reads 20 for half the way plus 30 for its
// height. A turn to 350 takes the short way, 20 degrees back, through 0 to -10, while one to 730
// drops a single full turn of the 720 and ends at 370.
TEST_F(ActionTest, ActionsEndWhereTheySay) {
    struct Case {
        const char* name;
        Ref<Action> action;
        std::function<float(Node*)> read;
        float half, end;
    };
    auto x = [](Node* n) { return n->position().x; };
    auto y = [](Node* n) { return n->position().y; };
    auto angle = [](Node* n) { return n->rotation(); };
    const Case cases[] = {
        {"move-by", act::moveBy(1, {10, 0}), x, 15, 20},
        {"move-to", act::moveTo(1, {0.1f, 0}), x, 5.05f, 0.1f},
        {"back again", act::moveBy(1, {10, 0})->reverse(), x, 5, 0},
        {"jump", act::jumpTo(1, {10, 40}, 30), y, 50, 40},
        {"curve", act::curve(1, {{0, 0}, {50, 0}, {100, 0}}), x, 50, 100},
        {"eased in", act::ease(act::moveBy(1, {100, 0}), Ease::In), x, 35, 110},
        {"eased out", act::ease(act::moveBy(1, {100, 0}), Ease::BackOut), x, 118.7698f, 110},
        {"scale", act::scaleTo(1, 3), [](Node* n) { return n->scale(); }, 2, 3},
        {"full turns", act::rotateBy(1, 765), angle, 10 + 382.5f, 775},
        {"the short way", act::rotateTo(1, 350), angle, 0, -10},
        {"a whole turn", act::sequence({act::place({}), act::rotateTo(1, 730)}), angle, 190, 370},
        {"fade", act::fadeOut(1), [](Node* n) { return float(n->opacity()); }, 128, 0},
        {"tint", act::tintBy(1, -55, 0, 100), [](Node* n) { return float(n->color().r); }, 227, 200},
        {"together", act::together({act::moveBy(0.5f, {5, 0}), act::moveBy(1, {10, 0})}), x, 20, 25},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        // Position and angle are reset for each case because many cases change them. Scale,
        // opacity and colour are not, so a second case for one of those would start from where the
        // first ended.
        node->setPosition(10, 0);
        node->setRotation(10);
        node->run(c.action);
        // The 0.3 s are spent on the start and must not count, otherwise the first reading would
        // be taken at 0.8 s.
        director.step(0.3f);
        director.step(0.5f);
        // The wide tolerance leaves room for values kept as whole numbers, such as an opacity of
        // 127.5 that reads 128.
        EXPECT_NEAR(c.read(node), c.half, 0.51) << "half-way";
        director.step(0.5f);
        EXPECT_NEAR(c.read(node), c.end, 1e-3);
        EXPECT_EQ(node->runningActions(), 0);
    }
}

TEST_F(ActionTest, MovesByAddUpAndMovesToDoNot) {
    auto roll = act::moveBy(1, {100, 0});
    node->run(roll);
    node->run(roll);  // running already: a copy
    frames(1);
    director.step(0.5f);
    // The moves add their share to the place they find, so a jump of 500 made from outside
    // survives: 100 + 100 across and 500 up.
    node->setPosition(node->position() + Vec2{0, 500});  // a recycled reel item
    director.step(0.5f);
    EXPECT_EQ(node->position(), (Vec2{200, 500}));
    node->run(act::moveTo(1, {0, 0}));
    node->run(act::moveTo(1, {7, 7}));
    // One step to start, sixty for the second, and one to spare for rounding. Of the two moves to
    // a place, the one run later wins.
    frames(62);
    EXPECT_EQ(node->position(), (Vec2{7, 7}));
}

// Each callback writes its letter and the number of the frame it ran in. Thirty steps make half a
// second, more than the 0.3 s that both have to wait.
TEST_F(ActionTest, ATimerAndAnActionOfEqualLengthEndInTheSameFrame) {
    std::string order;
    node->run(act::sequence({act::delay(0.3f), act::call([&] { order += "a" + std::to_string(director.frame()); })}));
    node->once(Scheduler::Tick([&](float) { order += "t" + std::to_string(director.frame()); }), 0.3f);
    frames(30);
    const auto t = order.find('t');
    ASSERT_NE(t, std::string::npos);
    EXPECT_EQ(order.substr(1, t - 1), order.substr(t + 1));
}

TEST_F(ActionTest, EndlessRoundsNeverSpin) {
    int rounds = 0;
    node->run(act::forever(act::call([&] { ++rounds; })));
    // A round that takes no time could repeat without end inside one step. Both loops here are of
    // that kind, and ten steps must give ten rounds.
    node->run(act::forever(act::sequence({})));
    frames(10);
    EXPECT_EQ(rounds, 10);

    // Surplus time counts for the next round.
    node->stopAllActions();
    node->setPosition(0, 0);
    node->run(act::forever(act::moveBy(0.25f, {10, 0})));
    frames(1);
    // The 0.3 s finish the first round with 0.05 s over. The next step brings the second round to
    // 0.1 s of 0.25, which is 4 of 10 and makes 14; with the surplus dropped it would be 12.
    director.step(0.3f);
    director.step(0.05f);
    EXPECT_NEAR(node->position().x, 14, 1e-4);
}

TEST_F(ActionTest, SequencesPassTimeOnAndStandBeingStopped) {
    std::string order;
    auto say = [&](const char* what) { return act::call([&order, what] { order += what; }); };
    node->run(act::sequence({say("a"), nullptr, act::delay(0.1f), say("b"), act::delay(0.1f), say("c"),
                             act::call([this] { node->stopAllActions(); }), say("never")}));
    frames(1);
    // Longer than both delays together, so all of the steps up to the stop run within this one
    // call. The null entry is passed over, and nothing after the stop may run.
    director.step(0.25f);
    EXPECT_EQ(order, "abc");
    EXPECT_EQ(node->runningActions(), 0);
    EXPECT_EQ(node->run(nullptr), nullptr);
}

TEST_F(ActionTest, AnActionMayStartItselfAnew) {
    std::string order;
    // Declared ahead of its value because the lambda names it. This reference also keeps the
    // action alive while it stops itself in the middle of its own step.
    Ref<Action> round;
    round = act::sequence({act::call([&] {
                               order += "a";
                               node->stopAllActions();
                               if (order.size() < 3) node->run(round);
                           }),
                           act::call([&] { order += "never"; })});
    node->run(round);
    frames(5);
    EXPECT_EQ(order, "aaa");
}

TEST_F(ActionTest, ANewLengthKeepsTheShareDone) {
    Action* move = node->run(act::moveBy(1, {100, 0}), 5);
    frames(1);
    director.step(0.5f);
    // Half the move is done, and under the new length it still is: 2 s of 4. One second more makes
    // three quarters, 75. Had the 0.5 s been kept instead, it would be 37.5.
    node->action(5)->setDuration(4);
    EXPECT_EQ(move->duration(), 4);
    director.step(1);
    EXPECT_FLOAT_EQ(node->position().x, 75);
}

}  // namespace
