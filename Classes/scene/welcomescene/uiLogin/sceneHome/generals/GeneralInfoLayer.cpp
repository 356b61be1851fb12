#include "uiLogin/sceneHome/generals/GeneralInfoLayer.h"

#include <algorithm>

#include "base/Format.h"
#include "base/News.h"
#include "engine/action/Actions.h"
#include "engine/core/Director.h"
#include "game/Game.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "uiCommon/control/PageArrows.h"
#include "uiCommon/control/RedDot.h"
#include "uiCommon/control/TextEffect.h"
#include "uiLogin/sceneHome/generals/GeneralPromoteLayer.h"
#include "uiLogin/sceneHome/generals/GeneralPropertiesLayer.h"
#include "uiLogin/sceneHome/generals/GeneralShared.h"
#include "uiLogin/sceneHome/generals/GeneralSuccinctLayer.h"
#include "uiLogin/sceneHome/generals/GeneralTrainLayer.h"
#include "uiLogin/sceneHome/street/UnLock.h"

using engine::ImageView;
using engine::Text;
using engine::TouchCode;
using engine::Widget;
namespace act = engine::act;

namespace {

constexpr const char* kTabs[] = {"tab1", "tab2", "tab3"};
constexpr const char* kGains[] = {"tiLi", "liliang", "minjie"};
constexpr float kGainSeconds = 1.5f;
constexpr engine::Vec2 kGainFlight{0, 180};

void addToScene(engine::Node* window) {
    if (window) engine::Director::instance().scene()->addChild(window);
}

}  // namespace

engine::Ref<GeneralInfoLayer> GeneralInfoLayer::create(GeneralModule* general) {
    return built(&GeneralInfoLayer::init, general);
}

GeneralInfoLayer::GeneralInfoLayer() = default;

GeneralInfoLayer::~GeneralInfoLayer() { GlobalFunction::clearTexture(); }

bool GeneralInfoLayer::init(GeneralModule* general) {
    general_ = general;
    if (!loadLayout("wujiang.csb")) return false;
    styleOnCard(find<Text>("wjname"), kCardInk);
    styleOnCard(find<Text>("plus"), kCardInk);
    styleOnCard(find<Text>("lv"), kBlackInk);
    for (std::size_t i = 0; i < std::size(kGains); ++i) {
        outlines(this, {kGains[i]}, kBlackInk, TextEffect::kLight);
        gainHomes_[i] = find(kGains[i])->position();
    }
    initControl();
    initSkill();
    initGeneralInfo();
    engine::Notifications::instance().observe(this, &GeneralInfoLayer::showGuidLayer, news::kGuideStep);
    engine::Notifications::instance().observe(this, &GeneralInfoLayer::loadTips, news::kPointsMoved);
    return true;
}

void GeneralInfoLayer::initControl() {
    std::vector<engine::Button*> tabs;
    for (const char* name : kTabs) {
        const auto tab = find<engine::Button>(name);
        tab->setTag(static_cast<int>(tabs.size()));
        tab->onTouch(this, &GeneralInfoLayer::switchBotton);
        captions(tab, {"name"});
        tabs.push_back(tab);
    }
    initTabBtn(tabs, {}, "v1_wujiang_erjikuang_btn01_normal.png", "v1_wujiang_erjikuang_btn01_press.png");
    switchTab(kSkills);
}

void GeneralInfoLayer::initSkill() {
    captions(this, {"skill1Name", "skill1Lv", "skill1GaiLv", "skill2Name", "skill2Lv"});
    for (const char* button : {"btnUpgrade", "btnXiLian"}) captions(find(button), {"upgrade"});
    onTouch("btnUpgrade", &GeneralInfoLayer::skillUpgrade);
    onTouch("btnXiLian", &GeneralInfoLayer::skillSuccinct);
}

// --- Showing the general ---

