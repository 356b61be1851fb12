#include "uiLogin/sceneHome/generals/GeneralItemWidget.h"

#include <algorithm>
#include <ctime>

#include "base/Format.h"
#include "engine/ui/Layout.h"
#include "game/Game.h"
#include "platform/PlatFormDataWatch.h"
#include "tool/AllGeneralCfgUtils.h"
#include "uiCommon/control/ItemPicture.h"
#include "uiCommon/control/RedDot.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/generals/GeneralInfoLayer.h"
#include "uiLogin/sceneHome/generals/GeneralShared.h"
#include "uiLogin/sceneHome/items/GiftGeneralLayer.h"
#include "uiLogin/sceneHome/items/SuipianTipsLayer.h"

using engine::ImageView;
using engine::Text;
using engine::TouchCode;
using engine::Widget;

namespace {

constexpr float kPressedScale = 1.1f;
constexpr float kOpeningDelay = 0.1f;  // lets the busy overlay show first

/// Its fragments are the price of recruiting.
const HierarchyCfgInfo* firstGrade() { return gradeRow(0); }

bool standsInFormation(int generalCode) {
    return std::ranges::count(role()->attack_code, generalCode) + std::ranges::count(role()->defence_code, generalCode);
}

}  // namespace

engine::Ref<GeneralItemWidget> GeneralItemWidget::create() { return built(&GeneralItemWidget::init); }

bool GeneralItemWidget::init() {
    const auto layout = engine::loadLayout(kLayout);
    if (!layout) return false;
    layout_ = layout;
    addChild(layout);
    const auto body = find<Widget>("wj_item");
    setSize(body->size());
    body->setTouchEnabled(true);
    body->onTouch(this, &GeneralItemWidget::clickGeneral);
    find<Widget>("btnZhaomu")->onTouch(this, &GeneralItemWidget::zhaomuTouchEnabled);
    for (const char* name : {"shangZhen", "skills", "piece", "zhaomu"}) find(name)->setVisible(false);
    captions(this, {"wjName", "plus"});
    outlines(this, {"lv"}, kBlackInk, TextEffect::kLight);
    for (const engine::Notice notice : {news::kPointsMoved, news::kLevelChanged, news::kGradeChanged}) {
        engine::Notifications::instance().observe(this, &GeneralItemWidget::updateTip, notice);
    }
    return true;
}

// --- An owned general ---

void GeneralItemWidget::initGeneralCard(GeneralModule* general) {
    general_ = general;
    shownLevel_ = shownAssistSkill_ = 0;
    shownGrade_ = -1;
    showAvatar(find<ImageView>("icon"), general->generalCode);
    find<Text>("wjName")->setText(general->name);
    find<Text>("lv")->setText(std::to_string(general->level));
    find("shangZhen")->setVisible(standsInFormation(general->generalCode));
    for (const char* name : {"lv", "skills"}) find(name)->setVisible(true);
    for (const char* name : {"piece", "zhaomu"}) find(name)->setVisible(false);
    showOwnSkillIcon(find("skills")->find<ImageView>("icon"), general->generalCode);
    isTips();
}

void GeneralItemWidget::beforeDraw() {
    if (!general_) return;
    if (shownLevel_ != general_->level) {
        shownLevel_ = general_->level;
        countFreePoints(*general_);
        find<Text>("lv")->setText(std::to_string(shownLevel_));
        announce(news::kLevelChanged, *general_);
    }
    if (shownGrade_ != general_->hierarchy) {
        shownGrade_ = general_->hierarchy;
        showGradeStep(find<Text>("plus"), shownGrade_);
        find("plus")->setColor(gradeColor(shownGrade_));
        GlobalFunction::setGenerlFrame(shownGrade_, find<ImageView>("frame"), find<ImageView>("lvBg"));
        announce(news::kGradeChanged, *general_);
    }
    if (shownAssistSkill_ != general_->assistSkillCode) {
        shownAssistSkill_ = general_->assistSkillCode;
        showAssistSkillIcon(find("skill2")->find<ImageView>("icon"), shownAssistSkill_);
    }
}

