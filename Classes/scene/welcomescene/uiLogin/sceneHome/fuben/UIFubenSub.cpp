/*
 * Shows one stage, with its targets, cost, drops and enemies, and starts the fight for it.
 * setLayerValue accepts a stage only if it has enemies and the layout loads; updateData then fills
 * the window and can be run again after a change. clickEnterWar checks attacks and orders, shows a
 * waiting layer, and leaves building the battle to updateOpenWarScene. The static part looks after
 * the glow on the map's flags and the mark that a fight began here, both of which outlast a single
 * window.
 */
#include "uiLogin/sceneHome/fuben/UIFubenSub.h"

#include <algorithm>
#include <set>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "engine/action/Actions.h"
#include "engine/core/Director.h"
#include "engine/node/Sprite.h"
#include "game/Game.h"
#include "platform/PlatFormDataWatch.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "scene/warscene/Potions.h"
#include "scene/warscene/WarScene.h"
#include "tool/ChaptersInfoUtils.h"
#include "tool/MonsterCfgUtils.h"
#include "tool/PropsInfoUtils.h"
#include "tool/tool_war/MintMarkCfgUtils.h"
#include "uiCommon/control/ItemPicture.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/fuben/BuyFubenTimesLayer.h"
#include "uiLogin/sceneHome/fuben/BuyJunlingLayer.h"
#include "uiLogin/sceneHome/fuben/ChallengeTargetTipsLayer.h"
#include "uiLogin/sceneHome/fuben/UIFubenMap.h"
#include "uiLogin/sceneHome/items/PropsTipsLayer.h"
#include "uiLogin/sceneHome/street/StreetShared.h"
#include "uiLogin/sceneHome/street/TrainGround/TrainGroundShared.h"

using engine::ImageView;
using engine::Text;
using engine::TouchCode;
using engine::Widget;

namespace {

// The picture's name is also given to the node, and endSelectFlagAction finds the glow by it.
constexpr const char* kGlow = "v1_fubenditu_faguang.png";
constexpr const char* kBossMark = "v1_fubenditu_bosstext.png";
constexpr engine::Color kHeadingEdge{81, 41, 12};
constexpr int kRewardSlots = 4;
constexpr int kBossAttacksBelow = 6;
constexpr int kLastMarkedStage = 13;  // of the first chapter, whose first wins bring a bonus
// Counted from 0, so this is the stage that the map labels 1-12.
constexpr int kPotionStage = 11;

engine::Scene* runningScene() { return engine::Director::instance().scene(); }

const MonsterCfgInfo& enemiesOf(const SectionsInfo* stage) {
    // The result is dereferenced unchecked; setLayerValue has already turned away a stage without
    // enemies.
    return *ChaptersInfoUtils::shareInstance()->getMonsterBySection(stage);
}

}  // namespace

engine::Ref<UIFubenSub> UIFubenSub::create(SectionsInfo* stage) { return built(&UIFubenSub::setLayerValue, stage); }

bool UIFubenSub::setLayerValue(SectionsInfo* stage) {
    if (!ChaptersInfoUtils::shareInstance()->getMonsterBySection(stage) || !loadLayout("fuben_passInfo.csb"))
        return false;
    // The helpers called below read stage_, so it has to be set before them.
    stage_ = stage;
    // Taken before anything can slide the layout, as the place to which the window returns.
    home_ = layoutRoot()->position();
    onTouch("btnFight", &UIFubenSub::clickEnterWar);
    onTouch("tongGuan_panel", &UIFubenSub::clickChallengeTarget);
    onReleased("btnReset", &UIFubenSub::clickReset, 1.2f);
    onReleased("btnPop", &UIFubenSub::clickRecentlyClear, 1.2f);
    onReleased("saodangSingle", &UIFubenSub::clickOneKeyClearOnce, 1.2f);
    onReleased("saodangAll", &UIFubenSub::clickOneKeyClearAll, 1.2f);
    _initTargets();
    _initTextEffet();
    return true;
}

void UIFubenSub::_initTargets() {
    const std::vector<std::string>& titles = enemiesOf(stage_).targetTitles;
    for (int i = 0; i < std::ssize(titles); ++i) {
        const auto target = find(strFormat("tongGuan%d", i + 1));
        target->find<Text>("text")->setText(titles[i]);
        // Targets are lit by count: with 2 stars the first two get star01 and the third star02.
        target->find<ImageView>("icon")->setPicture(i < stage_->stars ? "v1_fubenditu_tankuang_star01.png"
                                                                      : "v1_fubenditu_tankuang_star02.png");
    }
}

