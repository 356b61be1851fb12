#pragma once

#include <map>
#include <string>

namespace engine {
class Texture;
}

/// Tells the path of a texture and the texture of a path. It holds no texture: an entry is good as long as the engine
/// keeps the texture.
class SafeTextureCache {
public:
    static SafeTextureCache* getInstance();

    /// What is known already stays, separately for the path and for the texture.
    void insertTexture(engine::Texture* texture, const std::string& path);
    /// Forgets the texture and the path it was inserted with.
    void eraseTexture(engine::Texture* texture, const std::string& path);
    /// Null for an unknown path.
    engine::Texture* getTexture(const std::string& path) const;
    /// Empty for an unknown texture.
    std::string getPath(engine::Texture* texture) const;

private:
    std::map<std::string, engine::Texture*> byPath_;
    std::map<engine::Texture*, std::string> byTexture_;
};
