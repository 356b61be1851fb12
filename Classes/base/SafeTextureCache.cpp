/*
 * Fills two maps on insertion, one for each direction of lookup. Textures are compared as plain
 * pointers and never dereferenced here.
 */
#include "base/SafeTextureCache.h"

#include "engine/base/Log.h"

SafeTextureCache* SafeTextureCache::getInstance() {
    static SafeTextureCache instance;
    return &instance;
}

void SafeTextureCache::insertTexture(engine::Texture* texture, const std::string& path) {
    // emplace keeps an existing entry: after a second texture comes under a known path, getTexture
    // still gives the first, while getPath knows both.
    byPath_.emplace(path, texture);
    byTexture_.emplace(texture, path);
}

void SafeTextureCache::eraseTexture(engine::Texture* texture, const std::string& path) {
    if (!texture) {
        engine::log("unuse method now~");
        return;
    }
    const auto found = byTexture_.find(texture);
    if (found == byTexture_.end()) return;
    // Uses the path stored with the texture; the argument only goes to the log. This must run
    // before the entry holding that path is erased.
    if (byPath_.erase(found->second) == 0) engine::log("not find texture by path %s", path.c_str());
    byTexture_.erase(found);
}

engine::Texture* SafeTextureCache::getTexture(const std::string& path) const {
    const auto found = byPath_.find(path);
    return found == byPath_.end() ? nullptr : found->second;
}

std::string SafeTextureCache::getPath(engine::Texture* texture) const {
    const auto found = byTexture_.find(texture);
    return found == byTexture_.end() ? std::string() : found->second;
}
