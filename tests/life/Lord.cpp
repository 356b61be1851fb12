/*
 * Takes a lord from the login screen to the hub, through a day's deeds and out again. attend() is
 * the loop beneath it all: it glances at the screen and answers a notice, else the guide, else a
 * battle, until nothing has come up for a while. goHome() runs it before closing each window, and
 * enter() runs it after a tap. books() gives the server's own figures once the outstanding replies
 * are in.
 */
#include "life/Lord.h"

#include "game/Game.h"
#include "scene/NewbieGuide/EmbattleNewGuideLayer.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "scene/warscene/WarScene.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/SceneHome.h"
#include "uiLogin/sceneHome/items/GiftGeneralLayer.h"
#include "uiLogin/sceneHome/player/LevelUpGift.h"
#include "uiLogin/sceneHome/street/UnLock.h"

#include <thread>

namespace {

constexpr double kGlance = 0.2;  // seconds between two looks at the screen
constexpr const char* kAnywhere = "568,400";

}  // namespace

void Lord::logIn() {
    hands_.waitFor("Button_Enter");
    hands_.tap("close");
    // No fight yet stands for no role yet, so at least one must be counted before he logs in
    // again.
    const bool isNew = deeds.fights == 0;
    if (isNew) {
        hands_.tap("Button_Area");
        hands_.tap("\"1区 桃园结义\"");
    }
    hands_.tap("Button_Enter");
    if (isNew) {
        hands_.waitFor("roleMan");
        hands_.tap("create");
    }
    hands_.waitFor(isNew ? "talk" : "btn_config");
    goHome();
}

void Lord::logOut() {
    enter("btn_config");
    hands_.tap("TextButton_BangDing");
    hands_.tap("leave");
    hands_.waitFor("Button_Enter");
}

void Lord::spendTheDay() {
    takeGift();
    openSilkBags();
    // What the first round brings makes him stronger for the second, and holds a few more orders.
    for (int round = 0; round < 2 && nextStage(); ++round) {
        claimAchievements();
        shop();
        useSupplies();
        recruit();
        setOutTeam();
        workOnSeals();
        developTeam();
        campaign();
        openChests();
        walkTheStreet();
    }
    claimAchievements();
}

LOAD_GAME_ROLE::DOWN_DATA Lord::books() {
    // Without this, a deed just sent might not be booked yet. The result is a copy and goes stale
    // with the next deed.
    hands_.settle();
    LOAD_GAME_ROLE::DOWN_DATA base;
    server_.withRole([&](loopback::World&, loopback::Role& role) { base = role.base; });
    return base;
}

// --- Whatever comes up ---

void Lord::attend() {
    constexpr int kCalm = 7;  // glances; a new feature is announced a second after the battle
    constexpr int kMostGlances = 10000;
    // Seven glances of 0.2 seconds make 1.4, which outlasts that second. Whatever comes up starts
    // the count again.
    for (int calm = 0, glances = 0; calm < kCalm; ++glances) {
        if (glances > kMostGlances) hands_.giveUp("the screen never comes to rest");
        hands_.pause(kGlance);
        // After the first quiet glance the pushes are fetched, and the glances that follow can
        // show what they bring.
        if (calm == 1) hands_.settle();
        if (Hands::shown<WaitingLayer>()) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));  // for the server, or for pictures
            calm = 0;
        } else {
            calm = answerNotice() || followGuide() || watchBattle() ? 0 : calm + 1;
        }
    }
}

bool Lord::answerNotice() {
    if (Hands::shown<UnLock>()) {
        hands_.tryTap("close");
    } else if (Hands::shown<LevelUpGift>() || Hands::shown<GiftGeneralLayer>()) {
        hands_.tap("568,60");
    } else {
        return false;
    }
    // True even if the tap missed, so a notice that is still sliding in doesn't count as calm.
    return true;
}

bool Lord::followGuide() {
    if (const auto* drag = Hands::shown<EmbattleNewGuideLayer>()) {
        hands_.pause(1.5);                                                            // the cards slide in
        hands_.pull(&*drag->find("quan"), allShown<engine::ImageView>(drag).back());  // the mark comes last
        return true;
    }
    if (!Hands::shown<NewGuideLayer>()) return false;
    hands_.settle();
    hands_.pause(1);  // he reads, and the window comes to rest
    // A notice may have come up during the wait, and it goes before the guide.
    if (answerNotice()) return true;
    hands_.sees("duibaikuang") ? hands_.tap(kAnywhere) : void(hands_.tryTap("quan"));
    return true;
}

bool Lord::watchBattle() {
    if (!Hands::shown<WarScene>()) return false;
    if (hands_.sees("talk")) {
        hands_.tap(kAnywhere);
    } else if (!hands_.tryTap("btn_OK") && !hands_.tryTap("\"开始战斗\"") && !hands_.tryTap("\"速度X1\"") && maySkip_) {
        hands_.tryTap("\"跳过战斗\"");
    }
    return true;
}

void Lord::goHome() {
    for (int windows = 0;; ++windows) {
        // First, so that a battle or the guide is finished before its windows are closed.
        attend();
        if (Hands::shown<SceneHome>() && !Hands::shown<UIModelLayer>()) return;
        if (windows > 20) hands_.giveUp("he finds no way home");
        if (!hands_.tryTap("btnOK") && !hands_.tryTap("close")) hands_.tryTap("back");
    }
}

void Lord::enter(const std::string& button) {
    hands_.tap(button);
    attend();
}
