#pragma once

#include <cmath>
#include <cstdint>
#include <deque>
#include <set>
#include <string>
#include <vector>

#include "data/GeneralModule.h"
#include "engine/core/Director.h"
#include "engine/ui/Text.h"
#include "game/BattleRecords.h"
#include "scene/warscene/FightingAction.h"
#include "scene/warscene/IActionEvent.h"
#include "scene/warscene/LoadingProgress.h"
#include "tool/tool_war/SealTypes.h"
#include "uiCommon/control/LoadImages.h"
#include "uiCommon/modelwindow/LayerRegTouchEven.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/EmbattlePosition.h"
#include "uiLogin/sceneHome/Embattle/EmbattleLayer/MoveItemMyListView.h"

class GeneralAvatar;
class GeneralDetailTipsLayer;
struct FullMessage;

/// The battle. The server decides every fight; this scene asks for it and plays its report.
///
///     if (const auto battle = WarScene::scene(WAR_TYPE_STAGE, 110101)) Director::instance().push(battle);
///
/// Both sides load and slide in, the player may change his formation and drink potions, and the start button sends the
/// request. Replays and the tutorial start by themselves. Each record of the report becomes batches of animations
/// (`FightingAction`), which play one after the other; the result screen follows, and leads back to the formation, to
/// the same report once more, or out.
///
/// The opener hears how it went: `news::kStageFought` with the stars of a stage, `news::kEstateWon` when an estate is
/// won, and `news::kExitWar` when the scene is about to be popped.
///
/// Each group of members below has a source file of its own.
class WarScene : public LayerRegTouchEven, public MoveItemMyListViewDelegate, public LoadingProgress {
public:
    static constexpr int kSceneTag = 101;
    static constexpr int kResultTag = 10086;  // of the result screen, a child of this layer
    static constexpr std::int64_t kTutorialId = 110100;

    /// A scene for the caller to push; null while another battle is open, and when its ground has no picture.
    ///
    /// | Type            | id                | a    | b               | c            |
    /// |-----------------|-------------------|------|-----------------|--------------|
    /// | rob, occupy     | the estate's lord | toll | silver in stock | estate code  |
    /// | stage, tutorial | stage code        |      |                 |              |
    /// | spar            | the friend        |      |                 |              |
    /// | replays         | the report        |      |                 |              |
    /// | champion        | 0                 |      | challenges left | the champion |
    static engine::Ref<engine::Scene> scene(WAR_TYPE type, std::int64_t id, int a = 0, int b = 0, std::uint64_t c = 0);

    WarScene();
    ~WarScene() override;

    /// Who stands in a slot, or null.
    GeneralWarSprite* GetChildeByPosition(int slot) const;
    /// Lets the ground run a fighter's shake; null does nothing.
    void notifyWarShaky(engine::Node* sender, const ActionRef& shake);

protected:
    void onEnter() override;
    void onEntered() override;
    void afterDraw() override;
    void onExit() override;
    void onTouchMoved(const engine::Touch& touch) override;
    void onTouchEnded(const engine::Touch& touch) override;
    void onTouchCancelled(const engine::Touch&) override { letGo(origin()); }

private:
    using Record = RECORD::ActionRecord;
    using Settlement = RECORD::SettlementRecord;
    using Side = std::vector<engine::Ref<GeneralWarSprite>>;

    /// How far the battle is. From the result it goes back to `Preparing` or `InPlace`.
    enum class State {
        Preparing,  // the player may change his formation, also when a reconnect has taken his request away
        Reported,   // the reply is there; from now on the start button skips
        Loading,    // the fighters whom the report brings
        InPlace,    // all fighters exist
        Playing,    // the banner, then the records
        PlayedOut,  // no further record plays
        Ended,      // the result shows
        Leaving,    // it has failed, and goes when the player has read why
        Left,
    };
    enum RecordType { kAttack = 1, kSkill = 2, kEffect = 3, kReinforcement = 4, kTalk = 8, kTick = 9 };
    enum SettlementState { kDies = 1, kEnters = 2, kLeaves = 3 };
    /// A fighter who is made once his pictures are there.
    struct Recruit {
        GeneralModule general;
        int slot = kNoSlot;
    };
    /// What a record does to somebody who is there.
    struct Outcome {
        GeneralWarSprite* fighter;
        const Settlement& settlement;
    };
    /// A record with those who take part in it. Target and guard may be missing.
    struct Blow {
        const Record& record;
        bool skill;
        GeneralWarSprite* actor;
        GeneralWarSprite* target;  // the first one
        GeneralWarSprite* guard;   // who steps in front of him
    };

