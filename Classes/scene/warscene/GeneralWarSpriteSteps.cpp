/*
 * Supplies the steps from which a fighter's actions are put together: idling, moving, throwing,
 * being struck, guarding and floating texts. Some methods build an action and return it unplayed;
 * the Begin and End methods are call-backs that run while it plays. `StopAwait` swaps the idle
 * body for the acting one, and `ResumeAwait` ends that state and brings the bars back. A step has
 * to reach `playNext` once, so check which call-back already does it before adding another.
 * `protectTarget_` carries the guarded ally from building to playback, and `pendingTexts` spaces
 * out the floating texts.
 */
#include "scene/warscene/GeneralWarSprite.h"
#include "scene/warscene/WarGloableFun.h"
#include "scene/warscene/event/GenericEvents.h"

// --- Idling ---------------------------------------------------------------------------------------------------------

void GeneralWarSprite::StopAwait() {
    actionBody->setVisible(true);
    idleBody->setVisible(false);
}

void GeneralWarSprite::ResumeAwait() {
    EndStopAwaitEvent();
    showBars(true);
}

ActionRef GeneralWarSprite::doAwait() {
    return act::sequence({act::call({this, &GeneralWarSprite::ResumeAwait}), act::call(playNext)});
}

ActionRef GeneralWarSprite::PlayDelayTime() {
    return act::sequence({act::delay(3 * frameTime()), act::call(playNext)});
}

// --- Moving and striking --------------------------------------------------------------------------------------------

void GeneralWarSprite::BeginMoveEvent() {
    StopAwait();
    DisableBar();
}

void GeneralWarSprite::EndMoveEvent(const GeneralWarSprite* target) {
    if (target) setZ(target->z() + 2);  // his guard gets the depth between them
    playNext();
}

// Going home also undoes the depth that `EndMoveEvent` or a guard's run gave him. It ends with
// `playNext`, so a sequence that closes with this needs no second one.
void GeneralWarSprite::EndMoveBackEvent() {
    setGeneralZorder(slot);
    ResumeAwait();
    playNext();
}

void GeneralWarSprite::EndRunEvent() {
    actionBody->setOpacity(255);
    playNext();
}

void GeneralWarSprite::walkTo(engine::Vec2 point) {
    // The legs repeat without end, so the walk keeps a reference to this very action and stops it
    // on arrival. The walk takes one second, however far the point is.
    const ActionRef legs = act::forever(WarGloableFun::CreateGeneralMoveAction(this, WAR_EVENT_MOVE, 1));
    actionBody->run(legs);
    run(act::sequence({
        act::call({this, &GeneralWarSprite::BeginMoveEvent}),
        act::moveTo(1, point),
        act::call({this, [this, legs] { actionBody->stopAction(legs); }}),
        act::call({this, &GeneralWarSprite::EndMoveBackEvent}),
    }));
}

void GeneralWarSprite::BeginTeckAttackEvent() {
    StopAwait();
    // Without a general's module there is no skill to look up, and the attack starts without this
    // sound.
    if (generalModule_ && WarGloableFun::getSkillResCode(generalModule_->tecCode) == "xian_shu") {
        playWarSound("jn_xian_shu.mp3");
    }
}

ActionRef GeneralWarSprite::create_event_fun() { return act::call({this, &GeneralWarSprite::EndAttackEvent}); }

void GeneralWarSprite::BeginThrowEvent(engine::Node* projectile) {
    if (projectile) projectile->setVisible(true);
    // The thrower idles again as soon as the projectile flies. `EndThrowEvent` removes it and
    // moves the playback on.
    ResumeAwait();
}

void GeneralWarSprite::EndThrowEvent(engine::Node* projectile) {
    if (projectile) projectile->remove();
    ResumeAwait();
    playNext();
}

// --- Being struck ---------------------------------------------------------------------------------------------------

void GeneralWarSprite::BeginRecieveHit() {
    StopAwait();
    // The sound joins the striker's weapon to the armour of the one struck, such as
    // "gj_dao_bu_jia.mp3". With no attacker known, his own weapon fills the gap.
    playWarSound("gj_" + (attackGeneral_ ? attackGeneral_->weaponType_ : weaponType_) + "_" + armourType_ + ".mp3");
}

void GeneralWarSprite::EndRecieveHit() { EndMoveBackEvent(); }

