/*
 * Loads the ranks of generals at construction and answers three questions: what a rank is, which
 * rank comes next, and how far a rank stands within its colour. The last depends on the order of
 * rows in the table.
 */
#include "tool/HierarchyCfgUtils.h"

#include <algorithm>

HierarchyCfgUtils* HierarchyCfgUtils::shareInstance() { return shared<HierarchyCfgUtils>(); }

void HierarchyCfgUtils::initConfigFile() {
    readRows("hierarchyCfg.xml", [this](XmlRow row) {
        ranks_.push_back({.hierarchyLevel = row.number("hierarchyLevel"),
                          .generalsLevel = row.number("generalsLevel"),
                          .color = row.number("color"),
                          .baseProperty = row.number("baseProperty"),
                          .randomProperty = row.number("randomProperty"),
                          .needPatch = row.number("needPatch"),
                          .powerAdd = row.number("powerAdd"),
                          .healthAdd = row.number("healthAdd"),
                          .agilityAdd = row.number("agilityAdd"),
                          .needVcurrency = row.number("needVcurrency")});
    });
}

const HierarchyCfgInfo* HierarchyCfgUtils::getCurrentHierarchyCfgInfo(int level) const {
    return findRow(ranks_, &HierarchyCfgInfo::hierarchyLevel, level);
}

const HierarchyCfgInfo* HierarchyCfgUtils::getHierarchyCfgInfo(int level, int generalLevel) const {
    // A general level of 0 gets null even if the next rank would ask for no level.
    if (generalLevel == 0) return nullptr;
    for (const HierarchyCfgInfo& rank : ranks_) {
        // From rank 3 with general level 20, this finds rank 4 provided its generalsLevel is 20 or
        // less.
        if (rank.hierarchyLevel == level + 1 && rank.generalsLevel <= generalLevel) return &rank;
    }
    return nullptr;
}

int HierarchyCfgUtils::getAddHieWithHirLv(int level) const {
    const HierarchyCfgInfo* rank = getCurrentHierarchyCfgInfo(level);
    if (!rank) return 0;
    // Counts the rows before this one that share its colour, so with colours 1, 2, 2, 2 the last
    // row gives 2. The pointer serves as the end of the range and must therefore point into
    // ranks_.
    return static_cast<int>(std::count_if(
        ranks_.data(), rank, [rank](const HierarchyCfgInfo& earlier) { return earlier.color == rank->color; }));
}