    static constexpr int kClockSeconds = 90;
    static constexpr float kPanelShutY = engine::winSize().height + 50;  // of the cards, above the window
    static constexpr const char* kBannerName = "banner";

    // --- Coming and going (WarScene.cpp) ---
    bool init(WAR_TYPE type, std::int64_t id, int a, int b, std::uint64_t c);
    void UpdateInitTime(float);
    void takeFormation(bool there);
    void takeReport();
    void startWar();
    void notifyExitWar();
    void NotifyReset();
    void beginProgressSchedule() override;
    void endProgressSchedule() override;
    void updateProgress(float seconds) override;
    /// The report is loaded, not fought for: there is no formation to edit.
    bool isWatched() const { return isReplay() || war_type_ == WAR_TYPE_TUTORIAL; }
    bool isReplay() const { return war_type_ >= WAR_TYPE_MAIL_REPLAY_2 && war_type_ <= WAR_TYPE_REPLAY; }
    bool isInDungeon() const;
    bool hasBegun() const { return state_ >= State::Playing; }
    int stageCode() const { return static_cast<int>(fighting_id_); }
    /// The left side, then the right one.
    Fighters allFighters() const;
    const Side& sideOf(int slot) const { return slot < kSlotsPerSide ? attackFighters_ : defendFighters_; }
    static engine::Vec2 wholePoint(engine::Vec2 point) { return {std::trunc(point.x), std::trunc(point.y)}; }
    void toast(const std::string& text);

    // --- Ground, buttons, cells, cards and shared pictures (WarSceneSetup.cpp) ---
    void InitBackMap();
    std::string groundPicture() const;
    void createWarUI();
    void CreateTimeControl();
    void createWarPosition();
    engine::Vec2 getWarPosition(int index) const;
    void IntGeneral();
    void IntLeftFrame();
    engine::Ref<MoveItemMyListView> createScroView(engine::Size panel);
    GeneralAvatar* cardOf(int generalCode) const;
    void AddShareWarImage();
    void AddSkillRes(const std::string& resCode, LoadImages& loader);
    void RemoveShareWarImage();
    void fightKaiChang();
    void fightKaiChangAfter(engine::Node* banner);

    // --- The fighters (WarSceneFighters.cpp) ---
    void LoadAttackGeneralsImg();
    void CallBackLoadAttackGeneralsImg(const Side& side);
    static void InitEmbattleGeneral(GeneralWarSprite* fighter, GeneralAvatar* card);
    void LoadDefGeneralsImg();
    std::vector<LOAD_GENERALS::DOWN_DATA> enemyGenerals() const;
    void CallBackLoadGeneralsImg(const Side& side);
    void CreateGeneralsForNet(const std::vector<RECORD::GeneralsRecord>& records, LoadImages& loader, Side& side);
    void CallBackCreateGeneralsForNet(const Side& side);
    /// Makes the fighters of a side when their pictures are there, at once if there are none.
    void loadSide(const std::vector<Recruit>& recruits, LoadImages& loader, Side& side,
                  void (WarScene::*arrived)(const Side&));
    engine::Ref<GeneralWarSprite> addFighter(const GeneralModule& general, int slot);
    void generalKaiChang(const Side& side, bool withEntranceEvent);
    void generalKaiChangAfter();
    void endEntrance(bool withEntranceEvent);
    void ResetGeneralData(const std::vector<RECORD::GeneralsRecord>& records);
    void InitSpeedStep();
    void ResetGeneralState();
    void releaseFighters();

