/*
 * Turns each row of the table into one record, stored under its level, and hands out copies of
 * these records. The map is filled once, when the shared reader is made.
 */
#include "tool/VipCfgUtils.h"

VipCfgUtils* VipCfgUtils::shareInstance() { return shared<VipCfgUtils>(); }

// An attribute that a row lacks reads as 0, so a row without vipLv lands under level 0. emplace
// keeps the first of two rows with the same level.
void VipCfgUtils::initConfigFile() {
    readRows("vipConfig.xml", [this](XmlRow row) {
        levels_.emplace(row.number("vipLv"), VipCfgInfo{.vipLv = row.number("vipLv"),
                                                        .rechargeCount = row.number("rechargeCount"),
                                                        .daMobility = row.number("daMobility"),
                                                        .dayMilitary = row.number("dayMilitary"),
                                                        .dayReset = row.number("dayReset"),
                                                        .dayExchange = row.number("dayExchange"),
                                                        .levyInc = row.number("levyInc"),
                                                        .robberyInc = row.number("robberyInc"),
                                                        .estateInc = row.number("estateInc"),
                                                        .superRun = row.number("superRun"),
                                                        .superWine = row.number("superWine"),
                                                        .vipLvCode = row.number("vipLvCode"),
                                                        .vipWeekCode = row.number("vipWeekCode")});
    });
}

// Looks for exactly this level and doesn't fall back to a lower one. On a miss the caller gets a
// default record, whose vipLv of -1 tells it from a real level that brings nothing.
VipCfgInfo VipCfgUtils::getCfgValue(int vipLevel) const {
    const VipCfgInfo* row = findKey(levels_, vipLevel);
    return row ? *row : VipCfgInfo();
}
