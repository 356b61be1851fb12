#include "scene/warscene/WarGloableFun.h"

#include "tool/CodeMapCfgUtils.h"

WarGloableFun* WarGloableFun::getInstance() {
    static WarGloableFun instance;
    return &instance;
}

std::string WarGloableFun::getGeneralResCode(int generalCode) const {
    const auto& codes = CodeMapCfgUtils::shareInstance()->getCodeMapInfo()->generalCodes;
    const auto found = codes.find(generalCode);
    return found == codes.end() ? "gong_sun_zhan" : found->second.resCode;
}