    // --- Request, reply and end (WarSceneFight.cpp) ---
    void clickStartBtn(engine::Widget* sender, engine::TouchCode code);
    void startTutorial();
    void FillReword();
    void saveFormationAndFight();
    void callBackEmbattleEvent(engine::Node*, const FullMessage& reply);
    void requestFight();
    void callBackFightingEvent(engine::Node*, const FullMessage& reply);
    void parseFight(const FullMessage& reply);
    void announceFight();
    void beginFight(bool canSkip);
    void allowSkip(bool allowed);
    void enableButtons(bool enabled);
    void SetSpeedBtnState();
    void switchSpeed(CHANGE_GENERAL_MODE speed);
    static void setPlaySpeed(CHANGE_GENERAL_MODE speed);
    bool CanEndWar();
    void breakOff();
    void warEnd();
    void showChallengeTarget();
    void showResult();
    void notifyWarAgain();
    void warAgain();
    void notifyReplay();
    void rewind();
    void BeginQuitEvent();
    void QuitWarScene();

    // --- The queue (WarScenePlayback.cpp) ---
    void gotoNextCommand() { ++reportCursor_; }
    void DoWar();
    void queueRecord(const Record& record);
    bool startAction();
    void notifyPlayNextAction();
    bool IsInValidFightingRecord(const Record& record) const;
    bool isJointSkill(const Record& record) const;
    /// A new batch behind the others.
    FightingAction& pushBatch() { return actionQueue_.emplace_back(); }
    void pushBatch(engine::Node* node, ActionRef action) { pushBatch().addAction({node, std::move(action)}); }
    /// What a fighter plays for an event that concerns him alone.
    static ActionRef ask(GeneralWarSprite* fighter, WAR_ACTION_EVENT code, const EventData& data = {});

    // --- Attacks and their outcome (WarSceneStages.cpp) ---
    void createFightingAction(const Record& record, bool skill);
    void FightingZhunBei(const Blow& blow);
    void announceBlow(const Blow& blow);
    void raiseBarrier(const Blow& blow);
    void raiseShield(const Blow& blow);
    void FightingYiDong(const Blow& blow);
    void FightingGongJi(const Blow& blow);
    void FightingPaoShe(const Blow& blow);
    void FightingSouJi(const Blow& blow);
    void addHit(FightingAction& batch, const Blow& blow, const RECORD::RefenseRecord& entry) const;
    void FightingJieSuan(const Blow& blow);
    void queueLastWish(GeneralWarSprite* fighter, const Fighters& heirs);
    void queueDeaths(const Record& record);
    void DoSettle(const Record& record);
    void transferLife(const Record& record, GeneralWarSprite* actor);
    static void addMarks(FightingAction& batch, GeneralWarSprite* fighter, const Settlement& outcome);
    static void addBlood(FightingAction& batch, GeneralWarSprite* fighter, const DO_SETTLE& change);
    /// Both keep the record's order and pass over slots where nobody stands.
    Fighters targetsOf(const Record& record) const;
    std::vector<Outcome> outcomesOf(const Record& record) const;

    // --- Talk, clock, reinforcements and other special records (WarSceneEvents.cpp) ---
    void SetTimeControl(int seconds);
    void ShowTalk(const Record& record);
    void notifyTalkNextAction();
    void SetUpdateState(bool running);
    void UpdateSpeedStep(int ordinal);
    void EndUpdateSpeedStep(GeneralWarSprite* actor);
    void TimeJumpEvent() { queuePause(1); }
    void ShowDelaySpeedStep() { queuePause(0.5f); }
    void queuePause(float units);
    void YuanJunEvent(const Record& record);
    void ShenFuTiaoZhuanEvent(const Record& record, GeneralWarSprite* actor);
    void createGuoJiaTeck(const Record& record);
    void ShowGeneralSkillName(GeneralWarSprite* fighter, int skillCode);
    void ShowGeneralJingTan(GeneralWarSprite* fighter);
    void ShowGeneralTaoXin(GeneralWarSprite* fighter);