void UIFubenSub::_initTextEffet() {
    for (const char* name : {"title1", "title2", "title3", "title4", "title5", "zhanli"}) {
        TextEffect::textAddStroke(find<Text>(name), kHeadingEdge, TextEffect::kMedium, 2);
    }
    for (const char* name : {"chongzhi", "fight"}) TextEffect::caption(find<Text>(name));
}

void UIFubenSub::onEntered() {
    updateData();
    if (NewGuideLayer::isThisStep(kGuideEnterFight)) {
        // The guide's tap runs the button's own handler, so the checks on attacks and orders apply
        // to it as well.
        NewGuideLayer::pointAt(find("btnFight"), "UIFubenSub", {this, &UIFubenSub::clickEnterWar});
    }
}

// --- What it shows ---

/// Orders come back with time, and are bought over this window.
void UIFubenSub::beforeDraw() {
    // The exchange stores the new number while comparing the old one, so the label is rewritten
    // only after a change. The starting value of -1 forces the first writing.
    if (std::exchange(shownOrders_, role()->getMilitary()) == role()->getMilitary()) return;
    find<Text>("junlingLimit")->setText(std::to_string(shownOrders_));
}

void UIFubenSub::updateData() {
    _updateData();
    _updateFallProps();
    _updateMonsters();
}

void UIFubenSub::_updateData() {
    // Entries without a third value get a black edge. Going by the values, junlingNum is the cost
    // of a fight and junlingLimit the orders that the player holds.
    const struct {
        const char* name;
        std::string text;
        engine::Color edge{0, 0, 0};
    } texts[] = {
        {"passName", stage_->name, {44, 16, 7}},
        {"miaoShu", stage_->description},
        {"junlingNum", strFormat("%d /", stage_->needMilitary)},
        {"junlingLimit", std::to_string(role()->getMilitary())},
        {"countsLeft", strFormat("%d /", stage_->attacksLeft)},
        {"countsLimit", std::to_string(stage_->attackMax)},
        {"saodanquanLimit", std::to_string(game()->getPropCnt(UIFubenMap::kSweepTicket))},
    };
    for (const auto& [name, text, edge] : texts) {
        const auto label = find<Text>(name);
        label->setText(text);
        TextEffect::textAddStroke(label, edge, TextEffect::kMedium, 2);
    }
    resetRecentlyClearList();
}

void UIFubenSub::_updateFallProps() {
    Rewards drops;
    for (const Zhanlipin& drop : stage_->rewards) {
        drops.push_back(
            {.type = static_cast<std::int8_t>(drop.detailType), .code = drop.detailCode, .count = drop.detailNum});
    }
    setProps(drops, layoutRoot());
}

void UIFubenSub::setProps(Rewards entries, Widget* root) {
    // The entries came by value, so removing repeats leaves the caller's list alone.
    selectRepeatReward(&entries);
    const auto slotOf = [root](int index) { return root->find<Widget>(strFormat("trophy%d", index + 1)); };
    // Counts filled slots, not entries read, so a skipped entry leaves no gap: codes 5, 0 and 7
    // fill trophy1 and trophy2. Once the slots run out the count stands still and the remaining
    // entries are just logged.
    int shown = 0;
    for (const auto& entry : entries) {
        const auto slot = slotOf(shown);
        if (!slot) {
            engine::log("Quelta-Warning: not find widget_item, maybe out of ui size? (index: %d)", shown);
        } else if (entry.code < 1) {
            engine::log("Quelta-Warning: reward_code: %d is not a props", entry.code);
        } else {
            const auto frame = slot->find<ImageView>("frame");
            showItem(entry.code, slot->find<ImageView>("icon"), frame);
            PropsTipsLayer::showWhileHeld(frame, entry.code);
            const auto name = slot->find<Text>("name");
            name->setText(PropsInfoUtils::shareInstance()->getName(entry.code));
            TextEffect::textAddStroke(name, {2, 137, 38, 0}, TextEffect::kMedium, 2);
            ++shown;
        }
    }
    // Slots left over from a longer list shown before are hidden again.
    for (int i = 0; i < kRewardSlots; ++i) slotOf(i)->setVisible(i < shown);
}

