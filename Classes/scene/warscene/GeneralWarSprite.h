#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/GeneralModule.h"
#include "scene/warscene/AtkStepBar.h"
#include "scene/warscene/Bar.h"
#include "scene/warscene/GeneralWarBuffLayer.h"
#include "scene/warscene/IActionEvent.h"
#include "scene/warscene/WarTools.h"

class GeneralAvatar;
class XmlRow;

using FrameList = std::vector<ActionUinit>;

/// A general on the battlefield or in a formation: 128 by 128 points, placed by his lower left corner, made by
/// `GeneralWarCreateFactory`. His file "NAME.xml" holds his frame lists and what kind of fighter he is.
///
/// The playback asks him for the action of an event and runs it; his handlers chain it from frames, moves and the steps
/// below. Steps marked "posts" end with `playNext()`. His bars may be missing in every step.
///
///     fighter->actionBody->run(fighter->DoSomeThing(WAR_EVENT_ATTACK, {fighter}, {target}));
///     act::sequence({frames, act::call({fighter, &GeneralWarSprite::EndAttackEvent})});
class GeneralWarSprite : public engine::Layer {
public:
    /// Null when his file is missing or broken. He isn't moved to his slot yet.
    static engine::Ref<GeneralWarSprite> create(const GeneralCreateParam& param);
    /// Tells the playback that one of the animations it waits for has ended.
    static void playNext();

    // --- Who he is --------------------------------------------------------------------------------------------------
    /// His own copy; null when he was made without the factory.
    GeneralModule* getGeneralModule() const { return generalModule_.get(); }
    void setGeneralModule(const GeneralModule* general) { generalModule_ = std::make_unique<GeneralModule>(*general); }
    bool IsFarawayAttack() const { return isFaraway_; }
    std::string GetWuQiType() const { return weaponType_; }
    int GetMoveOffset() const { return moveOffset; }
    int GetPowerLevel() const { return powerLevel; }
    const AttackTimeInfo* GetMainFrameInfo() const { return &attackTime; }
    /// The frame list of a code, perhaps empty; null for a code that has none. It lives as long as he does.
    const FrameList* GetAcionXmlConfig(WAR_ACTION_EVENT code) const;
    /// The frames at the battle's speed, and `divisor` times as fast again.
    static ActionRef getVecAction(const FrameList& frames, float divisor);

    // --- Where he stands --------------------------------------------------------------------------------------------
    bool isLeftSide() const { return slot < kSlotsPerSide; }
    /// The sign of x towards the enemy: 1 on the left side, -1 on the right.
    float facing() const { return isLeftSide() ? 1 : -1; }
    /// The place of a slot on the field; (0, 0) for none.
    engine::Vec2 getGeneralSrcPoint(int slot) const;
    engine::Vec2 homePoint() const { return getGeneralSrcPoint(slot); }
    /// Puts him at the depth of that slot's row.
    void setGeneralZorder(int slot);
    /// The place of a cell while the formation is edited. Also puts him at its depth.
    engine::Vec2 getGeneralPoint(int cell);
    /// Moves him there, and makes the cell his slot.
    void setGeneralPoint(int cell);

    // --- Events -----------------------------------------------------------------------------------------------------
    /// What his handler for the code builds (`IActionEvent::GetEventAction`); null without one.
    ActionRef DoSomeThing(WAR_ACTION_EVENT code, const Fighters& attackers, const Fighters& defenders,
                          const EventData& data = {});
    /// Gives a handler those of its codes that are still free. Null does nothing.
    void CreateEvent(IActionEvent* handler);
    /// The handlers stay his children.
    void RemoveAllEvent() { eventMap.clear(); }
    /// Who strikes him in the record being played; null for nobody.
    void SetAttackGeneral(GeneralWarSprite* attacker) { attackGeneral_ = attacker; }
    GeneralWarSprite* GetAttackGeneral() const { return attackGeneral_.get(); }
    /// Where his targets stand in it.
    void SetDefGeneral(const std::vector<engine::Vec2>& positions) { defenderPositions = positions; }
    void GetDefGeneral(std::vector<engine::Vec2>& out) const { out = defenderPositions; }

    // --- Idling, and the pose before the fight ----------------------------------------------------------------------
    /// Starts the idle loop, anew if it runs.
    void startAwait();
    /// Shows the acting body in place of the idle one; and the idle one again, with his bars.
    void StopAwait();
    void ResumeAwait();
    void setGeneralColor(engine::Color color) { idleBody->setColor(color); }
    /// Lets him strike his pose every few seconds, and now if asked, until `StopShangZhen`.
    void PlayShangZhen(bool playNow);
    void StopShangZhen();
    /// The seconds between two poses.
    float RandomNumber() const;
    /// The timer's tick: `strikePose`, unless that was stopped.
    void SechduleBuzhen();
    void strikePose();
    ActionRef CreateShangZhen() const;
    void BeginStopAwaitEvent();
    void EndStopAwaitEvent();

