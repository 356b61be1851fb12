#pragma once

#include "tool/XmlUtils.h"

/// What a general's rank brings.
struct HierarchyCfgInfo {
    int hierarchyLevel = 0;
    int generalsLevel = 0;  // needed to reach the rank
    int color = 0;
    int baseProperty = 0;    // points for each level, shared out over the attributes
    int randomProperty = 0;  // points for each level that the player assigns
    int needPatch = 0;       // fragments needed to reach the rank
    int powerAdd = 0;
    int healthAdd = 0;
    int agilityAdd = 0;
    int needVcurrency = 0;  // its price
};

/// The ranks of generals ("hierarchyCfg.xml").
class HierarchyCfgUtils : public XmlUtils {
public:
    HierarchyCfgUtils() { initConfigFile(); }
    static HierarchyCfgUtils* shareInstance();
    /// Null for a rank that the table lacks.
    const HierarchyCfgInfo* getCurrentHierarchyCfgInfo(int level) const;
    /// The rank after `level`, or null when a general of that level can't reach it.
    const HierarchyCfgInfo* getHierarchyCfgInfo(int level, int generalLevel) const;
    /// The rank's step within its colour, from 0: the number behind the plus sign.
    int getAddHieWithHirLv(int level) const;

private:
    void initConfigFile();

    std::vector<HierarchyCfgInfo> ranks_;
};
