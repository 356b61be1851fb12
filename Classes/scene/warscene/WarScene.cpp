/*
 * Takes a battle from opening to leaving. The layer is built in two steps, so that the loading bar
 * shows before the heavy work, and from then on state_ tells how far the battle is. Once a report
 * is there, afterDraw moves things on: it has missing fighters loaded, then starts the playback
 * when both sides stand. pendingSides_ counts the sides still loading and has to be set before
 * their loading starts. What is switched on for the battle, such as observers and the texture
 * format, is undone in onExit.
 */
#include "scene/warscene/WarScene.h"

#include "base/AudioService.h"
#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "engine/core/Director.h"
#include "game/Game.h"
#include "scene/warscene/GeneralWarSprite.h"
#include "tool/ChaptersInfoUtils.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/NoticeLayer.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattleLayer.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/GeneralAvatar.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/GeneralDetailTipsLayer.h"
#include "uiLogin/sceneHome/SceneHome.h"

using engine::Director;
using engine::Notifications;
using engine::Ref;

namespace {

// Set once a scene has been built, cleared on leaving and when the session ends. While it is set,
// scene() refuses a second battle.
engine::WeakRef<engine::Scene> openBattleScene;

// Two sounds play together: a voice that depends on the lord's sex, and a chime. A robbery won
// with sex 1 gives role_nan_add_yinbi.mp3 and buff_zeng_yi.mp3; any sex but 1 takes the "nv"
// voice.
void playRobberySounds(bool won) {
    const char* lord = role()->sex == 1 ? "nan" : "nv";
    AudioService* audio = AudioService::sharePlayMusic();
    audio->playEffectByType(
        (won ? strFormat("role_%s_add_yinbi.mp3", lord) : strFormat("role_%s_jiao_fei.mp3", lord)).c_str());
    audio->playEffectByType(won ? "buff_zeng_yi.mp3" : "buff_jian_yi.mp3");
}

}  // namespace

WarScene::WarScene() = default;
WarScene::~WarScene() = default;

Ref<engine::Scene> WarScene::scene(WAR_TYPE type, std::int64_t id, int a, int b, std::uint64_t c) {
    if (openBattleScene) return nullptr;
    // A lord or a report may have that number by chance.
    if (type == WAR_TYPE_STAGE && id == kTutorialId) type = WAR_TYPE_TUTORIAL;
    // The type has been settled by now, so a stage with id 110100 is a tutorial for everything
    // that follows. A layer that can't be built returns before openBattleScene is set, and the
    // next attempt isn't blocked.
    const auto layer = built(&WarScene::init, type, id, a, b, c);
    if (!layer) return nullptr;
    const auto scene = engine::Scene::create();
    scene->addChild(layer);
    scene->setTag(kSceneTag);
    openBattleScene = scene;
    return scene;
}

bool WarScene::init(WAR_TYPE type, std::int64_t id, int a, int b, std::uint64_t c) {
    war_type_ = type;
    fighting_id_ = id;
    sceneArgA_ = a;
    sceneArgB_ = b;
    sceneArgC_ = c;
    InitBackMap();
    initProgress(this);
    WaitingLayer::closeLyaer();
    once(this, &WarScene::UpdateInitTime, 0.02f);
    return true;
}

/// What takes time is built once the ground and the bar are on the screen.
void WarScene::UpdateInitTime(float) {
    // A battle to watch has no button until its report is there, and a request would be dropped now.
    const bool asksAtOnce = isWatched() || !role()->formation_loaded;
    // Nothing has been built at this point, so the whole function can simply run again until the
    // connection is back. A fight whose formation is already loaded needs no request here and goes
    // on regardless.
    if (asksAtOnce && NetService::getInstance()->GetReconnectIng()) return once(this, &WarScene::UpdateInitTime);
    store()->sortGenerals();
    AddShareWarImage();
    tipsLayer_ = GeneralDetailTipsLayer::create();
    addChild(tipsLayer_, kOverlayZ);
    tipsLayer_->CloseTips();
    createWarUI();
    if (!layoutRoot_) return QuitWarScene();  // without its layout nobody could start the battle, or leave it
    createWarPosition();
    // A watched battle never reaches takeFormation. It presses the start button itself, and its
    // fighters are made in takeReport.
    if (isWatched()) return clickStartBtn(nullptr, engine::TouchCode::Ended);
    EmbattleLayer::needStored({this, &WarScene::takeFormation});
}