    // --- Actions that the playback runs as they are; each posts -----------------------------------------------------
    /// He idles again.
    ActionRef doAwait();
    /// A pause of three frames.
    ActionRef PlayDelayTime();
    /// A step back and forth.
    ActionRef dodge();
    /// For `passiveLayer`, which shows while it plays. Null for null.
    ActionRef doPassiveAnimation(const ActionRef& effect);
    /// He runs in front of an ally, or back to his slot. Null without the ally.
    ActionRef doProtectRun(GeneralWarSprite* ally, bool back);
    /// He lowers his shield.
    ActionRef doEndProtect();
    /// Only `EndAttackEvent`.
    ActionRef create_event_fun();

    // --- Effects of his blows; they post nothing --------------------------------------------------------------------
    /// What his ordinary blow, and what a skill of his, shows on its target.
    ActionRef getPassiveAnimation() const;
    ActionRef getTechnicalPassiveAnimation(int skillCode) const;
    /// What a skill shows above him (for `upperEffectLayer`) and below him (for `lowerEffectLayer`); null for nothing.
    ActionRef DoTekSynGjShangEvent(int skillCode);
    ActionRef DoTekSynGjXiaEvent(int skillCode);
    /// Adds an empty sprite as large as he is, for an effect to play on.
    engine::Ref<engine::Sprite> addLayer(int z);
    /// Shakes the ground as an ordinary blow does, or as asked. Outside a battle nothing happens.
    void DoShaky();
    void shakeField(float seconds, float strength);

    // --- Started at once; each posts when it is over ----------------------------------------------------------------
    /// The skill's name across the screen and his battle cry; with his portrait when his file says "skill_show".
    void showTeckTip(int skillCode);
    /// A heart, and an exclamation mark, over his head.
    void ShowTaoXin();
    void ShowJingTan();
    /// He walks onto the field or off it, in a second at every speed.
    void walkTo(engine::Vec2 point);

    // --- Steps of moving, striking and being struck -----------------------------------------------------------------
    void BeginMoveEvent();
    void EndMoveEvent(const GeneralWarSprite* target);  // posts; he is drawn in front of the target, if it is there
    void EndMoveBackEvent();                            // posts
    void EndRunEvent();                                 // posts
    void BeginAttackEvent() { StopAwait(); }
    void BeginTeckAttackEvent();
    void EndAttackEvent() { playNext(); }
    void BeginThrowEvent(engine::Node* projectile);
    void EndThrowEvent(engine::Node* projectile);  // posts; removes it
    void BeginRecieveHit();
    void EndRecieveHit();  // posts
    /// He stands before the ally of `doProtectRun` at once.
    void doBeforeProtect();
    void doAfterProtect() { playNext(); }

    // --- Steps of what floats over him. The ends remove the node. ---------------------------------------------------
    /// Where they start on `floatLayer`: above his head.
    engine::Vec2 floatPoint() const { return {floatLayer->size().width / 2, floatLayer->size().height}; }
    /// Adds one. It waits unseen, `spacing` seconds for each that is there already, then plays an action that closes
    /// with one of the ends below. Returns how long it waits.
    float showFloating(engine::Node* text, float spacing, const ActionRef& action);
    void BeginMissEvent() { playWarSound("shan_bi.mp3"); }
    void EndMissEvent(engine::Node* mark) { EndTipsEventNeedNotify(mark); }
    void EndBloodChangeEvent(engine::Node* number) { EndTipsEventNeedNotify(number); }
    void BeginTipsEvent(const TIP_SOUND& sound);
    void EndTipsEvent(engine::Node* tip);
    void EndTipsEventNeedNotify(engine::Node* tip);  // posts
    void EndPlayActionEvent(engine::Node* effect);   // posts
    void doAfferHit(engine::Node* effect) { effect->remove(); }

    // --- Life and death ---------------------------------------------------------------------------------------------
    /// Gives him these HP and his three bars, unless he has them.
    void createBlood(int hp);
    void delBlood();
    /// Shows a full bar of that many HP, but leaves him with none: whoever calls it gives him his HP.
    void setBloodMax(int hp);
    /// Hides the bars until he idles again.
    void DisableBar() { showBars(false); }
    void EndDeathEvent();  // posts
    /// He rises with the HP he has. Posts.
    void EndRightNowliveEvent();
    /// He rises with full HP and without buffs.
    void LiveEvent();
    /// Full HP and no buffs, but a dead one stays dead.
    void ResetLiveEvent();
    /// Full HP, and back on his slot.
    void ResetEvent();