void UIFubenSub::selectRepeatReward(Rewards* entries) {
    std::set<int> seen;
    // insert reports false for a code already seen. The first entry of a code keeps its place, and
    // the counts of later ones are dropped, not added.
    std::erase_if(*entries, [&seen](const auto& entry) { return !seen.insert(entry.code).second; });
}

void UIFubenSub::_updateMonsters() {
    _updateBattlePower();
    _updateGeneralIcon();
}

void UIFubenSub::_updateBattlePower() {
    std::vector<GeneralModule> generals;
    for (const MonsterItemCfgInfo& row : enemiesOf(stage_).generals) {
        // Copies the table's row into the record that getBattlePower takes; fields not named here
        // keep their defaults.
        generals.push_back({.generalCode = row.generalsCode,
                            .level = row.level,
                            .hierarchy = static_cast<std::int8_t>(row.hierarchy),
                            .power = row.power,
                            .health = row.health,
                            .agility = row.agility,
                            .attack = row.attack,
                            .crit = row.crit,
                            .defense = row.defense,
                            .speed = row.speed,
                            .dodge = row.dodge});
    }
    const int power = MintMarkCfgUtils::getInstance()->getBattlePower(&generals, mmet_tian, nullptr);
    find<Text>("zhanli")->setText(strFormat("战斗力 : %d", power));
}

void UIFubenSub::_updateGeneralIcon() {
    std::vector<GUARD_GENERAL> generals;
    for (const MonsterItemCfgInfo& row : enemiesOf(stage_).generals) {
        GUARD_GENERAL& general = generals.emplace_back();
        general.generalCode = row.generalsCode;
        general.level = row.level;
        general.hierarchy = row.hierarchy;
    }
    // Of the limits that the map's flags distinguish, 3 and 5 go on to the boss display and 10
    // stops here with the plain row. The test for an empty list also protects the search for the
    // strongest, which would have nothing to point at.
    if (stage_->attackMax >= kBossAttacksBelow || generals.empty()) {
        setWujiang(generals, layoutRoot());
        return;
    }
    // The boss stands last, with a word in place of his level.
    const auto strongest = std::ranges::max_element(generals, {}, &GUARD_GENERAL::hierarchy);
    // Copied before the erase, which invalidates the iterator. Among generals of equal hierarchy
    // the first one is taken.
    const GUARD_GENERAL boss = *strongest;
    generals.erase(strongest);
    setWujiang(generals, layoutRoot());
    // With 3 generals, 2 remain after the erase, so the boss gets index 2 and the slot wuJiang3.
    const int place = static_cast<int>(generals.size());
    const auto slot = find<Widget>(strFormat("wuJiang%d", place + 1));
    if (!slot) return;
    // A boss for whom setWujiang reports failure gets a general picture instead.
    if (!setWujiang(boss, layoutRoot(), place)) slot->find<ImageView>("icon")->setPicture("avatar_boss.png");
    const auto level = slot->find("lv");
    level->setVisible(false);
    // updateData may run again on the same slot, so the mark is created only if none with its name
    // is there yet.
    const auto mark = level && !slot->find(kBossMark) ? engine::Sprite::create(kBossMark) : nullptr;
    if (!mark) return;
    // The level label of wuJiang5 is the model for position and anchor, whichever slot the boss
    // stands in.
    const auto model = find("wuJiang5")->find("lv");
    mark->setName(kBossMark);
    mark->setPosition(model->position());
    mark->setAnchor(model->anchor());
    // The mark joins the parent of the level label, since the label itself has just been hidden.
    level->parent()->addChild(mark, level->z());
}

// --- Buttons ---

