#pragma once

#include "engine/input/Input.h"
#include "platform/AnalyticsSdk.h"
#include "support/Player.h"
#include "support/Popup.h"
#include "uiLogin/sceneHome/generals/GeneralCardListLayer.h"
#include "uiLogin/sceneHome/generals/GeneralInfoLayer.h"

constexpr int kZhangFei = 3003;
constexpr int kZhaoYun = 3002;

inline GeneralModule& general(int code = kZhangFei) { return *game()->getGeneral(code); }

/// Makes the player a soldier of level 12 with every feature, 100,000 silver, 100 gold and ten of each material. He has
/// two generals, in this order: 张飞 at level 6 with 131 experience, 10 free points and 15 fragments, 赵云 at level 1.
inline void equip(Session& session) {
    for (const char* command : {"set level 12", "set rewardedLevel 12", "set guideStep 2803", "clear 110112",
                                "set silver 50000", "give 1 3003 1", "give 1 3002 1", "give 2 9001 10",
                                "give 2 9002 10", "give 2 9003 11", "give 2 9011 10", "give 2 30030 15"}) {
        session.server.run(command);
    }
    session.ask([](auto& done) { game()->generalTrain({.generalCode = kZhangFei, .items = {{9003, 1}}}, done); });
    session.server.run("set silver 100000");
    session.server.run("set gold 100");
    session.reload();
    store()->sortGenerals();
    session.server.forget();
    Analytics::calls.clear();
}

inline engine::Ref<GeneralCardListLayer> openList(Stage& stage) { return open<GeneralCardListLayer>(stage); }

inline engine::Ref<GeneralInfoLayer> openDetails(Stage& stage, int code = kZhangFei) {
    const auto window = GeneralInfoLayer::create(&general(code));
    openOnScene(window);
    stage.seconds(0.4);
    return window;
}

/// A player with those belongings, and short forms for looking at his screen.
struct Lord : testing::Test {
    Lord() { equip(session); }

    std::string text(const std::string& target) { return engine::Driver::textOf(stage.driver.find(target)); }
    bool shows(const std::string& target) { return stage.driver.find(target) != nullptr; }
    static bool hasRedDot(const engine::Node* widget) { return widget->child(100) != nullptr; }
    /// The bodies of these requests so far, behind the role's id, as numbers of four bytes.
    std::vector<std::vector<int>> sent(int command) {
        session.settle();
        std::vector<std::vector<int>> bodies;
        for (const loopback::Frame& frame : session.server.frames(command)) {
            auto& numbers = bodies.emplace_back((frame.body.size() - 8) / 4);
            std::memcpy(numbers.data(), frame.body.data() + 8, numbers.size() * 4);
        }
        return bodies;
    }
    using Bodies = std::vector<std::vector<int>>;
    /// What the client holds is what the server has booked.
    void expectBooked() {
        session.settle();
        const std::string before = Session::belongings();
        stage.scene()->removeAllChildren();
        session.reload();
        EXPECT_EQ(Session::belongings(), before);
    }

    // A finger besides that of the stage.
    void hold(const std::string& target) {
        const engine::Node* node = stage.driver.find(target);
        ASSERT_TRUE(node) << target;
        finger = node->toWorld({node->size().width / 2, node->size().height / 2});
        engine::Input::instance().touchDown(7, finger);
        stage.frames(1);
    }
    void slide(engine::Vec2 way) {
        engine::Input::instance().touchMove(7, finger += way);
        stage.frames(1);
    }
    void lift() {
        engine::Input::instance().touchUp(7, finger);
        stage.frames(1);
    }

    Session session;
    Stage& stage = session.stage;
    engine::Vec2 finger;
};

inline int reported(const std::string& part) {
    return std::ranges::count_if(Analytics::calls,
                                 [&](const std::string& call) { return call.find(part) != call.npos; });
}
