#pragma once

#include <vector>

#include "engine/node/Layer.h"
#include "engine/node/Sprite.h"

struct BUFFER_STR {
    engine::Ref<engine::Sprite> icon;
    int buffCode = 0;
};

/// The icons of a fighter's lasting buffs, in two rows of three, in the order in which he got them.
class GeneralWarBuffLayer : public engine::Layer {
public:
    static engine::Ref<GeneralWarBuffLayer> create();

    /// One that shows already pulses; one without an icon isn't listed.
    void AddBuffer(int buffCode);
    /// Those behind it close the gap.
    void RemoveBuffer(int buffCode);
    void removeAllBuffer();
    const std::vector<BUFFER_STR>& buffs() const { return buffs_; }
    /// The lower left corner of a cell. A seventh icon lies on the first.
    static engine::Vec2 getIndexPoint(std::size_t index);

private:
    void initLayer();

    std::vector<BUFFER_STR> buffs_;
};
