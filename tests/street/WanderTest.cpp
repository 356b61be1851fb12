#include <chrono>
#include <random>
#include <sstream>
#include <thread>

#include "engine/input/Input.h"
#include "street/Board.h"
#include "support/Clock.h"
#include "uiCommon/modelwindow/ReConnectLayer.h"
#include "uiLogin/sceneHome/SceneHome.h"

// A player who throws the die again and again, and uses or closes whatever opens. For a long run:
//     STREET_TURNS=2000 build/test/tests/test_street --gtest_filter='Wander.*'

namespace {

/// He taps the first of these that is on the screen and that he feels like. The finger gets whatever lies on top there.
constexpr struct {
    const char* target;
    unsigned percent;
} kHabits[] = {
    {"quan", 100},       {"duibaikuang", 100}, {"\"点击任意位置继续\"", 100},
    {"ok", 90},          {"btn_OK", 100},      {"btn_right", 100},
    {"face4", 90},       {"east", 30},         {"anyWay", 100},
    {"btn_use", 50},     {"btn_daJie", 10},    {"btn_baZhan", 15},
    {"btn_jiaoFei", 60}, {"Button1", 10},      {"btn_zhuyeqing", 10},
    {"item2", 10},       {"signup", 20},       {"close", 40},
    {"building4", 100},  {kStay, 3},           {kRemoteDice, 3},
    {"back", 2},         {kDie, 100},
};

struct Wander : testing::Test {
    Wander() {
        // Stamina and orders are full: the client's clock, which runs fast here, adds none.
        enterStreet(session,
                    {"set level 12", "set rewardedLevel 12", "set mobility 30000", "set military 999",
                     "give 2 1001 200", "give 2 1002 200", "give 2 1201 200", "give 2 2031 20", kOwnLargeShop});
        openFeatures();
        run(stage, SceneHome::scene());
        srand48(12);
    }

    static int turns() {
        const char* wanted = std::getenv("STREET_TURNS");
        return wanted ? std::atoi(wanted) : 25;
    }
    bool chance(unsigned percent) { return random() % 100 < percent; }

    /// What "重连" leads to, without the login's screens, which know no test server.
    void logInAgain() {
        engine::Director::instance().popToRoot();
        run(stage, engine::Scene::create());
        engine::notify(news::kSessionEnds);
        UIModelLayer::clearPrestrainLayer();
        session.login();
        run(stage, SceneHome::scene());
    }

    /// A fifth of a second.
    void act() {
        for (const auto& [target, percent] : kHabits) {
            const engine::Node* node = chance(percent) ? stage.driver.find(target) : nullptr;
            if (!node) continue;
            engine::Input::instance().touchDown(0, Board::middleOf(node));
            engine::Input::instance().touchUp(0, Board::middleOf(node));
            ++taps[target];
            break;
        }
        for (int frame = 0; frame < 3; ++frame) engine::runFrame(1.0f / 15);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }

    /// Until the die flies again. `meanwhile` gets the number of the act.
    testing::AssertionResult playTurn(const std::function<void(int)>& meanwhile = [](int) {}) {
        Analytics::calls.clear();
        stage.sounds.clear();
        const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(40);
        for (int acts = 0; countCalls("投掷骰子") == 0; ++acts) {
            if (acts > 2000 && std::chrono::steady_clock::now() > limit) {
                return testing::AssertionFailure() << "locked; " << stage.driver.describe();
            }
            meanwhile(acts);
            act();
        }
        return testing::AssertionSuccess();
    }

    void TearDown() override {
        for (const auto& [target, count] : taps) std::printf("tapped %s %d times\n", target.c_str(), count);
    }

    Session session;
    Stage& stage = session.stage;
    std::mt19937 random{12};
    std::map<std::string, int> taps;
};

/// The lines of the belongings that the street changes.
std::string books() {
    std::istringstream all(Session::belongings());
    std::string kept;
    for (std::string line; std::getline(all, line);) {
        for (const char* kind : {"role", "prop", "estate", "buff"}) {
            if (line.starts_with(kind) && !line.ends_with(" x 0")) kept += line + "\n";
        }
    }
    return kept;
}

}  // namespace

TEST_F(Wander, TheStreetNeverLocks) {
    constexpr const char* kMoods[] = {"hold", "refuse", "silent", "close"};
    constexpr int kCommands[] = {3114, 3114, 3110, 3110, 3109, 3111, 3202, 3552};
    for (int turn = 0; turn < turns(); ++turn) {
        const std::string command = std::to_string(kCommands[random() % std::size(kCommands)]);
        const std::string mood = chance(50) ? kMoods[random() % std::size(kMoods)] : "normal";
        session.server.run(mood + " " + command + " x1");
        const int patience = 5 + static_cast<int>(random() % 30);
        ASSERT_TRUE(playTurn([&](int acts) {
            if (acts % patience == patience - 1) session.server.run("release " + command);
            if (acts % 100 == 99) letPass(30001);
            if (childOf<ReConnectLayer>(stage.scene())) logInAgain();
        })) << "turn "
            << turn << ", " << mood << " " << command;
        session.server.run("release " + command);
        session.server.run("normal");
    }
}

TEST_F(Wander, TheServerKeepsTheSameBooks) {
    // He lets each reply come before he goes on; it would be given up otherwise, as his time runs fast.
    const auto patiently = [this](int) {
        if (WaitingLayer::busy()) session.settle();
    };
    for (int turn = 0; turn < turns(); ++turn) ASSERT_TRUE(playTurn(patiently)) << "turn " << turn;
    for (int acts = 0; !stage.driver.find("building4") || !stage.driver.find("btn_config"); ++acts) {
        ASSERT_LT(acts, 5000) << stage.driver.describe();
        patiently(acts);
        auto* street = childOf<MainScene>(stage.scene());
        if (street && street->mayAct() && !childOf<UIModelLayer>(street) && !childOf<UIModelLayer>(stage.scene())) {
            street->find<engine::Widget>("back")->sendTouch(engine::TouchCode::Ended);
            stage.frames(1);
        } else {
            act();
        }
    }
    session.settle();
    const std::string played = books();
    run(stage, engine::Scene::create());
    session.login();
    EXPECT_EQ(books(), played);
}
