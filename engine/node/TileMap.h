#pragma once

#include "engine/node/Sprite.h"

namespace engine {

/// An isometric board: tile (0, 0) lies at the top corner, columns run down to the right, rows down to the left. Its
/// size follows from the tiles; its anchor is (0, 0).
class TileMap : public Node {
public:
    /// Null unless there are 1 to 256 columns and rows and the tiles have a size.
    static Ref<TileMap> create(int columns, int rows, Size tile);

    Size mapSize() const { return {static_cast<float>(columns_), static_cast<float>(rows_)}; }
    Size tileSize() const { return tile_; }
    /// The lower left corner of the rectangle around a tile.
    Vec2 tileCorner(int column, int row) const;

    /// The ground of a tile; its picture stands on the tile's lower edge and may be higher than the tile. Null clears
    /// it.
    void setTile(int column, int row, SpriteFrame* frame);

protected:
    void draw(Renderer& renderer, const Affine& world, Color color) override;

private:
    int columns_ = 0;
    int rows_ = 0;
    Size tile_;
    std::vector<Ref<SpriteFrame>> ground_;  // row by row
};

}  // namespace engine
