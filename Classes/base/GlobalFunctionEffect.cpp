#include "base/GlobalFunction.h"
#include "engine/render/Texture.h"

void GlobalFunction::clearTexture() {
    engine::FrameCache::instance().removeUnused();
    engine::TextureCache::instance().removeUnused();
}
