// The page as a whole, and its training half. GeneralTrainLayerBreak.cpp has the other.
#include "uiLogin/sceneHome/generals/GeneralTrainLayer.h"

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "game/Game.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "tool/GameRoleCfgUtils.h"
#include "tool/GeneralsTrainUtils.h"
#include "tool/PropsInfoUtils.h"
#include "uiCommon/control/HoldToRepeat.h"
#include "uiCommon/control/ItemPicture.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/achievement/EventNofityInfo.h"
#include "uiLogin/sceneHome/generals/GeneralShared.h"

using engine::ImageView;
using engine::LoadingBar;
using engine::Text;
using engine::TouchCode;
using engine::Widget;

namespace {

/// By slot; a piece brings `base` experience, and `perLevel` more for each level that the general has.
constexpr struct {
    int code;
    int base;
    int perLevel;
} generalTrainProCode[] = {{9001, 50, 3}, {9002, 220, 12}, {9003, 1000, 48}};
// The header fixes Picked at three entries, so another material here needs a longer array there
// too.
constexpr int kSlots = std::size(generalTrainProCode);
// The second material is the one that the guide has the player pick.
constexpr int kGuidedSlot = 1;
constexpr int kSilverPerExp = 8;
constexpr int kSoldier = 4;  // the class of lords whose generals learn faster
constexpr double kSoldierBonus = 1.08;
constexpr float kPressedScale = 1.1f;

// Experience that takes a general from this level to the next. A result of zero or less is treated
// as no further level.
int getNextLvExp(int level) { return GeneralsTrainUtils::shareInstance()->getGeneralsTrainInfo(level); }
int owned(int slot) { return game()->getPropCnt(generalTrainProCode[slot].code); }

// Undoes a press: normal size again, and no more repeats. It does no harm on a widget that nobody
// holds, which stopPicking relies on.
void letGo(Widget* widget) {
    widget->setScale(1);
    stopRepeat(widget);
}

}  // namespace

// --- The rules ---

int GeneralTrainLayer::countJingyan(int level) const {
    // Summed as double, so that many pieces cannot overflow before the result is made an int. Two
    // pieces of the first material at level 10 bring 2 * (50 + 3 * 10) = 160; for a lord of class
    // kSoldier that is 172.8, which ends as 172.
    double gain = 0;
    for (int slot = 0; slot < kSlots; ++slot) {
        gain += static_cast<double>(picked_[slot]) *
                (generalTrainProCode[slot].base + generalTrainProCode[slot].perLevel * level);
    }
    if (role()->figure == kSoldier) gain *= kSoldierBonus;
    return truncated<int>(gain);
}

// A snapshot of the present picks. The preview and the request both go through it, so the player
// is charged and credited with what was shown.
GeneralTrainLayer::Training GeneralTrainLayer::training() const {
    return {general_->generalCode, picked_, countJingyan(general_->level), levelCap_};
}

// Silver follows the experience after the bonus: a gain of 160 costs 1280.
int GeneralTrainLayer::Training::price() const { return truncated<int>(static_cast<double>(gain) * kSilverPerExp); }

// Adds the whole gain first, then pays for one level after another. At level 3 with 50 experience,
// a gain of 100 and 120 needed, the sum 150 gives level 4 with 30 left. The test for a positive
// need ends the loop where the table has no further level. A general who starts at the cap skips
// the loop and keeps the sum.
int GeneralTrainLayer::Training::computerLvWithExp(int level, int& exp) const {
    exp = limitedSum(exp, gain);
    while (level < levelCap && getNextLvExp(level) > 0 && exp >= getNextLvExp(level)) {
        exp -= getNextLvExp(level++);
        if (level == levelCap) exp = 0;  // lost, though paid for
    }
    return level;
}

