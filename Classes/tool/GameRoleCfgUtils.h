#pragma once

#include "tool/XmlUtils.h"

/// What a role level brings.
struct GameRoleCfgInfo {
    int lv = 0;
    int exp = 0;        // for each point of stamina spent
    int maxExp = 0;     // that completes the level
    int maxTongbi = 0;  // silver cap
    int estateMax = 0;  // estates
    int lineupMax = 0;  // generals in the formation
    int generalsLevMax = 0;
    int uplevelRewardCode = 0;  // reward for reaching the level
};

/// The role levels ("gameRoleCfg.xml").
class GameRoleCfgUtils : public XmlUtils {
public:
    GameRoleCfgUtils() { initConfigFile(); }
    static GameRoleCfgUtils* shareInstance();
    /// False, and nothing copied, for a level that the table lacks.
    bool getRoleInfo(int level, GameRoleCfgInfo& info) const;
    const std::vector<GameRoleCfgInfo>* getGameRoleInfoVec() const;

private:
    void initConfigFile();

    std::vector<GameRoleCfgInfo> levels_;
};
