/*
 * Small helpers for the street's scene, map and lord: they follow the road table, turn tiles into
 * points of the map, and build a few nodes and actions. They keep no state of their own; the sex
 * for the voice is read from the role.
 */
#include "uiLogin/sceneHome/street/StreetBoard.h"

#include "base/AudioService.h"
#include "engine/action/Actions.h"
#include "game/Game.h"
#include "tool/MapUtils.h"
#include "uiLogin/sceneHome/street/EventTopLayer.h"

using engine::TileMap;
using engine::Vec2;

namespace {

/// Asks one of the two formulas of `MapUtils`.
Vec2 placeOf(decltype(MapUtils::centerCoordinates) formula, const TileMap& map, Vec2 tile, float scale) {
    // Both formulas take whole numbers, so fractions of the tile size and of the tile's
    // coordinates are cut off.
    return formula(map.size(), static_cast<int>(map.tileSize().width), static_cast<int>(map.tileSize().height), scale,
                   static_cast<int>(tile.x), static_cast<int>(tile.y));
}

}  // namespace

std::optional<Vec2> linkOf(const RoadInfo& tile, int heading) {
    // The order has to match `Heading`: kWest is 3, so index 2 gives `tile.west`. Only 1 to 4 are
    // valid; `kNoHeading` would read outside the array.
    const Vec2 links[] = {tile.north, tile.south, tile.west, tile.east};
    const Vec2 link = links[heading - kNorth];
    // A -1 in either coordinate means that no road goes that way.
    return link.x == -1 || link.y == -1 ? std::nullopt : std::optional(link);
}

// Pairs 1 with 2 and 3 with 4, so each odd heading goes up and each even one down. Not for
// `kNoHeading`, which would give -2.
int oppositeOf(int heading) { return heading % 2 == 1 ? heading + 1 : heading - 1; }

Vec2 centreOf(const TileMap& map, Vec2 tile, float scale) {
    return placeOf(MapUtils::centerCoordinates, map, tile, scale);
}

Vec2 footOf(const TileMap& map, Vec2 tile) { return placeOf(MapUtils::anchorCoordinates, map, tile, map.scale()); }

EventTopLayer* addOwnerBar(UIModelLayer* panel) {
    const auto bar = EventTopLayer::create();
    panel->layoutRoot()->setVisible(false);
    bar->setPosition(165, 300);
    // Hung on the panel itself, not on its layout root, so the bar doesn't vanish with the hidden
    // root.
    panel->addChild(bar, 2);
    return bar;
}

// `away` must be an action that can be reversed. The result never ends by itself; it has to be
// stopped.
engine::Ref<engine::Action> toAndFro(const engine::Ref<engine::Action>& away) {
    return engine::act::forever(engine::act::sequence({away, away->reverse()}));
}

void playLordVoice(const char* man, const char* woman) {
    // Any sex other than 1 or 2 stays silent.
    if (role()->sex == 1) AudioService::sharePlayMusic()->playEffectByType(man);
    if (role()->sex == 2) AudioService::sharePlayMusic()->playEffectByType(woman);
}

engine::Ref<engine::Layer> createGain(engine::Node* number, NUMTYPE coin, engine::Size size) {
    const auto icon = engine::ImageView::create(coin == kGoldGain ? "v1-home_wing.png" : "v1_home_copper.png");
    // Anchored at its right edge and placed at x 0, so the coin ends where the number begins.
    icon->setAnchor({1, 0.5f});
    icon->setPosition(0, number->size().height / 2);
    number->addChild(icon);
    // In a layer of 200 by 100 the number is placed at (100, 75).
    number->setPosition(size.width / 2, size.height * 0.75f);
    const auto holder = engine::Layer::create();
    holder->setSize(size);
    holder->addChild(number);
    return holder;
}
