/*
 * Reads one buff from each table row into a vector in file order and looks buffs up by effectCode,
 * with 0 standing for no buff.
 */
#include "tool/BuffCfgUtils.h"

BuffCfgUtils* BuffCfgUtils::shareInstance() { return shared<BuffCfgUtils>(); }

void BuffCfgUtils::initConfigFile() {
    readRows("effect.xml", [this](XmlRow row) {
        buffs_.push_back(
            {row.number("effectCode"), row.text("effectName"), row.number("continueCount"), row.number("effectVal")});
    });
}

const BuffCfgInfo* BuffCfgUtils::getBuffCfgInfo(int code) const {
    return code == 0 ? nullptr : findRow(buffs_, &BuffCfgInfo::effectCode, code);
}
