#pragma once

#include <string>
#include <vector>

#include "engine/render/Texture.h"

/// Frames apart from the shared cache, with sheets that stay when they are to be removed.
class ProtectedFrameCache : public engine::FrameCache {
public:
    static ProtectedFrameCache* getInstance();
    void removeSpriteFramesFromFile(const std::string& sheet);
    /// Null when there is none.
    engine::Ref<engine::SpriteFrame> getSpriteFrameByName(const std::string& name) const { return frame(name); }

    std::vector<std::string> protectedSheets;
};
