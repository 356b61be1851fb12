#pragma once

#include "engine/action/Actions.h"
#include "tool/XmlUtils.h"

/// A run of numbered pictures.
struct KEEP_BUFF_INFO {
    int num = 0;
    std::string res;  // in their names
};

/// The pictures that rise or fall over a fighter whose buffs change.
struct BUFF_TIP_INFO {
    int isDebuff = 0;
    std::vector<std::string> tips;
};

struct SKILL_ATTACK_TE_XIAO_INFO {
    std::vector<std::string> shangFrames;  // above the fighter
    int shangBegin = 0;
    std::vector<std::string> xiaFrames;  // below him
    int xiaBegin = 0;
};

/// The pictures of buffs and skills in a battle, and the animations they make. Pictures whose sheet isn't loaded are
/// left out. A time of 0 is that of the battle's speed; for lasting buffs it is 1.
class SpecialUtils : public XmlUtils {
public:
    SpecialUtils() { init(); }
    static SpecialUtils* getNewInstance();

    /// An empty animation for a buff without pictures.
    engine::Ref<engine::Action> findKeepBuffAnimation(const std::string& code, float time) const;
    /// The attacker's pictures of a skill, from a number on, and its target's. Null for a skill without them.
    engine::Ref<engine::Action> findSkillGJAnimation(const std::string& code, float time, int first) const;
    engine::Ref<engine::Action> findSkillSJAnimation(const std::string& code, float time) const;
    void GetAllSkillNameVec(std::vector<std::string>& out) const { out = skillNames_; }
    bool FindBuffTips(const std::string& code, BUFF_TIP_INFO& out) const;

    /// Effects around an attacker. Nothing loads their table, so there are none in the game.
    void InitSkillAtkTeXiaoInfo();
    engine::Ref<engine::Action> FindSkillShangAtkTeXiao(const std::string& code, int& begin) const;
    engine::Ref<engine::Action> FindSkillXiaAtkTeXiao(const std::string& code, int& begin) const;

private:
    void init();

    std::map<std::string, KEEP_BUFF_INFO> keepBuffs_;
    std::map<std::string, KEEP_BUFF_INFO> skillAttacks_;
    std::map<std::string, KEEP_BUFF_INFO> skillHits_;
    std::vector<std::string> skillNames_;  // in the file's order, repeats included
    std::map<std::string, BUFF_TIP_INFO> buffTips_;
    std::map<std::string, SKILL_ATTACK_TE_XIAO_INFO> attackEffects_;
};
