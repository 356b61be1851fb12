// The end of a run: the reward, its report, and what happens while the server doesn't accept it.

#include <algorithm>

#include "base/GlobalFunction.h"
#include "engine/core/Director.h"
#include "game/Game.h"
#include "scene/posthouse/PostAction.h"
#include "scene/posthouse/PostHouseGame.h"
#include "scene/posthouse/PostItems.h"
#include "scene/posthouse/PostResultLayer.h"
#include "tool/GameRoleCfgUtils.h"
#include "uiCommon/modelwindow/UIMessgaeLayer.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"
#include "uiLogin/sceneHome/achievement/EventNofityInfo.h"

namespace act = engine::act;

namespace {
constexpr float kPatienceSeconds = 15;  // between two boxes
constexpr int kNoMoreRetries = 2;       // from that many boxes on, their buttons lead back
constexpr std::int8_t kReportKind = 2;
}  // namespace

void PostHouseGame::EndGame() {
    if (pThis_) pThis_->endRun();
}

// The states compare in their declared order, so a second call, from another stake or at the
// finish, changes nothing. Just FinishReached counts as a finished run; from an earlier state,
// FinishPlaced included, he falls.
void PostHouseGame::endRun() {
    if (gameData_.state >= State::Ended) return;
    const bool finished = gameData_.state == State::FinishReached;
    gameData_.state = State::Ended;
    scroll_->pauseScrollAction();
    // Stopped before the slide, which takes him a cell and a half further on, so that no impact is
    // looked for on the way.
    stopTimer(this, &PostHouseGame::checkImpacts);

    const auto pose = finished ? SpritePlayer::playStop(0.1f) : SpritePlayer::playFall(0.12f);
    const auto slide = act::moveBy(finished ? 1.1f : 0.96f, {1.5f * geometry_.cell.width, 0});
    sprPlayer_->stopAllActions();
    // The pose and the slide run together, and the reward is worked out when both are done.
    sprPlayer_->run(act::sequence({act::together({pose, act::ease(slide, engine::Ease::Out2)}),
                                   act::call({this, &PostHouseGame::_actionCallBackStop})}));
    // The first box is due 15 seconds after the end of the run, not after the report, so the slide
    // is part of that time.
    every(this, &PostHouseGame::checkEndGame, kPatienceSeconds);
    kDeedRide.post();
}

void PostHouseGame::_actionCallBackStop() {
    sprPlayer_->pause();
    caculateReward();
}

void PostHouseGame::caculateReward() {
    PostHouseCfgUtils* table = PostHouseCfgUtils::getInstance();
    table->reloadXml();
    const int reached = meters();
    const auto& bands = table->getCfg()->gameEnd.distances;
    // Both ends of a band belong to it, and the first that fits is taken.
    const auto band = std::ranges::find_if(bands, [&](const auto& b) { return b.min <= reached && reached <= b.max; });
    if (band == bands.end() || band->reward.empty()) {
        engine::log("not find distance!");
        return remove();
    }

    resultBand_ = *band;
    resultBand_.distance = reached;
    auto& earnings = resultBand_.reward.front().count;
    // The fixed amount of the band is added before the fraction is cut off: a rate of 0.5, 301
    // metres and an amount of 100 give 250.5, hence 250.
    earnings = static_cast<int>(band->distanceRate * static_cast<float>(reached) + static_cast<float>(earnings));
    // The coins must come last and the earnings first, because PostResultLayer tells them apart by
    // their place. The report is filled after this, so it holds them too.
    resultBand_.reward.push_back({AchievementReward::kSilver, 0, 0, gameData_.silver});
    rewardUpData_ = {.street = kReportKind,
                     .tileX = role()->tile_x,
                     .tileY = role()->tile_y,
                     .direction = role()->direction,
                     .items = resultBand_.reward};
    if (_checkSafeGameData()) return sendReport();

    // With the count at its limit, a click on a box of checkEndGame closes the game and sends no
    // report.
    retryCount_ = kNoMoreRetries;
    const auto box = UIMessgaeLayer::create();  // as it comes, it logs the player out
    box->setDetail("游戏数据异常，请重启游戏");
    addChild(box, kOverlayZ);
}

/// No change of the silver was worth more than one coin.
bool PostHouseGame::_checkSafeGameData() const {
    const POST_CFG::ITEM* coin = PostHouseCfgUtils::getInstance()->getItemWithClassName(SpriteAddSilver::kClass);
    const std::int64_t worth = coin && !coin->reward.empty() ? coin->reward.front().count : 0;
    return worth * gameData_.silverChanges >= gameData_.silver;
}

void PostHouseGame::sendReport() { game()->pbReport(rewardUpData_, {this, &PostHouseGame::netCallBackCaculateReward}); }

void PostHouseGame::netCallBackCaculateReward(Node*, const FullMessage& reply) {
    // A click can send the report again while an earlier one is still unanswered, so two may
    // succeed; the state lets the first one grant. A failure leaves the state at Ended, and a
    // later answer can still count.
    if (gameData_.state == State::Rewarded) return;  // the answer to another try
    if (!GlobalFunction::isMsgSuccess(reply.status)) return GlobalFunction::showMsg("结算奖励失败,请检查网络连接");
    gameData_.state = State::Rewarded;

    CAchievementManager::getInstance()->getRewardContent(resultBand_.reward, "驿站");
    if (GameRoleCfgInfo level; GameRoleCfgUtils::shareInstance()->getRoleInfo(role()->level, level)) {
        role()->addExp(level.exp * game()->getActivityMulInfo());
    }
    // The reward is granted above this check, so a late answer still pays but opens no result
    // window.
    if (!isEntered()) return;  // given up; the next run may be under way

    const auto result = PostResultLayer::create();
    result->setResultInfo(resultBand_);
    // The result hangs on the scene and not on this window, which is removed below.
    engine::Director::instance().scene()->addChild(result, z());
    PostAction::stopPostAction();
    if (postHouseNode_) postHouseNode_->remove();
    remove();
}

void PostHouseGame::checkEndGame() {
    const auto box = UIMessgaeLayer::create();
    box->setDetail(retryCount_ >= kNoMoreRetries ? "请检查网络, 回到驿站休息下吧" : "获取奖励失败，点击确认重新获取");
    box->setNeedEndGame(false);
    box->setAutoClose(false);
    for (const auto button : {UI_MESSAGE_LAYER_OK, UI_MESSAGE_LAYER_CLOSE}) {
        box->addBtnTouchListener({this, &PostHouseGame::BackToPostHouse}, button);
    }
    addChild(box, kMessageZ);
    ++retryCount_;
}

void PostHouseGame::BackToPostHouse(engine::Widget* sender, engine::TouchCode code) {
    if (!GlobalFunction::isTouchEnded(sender, code)) return;
    // The count already includes the box that was clicked. After one box it is 1 and the same
    // report goes out again; from the second on, the window closes.
    if (retryCount_ < kNoMoreRetries) return sendReport();
    remove();
}
