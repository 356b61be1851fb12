/*
 * Loads the skills of generals with their effects when constructed, and looks them up by code.
 * Assist skills also get a shortened name and a level name worked out from the code.
 */
#include "tool/GeneralsSkillUtils.h"

#include "engine/base/Utf8.h"

namespace {

constexpr int kAssistSkill = 3;
constexpr const char* skill2LvName[] = {"初级", "中级", "高级", "大师", "宗师"};

}  // namespace

GeneralsSkillUtils* GeneralsSkillUtils::shareInstance() { return shared<GeneralsSkillUtils>(); }

void GeneralsSkillUtils::initConfigFile() {
    readRows("skill.xml", [this](XmlRow row) {
        const int code = row.number("skillCode");
        // The level sits in the hundreds above 4000 and the division drops the rest: 4312 gives
        // 312 / 100 = 3, which an assist skill shows as "高级".
        SkillCfgInfo skill{.skillName = row.text("skillName"),
                           .skillDesc = row.text("skillDesc"),
                           .upgradeDesc = row.text("upgradeDesc"),
                           .skillCode = code,
                           .levelIndex = (code - 4000) / 100};
        if (row.number("skillType") == kAssistSkill) {
            // Six bytes are two Chinese characters, at three bytes each in UTF-8.
            skill.skillName = std::string(engine::firstBytes(skill.skillName, 6));
            // The range check keeps the index inside the five names; otherwise levelName stays
            // empty.
            if (skill.levelIndex >= 1 && skill.levelIndex <= 5) skill.levelName = skill2LvName[skill.levelIndex - 1];
        }
        for (XmlRow effect : row) {
            // The chance to trigger goes into the skill's own fields, not into effects; without
            // this entry triggerPro keeps its default of 1.
            if (effect.text("code") == "skill_trigger_pro") {
                skill.triggerPro = effect.decimal("valFixed");
                skill.triggerProAdd = effect.decimal("valFixedAdd");
            } else {
                skill.effects.push_back({effect.text("code"), effect.decimal("valPer"), effect.decimal("valPerAdd"),
                                         effect.decimal("valFixed"), effect.decimal("valFixedAdd")});
            }
        }
        skills_.push_back(std::move(skill));
    });
}

const SkillCfgInfo* GeneralsSkillUtils::getGeneralsSkillInfo(int code) const {
    return code == 0 ? nullptr : findRow(skills_, &SkillCfgInfo::skillCode, code);
}
