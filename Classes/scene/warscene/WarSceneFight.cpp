/*
 * Takes a battle from the press on the start button to its result and, if wanted, round again. The
 * formation is saved first if it has changed, then the fight is requested by war type, and the
 * reply fills report_ before beginFight moves state_ to Reported. That state gives the start
 * button its second meaning, to skip. Both the skip and the normal end go through warEnd, which
 * shows the result or leaves. A new fight or a replay first waits for the queued batches, then
 * rewinds the scene; a failed request leaves through BeginQuitEvent.
 */
#include <algorithm>

#include "base/GlobalFunction.h"
#include "base/News.h"
#include "data/ConfigUtils.h"
#include "engine/core/Director.h"
#include "game/Game.h"
#include "platform/PlatFormDataWatch.h"
#include "scene/warscene/GeneralWarSprite.h"
#include "scene/warscene/WarResultLayer.h"
#include "scene/warscene/WarScene.h"
#include "tool/MonsterCfgUtils.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattleLayer.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/GeneralAvatar.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/GeneralDetailTipsLayer.h"
#include "uiLogin/sceneHome/fuben/UIFuben.h"
#include "uiLogin/sceneHome/fuben/UIFubenMap.h"
#include "uiLogin/sceneHome/fuben/UIFubenSub.h"
#include "uiLogin/sceneHome/street/TrainGround/TrainGroundShared.h"

using engine::TouchCode;

namespace {

constexpr int kAllStars = 3;
constexpr int kResultZ = 200;
constexpr int kRobberyStamina = 3;
constexpr int kFirstChapterReward = 1000;
constexpr const char* kSpeedSetting = "war_play_speed";

/// With 0 everything happens at once.
void setSpeedFactor(int factor) {
    GlobalFunction::setCurFightingUnitTime(factor);
    GlobalFunction::setCurSettleUnitTime(factor);
}

}  // namespace

// --- The start button ---

void WarScene::clickStartBtn(engine::Widget*, TouchCode code) {
    if (code != TouchCode::Ended || ignoresButtons()) return;
    tipsLayer_->CloseTips();
    // With a report at hand the press means skip. CanEndWar itself tells the player when a stage
    // or the tutorial refuses.
    if (state_ >= State::Reported) {
        if (CanEndWar()) breakOff();
        return;
    }
    // During the slide of the formation embattleIng_ is true, and a press does nothing.
    if ((!isWatched() && refusesEmptyFormation()) || embattleIng_) return;
    if (isEditing()) confirmEvent();

    WaitingLayer::showLayer();
    EndPromptStartWar();
    // The tutorial reads its fight from a local record, so it returns before any request.
    if (war_type_ == WAR_TYPE_TUTORIAL) return startTutorial();
    if (UIFubenMap::isFirstEnterChapter() && UIFubenSub::isEnterWithClick() && UIFuben::findLastChapter() == 0) {
        FillReword();
    }
    // A replay has no formation of the player's to save.
    isReplay() ? requestFight() : saveFormationAndFight();
}

void WarScene::startTutorial() {
    // The record has to be read before getAttackRecord can fill report_ from it.
    game()->readLocalFightingRecord(stageCode());
    game()->getAttackRecord(report_);
    if (fighting_id_ != kTutorialId) engine::notify(news::kStageFought, "3");
    beginFight(false);
}

void WarScene::FillReword() {
    AchievementReward::UP_DATA claim{.code = kFirstChapterReward, .times = role()->chapter_opened};
    game()->getRewardByTimes(claim, {game(), &GameService::defaultGetRewardByTimesCallBack});
}

void WarScene::saveFormationAndFight() {
    // Newcomers are appended and a move changes only the slot, so the list may run 4, 0, 2 until
    // it is sorted to 0, 2, 4.
    std::ranges::sort(attackFighters_, {}, [](const auto& fighter) { return fighter->slot; });
    // An unchanged formation needs no saving, and the fight is requested at once.
    if (!EmbattleLayer::isNeedEmbattleSetting(attackEmbattle_, em_attack)) return requestFight();
    game()->embattleSetting(attackEmbattle_, em_attack, {this, &WarScene::callBackEmbattleEvent});
}

void WarScene::callBackEmbattleEvent(engine::Node*, const FullMessage& reply) {
    // The fight is requested only after the formation was accepted. On a refusal state_ stays as
    // it is, so the player can press start again.
    if (game()->revEmbattleSetting(reply)) return requestFight();
    WaitingLayer::closeLyaer();
    toast(GlobalFunction::getMsgCode(reply.status));
}

void WarScene::requestFight() {
    const ReplyCallback done{this, &WarScene::callBackFightingEvent};
    const auto id = static_cast<std::uint64_t>(fighting_id_);
    switch (war_type_) {
        case WAR_TYPE_ROB:
        case WAR_TYPE_OCCUPY:
            return game()->playerFighting(id, static_cast<std::int8_t>(war_type_), sceneArgA_, sceneArgB_,
                                          static_cast<int>(sceneArgC_), done);
        case WAR_TYPE_STAGE:
            return game()->barrialFighting(stageCode(), done);
        case WAR_TYPE_SPAR:
            return game()->learnFromFriend(id, done);
        case WAR_TYPE_CHAMPION:
            return game()->LeiTaiFighting(sceneArgC_, sceneArgB_, done);
        default:
            // Of the remaining types only a replay sends a request.
            if (isReplay()) game()->readFighting(id, done);
    }
}

