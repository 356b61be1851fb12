#pragma once

#include <initializer_list>

#include "base/News.h"
#include "data/GeneralModule.h"
#include "engine/ui/Text.h"
#include "tool/GeneralsSkillUtils.h"
#include "tool/HierarchyCfgUtils.h"

// What the screens of the generals have in common.

// --- Rules ---

/// Null where the table lacks the row, here and below.
const HierarchyCfgInfo* gradeRow(int grade);
const SkillCfgInfo* skillRow(int skillCode);
const SkillCfgInfo* ownSkillRow(const GeneralModule& general);

/// All the points that a general of that level and grade may spread himself.
inline int pointsToSpread(int level, const HierarchyCfgInfo& grade) { return (level - 1) * grade.randomProperty; }
/// Counts anew how many of them are left.
void countFreePoints(GeneralModule& general);
/// Whether the bag holds the fragments for his next grade.
bool mayBreakThrough(const GeneralModule& general);
/// How often a skill is used, in whole percent.
int triggerChance(const SkillCfgInfo& skill, int level);

/// Rounds a share of points to the nearest whole one.
int formatDouble(float points);

struct Attributes {
    int health = 0;
    int power = 0;
    int agility = 0;
};
/// Shares the growth of his levels out by the base values of a general; agility takes what rounding leaves.
Attributes shareGrowth(const GeneralModule& general, int points);

/// Posts one of the news of generals.
void announce(engine::Notice notice, const GeneralModule& general);

// --- Looks; a missing picture leaves the one that is there ---

std::string avatarFile(int generalCode);
std::string portraitFile(int generalCode);
std::string ownSkillFile(int generalCode);
/// Has a picture decoded in the background, so that the frame which first shows it needn't.
void readAhead(const std::string& picture);

/// Of an item's name, and of a grade's `color`.
engine::Color qualityColor(int quality);
engine::Color gradeColor(int grade);
void showAvatar(engine::ImageView* icon, int generalCode);
void showOwnSkillIcon(engine::ImageView* icon, int generalCode);
void showAssistSkillIcon(engine::ImageView* icon, int skillCode);
/// The card, the level's badge and the name scroll of a large card, in the colour of that grade.
void showCardGrade(const engine::Node* card, int grade);
/// The look of the texts on it.
void styleOnCard(engine::Text* text, engine::Color outline);
/// "+2" for the third grade of a colour; hidden for the first.
void showGradeStep(engine::Text* plus, int grade);
std::string chanceText(int percent);
/// For a bar: 0 to 100, and 0 when there is no whole.
float wholePercent(std::int64_t part, int whole);
/// Dims and brightens for ever.
engine::Ref<engine::Action> showShansuo();

/// The white shadow, and an outline, for the texts of these names below a node.
void captions(const engine::Node* parent, std::initializer_list<const char*> names);
void outlines(const engine::Node* parent, std::initializer_list<const char*> names, engine::Color color,
              const char* font, float width = 2);
constexpr engine::Color kBlackInk{0, 0, 0};
constexpr engine::Color kCardInk{26, 26, 26};
constexpr engine::Color kBrownInk{47, 24, 0};
constexpr engine::Color kHeadingInk{78, 39, 11};
