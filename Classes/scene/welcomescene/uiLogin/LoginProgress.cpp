/*
 * Drives the loading bar after login and enters the game when it is full. A timer calls
 * updateProgress, which moves the bar one percent per tick towards a target set by finishedSteps_,
 * while doProgress raises that counter as loads report. On its way the bar passes marks at which
 * slow windows are built ahead of time. At 100 percent finish reports the player to the channel
 * and replaces the scene.
 */
#include "uiLogin/LoginProgress.h"

#include "base/GlobalFunction.h"
#include "base/News.h"
#include "engine/core/Director.h"
#include "engine/core/Scheduler.h"
#include "game/GameService.h"
#include "platform/PlatFormSdk.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "scene/warscene/WarResultLayer.h"
#include "scene/warscene/WarScene.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/LoginService.h"
#include "uiLogin/sceneHome/SceneHome.h"
#include "uiLogin/sceneHome/achievement/AchievementLayer.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"
#include "uiLogin/sceneHome/fuben/UIFuben.h"
#include "uiLogin/sceneHome/items/RechargeLayer.h"
#include "uiLogin/sceneHome/items/StoreLayer.h"
#include "uiLogin/sceneHome/items/VipLayer.h"
#include "uiLogin/sceneHome/mail/CMSGLayer.h"
#include "uiLogin/sceneHome/ranking/RanklistLayer.h"

namespace {

/// Nine loads report; the bar is full after eight.
constexpr int kSteps = 9;

/// Windows that are slow to build, at percentages where the bar never rests.
struct Prebuilt {
    // The bar rests at 11, 22, 33, 44, 55, 66, 77 and 88 while it waits for a load. A mark on one
    // of these would build its window again on each tick.
    int percent;
    void (*create)();
};
// The result is dropped, so a window lasts only if its create also stores it, as
// UIModelLayer::cached does.
template <class Window>
void build() {
    Window::create();
}
constexpr Prebuilt kWindows[] = {
    {10, &build<AchievementLayer>}, {20, &build<UIFuben>},       {30, &build<StoreLayer>}, {40, &build<CMSGLayer>},
    {50, &build<WarResultLayer>},   {70, &build<RanklistLayer>}, {75, &build<VipLayer>},   {80, &build<RechargeLayer>},
};

}  // namespace

void LoginProgress::beginProgressSchedule() {
    engine::Scheduler::instance().every(this, &LoginProgress::updateProgress, 0.01f);
    engine::Notifications::instance().observe(this, &LoginProgress::doProgress, news::kLoadingStep);
}

// Runs again in onExit after finish or a failed load has already called it, so it must bear being
// repeated.
void LoginProgress::endProgressSchedule() {
    engine::Scheduler::instance().stop(this, &LoginProgress::updateProgress);
    engine::Notifications::instance().remove(this, news::kLoadingStep);
}

void LoginProgress::onExit() {
    endProgressSchedule();
    Layer::onExit();
}

void LoginProgress::showGuanyuRun() {
    if (!loadingBar_) return;
    const auto rider = GlobalFunction::CreateGuanyuRun();
    rider->setAnchor({0.5f, 0});
    rider->setPosition(0, 0);
    // As a child of the bar, the rider is placed in the bar's own coordinates, which
    // updateProgress relies on.
    loadingBar_->addChild(rider);
    runner_ = rider;
}

void LoginProgress::doProgress(const engine::Payload& outcome) {
    // 1 reports a finished load and -1 a failed one, which stops the bar where it is; other
    // numbers are ignored.
    if (outcome.number() == 1) ++finishedSteps_;
    if (outcome.number() != -1) return;
    endProgressSchedule();
    LoginService::showLoadFailed();
}

void LoginProgress::updateProgress(float) {
    if (!loadingBar_) return;
    const int percent = static_cast<int>(loadingBar_->percent());
    // With no load finished the target is 100 / 9 = 11, with three it is 400 / 9 = 44, and with
    // eight it is 100.
    if (percent < (finishedSteps_ + 1) * 100 / kSteps) {
        loadingBar_->setPercent(static_cast<float>(percent + 1));
        if (runner_) runner_->setPosition((percent + 1) * loadingBar_->size().width / 100, runner_->position().y);
    }
    for (const Prebuilt& window : kWindows) {
        // Compares the value read before this tick's step, so a mark the bar moves past matches
        // exactly once.
        if (window.percent != percent) continue;
        window.create();
        // Takes down a busy overlay that building the window may have put up.
        WaitingLayer::closeLyaer();
    }
    // Reached one tick after the bar was set to 100, so the full bar can be drawn first.
    if (percent == 100) finish();
}

void LoginProgress::finish() {
    if (runner_) runner_->setPosition(loadingBar_->size().width, runner_->position().y);
    endProgressSchedule();
    const LoginService* login = LoginService::getInstance();
    const DEVICE_LOGIN::DOWN_DATA* zone = login->getZone(login->getLastZoneCode());
    // The timer has already stopped, so the message appears once and the player stays on this
    // screen.
    if (!zone) {
        GlobalFunction::showMsg("服务器维护中", this);
        return;
    }
    const GameRoleModule& role = *GameService::getInstance()->getGameRole();
    const auto roleId = static_cast<std::uint64_t>(role.role_id);
    PlatFormSdk* channel = PlatFormSdk::getInstance();
    channel->notifyZone(zone->name, roleId, role.name);
    channel->submitLoginGameRoleData(roleId, role.name, role.level, zone->code, zone->name);

    // A player still at the tutorial step, which LoginLayer sets for those without a role, goes
    // into the tutorial battle instead of the home scene.
    const auto next = NewGuideLayer::isThisStep(kGuideTutorial)
                          ? WarScene::scene(WAR_TYPE_TUTORIAL, WarScene::kTutorialId)
                          : SceneHome::scene();
    engine::Director::instance().replace(next, engine::Transition::CrossFade, 1);
    finishedSteps_ = 0;
    CAchievementManager::getInstance()->updateAchievement();
}