// Books what was sent, not what the page shows by now. The general is looked up again by his code,
// because the page may have moved to another one before the reply; if he is not found, the silver
// and material are still taken off.
void GeneralTrainLayer::Training::book() const {
    role()->subSliver(price());
    for (int slot = 0; slot < kSlots; ++slot) {
        if (picked[slot] > 0) game()->delProp(generalTrainProCode[slot].code, picked[slot]);
    }
    if (GeneralModule* general = game()->getGeneral(generalCode)) {
        // One call updates both: the experience through the reference, the level through the
        // result.
        general->level = computerLvWithExp(general->level, general->exp);
    }
}

// Works on a copy of the experience, since computerLvWithExp writes to its argument and a preview
// must leave the general as he is.
int GeneralTrainLayer::projectedLevel() const {
    int exp = general_->exp;
    return training().computerLvWithExp(general_->level, exp);
}

// --- Set-up ---

bool GeneralTrainLayer::init() {
    if (!loadLayout("wujiang_training.csb")) return false;
    floatOnly();
    initXunlian();
    initTupo();
    // The guide may reach a step of this page while it is open, so the pointer is set again on
    // each such notice.
    engine::Notifications::instance().observe(this, &GeneralTrainLayer::showGuidLayer, news::kGuideStep);
    return true;
}

// The tag of each icon and minus button carries its slot, so one pair of handlers serves all the
// materials. The rest of the page finds the panels by the same slot number.
void GeneralTrainLayer::initXunlian() {
    captions(this, {"lvStatu", "training"});
    outlines(this, {"trainingPrice"}, kBrownInk, TextEffect::kLight);
    outlines(this, {"expNow", "expAdd", "lv"}, kBlackInk, TextEffect::kLight);
    for (const char* name : {"lv", "plus"}) find(name)->setVisible(false);
    onTouch("btnTraining", &GeneralTrainLayer::xunlianEvent);
    for (int slot = 0; slot < kSlots; ++slot) {
        const auto panel = find(strFormat("cailiao%d", slot + 1));
        outlines(panel, {"cailiaoName", "use", "had", "divide"}, kBrownInk, TextEffect::kLight);
        panel->find<Text>("cailiaoName")
            ->setText(PropsInfoUtils::shareInstance()->getName(generalTrainProCode[slot].code));
        const auto icon = panel->find<ImageView>("icon");
        showItem(generalTrainProCode[slot].code, icon, panel->find<ImageView>("quality"));
        icon->setTag(slot);
        icon->setTouchEnabled(true);
        icon->onTouch(this, &GeneralTrainLayer::clBtnAddEvent);
        const auto minus = panel->find<Widget>("btnMinus");
        minus->setTag(slot);
        minus->onTouch(this, &GeneralTrainLayer::clBtnRemoveEvent);
    }
}

// Slots count from 0, the panels in the layout from 1: slot 0 is cailiao1.
engine::Found<Widget> GeneralTrainLayer::partOfSlot(int slot, const char* name) const {
    return find(strFormat("cailiao%d", slot + 1))->find<Widget>(name);
}

// --- Showing ---

void GeneralTrainLayer::onEnter() {
    UIModelLayer::onEnter();
    // The page can enter the scene before it was given a general. On a later entry everything is
    // read afresh, and earlier picks are dropped.
    if (general_) initInfo(general_);
}

void GeneralTrainLayer::initInfo(GeneralModule* general) {
    general_ = general;
    // The lord's level sets how far his generals may rise. The cap is read whenever a general is
    // shown, and training() copies it into the plan.
    GameRoleCfgInfo lord;
    GameRoleCfgUtils::shareInstance()->getRoleInfo(role()->level, lord);
    levelCap_ = lord.generalsLevMax;
    TextEffect::textAddStroke(find<Text>("plus"), gradeColor(general->hierarchy), TextEffect::kMedium, 3);
    showAvatar(find("skill2Icon")->find<ImageView>("icon"), general->generalCode);
    updateValue();
    updateTupo();
}

