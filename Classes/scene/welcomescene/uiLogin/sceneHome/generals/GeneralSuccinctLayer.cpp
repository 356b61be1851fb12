/*
 * Refines a general's assist skill: a draw, free or for gold, puts a random skill up as candidate,
 * and a second button adopts it in place of the present one. Both codes live in the shared
 * GeneralModule as refineSkillCode and assistSkillCode, and outlast the layer there. init shows
 * them and asks the server for the free draws; only its answer, in revXilainTime, brings the draw
 * button to life. Draws and adoptions take effect here at once and are then reported to the
 * server. guardsBestGrade_ puts a question before a draw that would overwrite a candidate of the
 * best grade.
 */
#include "uiLogin/sceneHome/generals/GeneralSuccinctLayer.h"

#include <algorithm>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "game/CBFun.h"
#include "game/Game.h"
#include "platform/PlatFormDataWatch.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "tool/SystemCfgUtils.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/achievement/EventNofityInfo.h"
#include "uiLogin/sceneHome/generals/GeneralShared.h"

using engine::Text;
using engine::TouchCode;
using engine::Widget;

namespace {

// The code of an assist skill is 4000 + grade * 100 + kind.
constexpr int kAssistSkills = 4000;
// Kinds run from 1 to this number within a grade.
constexpr int kKinds = 5;
constexpr int kBestGrade = 5;
/// The highest roll of 1 to 99 that gives each grade, from the best down.
constexpr int kGradeRolls[kBestGrade] = {2, 10, 25, 55, 99};

// 4403 gives 403 / 100 = 4. A code of 0, for no candidate, gives -40 and so does not pass for the
// best grade.
int gradeOf(int skillCode) { return (skillCode - kAssistSkills) / 100; }
int goldPrice() { return SystemCfgUtils::shareInstance()->getCfgIntValue("succinct_cost"); }
std::string displayName(const SkillCfgInfo& skill) { return skill.levelName + skill.skillName; }

}  // namespace

int GeneralSuccinctLayer::randomTenical(int candidate) {
    int code = candidate;
    // Draws again until the code differs from the old candidate, so that a paid draw brings a
    // change. It may still equal the skill in use.
    while (code == candidate) {
        // The upper bounds lie one past the highest number wanted: kinds go to 5 and rolls to 99.
        const int kind = GlobalFunction::randomNumber(1, kKinds + 1);
        const int roll = GlobalFunction::randomNumber(1, 100);
        // The grade is the number of marks that the roll does not exceed. A 7 is within 10, 25, 55
        // and 99 and gives grade 4, so with kind 3 the code is 4403; a 60 is within 99 only and
        // gives grade 1.
        const auto grade = std::ranges::count_if(kGradeRolls, [roll](int highest) { return roll <= highest; });
        code = kAssistSkills + static_cast<int>(grade) * 100 + kind;
    }
    return code;
}

bool GeneralSuccinctLayer::init(GeneralModule* general) {
    if (!loadLayout("wujiang_xilian.csb")) return false;
    general_ = general;
    captions(this, {"xilian", "tihuan"});
    outlines(find("fee"), {"number"}, kBrownInk, TextEffect::kLight);
    outlines(this, {"yuanjineng", "xinjineng"}, kHeadingInk, TextEffect::kMedium, 3);
    initSkill();
    onTouch("btn_tihuan", &GeneralSuccinctLayer::tihuanEvent);
    engine::Notifications::instance().observe(this, &GeneralSuccinctLayer::showNewGuide, news::kGuideStep);

    WaitingLayer::showLayer();
    game()->getXilianFreeTime({this, &GeneralSuccinctLayer::revXilainTime});
    return true;
}

void GeneralSuccinctLayer::revXilainTime(engine::Node*, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    freeCount_ = game()->revXilianFreeTime(reply);
    // Hooked up only now, because a press before the count is known could not tell a free draw
    // from a paid one.
    onTouch("btn_xilian", &GeneralSuccinctLayer::xilianEvent);
    showPrice();
}

// --- Showing ---

void GeneralSuccinctLayer::initSkill() {
    updateSkillView(kPresent, general_->assistSkillCode);
    updateSkillView(kCandidate, general_->refineSkillCode);
    // A candidate left from an earlier visit can still be adopted.
    offerAdoption(general_->refineSkillCode > 0);
    // An adopted skill stays the candidate too; drawing over it loses nothing, so equal codes need
    // no guard.
    guardsBestGrade_ =
        gradeOf(general_->refineSkillCode) == kBestGrade && general_->refineSkillCode != general_->assistSkillCode;
}

