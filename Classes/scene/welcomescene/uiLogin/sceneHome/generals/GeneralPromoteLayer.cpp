/*
 * Shows a general's own skill at its present and its next level, and raises it by one level a
 * press for material and silver. init looks the skill's row up once; updateLayer fills the costs
 * and both boxes from that row and general_->promoteLevel, and runs again after an upgrade. The
 * descriptions pass through initIntInfo, which marks the values with "&", and initStringInfo,
 * which colours what stands between the marks. shengji_event changes the shared GeneralModule and
 * the player's stocks itself, and its reply handler is empty, so no answer takes anything back.
 */
#include "uiLogin/sceneHome/generals/GeneralPromoteLayer.h"

#include <algorithm>
#include <cmath>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/News.h"
#include "game/Game.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "tool/PropsInfoUtils.h"
#include "uiCommon/control/ItemPicture.h"
#include "uiCommon/control/MyRichText.h"
#include "uiCommon/control/TextEffect.h"
#include "uiLogin/sceneHome/generals/GeneralShared.h"

using engine::ScrollView;
using engine::Text;

namespace {

constexpr int kMaterial = 9011;
constexpr const char* kPresentBox = "jineng_box1";
constexpr const char* kNextBox = "jineng_box2";

// What it costs to leave a level behind.
int materialNeed(int level) { return level / 4 + 1; }
// The product is cut to whole silver: level 1 costs 200, and level 4 gives about 1556.2 and so
// costs 1556.
int silverCost(int level) { return truncated<int>(std::pow(level, 1.48) * 200.0); }

std::string valueText(const SkillEffectList& effect, int level) {
    const float percent = (effect.valPer + static_cast<float>(level) * effect.valPerAdd) * 100;
    const float fixed = effect.valFixed + static_cast<float>(level) * effect.valFixedAdd;
    // Both parts are printed when both count, and also when both are 0, so that the place is not
    // left blank.
    if ((percent == 0) == (fixed == 0)) return strFormat("%0.1f%%+%d", percent, truncated<int>(fixed));
    if (fixed == 0) return strFormat("%0.1f%%", percent);
    // A fixed value that starts below 1 is a share.
    return effect.valFixed >= 1 ? std::to_string(truncated<int>(fixed)) : strFormat("%0.1f%%", fixed * 100);
}

/// Brown prose with red values.
void initStringInfo(const std::string& description, ScrollView* view) {
    const auto text = MyRichText::create();
    // Prose comes first and the colour flips with each piece, so the "&" must come in pairs; a
    // single one in the table's text would swap the colours of what follows.
    bool isValue = false;
    for (const std::string& piece : GlobalFunction::splitEx(description, "&")) {
        const engine::Color color = isValue ? engine::Color{255, 0, 0} : engine::Color{50, 24, 1};
        text->pushBackElement(engine::RichElement::ofText(1, color, piece, TextEffect::kMedium, 20));
        isValue = !isValue;
    }
    text->setSize(view->size());
    text->setPosition(GlobalFunction::getCenter(view, true));
    view->removeAllItems();
    view->addItem(text);
}

}  // namespace

std::string GeneralPromoteLayer::initIntInfo(const SkillCfgInfo& skill, int level) {
    std::string text = skill.upgradeDesc;
    for (int i = 0; const SkillEffectList& effect : skill.effects) {
        // The effects fill the places |0|, |1| and so on by their position in the row. With valPer
        // 0.5, valPerAdd 0.01 and level 10, |0| becomes &60.0%&.
        GlobalFunction::string_replace(text, strFormat("|%d|", i++), "&" + valueText(effect, level) + "&");
    }
    return text;
}

