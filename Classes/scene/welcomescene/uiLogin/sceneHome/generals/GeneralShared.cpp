/*
 * Gathers the rules and looks that the screens of the generals share: table lookups, sums over
 * points and chances, picture names and text styles. The functions keep no state of their own;
 * they read the configuration tables and work on the general or the widgets handed to them.
 * Lookups may give null, and the functions here that build on gradeRow then leave things as they
 * are or fall back to the first colour. Rounding goes through formatDouble, so that shares of
 * points come out alike.
 */
#include "uiLogin/sceneHome/generals/GeneralShared.h"

#include <algorithm>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "engine/action/Actions.h"
#include "game/Game.h"
#include "scene/warscene/WarGloableFun.h"
#include "uiCommon/control/TextEffect.h"

using engine::ImageView;
using engine::Text;

// --- Rules ---

const HierarchyCfgInfo* gradeRow(int grade) {
    return HierarchyCfgUtils::shareInstance()->getCurrentHierarchyCfgInfo(grade);
}

const SkillCfgInfo* skillRow(int skillCode) {
    return GeneralsSkillUtils::shareInstance()->getGeneralsSkillInfo(skillCode);
}

const SkillCfgInfo* ownSkillRow(const GeneralModule& general) {
    // The general's code is first turned into a skill code by the store; skillRow takes no
    // general's code.
    return skillRow(store()->getTecCode(general.generalCode));
}

void countFreePoints(GeneralModule& general) {
    const HierarchyCfgInfo* grade = gradeRow(general.hierarchy);
    // Without a grade the old count stays.
    if (!grade) return;
    const int spread = general.healthPoints + general.powerPoints + general.agilityPoints;
    // At level 11 with randomProperty 3 and 20 points spread, 30 - 20 leaves 10. The result falls
    // below 0 if more is spread than the grade allows, and callers must expect that.
    general.freePoints = pointsToSpread(general.level, *grade) - spread;
}

bool mayBreakThrough(const GeneralModule& general) {
    return GlobalFunction::isGeneralTupo(general.hierarchy, general.generalCode);
}

// Single precision, here and below: doubles would give other numbers.
int triggerChance(const SkillCfgInfo& skill, int level) {
    // The fraction is cut, not rounded: a triggerPro of 0.25 with 0.0125 a level makes 37.5 at
    // level 10 and gives 37.
    return std::min(100, truncated<int>((static_cast<float>(level) * skill.triggerProAdd + skill.triggerPro) * 100));
}

// Adding a half before the cut takes 12.5 to 13 and 12.4 to 12. This suits shares from 0 upwards.
int formatDouble(float points) { return truncated<int>(static_cast<double>(points) + 0.5); }

Attributes shareGrowth(const GeneralModule& general, int points) {
    const auto weights = static_cast<float>(general.baseHealth + general.basePower + general.baseAgility);
    const auto share = [=](int weight) {
        // With all base values 0 the ratio is 0 instead of a division by zero, and all the points
        // fall to agility.
        const float ratio = weights == 0 ? 0 : static_cast<float>(weight) / weights;
        return formatDouble(static_cast<float>(points) * ratio);
    };
    const int health = share(general.baseHealth), power = share(general.basePower);
    // The three add up to `points` whatever the rounding did: 10 points over 50, 30 and 40 give 4,
    // 3 and 3.
    return {health, power, points - health - power};
}

void announce(engine::Notice notice, const GeneralModule& general) {
    // The payload is the general's code as decimal text, so listeners have to compare or convert
    // it as such.
    engine::notify(notice, std::to_string(general.generalCode));
}

// --- Looks ---

engine::Color qualityColor(int quality) {
    static constexpr engine::Color pinjie_color4[] = {{205, 205, 205}, {120, 222, 133}, {8, 149, 215},
                                                      {198, 133, 235}, {255, 138, 0},   {214, 55, 55}};
    // Qualities outside the table take its nearest end: -1 the first colour, 9 the last.
    return pinjie_color4[std::clamp<int>(quality, 0, std::size(pinjie_color4) - 1)];
}

engine::Color gradeColor(int grade) {
    const HierarchyCfgInfo* row = gradeRow(grade);
    return qualityColor(row ? row->color : 0);
}

std::string avatarFile(int generalCode) {
    // Avatars and portraits are named by a resource code that is looked up, whereas ownSkillFile
    // uses the general's code itself.
    return "avatar_" + WarGloableFun::getInstance()->getGeneralResCode(generalCode) + ".png";
}

std::string portraitFile(int generalCode) {
    return "generalcar_" + WarGloableFun::getInstance()->getGeneralResCode(generalCode) + ".png";
}

std::string ownSkillFile(int generalCode) { return strFormat("technical%d.png", generalCode); }

void readAhead(const std::string& picture) { engine::TextureCache::instance().loadInBackground(picture, {}); }

void showAvatar(ImageView* icon, int generalCode) { icon->setPicture(avatarFile(generalCode)); }

void showOwnSkillIcon(ImageView* icon, int generalCode) { icon->setPicture(ownSkillFile(generalCode)); }

void showAssistSkillIcon(ImageView* icon, int skillCode) {
    icon->setPicture(GlobalFunction::getSkill2PNGNameByCode(skillCode));
}

void showCardGrade(const engine::Node* card, int grade) {
    const HierarchyCfgInfo* row = gradeRow(grade);
    if (!row) return;
    // `color` counts from 0, as in qualityColor, but the pictures from 1: colour 4 takes
    // v1_leitai_ka_5.png.
    card->find<ImageView>("cardBg")->setPicture(strFormat("v1_leitai_ka_%d.png", row->color + 1));
    card->find<ImageView>("lvBg")->setPicture(strFormat("v1_leitai_grade_%d.png", row->color + 1));
    card->find<ImageView>("nameBg")->setPicture(strFormat("v1_leitai_juanzhou_%d.png", row->color + 1));
}

void styleOnCard(Text* text, engine::Color outline) {
    TextEffect::enableOutlineShadowText(text, outline, TextEffect::kMedium, 3, true, {0, 0, 0, 191}, {0, -5});
}

void showGradeStep(Text* plus, int grade) {
    const int step = HierarchyCfgUtils::shareInstance()->getAddHieWithHirLv(grade);
    // The text is set even when hidden, so a label that is used again cannot show an old step
    // later.
    plus->setVisible(step != 0);
    plus->setText(strFormat("+%d", step));
}

std::string chanceText(int percent) { return strFormat("触发概率：%d%%", percent); }

float wholePercent(std::int64_t part, int whole) {
    // Multiplying first keeps the percent in whole numbers, 1 of 3 giving 33, and needs 64 bits:
    // 30,000,000 * 100 does not fit into 32. More than the whole, such as 5 of 4, stays at 100.
    return whole > 0 ? static_cast<float>(std::clamp<std::int64_t>(part * 100 / whole, 0, 100)) : 0;
}

engine::Ref<engine::Action> showShansuo() {
    namespace act = engine::act;
    // The two tints are equal and opposite, so a full round adds nothing to the colour.
    return act::forever(act::sequence({act::tintBy(0.5f, -60, -60, -60), act::tintBy(0.5f, 60, 60, 60)}));
}

void captions(const engine::Node* parent, std::initializer_list<const char*> names) {
    for (const char* name : names) TextEffect::caption(&*parent->find<Text>(name));
}

void outlines(const engine::Node* parent, std::initializer_list<const char*> names, engine::Color color,
              const char* font, float width) {
    for (const char* name : names) TextEffect::textAddStroke(&*parent->find<Text>(name), color, font, width);
}
