#pragma once

#include <string>

/// One general as "general.xml" describes him, the same for all players.
struct GeneralBase {
    std::string name;
    std::string typeName;  // "力量" or "智力"
    int power = 0;
    int health = 0;
    int agility = 0;
    int skillCode = 0;           // his own skill
    int defaultAssistSkill = 0;  // until he learns another
    std::string description;
};