void GeneralItemWidget::isTips() { showRedDot(layout_, mayBreakThrough(*general_) || general_->freePoints >= 1); }

void GeneralItemWidget::updateTip(const engine::Payload& generalCode) {
    if (general_ && generalCode.text() == std::to_string(general_->generalCode)) isTips();
}

// --- A general in fragments ---

void GeneralItemWidget::initGeneralZhaomu(const AllGeneralCfgInfo* row) {
    row_ = row;
    fragments_ = game()->getPropCnt(fragmentOfGeneral(row->code));
    showAvatar(find<ImageView>("icon"), row->code);
    GlobalFunction::addGray(find("icon"));
    find<Text>("wjName")->setText(row->name);
    GlobalFunction::setGenerlFrame(0, find<ImageView>("frame"), find<ImageView>("lvBg"));
    for (const char* name : {"lv", "plus"}) find(name)->setVisible(false);
    if (canZhaomu()) {
        find<Widget>("wj_item")->setTouchEnabled(false);
        find("zhaomu")->setVisible(true);
        showRedDot(layout_, true);
    } else if (firstGrade()) {
        showFragments(firstGrade()->needPatch);
    }
}

bool GeneralItemWidget::canZhaomu() const { return !general_ && firstGrade() && fragments_ >= firstGrade()->needPatch; }

void GeneralItemWidget::showFragments(int needed) {
    find("piece")->setVisible(true);
    find<engine::LoadingBar>("progress")->setPercent(wholePercent(fragments_, needed));
    find<Text>("progressNum")->setText(strFormat("%d/%d", fragments_, needed));
    showFragmentBadge(find<ImageView>("icon"), true, 1);
}

// --- Presses ---

void GeneralItemWidget::clickGeneral(Widget*, TouchCode code) {
    if (code == TouchCode::Moved) return;
    setScale(code == TouchCode::Began ? kPressedScale : 1);
    if (code != TouchCode::Ended) return;
    if (!general_) return showFragmentSources();
    WaitingLayer::showLayer();
    readAhead(portraitFile(general_->generalCode));
    once(this, &GeneralItemWidget::loadGeneralShuxing, kOpeningDelay);
}

void GeneralItemWidget::loadGeneralShuxing() {
    openOnScene(GeneralInfoLayer::create(general_));
    WaitingLayer::closeLyaer();
}

void GeneralItemWidget::onExit() {
    Widget::onExit();
    if (isScheduled({this, &GeneralItemWidget::loadGeneralShuxing})) WaitingLayer::closeLyaer();
}

void GeneralItemWidget::showFragmentSources() {
    if (!firstGrade()) return;
    openOnScene(SuipianTipsLayer::create(row_->code, row_->name, std::to_string(fragments_),
                                         std::to_string(firstGrade()->needPatch)));
}

void GeneralItemWidget::zhaomuTouchEnabled(Widget*, TouchCode code) {
    if (code != TouchCode::Ended || !canZhaomu()) return;
    const int generalCode = row_->code, price = firstGrade()->needPatch;
    GlobalFunction::removeGray(find("icon"));
    bofangDonghua(generalCode, 0, kTopZ);
    game()->addGeneral({.generalCode = generalCode,
                        .assistSkillCode = 0,  // gives him his own
                        .sortValue = static_cast<int>(std::time(nullptr))});
    game()->enlistGeneral({.generalCode = generalCode, .fragments = price}, {this, &GeneralItemWidget::enlistCallback});
    game()->delProp(fragmentOfGeneral(generalCode), price);
    initGeneralCard(game()->getGeneralsList().back());
    find<Widget>("wj_item")->setTouchEnabled(true);
}

void GeneralItemWidget::enlistCallback(engine::Node*, const FullMessage& reply) {
    if (GlobalFunction::isMsgSuccess(reply.status)) PlatFormDataWatch::get(row_->name, "武将", 1, "招募");
}

void GeneralItemWidget::bofangDonghua(int generalCode, int grade, int z) {
    GiftGeneralLayer::reveal({.type = "general", .code = generalCode, .count = grade}, kNoBag, z);
}