/// The general as he is, with nothing picked.
void GeneralTrainLayer::updateValue() {
    // Repeats end before the picks are cleared, or a button still held would go on picking for the
    // fresh page.
    stopPicking();
    picked_ = {};
    for (int slot = 0; slot < kSlots; ++slot) showSlot(slot);
    find<Text>("lv")->setText(std::to_string(general_->level));
    find<Text>("lvStatu")->setText(strFormat("Lv.%d", general_->level));
    find<Text>("expNow")->setText(std::to_string(general_->exp));
    find<LoadingBar>("expBar")->setPercent(wholePercent(general_->exp, getNextLvExp(general_->level)));
    find<Text>("expAdd")->setText("");
    find<LoadingBar>("expBarAdd")->setPercent(0);
    find<Text>("trainingPrice")->setText("0");
    updatePizhiAdd();
}

// Apart from updateValue, because a break-through changes the frame but must not clear the picks.
void GeneralTrainLayer::updatePizhiAdd() {
    GlobalFunction::setGenerlFrame(general_->hierarchy, find<ImageView>("frame"), find<ImageView>("lvBg"));
}

void GeneralTrainLayer::showSlot(int slot) {
    const auto panel = find(strFormat("cailiao%d", slot + 1));
    panel->find<Text>("use")->setText(std::to_string(picked_[slot]));
    panel->find<Text>("had")->setText(std::to_string(owned(slot)));
    // The minus button is there only while the slot has something to take back.
    panel->find("btnMinus")->setVisible(picked_[slot] > 0);
}

/// The preview, after the player has changed that slot.
void GeneralTrainLayer::updateXulianStd(int slot) {
    // Called after picked_ has changed, as the plan is made from it. If the general would rise,
    // the added bar is simply full; otherwise it shows the sum, so 50 held and 30 picked of 120
    // fill two thirds.
    showSlot(slot);
    const Training plan = training();
    const int level = general_->level, reached = projectedLevel();
    const bool rises = reached != level;
    find<Text>("lvStatu")->setText(rises ? strFormat("Lv.%d->Lv.%d", level, reached) : strFormat("Lv.%d", level));
    find<LoadingBar>("expBarAdd")
        ->setPercent(rises ? 100 : wholePercent(limitedSum(general_->exp, plan.gain), getNextLvExp(level)));
    find<Text>("expAdd")->setText(strFormat("+%d", plan.gain));
    find<Text>("trainingPrice")->setText(std::to_string(plan.price()));
}

// --- Picking material ---

void GeneralTrainLayer::clBtnAddEvent(Widget* icon, TouchCode code) {
    // The press starts the repeat, and addCailiao does the picking. A moving finger keeps it
    // going; any other code ends it.
    if (code == TouchCode::Began) {
        if (isWujiangLvMax()) return;
        icon->setScale(kPressedScale);
        return startRepeat(icon, {this, [this, slot = icon->tag()] { addCailiao(slot); }});
    }
    if (code != TouchCode::Moved) letGo(icon);
    // The flag lets the added bar start blinking once at most, as a second run would put another
    // action on the same bar. xunlianEvent sets it too.
    if (!std::exchange(pulseStarted_, true)) find("expBarAdd")->run(showShansuo());
}

void GeneralTrainLayer::addCailiao(int slot) {
    // Tested before each piece, so the last one may carry the general past the cap;
    // computerLvWithExp then drops the surplus. Ending the repeat here also keeps the message from
    // coming again while the finger stays down.
    if (isWujiangLvMax() || picked_[slot] >= owned(slot)) return stopRepeat(partOfSlot(slot, "icon"));
    ++picked_[slot];
    updateXulianStd(slot);
}

bool GeneralTrainLayer::isWujiangLvMax() const {
    // Judged by the level that the picks would reach, not by the present one: at level 9 with a
    // cap of 10, picks worth one level already count as the maximum.
    if (projectedLevel() < levelCap_) return false;
    GlobalFunction::showMsg(strFormat("当前角色等级%d，武将等级上限%d", role()->level, levelCap_));
    return true;
}

void GeneralTrainLayer::clBtnRemoveEvent(Widget* button, TouchCode code) {
    if (code == TouchCode::Began) {
        button->setScale(kPressedScale);
        startRepeat(button, {this, [this, slot = button->tag()] { removeCailiao(slot); }});
    } else if (code != TouchCode::Moved) {
        letGo(button);
    }
}

