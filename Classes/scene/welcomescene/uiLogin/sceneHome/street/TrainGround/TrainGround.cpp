/*
 * Asks the server how the tournament stands and replaces itself with the page for that phase. init
 * arms mustAsk_, the first onEntered sends the query, and the reply fills the shared arena record,
 * from which pageFor picks the page. A separate path starts the guide on a first visit.
 */
#include "uiLogin/sceneHome/street/TrainGround/TrainGround.h"

#include "engine/core/Director.h"
#include "game/Game.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/street/StreetShared.h"
#include "uiLogin/sceneHome/street/TrainGround/ApplyBudokai.h"
#include "uiLogin/sceneHome/street/TrainGround/Budokai.h"
#include "uiLogin/sceneHome/street/TrainGround/TrainGroundShared.h"
#include "uiLogin/sceneHome/street/TrainGround/worshipAndChallenge.h"

namespace {

enum State { kTournament = 1, kChampion = 2 };

/// Null when there is nothing to show.
engine::Ref<TrainGround> pageFor(const QueryArenaModule& arena) {
    if (arena.state == kChampion) return worshipAndChallenge::create();
    if (arena.state != kTournament) return nullptr;
    // The tournament state covers two phases, told apart by signUpTime: above 0 is sign-up,
    // otherwise the bracket.
    if (arena.signUpTime > 0) return ApplyBudokai::create();
    return Budokai::create();
}

}  // namespace

QueryArenaModule* TrainGround::getArenaModule() { return ::getArenaModule(); }

int TrainGround::silverOf(const std::vector<AchievementReward::VecData>& needs) {
    return needs.empty() ? 0 : needs.front().count;
}

bool TrainGround::init() {
    setName("TrainGround");
    mustAsk_ = true;
    return true;
}

// Not in the set-up: a failed send answers at once, and the answer needs the parent.
void TrainGround::onEntered() {
    if (!std::exchange(mustAsk_, false)) return;
    WaitingLayer::showLayer();
    game()->queryBudokaiProgress({this, &TrainGround::queryTrainGroundNetCallBack});
}

void TrainGround::queryTrainGroundNetCallBack(engine::Node*, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    game()->revBudokaiProgress(reply, getArenaModule());
    // The record has been passed the reply by now; without a parent there is just nowhere to put a
    // page.
    if (!parent()) return;
    if (const auto page = pageFor(*getArenaModule())) {
        page->updateData();
        parent()->addChild(page, z(), tag());
        page->openModelLayer();
        // setAllBtnEnabled may have been called on this node before the page existed. It only
        // stored the flag, which is handed on here.
        if (!allBtnEnabled_) page->setAllBtnEnabled(false);
    }
    // Comes last, since the page takes its parent, z and tag from this node.
    remove();
}

void TrainGround::checkNewGuide() {
    if (!FirstVisit("jiaoChang", kGuideTrainGround).take()) return;
    NewGuideLayer::gotoNewGuide(kGuideTrainGround);
    showNewGuide();
}

void TrainGround::showNewGuide() {
    const auto guide = NewGuideLayer::showGuidLayer("GeneralPromoteLayer", this, {}, {}, true, false);
    if (!guide) return;
    guide->setNewGuideInfo(role()->guide_step);
    // Hangs on the scene, not on this node, which queryTrainGroundNetCallBack removes.
    engine::Director::instance().scene()->addChild(guide, kTopZ);
}