void GeneralSuccinctLayer::updateSkillView(const succinctWidget& view, int skillCode) {
    const SkillCfgInfo* skill = skillRow(skillCode);
    // A code without a row, such as 0 for no skill, leaves this side as it is.
    if (!skill) return;
    const auto icon = find(view.frame)->find<engine::ImageView>("icon");
    showAssistSkillIcon(icon, skillCode);
    icon->setVisible(true);
    find(view.name)->find<Text>("name")->setText(displayName(*skill));
    find<Text>(view.description)->setText(skill->skillDesc);
}

void GeneralSuccinctLayer::celebrate(const succinctWidget& view, int skillCode, const char* analyticsEvent) {
    updateSkillView(view, skillCode);
    const auto frame = find(view.frame);
    GlobalFunction::runIntervalAction(frame, "iConUpdate%02d.png", GlobalFunction::getCenter(frame, false));
    // The row is used unchecked here, so callers must have made sure that it exists, as both
    // presses do.
    PlatFormDataWatch::onEvent(analyticsEvent, displayName(*skillRow(skillCode)), 1);
}

void GeneralSuccinctLayer::offerAdoption(bool offered) {
    // Only touch is switched; the colour of the caption tells the player.
    find<Widget>("btn_tihuan")->setTouchEnabled(offered);
    find("tihuan")->setColor(offered ? engine::Color{47, 25, 2} : engine::Color{156, 93, 20});
}

void GeneralSuccinctLayer::showPrice() {
    const bool free = freeCount_ >= 1;
    find("freeBox")->setVisible(free);
    find("fee")->setVisible(!free);
    find<Text>("freeUsed")->setText(strFormat("%d/", freeCount_));
    find("fee")->find<Text>("number")->setText(std::to_string(goldPrice()));
}

// --- Presses ---

void GeneralSuccinctLayer::xilianEvent(Widget*, TouchCode code) {
    if (code != TouchCode::Ended) return;
    // This press only asks. The draw needs another press after replaceEvent has lifted the guard.
    if (guardsBestGrade_) {
        return GlobalFunction::createUML("已洗到宗师技能，确定要重新洗炼吗？", kMessageZ,
                                         {this, &GeneralSuccinctLayer::replaceEvent});
    }
    const bool free = freeCount_ > 0;
    // Fixed once, so that the gold checked, the gold taken and the price reported are the same; a
    // free draw reports 0.
    const int price = free ? 0 : goldPrice();
    if (!free && !game()->checkGold(price)) return GlobalFunction::showMsg("金元宝不足");
    const int drawn = randomTenical(general_->refineSkillCode);
    // Tested before anything is paid: a drawn code without a row costs neither gold nor a free
    // draw, and the old candidate stays.
    if (!skillRow(drawn)) return;

    if (free) {
        --freeCount_;
    } else {
        role()->subGold(price);
    }
    general_->refineSkillCode = drawn;
    // The guard follows the new candidate, so a best grade drawn now is asked about at the next
    // press.
    guardsBestGrade_ = gradeOf(drawn) == kBestGrade;
    game()->assistSkillUpdate(general_->generalCode, drawn, price, {CBFun::getInstance(), &CBFun::NetCB_Fun});
    celebrate(kCandidate, drawn, "技能洗练");
    showPrice();
    offerAdoption(true);
    kDeedRefine.post();
}

/// The player has confirmed that he gives the best grade up; his next press refines.
void GeneralSuccinctLayer::replaceEvent(Widget*, TouchCode code) {
    if (code == TouchCode::Ended) guardsBestGrade_ = false;
}

void GeneralSuccinctLayer::tihuanEvent(Widget*, TouchCode code) {
    const int candidate = general_->refineSkillCode;
    // The row test also stops a press while there is no candidate.
    if (code != TouchCode::Ended || !skillRow(candidate)) return;
    general_->assistSkillCode = candidate;  // it stays the candidate too
    // The best grade is now in use, so a new draw no longer puts it at risk.
    guardsBestGrade_ = false;
    // The request names the general but not the skill, which xilianEvent reported when it was
    // drawn.
    game()->assistSkillLearn(general_->generalCode, {CBFun::getInstance(), &CBFun::NetCB_Fun});
    celebrate(kPresent, candidate, "技能替换");
    // The same candidate is not offered twice; the next draw opens the button again.
    offerAdoption(false);
}

void GeneralSuccinctLayer::showNewGuide() {
    constexpr const char* kName = "GeneralSuccinctLayer";
    // Drawing and adopting are separate steps of the guide, and each gets the handler of its own
    // button.
    if (NewGuideLayer::isThisStep(kGuideRefineSkill)) {
        NewGuideLayer::pointAt(find("btn_xilian"), kName, {this, &GeneralSuccinctLayer::xilianEvent});
    } else if (NewGuideLayer::isThisStep(kGuideReplaceSkill)) {
        NewGuideLayer::pointAt(find("btn_tihuan"), kName, {this, &GeneralSuccinctLayer::tihuanEvent});
    }
}