void WarScene::callBackFightingEvent(engine::Node*, const FullMessage& reply) {
    if (!GlobalFunction::isMsgSuccess(reply.status)) {
        GlobalFunction::showMsg(GlobalFunction::getMsgCode(reply.status) + "，正在退出战斗", nullptr, 2);
        return BeginQuitEvent();
    }
    // The stamina goes down only here, after a good reply, so a failed request costs none.
    if (war_type_ == WAR_TYPE_ROB) role()->subMobility(kRobberyStamina);
    parseFight(reply);
    game()->getAttackRecord(report_);
    if (war_type_ == WAR_TYPE_CHAMPION) {
        // The scene's copy must follow the module's count, because requestFight sends sceneArgB_
        // with the next challenge.
        sceneArgB_ = --getArenaModule()->challengesLeft;
        if (report_.stars >= 1) getArenaModule()->championId = game()->getGameRoleID();
    }
    // Only a stage can forbid the skip: with 2 stars from before it must be watched, with 3 it may
    // be skipped.
    beginFight(war_type_ != WAR_TYPE_STAGE || starsBefore_ >= kAllStars);
    // What couldn't be read has no fighters, and no stars either: it isn't a lost fight.
    if (!report_.attackers.empty() || !report_.defenders.empty()) announceFight();
}

// The reader has to match the request: stage and spar have their own, a replay takes
// recvProtectFighting, and the others share revPlayerFighting.
void WarScene::parseFight(const FullMessage& reply) {
    if (war_type_ == WAR_TYPE_STAGE) return game()->revBarrialFighting(stageCode(), reply);
    if (war_type_ == WAR_TYPE_SPAR) return game()->recvLearnFromFriend(reply);
    isReplay() ? game()->recvProtectFighting(reply) : game()->revPlayerFighting(reply);
}

void WarScene::announceFight() {
    const bool won = report_.stars >= 1;
    if (war_type_ == WAR_TYPE_ROB) PlatFormDataWatch::onEvent(won ? "打劫成功" : "打劫失败");
    if (war_type_ == WAR_TYPE_OCCUPY) PlatFormDataWatch::onEvent(won ? "霸占成功" : "霸占失败");
    if (war_type_ == WAR_TYPE_STAGE) engine::notify(news::kStageFought, std::to_string(report_.stars));
}

/// From now on the two buttons are for the speed and for skipping.
void WarScene::beginFight(bool canSkip) {
    SetSpeedBtnState();
    startButtonLabel_->setText("跳过战斗");
    allowSkip(canSkip);
    state_ = State::Reported;
}

void WarScene::allowSkip(bool allowed) {
    canSkip_ = allowed;
    // Only the colour changes. The button still takes presses, so that CanEndWar can say why there
    // is no skip yet.
    startButtonLabel_->setColor(allowed ? engine::Color{47, 25, 2} : engine::Color{120, 67, 19});
}

void WarScene::enableButtons(bool enabled) {
    leftButton_->setTouchEnabled(enabled);
    startButton_->setTouchEnabled(enabled);
}

// --- The speed ---

void WarScene::SetSpeedBtnState() {
    const std::string stored = ConfigUtils::shareInstance()->getValue(kSpeedSetting);
    if (stored == "1") return switchSpeed(MODE_SPEED_X1);
    // A stored 4 counts as double speed, and setPlaySpeed then writes it back as 2.
    if (stored == "2" || stored == "4") return switchSpeed(MODE_SPEED_X2);
    setSpeedFactor(1);  // a skip may have left none
}

void WarScene::switchSpeed(CHANGE_GENERAL_MODE speed) {
    setPlaySpeed(speed);
    // The button holds the mode that its next press will set. After MODE_SPEED_X1 that is
    // MODE_SPEED_X2, which changeEmbattle passes back to switchSpeed.
    showLeftButton(speed == MODE_SPEED_X1 ? MODE_SPEED_X2 : MODE_SPEED_X1);
}

void WarScene::setPlaySpeed(CHANGE_GENERAL_MODE speed) {
    const int factor = speed == MODE_SPEED_X1 ? 1 : speed == MODE_SPEED_X2 ? 2 : 0;
    setSpeedFactor(factor);
    // The 0 of a skip isn't stored, so the next fight finds the player's own speed again.
    if (factor > 0) ConfigUtils::shareInstance()->setValue(kSpeedSetting, std::to_string(factor));
}

// --- The end ---

bool WarScene::CanEndWar() {
    if (!canSkip_ && (war_type_ == WAR_TYPE_STAGE || war_type_ == WAR_TYPE_TUTORIAL)) {
        GlobalFunction::showMsg("三星通过才能跳过战斗哦～");
    }
    return canSkip_;
}