void WarScene::takeFormation(bool there) {
    if (!there) return BeginQuitEvent();
    EmbattleLayer::cloneEmbattleSetting(em_attack, &attackEmbattle_);
    if (war_type_ == WAR_TYPE_STAGE) starsBefore_ = ChaptersInfoUtils::shareInstance()->getStar(stageCode());
    Notifications::instance().observe(this, &WarScene::InitWarBuff, news::kBuffsChanged);
    // Must come before the two loads: a side without pictures to load arrives at once and would
    // find the wrong count.
    pendingSides_ = 2;
    // Sheets loaded from here on take 16 bits a pixel instead of 32. The default is global, so it
    // has to be set back for the other scenes.
    engine::Texture::setDefaultFormat(engine::PixelFormat::RGBA4444);
    IntGeneral();
    LoadAttackGeneralsImg();
    LoadDefGeneralsImg();
}

void WarScene::onEnter() {
    LayerRegTouchEven::onEnter();
    const std::pair<engine::Notice, void (WarScene::*)()> handlers[] = {
        {news::kWarAgain, &WarScene::notifyWarAgain},          {news::kExitWar, &WarScene::notifyExitWar},
        {news::kWarReplay, &WarScene::notifyReplay},           {news::kWarPlayNext, &WarScene::notifyPlayNextAction},
        {news::kWarTalkNext, &WarScene::notifyTalkNextAction}, {news::kSessionEnds, &WarScene::NotifyReset},
        {news::kGuideStep, &WarScene::showNewGuideLayer},
    };
    // None of these is removed singly; the removeAll in onExit drops them together with the buff
    // observer from takeFormation.
    for (const auto& [name, handler] : handlers) Notifications::instance().observe(this, handler, name);
    BeginPromptStartWar();
    AudioService::sharePlayMusic()->playerMusicByType(isInDungeon() ? "barrial_fighting.mp3" : "streat_fighting.mp3");
    role()->battle_exp = 0;
}

void WarScene::onEntered() { NoticeLayer::getInstance()->replaySystemNotice(this); }

// Takes one step per drawn frame at most. If the fighters already match the report, takeReport
// gets to InPlace at once, but the playback still waits for the next frame.
void WarScene::afterDraw() {
    if (state_ == State::Reported) return takeReport();
    if (state_ != State::InPlace) return;
    // Set before anything else, so that the next frame doesn't start the battle a second time.
    state_ = State::Playing;
    WaitingLayer::closeLyaer();
    ResetGeneralData(report_.attackers);
    ResetGeneralData(report_.defenders);
    InitSpeedStep();
    fightKaiChang();
}

void WarScene::takeReport() {
    // First of all: a side without pictures to load arrives before this function returns.
    state_ = State::Loading;
    // Looks only from the report's side, so it can't notice a fighter too many. If three defenders
    // stand and the report names two of them, nobody is missing; the comparison of the sizes (3
    // against 2) catches that.
    const auto isNotThere = [this](const RECORD::GeneralsRecord& record) {
        const GeneralWarSprite* fighter = GetChildeByPosition(record.position);
        return !fighter || fighter->getGeneralModule()->generalCode != record.code;
    };
    if (war_type_ == WAR_TYPE_OCCUPY && report_.stars >= 1) engine::notify(news::kEstateWon);
    if (report_.actions.empty()) {
        toast("无战斗记录。");
        BeginQuitEvent();
    } else if (!isWatched() && (defendFighters_.size() != report_.defenders.size() ||
                                std::ranges::any_of(report_.defenders, isNotThere))) {
        // A friend comes with the report only; another lord may have changed his defence since he was found.
        for (const auto& fighter : std::exchange(defendFighters_, {})) {
            // The name is kept because the fighter goes now, while his sheets stay until the scene
            // goes.
            skillResNames_.insert(fighter->resName);
            fighter->remove();
        }
        // The attackers stay as they are, so just one side is awaited.
        pendingSides_ = 1;
        CreateGeneralsForNet(report_.defenders, defendImages_, defendFighters_);
    } else if (isWatched() && allFighters().empty()) {
        pendingSides_ = 2;
        CreateGeneralsForNet(report_.attackers, attackImages_, attackFighters_);
        CreateGeneralsForNet(report_.defenders, defendImages_, defendFighters_);
    } else {
        // Everybody needed is standing already, either because the defence hasn't changed or
        // because a watched battle has its fighters from before.
        state_ = State::InPlace;
    }
}

