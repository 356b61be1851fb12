#include "tool/SensitiveWordCfgUtils.h"

#include "game/NotBuilt.h"

SensitiveWordCfgUtils* SensitiveWordCfgUtils::getInstance() {
    static SensitiveWordCfgUtils instance;
    return &instance;
}

void SensitiveWordCfgUtils::initConfig_() {}

bool SensitiveWordCfgUtils::checkSensitiveWord(std::string&, const std::string&) const {
    notBuilt("checkSensitiveWord");
    return false;
}