    // --- The left button, the formation, tips and the guide (WarSceneEmbattle.cpp) ---
    /// With a fighter in one hand, while the guide must be followed, and while the scene is about to leave.
    bool ignoresButtons() const;
    void changeEmbattle(engine::Widget* sender, engine::TouchCode code);
    void changeEvent();
    void confirmEvent();
    void slideFormation(bool open);
    void showLeftButton(CHANGE_GENERAL_MODE mode);
    void EndEmbattleIngEvent();
    /// Times a player who dawdles over the start button; nothing is shown to him.
    void BeginPromptStartWar() { every(this, &WarScene::PromptStartWar, 10); }
    void EndPromptStartWar() { stopTimer(this, &WarScene::PromptStartWar); }
    void PromptStartWar() { EndPromptStartWar(); }
    bool refusesEmptyFormation();
    bool isEditing() const { return leftButtonMode_ == MODE_CONFIRM; }
    bool mayPickUp() const { return isEditing() && !embattleIng_ && !dragFighter_; }
    void scrollViewMove(const engine::Touch& touch) override;
    void scrollViewMoveIng(const engine::Touch& touch) override { MoveGeneralEvent(touch); }
    void scrollViewMoveEnd(const engine::Touch& touch) override { onTouchEnded(touch); }
    void scrollViewMoveCancelled(const engine::Touch& touch) override { onTouchCancelled(touch); }
    void MoveGeneralEvent(const engine::Touch& touch);
    void holdAt(engine::Vec2 point, float lower);
    void hover(int cell);
    std::vector<FormationCell> cells() const;
    int origin() const;
    void letGo(int cell);
    GeneralAvatar* cardAt(engine::Vec2 world) const;
    void moveFighter(GeneralWarSprite* fighter, int cell);
    void deployFighter(GeneralWarSprite* fighter, int cell);
    void place(GeneralWarSprite* fighter, int cell);
    void removeGerneral(engine::Ref<GeneralWarSprite> fighter, bool now);
    void clickShowTips(const engine::Touch& touch);
    void showTips(const GeneralModule* general, engine::Vec2 topCorner, bool toTheLeft);
    void showNewGuideLayer();
    void showDragGuide();

    // --- Potions (WarSceneDrugs.cpp) ---
    void createDrugs();
    void showDrugsIfDue();
    void InitWarBuff();
    void initBuffInfo(int code, int count);
    void clickDrug(engine::Widget* sender, engine::TouchCode code);

    // What is fought.
    WAR_TYPE war_type_{};
    std::int64_t fighting_id_ = 0;
    int sceneArgA_ = 0;
    int sceneArgB_ = 0;
    std::uint64_t sceneArgC_ = 0;
    int starsBefore_ = 0;  // of the stage

    State state_ = State::Preparing;
    CHANGE_GENERAL_MODE leftButtonMode_ = MODE_CHANGE;
    int pendingSides_ = 0;  // whose pictures are still loading
    bool canSkip_ = false;

    // The playback.
    AttackRecord report_;
    std::size_t reportCursor_ = 0;  // the next record to play
    std::deque<FightingAction> actionQueue_;
    engine::Callback<> whenDrained_;  // what waits for the batches that a skip has left behind
    bool skipNextSkillName_ = false;

    // The field.
    Side attackFighters_;
    Side defendFighters_;
    engine::Ref<engine::Sprite> backMap_;
    std::string backMapName_;
    LoadImages sharedImages_;
    LoadImages attackImages_;
    LoadImages defendImages_;
    std::set<std::string> skillSheets_;    // the skills of all who have stood here
    std::set<std::string> skillResNames_;  // generals whose sheets go with the scene

    // The formation, until the start button saves it.
    std::vector<Embattle_Set> attackEmbattle_;
    std::vector<WarPosition> attackCells_;
    std::vector<engine::Ref<GeneralAvatar>> generalAvatars_;
    bool embattleIng_ = false;                   // it slides open or shut
    engine::Ref<GeneralWarSprite> dragFighter_;  // in the player's hand; he keeps the slot he came from

    // What lies over the field.
    engine::Found<engine::Widget> layoutRoot_;
    engine::Found<engine::Widget> leftButton_;
    engine::Found<engine::Text> leftButtonLabel_;
    engine::Found<engine::Widget> startButton_;
    engine::Found<engine::Text> startButtonLabel_;
    engine::Found<engine::Text> clockText_;
    engine::Found<engine::Node> leftPanel_;
    engine::Found<MoveItemMyListView> generalListView_;
    engine::Ref<GeneralDetailTipsLayer> tipsLayer_;
    std::vector<Fight_drug> drugs_;
};
