#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// One general: the player's own, an opponent's, or a monster.
struct GeneralModule {
    std::string name;
    std::string typeName;  // "力量" or "智力"
    std::string description;
    int generalCode = 0;
    int level = 0;
    std::int8_t hierarchy = 0;  // grade
    int freePoints = 0;         // attribute points not yet spent, then the spent ones
    int powerPoints = 0;
    int healthPoints = 0;
    int agilityPoints = 0;
    int power = 0;  // totals: base and spent points
    int health = 0;
    int agility = 0;
    int attack = 0;  // derived from the totals
    int crit = 0;
    int blood = 0;
    int defense = 0;
    int speed = 0;
    int dodge = 0;
    int exp = 0;
    int assistSkillCode = 0;
    int refineSkillCode = 0;  // rolled by the last refining; 0 or -1 for none, so test "above 0"
    int basePower = 0;        // from the general table
    int baseHealth = 0;
    int baseAgility = 0;
    int tag = 0;  // sequence number of a training request; -1 for none
    std::int8_t trainFlag = 0;
    int promoteLevel = 1;  // skill level
    int sortValue = 0;     // when he was won, in seconds since 1970; above 0 = owned
    int tecCode = 0;       // his own skill; -1 for a general the table lacks
    std::string skillName;
};

struct PassiveGerenal {
    std::string name;
    int code = -1;
    std::string description;
    std::int8_t flagA = 0;
    std::int8_t flagB = 0;
};

struct GeneralWarCommand {
    std::string name;
    int code = -1;
    std::string description;
    int level = 1;
    std::vector<int> values;
};

struct GeneralsSkillModule {
    std::string name;
    std::string description;
    int code = 0;
    int level = 0;
};
