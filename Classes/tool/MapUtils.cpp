/*
 * Converts between tile coordinates of a diamond-shaped map and points, without any state. Two
 * functions go from a tile to a point, for its centre and for placing a figure; two go back, one
 * by searching tile boxes and one by solving for column and row directly.
 */
#include "tool/MapUtils.h"

#include <cmath>

// Map and tile sizes come unscaled. With a 640 x 320 map, 64 x 32 tiles and scale 1, column 2 and
// row 1 give x = 320 + 32 = 352 and y = 320 - 48 - 16 = 256.
engine::Vec2 MapUtils::centerCoordinates(engine::Size map, int tileWidth, int tileHeight, float scale, int column,
                                         int row) {
    const float width = static_cast<float>(tileWidth) * scale;
    const float height = static_cast<float>(tileHeight) * scale;
    return {map.width * scale / 2 + static_cast<float>(column - row) * width / 2,
            map.height * scale - static_cast<float>(column + row) * height / 2 - height / 2};
}

engine::Vec2 MapUtils::anchorCoordinates(engine::Size map, int tileWidth, int tileHeight, float scale, int column,
                                         int row) {
    // Whole points: halves of odd tiles are cut off one by one.
    const int right = column * tileWidth / 2 - row * tileWidth / 2;
    // With a tile height of 33, row 1 and column 1 give 16 + 16 + 16 = 48; halving the sum instead
    // would give 33 + 16 = 49.
    const int down = row * tileHeight / 2 + column * tileHeight / 2 + tileHeight / 2;
    // At scale 1 and with even tiles the result is half a tile left of and below the centre: the
    // lower left corner of the tile's box.
    const float x = map.width / 2 + static_cast<float>(right) - static_cast<float>(tileWidth / 2);
    const float y = map.height - static_cast<float>(down) - static_cast<float>(tileHeight / 2);
    // The map is scaled about its centre.
    return {x + (1 - scale) * map.width / 2, y + (1 - scale) * map.height / 2};
}

engine::Vec2 MapUtils::convertTouchToTiledPoint(engine::Size map, int tileWidth, int tileHeight, float scale,
                                                int lastColumn, int lastRow, engine::Vec2 touch) {
    const float halfWidth = static_cast<float>(tileWidth) * scale / 2;
    const float halfHeight = static_cast<float>(tileHeight) * scale / 2;
    // The boxes of neighbouring tiles overlap, so the order of the loops decides: the lowest
    // column wins, then the lowest row. Both limits are inclusive.
    for (int column = 0; column <= lastColumn; ++column) {
        for (int row = 0; row <= lastRow; ++row) {
            const engine::Vec2 center = centerCoordinates(map, tileWidth, tileHeight, scale, column, row);
            if (center.x - halfWidth <= touch.x && touch.x <= center.x + halfWidth &&
                center.y - halfHeight <= touch.y && touch.y <= center.y + halfHeight) {
                return {static_cast<float>(column), static_cast<float>(row)};
            }
        }
    }
    return {-1, -1};
}

engine::Vec2 MapUtils::convertto2d(float x, float y, engine::Vec2 mapPosition, engine::Size mapTiles,
                                   engine::Size tile) {
    // Here the point is measured in tiles from the map's position, and down is counted from the
    // top edge. For 10 x 10 tiles of 64 x 32 and a map at (0, 0), the point (352, 256) gives right
    // 5.5 and down 2, so 2.5 and 1.5 are cut to tile (2, 1).
    const float right = (x - mapPosition.x) / tile.width;
    const float down = mapTiles.height - (y - mapPosition.y) / tile.height;
    const float half = mapTiles.width * 0.5f;
    // Truncation goes toward zero, so a value between -1 and 0 also lands on index 0. Results are
    // not limited to the map.
    return {std::trunc(down + right - half), std::trunc(down - right + half)};  // in this order: edges depend on it
}
