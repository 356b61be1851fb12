// Measures the windows of generals, dungeon, items, friends, mail and rankings for a player who has the most of
// everything, against the loopback server. Each is opened for the first time since the start of the program.

#include <chrono>
#include <map>
#include <string>
#include <thread>

#include "Goals.h"
#include "base/Format.h"
#include "engine/Engine.h"
#include "support/Session.h"
#include "tool/GeneralCfgUtils.h"
#include "tool/PropsInfoUtils.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/SceneHome.h"
#include "uiLogin/sceneHome/fuben/UIFuben.h"
#include "uiLogin/sceneHome/items/RechargeLayer.h"
#include "uiLogin/sceneHome/items/StoreLayer.h"
#include "uiLogin/sceneHome/items/VipLayer.h"
#include "uiLogin/sceneHome/mail/CMSGLayer.h"
#include "uiLogin/sceneHome/ranking/RanklistLayer.h"

using namespace engine;

namespace {

constexpr int kRounds = 3;  // the quickest counts: the others were disturbed
constexpr Vec2 kUp{0, 8}, kLeft{-8, 0}, kRight{8, 0};

/// One walk from the home screen through all windows. Targets are those of `Driver`.
constexpr struct Step {
    const char* tap;
    const char* window = nullptr;  // null: only on the way
    const char* filled = nullptr;  // shows when the window stands
    Vec2 scroll{};                 // a frame's way of the finger that drags its list
} kWalk[] = {
    {"building2", "generals", "wj_item", kUp},
    {"wj_item", "a general", "skill1Name"},
    {"btnUpgrade", "skill upgrade", "btn_upgrade"},
    {"close"},
    {"btnXiLian", "refining", "freeBox"},
    {"close"},
    {"tab2", "attribute points", "1key"},
    {"tab3", "training", "btnTraining"},
    {"btnTupo", "break-through", "pointAfter"},
    {"btnOK"},
    {"tupoIcon", "sources of a fragment", "close"},
    {"close"},
    {"close"},
    {"close"},

    {"building1", "dungeon", "flag", kRight},
    {"starBox", "star chests", "starBoxItem1"},
    {"close"},
    {"pass15", "a stage", "btnFight"},
    {"btnPop", "recent clearers", "recent"},
    {"saodangAll", "sweep", "saoDangResult"},
    {"8,8"},
    {"close"},
    {"btnNext", "another chapter", "flag"},
    {"close"},

    {"btn_bag", "bag: items", "bagItem", kUp},
    {"tab2", "bag: fragments", "bagItem", kUp},
    {"tab3", "bag: materials", "bagItem"},
    {"bagItem", "an item", "btn_sell"},
    {"close"},
    {"close"},
    {"btn_shop", "store", "silverNum", kUp},
    {"daoJuframe#5", "an offer", "btn_buy"},
    {"close"},
    {"close"},
    {"goldAdd", "recharge", "chongZhiItem", kLeft},
    {"btnTeQuan", "privileges", "tequan_title"},
    {"close"},
    {"adviseBtn_1", "VIP", "btn1"},
    {"btn1", "VIP: level gifts", "btn1", kUp},
    {"btn2", "VIP: weekly gifts", "btn2"},
    {"close"},

    {"btn_friends", "friends", "item", kLeft},
    {"tab3", "friend requests", "btn_confirm", kLeft},
    {"tab2", "adding friends", "addAll"},
    {"close"},
    {"btn_msg", "mail: letters", "msglistItem", kUp},
    {"tab2", "mail: reports", "msglistItem", kUp},
    {"tab3", "mail: system", "msglistItem", kUp},
    {"568,320", "a mail", "subjectValue"},
    {"close"},
    {"close"},
    {"btn_paihang", "rankings", "Ranking_Item", kUp},
    {"Button_CaiFu", "another ranking", "Ranking_Item"},
    {"close"},

    {"jinnangBtn", "silk bags", "bag1"},
    {"bag2/btn_open_10", "ten silk bags", "award1"},
};

/// Names of five characters, and no two alike, as each new character has to be drawn first.
std::string nameOf(int number) {
    std::string name;
    for (int i = 0; i < 5; ++i) {
        const int letter = 0x4e00 + (number * 5 + i) * 7;
        for (const int byte : {0xe0 | letter >> 12, 0x80 | (letter >> 6 & 63), 0x80 | (letter & 63)}) {
            name += static_cast<char>(byte);
        }
    }
    return name;
}

void giveEverything(Session& session) {
    loopback::GameServer& server = session.server;
    for (const char* command : {"set guideStep 2803", "set level 60", "set rewardedLevel 60", "clear 999999",
                                "set silver 99999999", "set gold 999999"}) {
        server.run(command);
    }
    for (int code = 1; code < 50000; ++code) {
        if (PropsInfoUtils::shareInstance()->getcontent(code)) server.run(strFormat("give 2 %d 999", code));
        if (code < 5000 && GeneralCfgUtils::shareInstance()->getGeneralBaseByCode(code)) {
            server.run(strFormat("give 1 %d 1", code));
        }
    }
    server.withRole([](loopback::World& world, loopback::Role& role) {
        for (int i = 0; i < 2 * world.rules.system("friend_count_max"); ++i) {
            loopback::Role other = world.roles.begin()->second;
            other.id = 900000 + i;
            other.name = nameOf(i);
            (i % 2 ? role.friends : role.requests).insert(other.id);
            world.roles.emplace(other.id, other);
        }
    });
    for (int i = 0; i < 60; ++i) {  // more the server doesn't send
        const std::string text = nameOf(100 + i) + " " + nameOf(160 + i) + "，请主公查收。";
        server.run("push letter " + nameOf(i) + " " + text);
        server.run("push mail " + text + " 2,9001,5 2,30010,5");
        server.run(strFormat("push report %d %d 5", 1 + i % 2, 1000 + i));
    }
    session.settle();
    session.reload();
    for (GeneralModule* general : game()->getGeneralsList()) general->level = 50;
}

/// With the windows that the loading bar builds.
void goHome(Stage& stage) {
    UIFuben::create();
    StoreLayer::create();
    VipLayer::create();
    RechargeLayer::create();
    CMSGLayer::create();
    RanklistLayer::create();
    Director::instance().replace(SceneHome::scene());
    stage.seconds(2);
}

/// The time of what the finger does and of the frame after it.
double frame(const std::function<void()>& finger = [] {}) {
    // In real time, which the server and the thread that reads pictures ahead would have too.
    const auto next = std::chrono::steady_clock::now() + std::chrono::microseconds(16667);
    Window::instance().paintEvery(1);
    const double took = quickest(1, 1, [&] {
        finger();
        runFrame(1.0f / 60);
    });
    Window::instance().paintEvery(60);  // for the frames that aren't measured
    std::this_thread::sleep_until(next);
    return took;
}

/// The slowest frame from the touch until the window has stood filled for a moment; negative if it never does.
double tap(Stage& stage, const Step& step) {
    Vec2 at;
    if (std::sscanf(step.tap, "%f,%f", &at.x, &at.y) != 2) {
        const Node* target = stage.driver.find(step.tap);
        if (!target) return -1;
        at = target->toWorld({target->size().width / 2, target->size().height / 2});
    }
    double slowest = frame([&] { Input::instance().touchDown(0, at); });
    slowest = std::max(slowest, frame([&] { Input::instance().touchUp(0, at); }));
    for (int frames = 0, standing = 0; standing < 30; ++frames) {
        if (frames == 240) return -1;
        slowest = std::max(slowest, frame());
        const bool filled = !WaitingLayer::busy() && (!step.filled || stage.driver.find(step.filled));
        standing = filled ? standing + 1 : 0;
    }
    return slowest;
}

/// The mean frame of a drag there and back.
double scroll(Stage& stage, Vec2 way) {
    constexpr int kFrames = 40;
    Vec2 at{568, 300};
    double sum = 0;
    Input::instance().touchDown(0, at);
    for (int i = 0; i < kFrames; ++i) {
        at += way * (i < kFrames / 2 ? 1 : -1);
        sum += frame([&] { Input::instance().touchMove(0, at); });
    }
    stage.seconds(0.2);  // a finger at rest flings nothing
    Input::instance().touchUp(0, at);
    stage.seconds(0.6);
    return sum / kFrames;
}

struct Times {
    double opening = 1e9;
    double scrolling = 1e9;
};

void walk(std::map<const Step*, Times>& best) {
    Session session(Window::Mode::OffScreen);
    giveEverything(session);
    goHome(session.stage);
    for (const Step& step : kWalk) {
        const double slowest = tap(session.stage, step);
        if (slowest < 0) {
            std::printf("stuck after a tap on %s: %s\n", step.tap, session.stage.driver.describe().c_str());
            allReached = false;
            continue;
        }
        Times& times = best[&step];
        times.opening = std::min(times.opening, slowest);
        if (step.scroll != Vec2{}) times.scrolling = std::min(times.scrolling, scroll(session.stage, step.scroll));
    }
}

}  // namespace

int main(int count, char** words) {
    std::map<const Step*, Times> best;
    for (int round = count > 1 ? std::atoi(words[1]) : kRounds; round > 0; --round) walk(best);
    for (const auto& [step, times] : best) {
        if (!step->window) continue;
        report(strFormat("%s, the slowest frame of its opening", step->window).c_str(), times.opening, kSmoothOpening,
               "ms");
        if (step->scroll != Vec2{}) report("    a frame of scrolling", times.scrolling, 2, "ms");
    }
    return allReached ? 0 : 1;
}