bool GeneralPromoteLayer::init(GeneralModule* general) {
    if (!loadLayout("wujiang_skillupgrade.csb")) return false;
    general_ = general;
    // A null row does not keep the layer from opening; updateLayer and shengji_event return early
    // then.
    skill_ = ownSkillRow(*general);
    styleTexts();
    showItem(kMaterial, find("frame")->find<engine::ImageView>("icon"));
    find<Text>("name")->setText(PropsInfoUtils::shareInstance()->getName(kMaterial));
    onTouch("btn_upgrade", &GeneralPromoteLayer::shengji_event);
    updateLayer();
    engine::Notifications::instance().observe(this, &GeneralPromoteLayer::showNewGuide, news::kGuideStep);
    return true;
}

void GeneralPromoteLayer::styleTexts() {
    for (const char* box : {kPresentBox, kNextBox}) captions(find(box), {"text_name_01", "lv_1", "chufaValue"});
    captions(this, {"name", "upgrade"});
    outlines(this, {"number"}, kBlackInk, TextEffect::kLight);
    outlines(this, {"upgradeTitle_0", "upgradeTitle_1"}, kHeadingInk, TextEffect::kMedium);
    for (const char* name : {"xiaohao", "silverValue"}) {
        TextEffect::enableOutlineShadowText(find<Text>(name), kBrownInk, TextEffect::kMedium, 1, true, {91, 55, 18},
                                            {0, -2});
    }
}

void GeneralPromoteLayer::updateLayer() {
    if (!skill_) return;
    const int level = general_->promoteLevel;
    find<Text>("number")->setText(strFormat("%d/%d", game()->getPropCnt(kMaterial), materialNeed(level)));
    find<Text>("silverValue")->setText(std::to_string(silverCost(level)));
    const int chance = triggerChance(*skill_, level);
    const int nextChance = truncated<int>(static_cast<float>(chance) + skill_->triggerProAdd * 100);
    showBox(kPresentBox, level, chance);
    // The sum can pass 100, as when 100 now and a triggerProAdd of 0.02 make 102, so it is capped
    // as triggerChance caps the present chance.
    showBox(kNextBox, level + 1, std::min(nextChance, 100));
}

void GeneralPromoteLayer::showBox(const char* name, int level, int chance) {
    const auto box = find(name);
    box->find<Text>("text_name_01")->setText(general_->skillName);
    box->find<Text>("lv_1")->setText(strFormat("Lv.%d", level));
    box->find<Text>("chufaValue")->setText(chanceText(chance));
    initStringInfo(initIntInfo(*skill_, level), box->find<ScrollView>("ScrollView1"));
}

void GeneralPromoteLayer::shengji_event(engine::Widget* sender, engine::TouchCode code) {
    if (!GlobalFunction::isTouchEnded(sender, code) || !skill_) return;
    const int level = general_->promoteLevel;
    // The skill may not outgrow its general, whatever the player could pay.
    if (level == general_->level) return GlobalFunction::showMsg("武将等级不够高，无法驾驭更厉害的技能了~");
    if (game()->getPropCnt(kMaterial) < materialNeed(level)) return GlobalFunction::showMsg("技能升级材料不足");
    if (!game()->checkTongbi(silverCost(level))) return GlobalFunction::showMsg("银币不足");

    // The checks come first because nothing is undone from here on. `level` keeps the old value
    // past the increment, so that the checks and the payment agree: leaving level 4 takes 2 of the
    // material and 1556 silver, and the level becomes 5.
    game()->generalLevelUp(general_->generalCode, {this, &GeneralPromoteLayer::generalLevupNetBack});
    role()->subSliver(silverCost(level));
    game()->delProp(kMaterial, materialNeed(level));
    ++general_->promoteLevel;
    updateLayer();
}

void GeneralPromoteLayer::showNewGuide() {
    if (!NewGuideLayer::isThisStep(kGuideRaiseSkill)) return;
    // The guide gets the button's own handler, so a press through it meets the same checks and
    // costs.
    NewGuideLayer::pointAt(find("btn_upgrade"), "GeneralPromoteLayer", {this, &GeneralPromoteLayer::shengji_event});
}