    // --- Lasting buffs ----------------------------------------------------------------------------------------------
    /// Lets the buff's animation loop on him; one that does already only gets the new scale.
    void AddKeepBuff(int buffCode, float scale);
    void RemoveKeepBuff(int buffCode);
    void RemoveAllKeepBuff();

    // --- His step bar (see `AtkStepBar`) ----------------------------------------------------------------------------
    void AddSpeedStep(int ordinal);
    void RemoveAllSpeedStep();
    void SetUpdateState(bool creeps);
    void UpdateSpeedStep(int ordinal);
    void EndUpdateSpeedStep();  // posts

    // --- What the playback and the handlers work with ---------------------------------------------------------------
    // His layers, front to back, each as large as he is:
    engine::Ref<engine::Sprite> floatLayer;  // numbers, marks and tips
    engine::Ref<engine::Sprite> hudLayer;    // the three bars
    engine::Ref<engine::Sprite> upperEffectLayer;
    engine::Ref<engine::Sprite> passiveLayer;  // what hits him
    engine::Ref<engine::Sprite> actionBody;    // one of these two shows
    engine::Ref<engine::Sprite> idleBody;
    engine::Ref<engine::Sprite> lowerEffectLayer;
    // From `createBlood` to `delBlood`:
    engine::Ref<Bar> hpBar;
    engine::Ref<AtkStepBar> stepBar;
    engine::Ref<GeneralWarBuffLayer> buffLayer;
    // The latest of their kind:
    engine::Ref<engine::Sprite> throwSprite;  // made while a throw is built
    engine::WeakRef<engine::Sprite> missSprite;
    engine::WeakRef<engine::Sprite> hitMarkSprite;
    engine::WeakRef<engine::Node> bloodNumber;
    std::vector<KEEP_BUFF> keepBuffs;

    int slot = kNoSlot;
    std::string resName;
    int skillId = 0;
    float maxHp = 0;
    float curHp = 0;     // healing may lift it above the maximum
    float markedHp = 0;  // at the last reset; skills measure his wounds by it
    bool isDead = false;
    int pendingTexts = 0;                           // on `floatLayer`; a new one waits for them
    bool inCell = false;                            // he hangs in a cell of the formation screen
    engine::WeakRef<GeneralAvatar> embattleAvatar;  // the card he was dragged from
    std::vector<engine::Vec2> defenderPositions;
    std::map<WAR_ACTION_EVENT, IActionEvent*> eventMap;

    // From his file:
    bool skillShow = false;
    std::string showBkType;  // names the backing of that skill tip
    int moveOffset = 0;
    int powerLevel = 0;  // 1 and 2 knock a target back farther
    AttackTimeInfo attackTime;

private:
    bool init(const GeneralCreateParam& param);
    void onExit() override;
    bool readFile();
    void GetAtkConfigInfo(XmlRow attack);
    void GetTecAtkConfigInfo(XmlRow attack);
    void addLayers(float bodyScale);
    void CreateAllEvent(const GeneralCreateParam& param);
    void CreateBaseEvent();

    void showBars(bool shown);
    void doBeforProtectRun();
    void doAfterProtectRun();
    void doAfterProtectRunBack();
    void showMark(const char* image);

    void showOrdinaryTip(int skillCode, float beat);
    void ShowSpecielTeckTip(int skillCode, float beat);
    void addTipText(int skillCode, float beat);
    void addTipGlow(float beat);
    void addTipPlate(int skillCode, float beat);
    void addTipAvatar(float beat);
    void PlayTeckTaiCi();
    void afterShowTeckTip();
    void removeTip();

    engine::Ref<engine::Sprite> baseLayer_;  // the hindmost; the bars stand over its middle
    bool isEntering_ = true;                 // he may repeat his pose
    engine::WeakRef<GeneralWarSprite> attackGeneral_;
    engine::WeakRef<GeneralWarSprite> protectTarget_;

    // From his file:
    std::map<WAR_ACTION_EVENT, FrameList> frames_;
    FrameList tecHitFrames_;
    bool isFaraway_ = false;
    std::string armourType_;  // these two name the sound of a hit
    std::string weaponType_;

    std::unique_ptr<GeneralModule> generalModule_;
    engine::Ref<engine::Action> awaitAction_;
    engine::Ref<engine::Node> tipBackground_;
    engine::Ref<engine::Node> tipNameHolder_;
    engine::Ref<engine::Node> tipGlow_;
};
