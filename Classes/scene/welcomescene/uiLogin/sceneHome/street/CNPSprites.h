#pragma once

#include <vector>

#include "engine/node/TileMap.h"

/// People who walk their rounds in a street ("tiledmap%d_NPC.xml"). A street gets them by `MapLayer::setWalkers`.
///
/// They belong to the map or the host, and walk on without this set; it keeps them in their order of depth.
class CNPSprites : public engine::Object {
public:
    /// Null when the file is missing or broken. Walkers of type 0 go onto the host, the others onto the map.
    static engine::Ref<CNPSprites> create(int street, engine::TileMap* map, engine::Node* host);
    ~CNPSprites() override;

    void start() { active_ = true; }
    void stop() { active_ = false; }
    /// The tile under a point of the map's parent.
    engine::Vec2 convertto2d(float x, float y) const;

private:
    bool init(int street, engine::TileMap* map, engine::Node* host);
    void repositionSprite(float);

    std::vector<engine::WeakRef<engine::Sprite>> walkers_;
    engine::WeakRef<engine::TileMap> map_;
    bool active_ = false;
};
