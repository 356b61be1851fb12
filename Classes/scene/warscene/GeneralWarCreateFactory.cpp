/*
 * Turns a general's data into a fighter ready for the field. It first loads the picture sheets of
 * his look and his skill, then looks up the event handlers for both by their resource codes, and
 * finally hands everything to the sprite in one parameter block. The steps build on each other,
 * because a look that has no sheets is replaced before its handler is looked up.
 */
#include "scene/warscene/GeneralWarCreateFactory.h"

#include "base/Format.h"
#include "base/NumberedFiles.h"
#include "engine/render/Texture.h"
#include "scene/warscene/EventCreators.h"
#include "scene/warscene/WarGloableFun.h"
#include "tool/CodeMapCfgUtils.h"

namespace {

constexpr const char* kDefaultLook = "gong_sun_zhan";

/// False when there are none.
bool addSheets(const char* format, const std::string& name) {
    const std::vector<std::string> sheets = numberedFiles(format, name.c_str());
    for (const std::string& sheet : sheets) engine::FrameCache::instance().addSheet(sheet);
    return !sheets.empty();
}

// Null for a key without a row; the fighter skips a null handler and its base handlers take over
// the codes.
engine::Ref<IActionEvent> handlerOf(const std::vector<EventClassInfo>& table, const std::string& key) {
    const EventClassInfo* row = findRow(table, &EventClassInfo::key, key);
    return row ? row->create() : nullptr;
}

}  // namespace

GeneralWarCreateFactory* GeneralWarCreateFactory::getInstance() {
    static GeneralWarCreateFactory instance;
    return &instance;
}

engine::Ref<GeneralWarSprite> GeneralWarCreateFactory::createGeneral(const GeneralModule* general, int slot,
                                                                     float scale) {
    // This default is global. It is lowered to 16 bits a pixel for what is loaded here, and a
    // return before it is set back below would leave it lowered for later textures.
    engine::Texture::setDefaultFormat(engine::PixelFormat::RGBA4444);
    GeneralCreateParam param{.resCode = WarGloableFun::getGeneralResCode(general->generalCode),
                             .skillCode = general->tecCode,
                             .slot = slot,
                             .scale = scale};
    if (!addGeneralImage(param.resCode)) {
        // Replaced in the parameter itself, so the sprite's file name and the handler lookup below
        // follow the default look as well.
        param.resCode = kDefaultLook;
        addGeneralImage(param.resCode);
    }
    AddSkillRes(param.skillCode);

    param.generalEvent = handlerOf(Event_Creator_By_General, param.resCode);
    // A skill that the code map doesn't know gets neither a name picture nor a handler, but the
    // fighter is still made.
    if (const auto* skill = findKey(CodeMapCfgUtils::shareInstance()->getCodeMapInfo()->skillCodes, param.skillCode)) {
        engine::TextureCache::instance().load("skill_name_" + skill->resCode + ".png");
        param.skillEvent = handlerOf(Event_Creator_By_Skill, skill->resCode);
    }

    const auto fighter = GeneralWarSprite::create(param);
    if (fighter) fighter->setGeneralModule(general);
    engine::Texture::setDefaultFormat(engine::PixelFormat::RGBA8888);
    return fighter;
}

bool GeneralWarCreateFactory::addGeneralImage(const std::string& resName) { return addSheets("%s_%d.plist", resName); }

void GeneralWarCreateFactory::AddSkillRes(int skillCode) {
    addSheets("skill_%s_%d.plist", WarGloableFun::getSkillResCode(skillCode));
}

void GeneralWarCreateFactory::RemoveGeneralImage(const std::string& resName) { WarGloableFun::addRemoveFile(resName); }
