#pragma once

#include "engine/base/Geometry.h"

/// Between the tiles of a street and places on the screen. Tile (0, 0) is the map's top corner; columns run down to the
/// right, rows down to the left. Sizes are in points, `scale` is that of the map's layer.
class MapUtils {
public:
    /// The middle of a tile on the scaled map.
    static engine::Vec2 centerCoordinates(engine::Size map, int tileWidth, int tileHeight, float scale, int column,
                                          int row);
    /// Where a figure is placed that stands on the tile.
    static engine::Vec2 anchorCoordinates(engine::Size map, int tileWidth, int tileHeight, float scale, int column,
                                          int row);
    /// The first tile whose bounding box holds the point, or (-1, -1).
    static engine::Vec2 convertTouchToTiledPoint(engine::Size map, int tileWidth, int tileHeight, float scale,
                                                 int lastColumn, int lastRow, engine::Vec2 touch);
    /// The tile under a point beside the map; `mapTiles` is the map's size in tiles.
    static engine::Vec2 convertto2d(float x, float y, engine::Vec2 mapPosition, engine::Size mapTiles,
                                    engine::Size tile);
};
