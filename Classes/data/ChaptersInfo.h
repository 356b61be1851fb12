#pragma once

#include <string>
#include <vector>

/// One kind of reward item in a table.
struct Zhanlipin {
    int detailCode = 0;
    int detailNum = 0;
    int detailType = 0;  // an AchievementReward::Type
};

/// Where an enemy stands in a stage.
struct WujiangPosition {
    int skillCode = 0;
    int position = 0;  // cell, 1 to 9
    int level = 0;
};

/// One dungeon stage with the player's progress in it.
struct SectionsInfo {
    int code = 0;  // six digits: chapter from 11, group, stage
    std::string name;
    std::string description;
    std::string extraText;
    int attackMax = -1;    // attacks a day
    int needMilitary = 0;  // orders an attack costs
    std::vector<Zhanlipin> rewards;
    std::vector<WujiangPosition> enemies;
    int attacksLeft = 0;  // today
    int stars = 0;        // 0 to 3
};

/// A group of stages. Each chapter has one.
struct PointInfo {
    std::string name;
    std::vector<SectionsInfo> sections;
};

struct ChaptersInfo {
    int chaNO = 0;  // 11, 12, ...
    std::string title;
    std::vector<PointInfo> points;
};
