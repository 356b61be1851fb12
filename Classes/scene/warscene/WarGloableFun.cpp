/*
 * Static helpers around the battle. The name lookups search the maps of one shared code table and
 * give a fixed or empty text when a code isn't in it; the stage checks ask the stage's own record.
 * Loaded sheets are tracked by name in a list outside the class: addRemoveFile and eraseFile keep
 * it, and removeFile releases what it names through removeSheet.
 */
#include "scene/warscene/WarGloableFun.h"

#include <algorithm>

#include "base/Format.h"
#include "base/ItemCode.h"
#include "base/NumberedFiles.h"
#include "engine/base/Log.h"
#include "engine/render/Texture.h"
#include "game/CBFun.h"
#include "game/Game.h"
#include "tool/ChaptersInfoUtils.h"
#include "tool/CodeMapCfgUtils.h"

namespace {

std::vector<std::string> vec_removeFiles_;

const CodeMapCfgInfo& codes() { return *CodeMapCfgUtils::shareInstance()->getCodeMapInfo(); }

std::string resCode(const std::map<int, MAP_ITEM_INFO>& map, int code, const char* otherwise) {
    const MAP_ITEM_INFO* names = findKey(map, code);
    return names ? names->resCode : otherwise;
}

}  // namespace

WarGloableFun* WarGloableFun::getInstance() {
    static WarGloableFun instance;
    return &instance;
}

std::string WarGloableFun::getGeneralResCode(int generalCode) {
    return resCode(codes().generalCodes, generalCode, "gong_sun_zhan");
}

std::string WarGloableFun::getSkillResCode(int skillCode) { return resCode(codes().skillCodes, skillCode, "mu_you"); }

std::string WarGloableFun::getKeepBuffResCode(int buffCode) { return resCode(codes().buffCodes, buffCode, "mu_you"); }

std::string WarGloableFun::getSkillNameCode(int skillCode) {
    const MAP_ITEM_INFO* names = findKey(codes().skillCodes, skillCode);
    return names ? names->nameCode : "";
}

std::string WarGloableFun::getGeneralNameValue(const std::string& resCode) {
    // The map is walked in the order of its codes, so if two generals share a file name, the one
    // with the lower code gives the name.
    for (const auto& [code, names] : codes().generalCodes) {
        if (names.resCode == resCode) return names.nameCode;
    }
    return "";
}

std::string WarGloableFun::getGenralNameByCode(int code) {
    // Codes from 9999 up are taken for fragments and turned into their general's code first, while
    // 9998 is looked up as it is.
    return strFormat("avatar_%s.png", getGeneralResCode(code >= 9999 ? generalOfFragment(code) : code).c_str());
}

int WarGloableFun::GetSkillATKType(int skillCode) {
    constexpr int kEnemyLifeTransfer = 6031;
    return skillCode == kEnemyLifeTransfer ? 2 : 0;
}

bool WarGloableFun::checkChaTime(int stageCode) {
    const SectionsInfo* stage = ChaptersInfoUtils::shareInstance()->getSectionInfo(stageCode);
    return stage && stage->attacksLeft > 0;
}

bool WarGloableFun::checkJunling(int stageCode) {
    const SectionsInfo* stage = ChaptersInfoUtils::shareInstance()->getSectionInfo(stageCode);
    return stage && role()->getMilitary() >= stage->needMilitary;
}

void WarGloableFun::addRemoveFile(const std::string& name) {
    if (std::find(vec_removeFiles_.begin(), vec_removeFiles_.end(), name) == vec_removeFiles_.end())
        vec_removeFiles_.push_back(name);
}

void WarGloableFun::eraseFile(const std::string& name) { std::erase(vec_removeFiles_, name); }

void WarGloableFun::removeFile(const std::string& keptName) {
    // The list is emptied before the loop, so the kept name is forgotten too: its sheets stay, and
    // a later call drops them only if the name was added again.
    for (const std::string& name : std::exchange(vec_removeFiles_, {})) {
        if (name == keptName) continue;
        engine::log("removeFile:%s", name.c_str());
        for (const std::string& sheet : numberedFiles("%s_%d.plist", name.c_str())) removeSheet(sheet);
    }
}

void WarGloableFun::removeSheet(const std::string& sheet) {
    engine::FrameCache::instance().removeSheet(sheet);
    // The picture goes by the sheet's name: "a_1.plist" is cut at its last dot to "a_1", which
    // makes "a_1.png".
    engine::TextureCache::instance().remove(sheet.substr(0, sheet.rfind('.')) + ".png");
}

void WarGloableFun::resetEmbatSetting(const std::vector<int>& generalCodes, EMBATTLE_MODE mode) {
    std::vector<Embattle_Set> cells(generalCodes.size());
    for (std::size_t i = 0; i < cells.size(); ++i) cells[i].code = generalCodes[i];
    game()->embattleSetting(cells, mode, {CBFun::getInstance(), &CBFun::NetCB_Fun});
}
