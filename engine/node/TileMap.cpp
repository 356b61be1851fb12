/*
 * Keeps one frame for each tile of an isometric board and draws them diagonal by diagonal.
 * `create` fixes the dimensions and the node's size, on which the index into the ground and the
 * corner of each tile depend.
 */
#include "engine/node/TileMap.h"

#include "engine/base/Log.h"

namespace engine {

Ref<TileMap> TileMap::create(int columns, int rows, Size tile) {
    if (!expect(columns > 0 && rows > 0 && columns <= 256 && rows <= 256 && tile.width > 0 && tile.height > 0,
                "TileMap::create", "1 to 256 columns and rows of tiles with a size"))
        return nullptr;
    Ref<TileMap> map = make<TileMap>();
    map->columns_ = columns;
    map->rows_ = rows;
    map->tile_ = tile;
    map->ground_.resize(static_cast<std::size_t>(columns * rows));
    // 3 columns and 2 rows of 64 by 32 tiles make 2.5 tiles each way, 160 by 80.
    map->setSize(tile * (static_cast<float>(columns + rows) / 2));
    return map;
}

// On that map tile (0, 0) has its corner at (32, 48), so its upper edge touches the top at 80.
Vec2 TileMap::tileCorner(int column, int row) const {
    return {static_cast<float>(column - row + rows_ - 1) * tile_.width / 2,
            size().height - static_cast<float>(column + row + 2) * tile_.height / 2};
}

void TileMap::setTile(int column, int row, SpriteFrame* frame) {
    if (!expect(column >= 0 && row >= 0 && column < columns_ && row < rows_, "TileMap::setTile", "a tile of the map"))
        return;
    ground_[static_cast<std::size_t>(row * columns_ + column)] = frame;
}

void TileMap::draw(Renderer& renderer, const Affine& world, Color color) {
    // From the back to the front, so that high tiles cover those behind.
    for (int line = 0; line < columns_ + rows_ - 1; ++line) {
        for (int row = std::max(0, line - columns_ + 1); row <= std::min(line, rows_ - 1); ++row) {
            const SpriteFrame* frame = ground_[static_cast<std::size_t>(row * columns_ + line - row)];
            if (!frame || !frame->texture) continue;
            const Vec2 corner = tileCorner(line - row, row) + frame->offset;
            renderer.picture(frame->texture, frame->rect, {corner.x, corner.y, frame->rect.width, frame->rect.height},
                             world, color);
        }
    }
}

}  // namespace engine
