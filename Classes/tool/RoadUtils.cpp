/*
 * Loads the road tiles of a street from its own file on demand and answers questions about them by
 * place or by building. The queries first see to it that the street is loaded, then search its
 * tiles in file order. Loaded streets stay in `streets_`, a list, so adding one doesn't move the
 * others and pointers to their tiles remain good.
 */
#include "tool/RoadUtils.h"

#include <cstdlib>

#include "base/Format.h"

namespace {

int directionOf(const std::string& word) {
    static const std::map<std::string, int> directions{{"北", 1}, {"南", 2}, {"西", 3}, {"东", 4}};
    const int* direction = findKey(directions, word);
    // An empty or unknown word gives 0, which getRoadID takes as no direction.
    return direction ? *direction : 0;
}

/// An empty value says that no road goes there.
float neighbourPlace(const std::string& value) {
    // The check is needed because atoi makes 0 of an empty text, and 0 would pass for a real
    // place.
    return value.empty() ? -1.0f : static_cast<float>(std::atoi(value.c_str()));
}

RoadInfo readTile(XmlRow row) {
    RoadInfo tile{.x = row.number("x"),
                  .y = row.number("y"),
                  .direction = directionOf(row.text("direction")),
                  .buildType = row.number("buildType"),
                  .nextStreetID = row.number("nextStreetID"),
                  .nextStreetX = row.number("nextStreetX"),
                  .nextStreetY = row.number("nextStreetY"),
                  .buildID = row.number("buildID")};
    // Events are read only for tiles without a building, so a tile never has both a buildID and an
    // evenType.
    if (tile.buildID == 0) tile.evenType = row.number("evenType");
    // Leads from a child's name to the field it fills, so the children may come in any order and
    // other names are skipped. It points into this very tile and so can't be shared between calls.
    const std::map<std::string, engine::Vec2*> neighbours{
        {"south", &tile.south}, {"north", &tile.north}, {"west", &tile.west}, {"east", &tile.east}};
    for (XmlRow child : row) {
        if (auto* const* neighbour = findKey(neighbours, child.name())) {
            **neighbour = {neighbourPlace(child.text("x")), neighbourPlace(child.text("y"))};
        }
    }
    return tile;
}

// Turns the whole-number place into a Vec2, which makes it comparable with the places that callers
// pass.
engine::Vec2 placeOf(const RoadInfo& tile) { return {static_cast<float>(tile.x), static_cast<float>(tile.y)}; }

}  // namespace

RoadUtils* RoadUtils::shareInstance() { return shared<RoadUtils>(); }

void RoadUtils::initConfigFile(int street) {
    // Keeps each street in the list once, however often it is asked for.
    if (checkLoadedInfo(street)) return;
    StreetsRoads loaded{.street = street};
    const bool found =
        readRows(strFormat("road%d.xml", street), [&](XmlRow row) { loaded.tiles.push_back(readTile(row)); });
    // A street that couldn't be read isn't stored, so tilesOf gives null for it instead of an
    // empty road.
    if (found) streets_.push_back(std::move(loaded));
}

const std::vector<RoadInfo>* RoadUtils::tilesOf(int street) const {
    const auto* loaded = findRow(streets_, &StreetsRoads::street, street);
    return loaded ? &loaded->tiles : nullptr;
}

const std::vector<RoadInfo>* RoadUtils::getRoadINfo(int street) {
    // Asking for the same street again skips the load. One that failed is thus tried again here
    // only after another street was asked for.
    if (street != lastStreet_) initConfigFile(street);
    lastStreet_ = street;
    return tilesOf(street);
}

const RoadInfo* RoadUtils::getBuildInfo(int street, engine::Vec2 place) {
    const auto* tiles = getRoadINfo(street);
    if (!tiles) return nullptr;
    for (const RoadInfo& tile : *tiles) {
        if (placeOf(tile) == place) return &tile;
    }
    return nullptr;
}

const RoadInfo* RoadUtils::getBuildInfo(int street, int buildID) {
    const auto* tiles = getRoadINfo(street);
    // A buildID of 0 finds the first tile without a building.
    return tiles ? findRow(*tiles, &RoadInfo::buildID, buildID) : nullptr;
}

std::vector<BuildRoad> RoadUtils::getRoadID(int street, int buildID) {
    // Loads directly and leaves `lastStreet_` as it is, unlike the methods that go through
    // getRoadINfo.
    initConfigFile(street);
    std::vector<BuildRoad> found;
    const auto* tiles = tilesOf(street);
    if (!tiles) return found;
    for (const RoadInfo& tile : *tiles) {
        // One building can have several tiles, and each that has a direction gives an entry.
        if (tile.buildID == buildID && tile.direction != 0) found.push_back({tile.direction, placeOf(tile)});
    }
    return found;
}
