/*
 * Drives one off-screen session through the windows of the generals and saves a picture at each
 * stop, without expecting anything. The states build on one another, so their order matters: first
 * a locked feature, then the belongings from equip, then large values written straight into the
 * client's data, and last a role filled anew. Three lambdas do the work: clear empties the scene,
 * shot taps, waits and saves, and details uses both to walk through the windows of one general.
 */
#include "Lord.h"
#include "engine/node/Sprite.h"
#include "tool/GeneralCfgUtils.h"
#include "uiLogin/sceneHome/generals/GeneralTipsLayer.h"

/// All windows and their states, to be looked at: build/.../shots/generals_*.png.
TEST(Generals, Pictures) {
    Session session(engine::Window::Mode::OffScreen);
    // These come before equip because its reload is what brings the server's holdings to the
    // client.
    session.server.run("give 2 30050 12");
    session.server.run("give 2 10010 7");
    equip(session);
    Stage& stage = session.stage;
    const auto background = engine::Sprite::create("kit_bg_hall.png");
    background->setPosition(568, 320);
    const auto clear = [&] {
        stage.scene()->removeAllChildren();
        stage.show(background);
    };
    const auto shot = [&](const std::string& name, std::initializer_list<const char*> taps = {}, double seconds = 0.1) {
        for (const char* target : taps) stage.tap(target);
        stage.seconds(seconds);
        stage.shot("generals_" + name);
    };
    const auto details = [&](const std::string& state, int code) {
        clear();
        openDetails(stage, code);
        shot("skills" + state, {}, 1);
        shot("upgrade" + state, {"btnUpgrade"});
        stage.tap("close");
        stage.tap("btnXiLian");
        // Opening this window asks the server for the free refinings, so the picture has to wait
        // for the answer.
        stage.waitUntil([] { return !WaitingLayer::busy(); });
        shot("refine" + state);
        stage.tap("close");
        shot("points" + state, {"tab2", "Panel2/btnAdd"});
        shot("training" + state, {"tab3", "cailiao1/icon", "cailiao3/icon"});
    };

    // Takes back what equip set for 110112, just for the pictures of the locked state; the same
    // command without the 0 sets it again below.
    session.server.run("clear 110112 0");
    session.reload();
    clear();
    openDetails(stage, kZhaoYun);
    shot("locked", {"btnUpgrade"});
    shot("training_empty", {"tab3"}, 1);
    stage.scene()->removeAllChildren();
    session.server.run("clear 110112");
    session.reload();

    clear();
    openList(stage);
    shot("list");
    details("", kZhangFei);
    stage.tap("btnTraining");
    stage.waitFor("tiLi");
    shot("trained", {}, 0.4);
    shot("break_flash", {"btnTupo"}, 0.4);
    shot("break", {}, 2.5);

    // The most of everything.
    for (int i = 0; const auto& [code, base] : *GeneralCfgUtils::shareInstance()->getGeneralCfgInfo()) {
        if (code >= 5000) break;
        ++i;
        // The numbers vary with i: the first general gets 91 - 1 = 90 and 1 % 7 = 1, the seventh
        // 84 and 0.
        game()->addGeneral({code, 91 - i, i % 7, 0, 0, 0, 0, 12345, 4501 + i % 5, 4403, 90 - i, i});
    }
    role()->level = 60;
    role()->attack_code = {2001, 1007, 1008};
    for (const int code : {9001, 9002, 9003, 9011, 30050}) game()->addProp({.code = code, .count = 9999});
    clear();
    openList(stage);
    shot("list_full");
    stage.drag("wj_item#8", {0, 300});
    shot("list_scrolled");
    GeneralModule& best = general(3005);
    best.level = 89;
    best.hierarchy = 4;
    best.refineSkillCode = 4403;
    details("_largest", 3005);
    role()->sliver = 9999999;
    shot("break_largest", {"btnTupo"}, 3);
    shot("highest_grade", {"btnOK", "btnTupo", "btnOK"}, 1.5);

    clear();
    for (int x = 200; const int code : {1001, 3005, 0}) {
        const auto tips = GeneralTipsLayer::create(code, 90);
        // std::exchange returns the old x and stores the next one, so the three stand at 200, 568
        // and 936.
        tips->setPosition(std::exchange(x, x + 368), 260);
        stage.show(tips);
    }
    shot("tips");
    clear();
    fillRole();
    openList(stage);
    shot("list_empty");
}