void GeneralInfoLayer::initGeneralInfo() {
    const int code = general_->generalCode;
    find<ImageView>("bigTu")->setPicture(portraitFile(code));
    find<Text>("wjname")->setText(general_->name);
    find<Text>("lv")->setText(std::to_string(general_->level));
    find<ImageView>("guoJia")->setPicture(GlobalFunction::getGuobiePng(code));
    showOwnSkillIcon(find("skill1Icon")->find<ImageView>("icon"), code);
    showOwnSkill();
    initSkill2Info();
    initArrowBtn();
    loadTips();
}

void GeneralInfoLayer::beforeDraw() {
    if (shownLevel_ != general_->level) showLevel();
    if (shownGrade_ != general_->hierarchy) showGrade();
    if (shownAssistSkill_ != general_->assistSkillCode) initSkill2Info();
    if (shownSkillLevel_ != general_->promoteLevel) showOwnSkill();
}

void GeneralInfoLayer::showLevel() {
    if (shownLevel_ != -1) lvUpAction(shownLevel_);
    shownLevel_ = general_->level;
    countFreePoints(*general_);
    find<Text>("lv")->setText(std::to_string(shownLevel_));
    loadTips();
}

void GeneralInfoLayer::showGrade() {
    shownGrade_ = general_->hierarchy;
    showCardGrade(this, shownGrade_);
    showGradeStep(find<Text>("plus"), shownGrade_);
    loadTips();
}

void GeneralInfoLayer::showOwnSkill() {
    shownSkillLevel_ = general_->promoteLevel;
    find<Text>("skill1Lv")->setText(strFormat("Lv.%d", shownSkillLevel_));
    const SkillCfgInfo* skill = ownSkillRow(*general_);
    if (!skill) return;
    general_->skillName = skill->skillName;
    find<Text>("skill1Name")->setText(skill->skillName);
    find<Text>("skill1GaiLv")->setText(chanceText(triggerChance(*skill, shownSkillLevel_)));
    find<Text>("skill1Description")->setText(skill->skillDesc);
}

void GeneralInfoLayer::initSkill2Info() {
    shownAssistSkill_ = general_->assistSkillCode;
    // The training page has a "skill2Icon" too.
    showAssistSkillIcon(find("skill")->find("skill2Icon")->find<ImageView>("icon"), shownAssistSkill_);
    const SkillCfgInfo* skill = skillRow(shownAssistSkill_);
    if (!skill) return;
    find<Text>("skill2Name")->setText(skill->skillName);
    find<Text>("skill2Lv")->setText(skill->levelName);
    find<Text>("skill2Description")->setText(skill->skillDesc);
}

void GeneralInfoLayer::loadTips() {
    showRedDot(find(kTabs[kAttributes]), general_->freePoints >= 1);
    showRedDot(find(kTabs[kTraining]), mayBreakThrough(*general_));
}

/// What the new levels have brought floats up over the card, one attribute after the other.
void GeneralInfoLayer::lvUpAction(int oldLevel) {
    const HierarchyCfgInfo* grade = gradeRow(general_->hierarchy);
    if (!grade) return;
    const Attributes before = shareGrowth(*general_, (oldLevel - 1) * grade->baseProperty);
    const Attributes after = shareGrowth(*general_, (general_->level - 1) * grade->baseProperty);
    const std::string gains[] = {strFormat("体力+%d", after.health - before.health),
                                 strFormat("%s+%d", general_->typeName.c_str(), after.power - before.power),
                                 strFormat("敏捷+%d", after.agility - before.agility)};
    for (std::size_t i = 0; i < std::size(kGains); ++i) {
        const auto text = find<Text>(kGains[i]);
        text->stopAllActions();  // of the level-up before
        text->setPosition(gainHomes_[i]);
        text->setVisible(false);
        text->setText(gains[i]);
        text->run(act::sequence({act::delay(kGainSeconds * i), act::show(), act::moveBy(kGainSeconds, kGainFlight),
                                 act::place(gainHomes_[i]), act::hide()}));
    }
}

// --- Arrows ---

int GeneralInfoLayer::place() const {
    const auto& owned = game()->getGeneralsList();
    return static_cast<int>(std::ranges::find(owned, general_) - owned.begin());
}

