#pragma once

#include "tool/XmlUtils.h"

namespace POST_CFG {

enum TYPE { type_unknown = -1, type_buff, type_debuff, type_block };

/// Something on the runner's way.
struct ITEM {
    std::string className;  // of its sprite
    std::string imageName;
    TYPE type = type_buff;
    int count = 0;  // attempts to place it on a screen
    float yoffset = 0;
    std::vector<AchievementReward::VecData> reward;
};

struct GAME_END {
    /// What a run of that length brings.
    struct DISTANCE {
        int min = 0;  // metres, both ends included
        int max = 0;
        int distance = 0;        // how far the runner came; not in the table
        float distanceRate = 0;  // more for each metre
        std::vector<AchievementReward::VecData> reward;
    };
    std::vector<DISTANCE> distances;
};

struct PostHouseCfg {
    int FirstBlockAppeareM = 0;  // up to this column the first screen is free of harm
    std::vector<ITEM> items;
    int meter = 0;          // after so many the run gets faster
    float beginSecond = 0;  // for one cell of the grid
    float subSecond = 0;    // added each time
    float minSecond = 0;
    GAME_END gameEnd;
};

}  // namespace POST_CFG

/// The post house's running game ("PostHouse.xml"). Rows handed out live until the next `reloadXml`.
class PostHouseCfgUtils : public XmlUtils {
public:
    PostHouseCfgUtils() { initConfigFile_(); }
    static PostHouseCfgUtils* getInstance();
    const POST_CFG::PostHouseCfg* getCfg() const { return &cfg_; }
    /// The band of the longest run; its `min` is the length of the course. Empty in an empty table.
    POST_CFG::GAME_END::DISTANCE getClearMissionCfg() const;
    /// The first one of that class, or null.
    const POST_CFG::ITEM* getItemWithClassName(const char* name) const;
    std::vector<const POST_CFG::ITEM*> getItemWithType(POST_CFG::TYPE type) const;
    bool reloadXml() override;

private:
    void initConfigFile_();

    POST_CFG::PostHouseCfg cfg_;
};
