/*
 * Opens the runner game or its help from the post house window and leads a newcomer to the start
 * button. Both hang on the running scene at this window's depth. On a first visit checkNewGuide
 * sets the step and listens for step news, and showNewGuide points at the button while that step
 * lasts.
 */
#include "scene/posthouse/PostHouse.h"

#include "base/GlobalFunction.h"
#include "base/News.h"
#include "engine/core/Director.h"
#include "platform/PlatFormDataWatch.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "scene/posthouse/PostHouseGame.h"
#include "uiCommon/control/Forbidden.h"
#include "uiLogin/sceneHome/street/StreetShared.h"

using engine::Widget;

bool PostHouse::init() {
    if (!loadLayout("yizhan.csb")) return false;
    onTouch("enter", &PostHouse::clickStart);
    onReleased("jiangli", &PostHouse::clickHelp, 1.2f);
    SpritePlayer::readAhead();
    return true;
}

void PostHouse::setAllBtnEnabled(bool enabled) { setUsable(find<Widget>("enter"), enabled); }

void PostHouse::clickStart(Widget* sender, engine::TouchCode code) {
    if (!GlobalFunction::isTouchEnded(sender, code)) return;
    const auto runner = PostHouseGame::create();
    if (!runner) return;
    runner->setPostHouseNode(this);
    engine::Director::instance().scene()->addChild(runner, z());
    PlatFormDataWatch::onEvent("驿站游戏人数");
}

void PostHouse::clickHelp() {
    engine::Director::instance().scene()->addChild(createDefault("yizhan_help.csb", "msg_box"), z());
}

// --- Guide ---

void PostHouse::checkNewGuide() {
    if (!FirstVisit("post", kGuidePostHouse).take()) return;
    NewGuideLayer::gotoNewGuide(kGuidePostHouse);
    engine::Notifications::instance().observe(this, &PostHouse::showNewGuide, news::kGuideStep);
    showNewGuide();
}

void PostHouse::showNewGuide() {
    // The news comes for other steps too. A press on the circle has already moved the step on when
    // its news arrives, so the overlay doesn't return.
    if (!NewGuideLayer::isThisStep(kGuidePostHouse)) return;
    NewGuideLayer::pointAt(find("enter"), "GrogShopLayer", {this, &PostHouse::clickStart});
}