void WarScene::startWar() {
    endEntrance(false);
    skipNextSkillName_ = false;
    // DoWar plays from the cursor on, so it has to point at the first record by then.
    reportCursor_ = 0;
    DoWar();
}

void WarScene::notifyExitWar() {
    if (std::exchange(state_, State::Left) == State::Left) return;  // a second pop would take the opener along
    SetTimeControl(kClockSeconds);
    SetSpeedBtnState();
    openBattleScene = nullptr;
    // The tutorial with this id puts the home scene in its own place. Other battles, a tutorial
    // with another id included, uncover the scene below.
    if (war_type_ == WAR_TYPE_TUTORIAL && fighting_id_ == kTutorialId) {
        Director::instance().replace(SceneHome::scene(), engine::Transition::CrossFade, 1);
    } else {
        Director::instance().pop();
    }
}

// Only lifts the block on new battles; the scene itself isn't popped here.
void WarScene::NotifyReset() { openBattleScene = nullptr; }

void WarScene::onExit() {
    LayerRegTouchEven::onExit();
    EndPromptStartWar();
    Notifications::instance().removeAll(this);
    releaseFighters();
    RemoveShareWarImage();
    engine::Texture::setDefaultFormat(engine::PixelFormat::RGBA8888);  // the sides may never have arrived
    if (war_type_ == WAR_TYPE_ROB) playRobberySounds(report_.stars >= 1);
}

void WarScene::beginProgressSchedule() { every(this, &WarScene::updateProgress, 0.01f); }

void WarScene::endProgressSchedule() { stopTimer(this, &WarScene::updateProgress); }

void WarScene::updateProgress(float seconds) {
    const int queued = attackImages_.queuedFiles() + defendImages_.queuedFiles();
    const int loaded = attackImages_.loadedFiles() + defendImages_.loadedFiles();
    // Both loaders count as one: 6 of 10 files on the left and 2 of 10 on the right give 8 / 20,
    // so 40% of kFull. With nothing queued there is no division by zero, and a full bar doesn't
    // fall back when more files are queued.
    if (loadingPercent_ < kFull && queued > 0) {
        loadingPercent_ = static_cast<float>(loaded) / static_cast<float>(queued) * kFull;
    }
    LoadingProgress::updateProgress(seconds);
}

void WarScene::notifyWarShaky(engine::Node*, const ActionRef& shake) { backMap_->run(shake); }

// Narrower than isReplay(): of the replays, just WAR_TYPE_REPLAY counts, and the others get the
// street music.
bool WarScene::isInDungeon() const {
    return war_type_ == WAR_TYPE_STAGE || war_type_ == WAR_TYPE_REPLAY || war_type_ == WAR_TYPE_TUTORIAL;
}

GeneralWarSprite* WarScene::GetChildeByPosition(int slot) const {
    for (const auto& fighter : sideOf(slot)) {
        if (fighter->slot == slot) return fighter;
    }
    return nullptr;
}

// The list is new on each call, so adding or dropping entries leaves the two sides alone.
Fighters WarScene::allFighters() const {
    Fighters all(attackFighters_.begin(), attackFighters_.end());
    all.insert(all.end(), defendFighters_.begin(), defendFighters_.end());
    return all;
}

void WarScene::toast(const std::string& text) { GlobalFunction::showMsg(text, this, 2, kOverlayZ); }
