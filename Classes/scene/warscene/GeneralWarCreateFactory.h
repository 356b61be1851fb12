#pragma once

#include <string>

#include "scene/warscene/GeneralWarSprite.h"

/// Makes fighters from generals, with the sheets and the handlers that belong to them.
class GeneralWarCreateFactory {
public:
    static GeneralWarCreateFactory* getInstance();

    /// `slot` is `kNoSlot` for one that is being dragged; `scale` 0 is the usual size. A general without sheets looks
    /// like "gong_sun_zhan" and keeps his code. Null when his fighter file is missing or broken.
    static engine::Ref<GeneralWarSprite> createGeneral(const GeneralModule* general, int slot, float scale = 0);

    /// Loads a general's sheets; false when he has none.
    static bool addGeneralImage(const std::string& resName);
    static void AddSkillRes(int skillCode);
    /// Notes a general's sheets for `WarGloableFun::removeFile`; nothing goes at once.
    static void RemoveGeneralImage(const std::string& resName);
};