void GeneralTrainLayer::removeCailiao(int slot) {
    // At zero showSlot has hidden the button, so letGo also puts back its size for the next time
    // it appears.
    if (picked_[slot] == 0) return letGo(partOfSlot(slot, "btnMinus"));
    --picked_[slot];
    updateXulianStd(slot);
}

/// The guide never lifts its finger.
void GeneralTrainLayer::stopPicking() {
    for (int slot = 0; slot < kSlots; ++slot) {
        for (const char* name : {"icon", "btnMinus"}) letGo(partOfSlot(slot, name));
    }
}

// --- Training ---

void GeneralTrainLayer::xunlianEvent(Widget*, TouchCode code) {
    if (code != TouchCode::Ended) return;
    // The plan is fixed at the tap, and its copy travels with the callback. Both checks come
    // before anything is sent, and an empty request is refused first.
    const Training plan = training();
    GENERAL_TRAIN::UP_DATA request{.generalCode = plan.generalCode, .items = {}};
    for (int slot = 0; slot < kSlots; ++slot) {
        if (picked_[slot] > 0) request.items.push_back({generalTrainProCode[slot].code, picked_[slot]});
    }
    if (request.items.empty()) return GlobalFunction::showMsg("请添加训练材料");
    if (!game()->checkTongbi(plan.price())) return GlobalFunction::showMsg("训练所需银币不足");

    // A finger may still be on a material. Without this the picks on the page would grow beyond
    // those in the request.
    stopPicking();
    pulseStarted_ = true;
    kDeedTrain.post();
    WaitingLayer::showLayer();
    game()->generalTrain(request,
                         {this, [this, plan](Node*, const FullMessage& reply) { recCBGeneralTrain(reply, plan); }});
}

void GeneralTrainLayer::recCBGeneralTrain(const FullMessage& reply, const Training& sent) {
    // The overlay goes away on failure as well. Then nothing was booked, and the picks stay for
    // another try.
    WaitingLayer::closeLyaer();
    if (!GlobalFunction::isMsgSuccess(reply.status)) return GlobalFunction::showMsg("武将训练失败");
    sent.book();
    const auto avatar = find("skill2Icon")->find("icon");
    GlobalFunction::runIntervalAction(avatar, "upDateLvSucc%02d.png", GlobalFunction::getCenter(avatar, false));
    // Must follow book(), since it shows the general's new level and experience and what is left
    // of the material.
    updateValue();
}

// --- The guide ---

void GeneralTrainLayer::showGuidLayer() {
    // The target stays null when the guide is at none of this page's steps.
    engine::Node* target = nullptr;
    if (NewGuideLayer::isThisStep(kGuideTrainingManual)) target = partOfSlot(kGuidedSlot, "icon");
    if (NewGuideLayer::isThisStep(kGuideTrain)) target = find("btnTraining");
    if (NewGuideLayer::isThisStep(kGuideBreakThroughButton)) target = find("btnTupo");
    NewGuideLayer::pointAt(target, "GeneralTrainLayer", {this, &GeneralTrainLayer::clickGuide});
}

/// The guide has gone on to the next step by now.
void GeneralTrainLayer::clickGuide(Widget* target, TouchCode) {
    if (!general_) return;
    // Since the step is already the next one, kGuideTrain means that the material was tapped. The
    // picks tell the two taps apart: without any, the press starts picking; with some, the
    // training is sent. That press gets no release, so xunlianEvent ends it through stopPicking.
    const bool picked = picked_[kGuidedSlot] > 0;
    if (NewGuideLayer::isThisStep(kGuideTrain) && !picked) clBtnAddEvent(target, TouchCode::Began);
    if (NewGuideLayer::isThisStep(kGuidePointsTab) && picked) xunlianEvent(target, TouchCode::Ended);
    if (NewGuideLayer::isThisStep(kGuideBrokenThrough)) tupoEvent(target, TouchCode::Ended);
}
