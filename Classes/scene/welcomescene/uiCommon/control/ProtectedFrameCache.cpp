/*
 * Gives the program one frame cache of its own, whose removal by sheet skips the protected ones.
 */
#include "uiCommon/control/ProtectedFrameCache.h"

#include <algorithm>

#include "engine/base/Log.h"

ProtectedFrameCache* ProtectedFrameCache::getInstance() {
    static const engine::Ref<ProtectedFrameCache> cache = engine::make<ProtectedFrameCache>();
    return cache;
}

void ProtectedFrameCache::removeSpriteFramesFromFile(const std::string& sheet) {
    // Names are compared as written, so another spelling of the same path isn't protected.
    if (std::find(protectedSheets.begin(), protectedSheets.end(), sheet) != protectedSheets.end()) {
        return engine::log("unremoveSpriteFramesFromFileEx:%s", sheet.c_str());
    }
    engine::log("removeSpriteFramesFromFileEx:%s", sheet.c_str());
    removeSheet(sheet);
}
