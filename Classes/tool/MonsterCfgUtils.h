#pragma once

#include "tool/XmlUtils.h"

/// One enemy of a stage.
struct MonsterItemCfgInfo {
    std::string name;
    int fskillcode = 0;  // his own skill
    int agility = 0;
    int attack = 0;
    int blood = 0;
    int crit = 0;
    int defense = 0;
    int dodge = 0;
    int generalsCode = 0;
    int health = 0;
    int level = 0;
    int hierarchy = 0;
    int postion = 0;  // cell, 1 to 9
    int power = 0;
    int speed = 0;
    int sSkillCode = 0;  // assist skill
};

/// One dungeon stage. Its code has six digits: chapter from 11, point, section.
struct MonsterCfgInfo {
    std::string name;
    std::string desc;
    int code = 0;
    int chapter = 0;
    int point = 0;
    int section = 0;
    int attackMax = 0;     // attacks a day
    int gameroleExp = 0;   // for a won attack
    int needMilitary = 0;  // orders an attack costs
    int rewardCode = 0;
    int vCurrency = 0;
    int resetCost = 0;                      // of more attacks today
    std::vector<std::string> targetTitles;  // three stars
    std::string oneTarget;
    std::string twoTarget;
    std::string threeTarget;
    std::vector<MonsterItemCfgInfo> generals;
};

/// The stages and who defends them ("monsterCfg.xml").
class MonsterCfgUtils : public XmlUtils {
public:
    MonsterCfgUtils() { initConfigFile(); }
    static MonsterCfgUtils* shareInstance();
    /// By chapter, from 11, or by the code of one of its stages. Never null.
    const std::vector<MonsterCfgInfo>* getMonstersByChapter(int chapter);
    /// An empty record when nobody stands there.
    MonsterItemCfgInfo getMonstersItem(int sectionCode, int position) const;
    /// Appends nine records, one for each cell; code 0 where nobody stands.
    void getBarrialGeneralPosition(std::uint64_t sectionCode, std::vector<LOAD_GENERALS::DOWN_DATA>& generals) const;

private:
    void initConfigFile();
    const std::vector<MonsterItemCfgInfo>& generalsOf(std::uint64_t sectionCode) const;

    std::map<int, std::vector<MonsterCfgInfo>> chapters_;
};
