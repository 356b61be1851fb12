#include "base/GlobalFunction.h"
#include "game/Game.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/fuben/OneKeyClearFubenLayer.h"
#include "uiLogin/sceneHome/fuben/UIFubenMap.h"
#include "uiLogin/sceneHome/fuben/UIFubenSub.h"

void UIFubenSub::OneKeyClearFuben(int count) {
    bool threeStars = false;
    int attacksLeft = 0, tickets = 0, orders = 0;
    const int allowed = UIFubenMap::getOneKeyClearFubenNum(stage_->code, threeStars, attacksLeft, tickets, orders);
    if (!threeStars) return GlobalFunction::showMsg("3星通关的副本才能扫荡哦");
    if (attacksLeft < 1) return GlobalFunction::showMsg("无副本攻打次数, 请点击重置按钮");
    if (tickets < 1) return GlobalFunction::showMsg("无扫荡券了");
    if (allowed < 1) return GlobalFunction::showMsg("军令不足");
    const int sweeps = count > 0 ? count : allowed;
    WaitingLayer::showLayer();
    game()->oneKeyClearFuben(
        {.stageCode = stage_->code, .times = sweeps},
        {this, [this, sweeps](engine::Node*, const FullMessage& reply) { OneKeyClearFubenCallBack(sweeps, reply); }});
}

void UIFubenSub::OneKeyClearFubenCallBack(int sweeps, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    ONE_KEY_CLEAR_FUBEN_WORK::DOWN_DATA sweep;
    if (game()->revOneKeyClearFuben(sweep, reply)) {
        stage_->attacksLeft -= sweeps;
        role()->subMilitary(sweeps * stage_->needMilitary);
        game()->delProp(UIFubenMap::kSweepTicket, sweeps);
        showOneKeyClearFubenReward(sweep);
    } else {
        GlobalFunction::showMsg("扫荡失败...");
    }
    _updateData();
}

void UIFubenSub::showOneKeyClearFubenReward(const ONE_KEY_CLEAR_FUBEN_WORK::DOWN_DATA& sweep) {
    const auto window = sweep.battles.empty() ? nullptr : OneKeyClearFubenLayer::create();
    if (!window) return;
    for (const Rewards& battle : sweep.battles) window->addReward(battle);
    window->updateData();
    addChild(window, kOverlayZ);
}
