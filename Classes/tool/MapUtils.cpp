#include "tool/MapUtils.h"

#include "game/NotBuilt.h"

engine::Vec2 MapUtils::centerCoordinates(engine::Size, int, int, float, int, int) {
    notBuilt("centerCoordinates");
    return {};
}
engine::Vec2 MapUtils::anchorCoordinates(engine::Size, int, int, float, int, int) {
    notBuilt("anchorCoordinates");
    return {};
}
engine::Vec2 MapUtils::convertTouchToTiledPoint(engine::Size, int, int, float, int, int, engine::Vec2) {
    notBuilt("convertTouchToTiledPoint");
    return {-1, -1};
}
engine::Vec2 MapUtils::convertto2d(float, float, engine::Vec2, engine::Size, engine::Size) {
    notBuilt("convertto2d");
    return {};
}