void UIFubenSub::clickEnterWar(Widget* sender, TouchCode code) {
    if (!GlobalFunction::isTouchEnded(sender, code)) return;
    if (stage_->attacksLeft < 1) return GlobalFunction::showMsg("该关卡攻打次数已经用完，请点击重置按钮");
    if (role()->getMilitary() < stage_->needMilitary) {
        // If one of these props could be used, this press ends here and the player has to press
        // again to fight; otherwise the purchase window opens.
        if (usePropsByPriority({1008, 1009, 1010})) return;
        if (const auto purchase = BuyJunlingLayer::create()) runningScene()->addChild(purchase, kMessageZ);
        return;
    }
    WaitingLayer::showLayer();
    // Building the battle is put off, so that the waiting layer can appear before the work begins.
    once(this, &UIFubenSub::updateOpenWarScene);
    PlatFormDataWatch::begin(stage_->code, stage_->name);
    // UIFubenMap books the result of a fight only while this mark is set.
    enterWithClick_ = true;

    int chapter = 0, group = 0, section = 0;
    // What follows concerns the first chapter alone; the fight itself is already under way to
    // being opened.
    if (!ChaptersInfoUtils::changeSecToIndex(stage_->code, chapter, group, section) || chapter != 0) return;
    // The mark only moves forward: at 4, entering stage 6 sets it to 6, while entering stage 3
    // changes nothing. Once it has reached 13 it stays.
    if (int& mark = role()->chapter_opened; mark < kLastMarkedStage && mark <= section) {
        mark = section;
        engine::log("step%d", section);
    }
    const bool hasPotion = game()->getPropCnt(kPotions[0][0].code) > 0;  // the one that the guide chooses
    // clickFlag on the map noted whether the stage was still without a star, so a repeated fight
    // does not bring the potion lesson back.
    if (UIFubenMap::isFirstEnterChapter() && section == kPotionStage && hasPotion) {
        NewGuideLayer::gotoNewGuide(kGuidePotions);
    }
}

void UIFubenSub::updateOpenWarScene() {
    // When the battle is created this window gives way to it; otherwise the waiting layer and the
    // window are both taken down, so the player is not left behind the layer.
    if (const auto battle = WarScene::scene(WAR_TYPE_STAGE, stage_->code, 0, 0, 0)) return giveWayTo(battle);
    WaitingLayer::closeLyaer();
    remove();
}

void UIFubenSub::clickChallengeTarget(Widget* sender, TouchCode code) {
    ChallengeTargetTipsLayer::onTouchEvent(sender, code);
    // The tips open at the start of a touch; its later phases reach only the handler above.
    if (code != TouchCode::Began || !sender->isHighlighted()) return;
    const auto tips = ChallengeTargetTipsLayer::create(stage_->code);
    if (!tips) return;
    // The tips hang on the scene and not on this window, so they need the sender's place in world
    // coordinates.
    tips->setPosition(sender->worldPosition());
    runningScene()->addChild(tips);
}

void UIFubenSub::clickReset() {
    // A reset is refused while an attack is left, and also for a stage whose limit is -1.
    if (stage_->attacksLeft >= 1 || stage_->attackMax == -1)
        return GlobalFunction::showMsg("剩余攻打次数为0才能重置..");
    const auto dialog = BuyFubenTimesLayer::create();
    if (dialog && dialog->setInfo(this, stage_)) runningScene()->addChild(dialog);
}

// --- The glow ---

void UIFubenSub::runSelectFlagAction(Widget* flag) {
    if (!engine::expect(flag, "UIFubenSub::runSelectFlagAction", "pSelectFlag")) return;
    const auto glow = ImageView::create(kGlow);
    glow->setName(kGlow);
    glow->setPosition(flag->position());
    glow->setScale(1.5f);
    glow->run(engine::act::forever(engine::act::rotateBy(0.5f, 20)));
    // The depth of -1 puts the glow behind the flag's own picture.
    flag->addChild(glow, -1);
    // An earlier glow is not removed here: clickFlag and resumeSelectFlagAction end it first,
    // which keeps the number at one.
    pFlagAction_ = glow;
    targetFlagAction_ = flag;
}

void UIFubenSub::endSelectFlagAction(Widget* flag) {
    // The overload without an argument passes the glow itself, so the search has to include the
    // widget it starts from. The strong reference keeps the glow alive until the function ends.
    const engine::Ref<Widget> glow = flag ? flag->findFrom<Widget>(kGlow).get() : nullptr;
    if (!glow) return;
    // A glow found on another flag must not clear the reference to the current one.
    if (glow == pFlagAction_.get()) pFlagAction_ = nullptr;
    glow->remove();
}

void UIFubenSub::resumeSelectFlagAction() {
    // Both references are weak: if the map has changed its layout meanwhile, the flag is gone and
    // there is nothing to resume.
    if (!pFlagAction_ || !targetFlagAction_) return;
    // The old glow goes first, or the flag would carry two. Ending it leaves targetFlagAction_
    // set, which the next call needs.
    endSelectFlagAction(targetFlagAction_.get());
    runSelectFlagAction(targetFlagAction_.get());
}

void UIFubenSub::resetUIFubenSub() {
    // This forgets the glow without removing it from its flag; it goes when the flag does.
    pFlagAction_ = nullptr;
    targetFlagAction_ = nullptr;
    enterWithClick_ = false;  // or the next player's tutorial would count as a fight of his map
}
