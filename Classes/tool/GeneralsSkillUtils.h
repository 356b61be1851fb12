#pragma once

#include "tool/XmlUtils.h"

/// One effect of a skill: what it starts with, and how much each level adds.
struct SkillEffectList {
    std::string code;
    float valPer = 0;  // in percent
    float valPerAdd = 0;
    float valFixed = 0;
    float valFixedAdd = 0;
};

struct SkillCfgInfo {
    std::string skillName;  // of an assist skill two characters
    std::string skillDesc;
    std::string upgradeDesc;  // "|0|", "|1|" stand for the effects
    int skillCode = 0;
    int levelIndex = 0;       // of an assist skill: 1 to 5
    std::string levelName;    // "初级" to "宗师"; "" for other skills
    float triggerPro = 1;     // how likely it is to be used
    float triggerProAdd = 0;  // and how much each level adds
    std::vector<SkillEffectList> effects;
};

/// The skills of generals ("skill.xml").
class GeneralsSkillUtils : public XmlUtils {
public:
    GeneralsSkillUtils() { initConfigFile(); }
    static GeneralsSkillUtils* shareInstance();
    /// Null for 0 and for a code that the table lacks.
    const SkillCfgInfo* getGeneralsSkillInfo(int code) const;

private:
    void initConfigFile();

    std::vector<SkillCfgInfo> skills_;
};
