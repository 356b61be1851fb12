// Measures the home screen and the windows that it opens, and the post house, for a player in the middle of the game.

#include <unistd.h>

#include <cstdlib>
#include <string>

#include "Goals.h"
#include "Package.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "engine/Engine.h"
#include "game/GameService.h"
#include "scene/posthouse/PostHouse.h"
#include "scene/posthouse/PostItems.h"
#include "scene/posthouse/PostResultLayer.h"
#include "uiLogin/NoticeLayer.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattleLayer.h"
#include "uiLogin/sceneHome/SceneHome.h"
#include "uiLogin/sceneHome/achievement/AchievementLayer.h"
#include "uiLogin/sceneHome/fuben/UIFuben.h"
#include "uiLogin/sceneHome/items/RechargeLayer.h"
#include "uiLogin/sceneHome/items/StoreLayer.h"
#include "uiLogin/sceneHome/items/VipLayer.h"
#include "uiLogin/sceneHome/mail/CMSGLayer.h"
#include "uiLogin/sceneHome/ranking/RanklistLayer.h"

using namespace engine;

namespace {

// Moves the game on by a sixtieth of a second however long the work takes, so animations go
// through the same steps on a slow machine as on a quick one.
void frame() { runFrame(1.0f / 60); }

void fillRole() {
    GameRoleModule& role = *GameService::getInstance()->getGameRole();
    role.role_id = 7;
    role.name = "赵子龙";
    role.level = 30;
    role.exp = 400;
    role.max_exp = 1000;
    role.guide_step = 2803;
    role.day_time = 4000;
    role.formation_loaded = true;
    // Both formations name codes from 3001 to 3012 only, which are the generals that the loop
    // below gives to the player. Widen that loop too when a code outside this range is used.
    role.attack_code = {3001, 3002, 3003, 3004, 3005, 3006, 3007, 3008, 3009};
    role.attack_tian = {1, 1, 1, 2, 2, 2, 3, 3, 3};
    role.defence_code = {3004, 3005, 3006, 3007, 3008, 3009, 3010, 3011, 3012};
    for (int code = 3001; code <= 3012; ++code)
        GameService::getInstance()->addGeneral({.generalCode = code, .sortValue = 1});
    for (int code = 30010; code <= 30120; code += 10) GameService::getInstance()->addProp({.code = code, .count = 1});
}

/// The windows that the loading bar builds.
void buildWindows() {
    UIFuben::create();
    StoreLayer::create();
    VipLayer::create();
    RechargeLayer::create();
    CMSGLayer::create();
    RanklistLayer::create();
    AchievementLayer::create();
}

/// The slowest frame until the window stands filled.
double slowestFrame(const std::function<void()>& open) {
    double slowest = 0;
    for (int i = 0; i < 40; ++i) {
        const double start = now();
        // Opening lies inside the timed span of the first frame, so the work of the touch itself
        // counts too.
        if (i == 0) open();
        frame();
        // Taken before the pause, so the 4 ms below never count. Frames of 3, 9 and 5 ms give 9.
        slowest = std::max(slowest, now() - start);
        usleep(4000);  // pictures load in the background
    }
    return slowest;
}

// Notes the children of the home screen and of its parent before the tap. Whatever stands there
// afterwards and wasn't noted belongs to the opened window and is removed, so the next opening
// starts from the bare home screen.
double openWindow(SceneHome* home, const char* button) {
    std::vector<Node*> before;
    for (Node* parent : {static_cast<Node*>(home), home->parent()}) {
        for (const auto& node : parent->children()) before.push_back(node);
    }
    const double slowest = slowestFrame([&] { home->find<Widget>(button)->sendTouch(TouchCode::Ended); });
    for (Node* parent : {static_cast<Node*>(home), home->parent()}) {
        for (const auto& node : parent->children()) {
            if (std::find(before.begin(), before.end(), node.get()) == before.end()) node->remove();
        }
    }
    // Not timed, so the first frame without the window doesn't burden the next opening.
    frame();
    return slowest;
}

void measureHome() {
    const Ref<Scene> scene = SceneHome::scene();
    Director::instance().run(scene);
    frame();
    // SceneHome has to be the first child of its scene: the cast gives null for anything else, and
    // openWindow needs the pointer.
    auto* home = dynamic_cast<SceneHome*>(scene->children()[0]);

    double slowest = 0;
    std::string which;
    for (const char* button :
         {"building1",   "building2",  "building3",    "btn_bag",     "btn_shop",  "btn_paihang", "btn_friends",
          "btn_msg",     "btn_config", "btn_chengjiu", "goldAdd",     "sivlerAdd", "tiliBtn",     "junLingBtn",
          "adviseBtn_1", "avatar",     "giftBtn",      "bulletinBtn", "adviseBtn", "jinnangBtn"}) {
        // The quickest of five rounds stands for a button, which drops rounds that something else
        // disturbed; the slowest button is then reported. Rounds of 14, 11, 12, 19 and 11 ms give
        // 11, which replaces a former slowest of 10.
        double took = 1e9;
        for (int i = 0; i < 5; ++i) {
            took = std::min(took, openWindow(home, button));
            GlobalFunction::clearTexture();  // pictures are read anew
        }
        if (took <= slowest) continue;
        slowest = took;
        which = button;
    }
    report(("the slowest window to open, " + which).c_str(), slowest, kSmoothOpening, "ms");

    // Set ahead of the notice, so that a listener reads 1506 and no longer the 2803 from fillRole.
    GameService::getInstance()->getGameRole()->guide_step = 1506;
    notify(news::kGuideStep);
    SYSTEM_NOTICE_WORK::DOWN_DATA notice;
    notice.show_times = 100;
    notice.text = "<t><f c='ff0000'>恭喜玩家赵子龙获得名将关羽！</f></t>";
    NoticeLayer::getInstance()->pushSystemNotice(notice);
    // Five seconds of game time pass unmeasured before the sampling starts.
    for (int i = 0; i < 300; ++i) frame();
    report("the home screen with its bar, guide and marquee, a frame", quickest(10, 60, frame), 1.5, "ms");
}

/// On an empty screen, or on what is opened before; its pictures are read anew.
void measureOpening(const std::string& what, const std::function<void(Scene*)>& open,
                    const std::function<void(Scene*)>& before = {}) {
    double best = 1e9;
    for (int round = 0; round < 5; ++round) {
        // A fresh scene each round keeps the windows of earlier rounds from piling up below the
        // new one. What the last round opens stays on the screen, and the callers go on measuring
        // there.
        Director::instance().replace(Scene::create());
        frame();
        GlobalFunction::clearTexture();
        // Only the forty frames of settling matter here; the time is dropped.
        if (before) slowestFrame([&] { before(Director::instance().scene()); });
        best = std::min(best, slowestFrame([&] { open(Director::instance().scene()); }));
    }
    report(("the slowest frame of opening " + what).c_str(), best, kSmoothOpening, "ms");
}

// Puts back the guide step that measureHome has changed. The second report samples the formation
// that the last round of measureOpening left standing.
void measureFormation() {
    GameService::getInstance()->getGameRole()->guide_step = 2803;
    measureOpening("a full formation", [](Scene* scene) { scene->addChild(EmbattleLayer::create()); });
    report("a full formation with three seals, a frame", quickest(10, 60, frame), 2, "ms");
}

// Walks down the tree and hides each SpriteBlock it meets. It doesn't look below a hidden block,
// but goes on with its siblings.
void hideStakes(const Node* node) {
    for (const auto& child : node->children()) {
        dynamic_cast<SpriteBlock*>(child.get()) ? child->setVisible(false) : hideStakes(child);
    }
}

void measurePostHouse() {
    const auto openPostHouse = [](Scene* scene) { scene->addChild(PostHouse::create()); };
    measureOpening("the post house", openPostHouse);
    measureOpening("a run's result", [](Scene* scene) {
        const auto result = PostResultLayer::create();
        result->setResultInfo(PostHouseCfgUtils::getInstance()->getClearMissionCfg());
        scene->addChild(result);
    });
    const auto enter = [](Scene* scene) { scene->find<Widget>("enter")->sendTouch(TouchCode::Ended); };
    // The post house is opened first because the tap needs its "enter" widget; only the frames
    // from the tap on are timed.
    measureOpening("the runner", enter, openPostHouse);

    const Scene* scene = Director::instance().scene();
    double sum = 0, slowest = 0;
    int frames = 0;
    // The course ends when the shown length reaches 58. The label has to begin with a number, as
    // std::stoi throws otherwise.
    for (; std::stoi(scene->find<Text>("lengthValue")->text()) < 58; ++frames) {
        // Repeated before every frame to catch blocks that have joined the scene since, and kept
        // outside the timed span.
        hideStakes(scene);  // nobody steers
        const double start = now();
        frame();
        sum += now() - start;
        slowest = std::max(slowest, now() - start);
    }
    // The mean over the course: 300 frames that took 450 ms together give 1.5 ms.
    report("the runner, a frame", sum / frames, 2, "ms");
    report("the runner, the slowest frame of a course", slowest, 16, "ms");
}

}  // namespace

// The role is filled before any window is built from it, and the windows are built before the
// first measurement, so their building isn't timed. The program ends with 1 when the shell can't
// be made or a goal is missed.
int main() {
    const Shell shell;
    if (!shell) return 1;
    fillRole();
    buildWindows();
    measureHome();
    measureFormation();
    measurePostHouse();
    return allReached ? 0 : 1;
}