void GeneralInfoLayer::initArrowBtn() {
    const bool hasNext = place() + 1 < std::ssize(game()->getGeneralsList());
    showPageArrows(find<Widget>("arrowLeft"), find<Widget>("arrowRight"), place() > 0, hasNext,
                   {this, &GeneralInfoLayer::arrowBtnEvent});
}

void GeneralInfoLayer::arrowBtnEvent(int step) {
    const auto& owned = game()->getGeneralsList();
    if (owned.empty()) return;
    general_ = owned[std::clamp<int>(place() + step, 0, std::ssize(owned) - 1)];
    shownLevel_ = general_->level;  // another general's level is no level-up
    for (const char* gain : kGains) {
        find(gain)->stopAllActions();
        find(gain)->setVisible(false);
    }
    initGeneralInfo();
    if (tab_ == kAttributes) {
        attributePage_->subGeneralAttrModify();
        attributePage_->initInfo(general_);
    }
    if (tab_ == kTraining) trainingPage_->initInfo(general_);
}

// --- Tabs ---

void GeneralInfoLayer::endOpenAction() { once(this, &GeneralInfoLayer::initProXunliangUI, 0.01f); }

void GeneralInfoLayer::initProXunliangUI() {
    if (pages_) return;
    attributePage_ = GeneralPropertiesLayer::create();
    trainingPage_ = GeneralTrainLayer::create();
    if (!attributePage_ || !trainingPage_) return;
    pages_ = PagedLayerSwitcher::create({attributePage_, trainingPage_});
    pages_->setVisible(false);
    find("content")->addChild(pages_);
}

void GeneralInfoLayer::switchBotton(Widget* tab, TouchCode code) {
    if (code != TouchCode::Ended) return;
    initProXunliangUI();
    if (!pages_) return;
    tab_ = static_cast<Tab>(tab->tag());
    switchTab(tab_);
    find("skill")->setVisible(tab_ == kSkills);
    pages_->setVisible(tab_ != kSkills);
    if (tab_ != kSkills) pages_->switchTo(tab_ - kAttributes);
    if (tab_ == kAttributes) {
        attributePage_->initInfo(general_);
        attributePage_->updateGeneralPro();  // which the server will hear of, even if no point is moved
    }
    if (tab_ == kTraining) trainingPage_->initInfo(general_);
}

void GeneralInfoLayer::skillUpgrade(Widget*, TouchCode code) {
    if (code != TouchCode::Ended || !UnLock::isUnLock(kUnlockSkillUpgrade)) return;
    addToScene(GeneralPromoteLayer::create(general_));
}

void GeneralInfoLayer::skillSuccinct(Widget*, TouchCode code) {
    if (code != TouchCode::Ended || !UnLock::isUnLock(kUnlockSkillRefine)) return;
    addToScene(GeneralSuccinctLayer::create(general_));
}

// --- The guide ---

void GeneralInfoLayer::onEntered() {
    UIModelLayer::onEntered();
    showGuidLayer();
}

void GeneralInfoLayer::showGuidLayer() {
    const struct {
        int step;
        const char* widget;
        void (GeneralInfoLayer::*handler)(Widget*, TouchCode);
    } steps[] = {
        {kGuideTrainingTab, kTabs[kTraining], &GeneralInfoLayer::switchBotton},
        {kGuidePointsTab, kTabs[kAttributes], &GeneralInfoLayer::switchBotton},
        {kGuideLeaveGeneral, "close", &GeneralInfoLayer::clickGuide},
        {kGuideSkillPage, "btnUpgrade", &GeneralInfoLayer::skillUpgrade},
        {kGuideRefiningPage, "btnXiLian", &GeneralInfoLayer::skillSuccinct},
        {kGuideBreakThroughTab, kTabs[kTraining], &GeneralInfoLayer::switchBotton},
    };
    for (const auto& [step, widget, handler] : steps) {
        if (NewGuideLayer::isThisStep(step))
            NewGuideLayer::pointAt(find(widget), "GeneralPropertiesLayer", {this, handler});
    }
}
