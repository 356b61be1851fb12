#include "scene/warscene/WarGloableFun.h"

#include <algorithm>

#include "base/Format.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include "engine/render/Texture.h"
#include "game/CBFun.h"
#include "game/GameService.h"
#include "tool/CodeMapCfgUtils.h"

namespace {
std::vector<std::string> loadedFiles;
}

WarGloableFun* WarGloableFun::getInstance() {
    static WarGloableFun instance;
    return &instance;
}

std::string WarGloableFun::getGeneralResCode(int generalCode) const {
    const auto& codes = CodeMapCfgUtils::shareInstance()->getCodeMapInfo()->generalCodes;
    const auto found = codes.find(generalCode);
    return found == codes.end() ? "gong_sun_zhan" : found->second.resCode;
}

std::string WarGloableFun::getSkillNameCode(int skillCode) const {
    const MAP_ITEM_INFO* names = findKey(CodeMapCfgUtils::shareInstance()->getCodeMapInfo()->skillCodes, skillCode);
    return names ? names->nameCode : "";
}

void WarGloableFun::addRemoveFile(const std::string& name) {
    if (std::find(loadedFiles.begin(), loadedFiles.end(), name) == loadedFiles.end()) loadedFiles.push_back(name);
}

void WarGloableFun::eraseFile(const std::string& name) { std::erase(loadedFiles, name); }

void WarGloableFun::removeFile(const std::string& keptName) {
    for (const std::string& name : std::exchange(loadedFiles, {})) {
        if (name == keptName) continue;
        engine::log("removeFile:%s", name.c_str());
        for (int i = 0;; ++i) {
            const std::string sheet = strFormat("%s_%d.plist", name.c_str(), i);
            if (!engine::Files::instance().exists(sheet)) break;
            engine::FrameCache::instance().removeSheet(sheet);
            engine::TextureCache::instance().remove(strFormat("%s_%d.png", name.c_str(), i));
        }
    }
}

void WarGloableFun::resetEmbatSetting(const std::vector<int>& generalCodes, EMBATTLE_MODE mode) {
    std::vector<Embattle_Set> cells(generalCodes.size());
    for (std::size_t i = 0; i < cells.size(); ++i) cells[i].code = generalCodes[i];
    GameService::getInstance()->embattleSetting(cells, mode, {CBFun::getInstance(), &CBFun::NetCB_Fun});
}