/// The batches of the record under way play on: the later ones take away what the earlier ones have put up.
void WarScene::breakOff() {
    // The factor has to be 0 before the end, so that the batches still queued take no time. A new
    // fight or a replay waits for them.
    setPlaySpeed(MODE_SKIP);
    warEnd();
}

void WarScene::warEnd() {
    // A second call changes nothing, whether it comes from the timer or from a skip.
    if (state_ == State::Ended || child(kResultTag)) return;
    stopTimer(this, &WarScene::warEnd);
    removeChild(kBannerName);
    // Both buttons stay off until rewind turns them on again.
    enableButtons(false);
    canSkip_ = false;
    state_ = State::Ended;
    // A replay has no result to show and leaves at once.
    if (isReplay()) return engine::notify(news::kExitWar, "0");
    // The targets appear only for an improvement: 2 stars after an earlier 1 list the first two
    // targets, 2 after 2 list none.
    if (war_type_ == WAR_TYPE_STAGE && report_.stars > starsBefore_) showChallengeTarget();
    showResult();
}

void WarScene::showChallengeTarget() {
    const std::vector<MonsterCfgInfo>& stages = *MonsterCfgUtils::shareInstance()->getMonstersByChapter(stageCode());
    // The last two digits are the stage's number, counted from 1: code 1203 gives number 3 and row
    // 2. A code that ends in 00 or lies beyond the table gets no text.
    const int number = stageCode() % 100;
    engine::log("showChallengeTarget:code=%d, index=%d", stageCode(), number);
    if (number < 1 || number > std::ssize(stages)) return;
    const MonsterCfgInfo& stage = stages[number - 1];
    std::string text = "⭐️达成：\r\n" + stage.oneTarget;
    if (report_.stars >= 2) text += "\r\n⭐️⭐️达成：\r\n" + stage.twoTarget;
    if (report_.stars >= 3) text += "\r\n⭐️⭐️⭐️达成：\r\n" + stage.threeTarget;
    engine::log("%s", text.c_str());
    GlobalFunction::showMsg(text, nullptr, 3, kOverlayZ);
}

void WarScene::showResult() {
    const auto result = WarResultLayer::create();
    // Without the layer nothing would lead out of here, as the buttons are off by now, so the
    // scene is left directly.
    if (!result) return engine::notify(news::kExitWar, std::to_string(report_.stars));
    result->remove();  // there is only one, and it may still hang in an earlier battle
    result->setWarResultLayerInfo({540, engine::winSize().height}, report_, war_type_, fighting_id_);
    addChild(result, kResultZ, kResultTag);
}

// --- Once more ---

void WarScene::notifyWarAgain() {
    // Batches still queued would go on moving fighters that have just been reset. The call is put
    // off and repeated when the queue is empty.
    if (!actionQueue_.empty()) {
        whenDrained_ = {this, &WarScene::notifyWarAgain};
        return;
    }
    rewind();
    // Preparing makes the next press on start request a new fight, while notifyReplay goes to
    // InPlace and keeps the report.
    state_ = State::Preparing;
    BeginPromptStartWar();
    warAgain();
}

void WarScene::warAgain() {
    if (war_type_ == WAR_TYPE_STAGE) showDrugsIfDue();
    // The last fight may have raised his generals.
    for (const auto& card : generalAvatars_) {
        // The cards come first, because the fighters take their modules from them below.
        GlobalFunction::initGeneralInfo(card->getModule());
        card->showLevel();
    }
    for (const auto& fighter : attackFighters_) fighter->setGeneralModule(fighter->embattleAvatar->getModule());
    for (GeneralWarSprite* fighter : allFighters()) {
        fighter->setVisible(true);  // also he who waited in vain to be called in
        fighter->delBlood();
        fighter->PlayShangZhen(false);
    }
    showLeftButton(MODE_CHANGE);
    startButtonLabel_->setText("开始战斗");
}

void WarScene::notifyReplay() {
    if (!actionQueue_.empty()) {
        whenDrained_ = {this, &WarScene::notifyReplay};
        return;
    }
    // A skip has left the factor at 0, and the replay would be over at once with it.
    SetSpeedBtnState();
    rewind();
    state_ = State::InPlace;
}

void WarScene::rewind() {
    enableButtons(true);
    allowSkip(true);
    SetTimeControl(kClockSeconds);
    // Three stars now count as reached before, so the next fight may be skipped and warEnd doesn't
    // list the targets again.
    if (report_.stars >= kAllStars) starsBefore_ = kAllStars;
    ResetGeneralState();
}

// --- After a failure: time to read why, then out ---

void WarScene::BeginQuitEvent() {
    // Leaving makes both buttons deaf for the 2.5 seconds until QuitWarScene.
    state_ = State::Leaving;
    WaitingLayer::closeLyaer();
    once(this, &WarScene::QuitWarScene, 2.5f);
}

void WarScene::QuitWarScene() {
    WaitingLayer::closeLyaer();
    engine::notify(news::kExitWar, "0");
}