ActionRef GeneralWarSprite::doPassiveAnimation(const ActionRef& effect) {
    // Without an effect nothing is built and `playNext` won't come from here, so the caller must
    // handle the null.
    return effect ? act::sequence({whileShowing(passiveLayer, effect), act::call(playNext)}) : nullptr;
}

ActionRef GeneralWarSprite::dodge() {
    constexpr float kSeconds = 0.2f;
    // He steps back and then forwards by the same distance, so after 0.4 seconds he stands where
    // he began.
    const engine::Vec2 forwards{20 * facing(), 0};
    return act::sequence({act::moveBy(kSeconds, -forwards), act::moveBy(kSeconds, forwards), act::call(playNext)});
}

// --- Guarding an ally -----------------------------------------------------------------------------------------------

ActionRef GeneralWarSprite::doProtectRun(GeneralWarSprite* ally, bool back) {
    // Kept for the call-backs, which run later than this. A null ally clears the former one.
    protectTarget_ = ally;
    if (!ally) return nullptr;
    const engine::Vec2 post = targetEdge(ally, 0.5f);
    return act::sequence({
        act::call({this, &GeneralWarSprite::doBeforProtectRun}),
        act::moveTo(strides(homePoint(), post) * 0.15f / 6, back ? homePoint() : post),
        act::call({this, back ? &GeneralWarSprite::doAfterProtectRunBack : &GeneralWarSprite::doAfterProtectRun}),
    });
}

void GeneralWarSprite::doBeforProtectRun() {
    StopAwait();
    // The ally is looked up again at playback; if he is gone, the depth and the running legs are
    // left out.
    if (const GeneralWarSprite* ally = protectTarget_.get()) {
        setZ(ally->z() + 1);
        // The running frames stretch with the distance: 12 strides double the unit time.
        const float timeScale = unitTime() * strides(homePoint(), targetEdge(ally, 0.25f)) / 6;
        actionBody->run(WarGloableFun::CreateGeneralMoveAction(this, WAR_EVENT_MOVE, timeScale));
    }
    playWarSound("jn_shou_hu.mp3");
}

void GeneralWarSprite::doAfterProtectRun() {
    ResumeAwait();
    playNext();
}

void GeneralWarSprite::doAfterProtectRunBack() { EndMoveBackEvent(); }

ActionRef GeneralWarSprite::doEndProtect() { return doAwait(); }

void GeneralWarSprite::doBeforeProtect() {
    if (!protectTarget_) return;
    setPosition(targetEdge(protectTarget_.get(), 0.25f));
    // With the ally at depth 10 the guard stands at 11, and an attacker who walked up to that ally
    // at 12.
    setZ(protectTarget_->z() + 1);
}

// --- What floats over him -------------------------------------------------------------------------------------------

float GeneralWarSprite::showFloating(engine::Node* text, float spacing, const ActionRef& action) {
    // The count before this text sets its wait: with a spacing of 0.5, three texts at once wait 0,
    // 0.5 and 1 second. The action must lead to `EndTipsEvent`, or the count stays up and later
    // texts wait too long.
    const float wait = pendingTexts++ * spacing;
    text->setVisible(wait == 0);
    floatLayer->addChild(text);
    text->run(act::sequence({act::delay(wait), act::show(), action}));
    return wait;
}

void GeneralWarSprite::BeginTipsEvent(const TIP_SOUND& sound) {
    if (sound.tipName == "tip_hjts") playWarSound("buff_hjts.mp3");
    if (sound.tipName == "tip_sdts") playWarSound("buff_sdts.mp3");
    // Comes on top of the tip's own sound, if it has one.
    playWarSound(sound.isGain ? "war_buff_zheng_yi.mp3" : "war_buff_jian_yi.mp3");
}

void GeneralWarSprite::EndTipsEvent(engine::Node* tip) {
    --pendingTexts;
    tip->remove();
}

// For the tip that the playback waits for. Tips that run beside it end with `EndTipsEvent`, or the
// playback would take two steps at once.
void GeneralWarSprite::EndTipsEventNeedNotify(engine::Node* tip) {
    EndTipsEvent(tip);
    playNext();
}

void GeneralWarSprite::EndPlayActionEvent(engine::Node* effect) {
    effect->remove();
    playNext();
}
