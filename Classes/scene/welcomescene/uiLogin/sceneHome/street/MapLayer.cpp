/*
 * Builds the board of one street and keeps what stands on it: ground, houses, flags, signs and the
 * piece. create settles the start tile and heading, then init builds in a fixed order, because the
 * later steps use what the earlier ones set. root_ is the scene file's node and holds the houses;
 * map_ is the tile map inside it and carries the signs and lights. A walk goes from walk to the
 * piece and comes back through endWalk, which stores the new tile and lets touches in again.
 */
#include "uiLogin/sceneHome/street/MapLayer.h"

#include "base/Format.h"
#include "base/News.h"
#include "data/CGameSchedule.h"
#include "data/ConfigUtils.h"
#include "engine/core/Director.h"
#include "engine/input/Input.h"
#include "engine/io/Files.h"
#include "engine/ui/Layout.h"
#include "game/Game.h"
#include "tool/BuildingsUtils.h"
#include "uiLogin/sceneHome/street/StreetBoard.h"

using engine::Node;
using engine::Ref;
using engine::Sprite;
using engine::Vec2;
namespace act = engine::act;

namespace {

constexpr engine::Size kBoard{1920, 1104};
constexpr float kFirstZoom = 1.7f;
constexpr float kSignScale = 0.6f;

/// The tag of a street's ground: 0 and 1 are decoration, 10 holds the tile map.
int groundTag(int street, int part) { return std::stoi(strFormat("9%d%02d", street, part)); }

// True for both directions of one line: north and south are both along kNorth.
bool isAlong(int heading, int way) { return heading == way || heading == oppositeOf(way); }

/// A heading in which the road of that tile runs.
int headingOn(const RoadInfo& tile, int heading) {
    // A heading outside the four, or one with a link ahead or behind, stays as it is. Otherwise
    // the road must run across: for north, west is tried first, then east, and if neither is
    // linked the heading comes back unchanged.
    if (heading < kNorth || heading > kEast || linkOf(tile, heading) || linkOf(tile, oppositeOf(heading))) {
        return heading;
    }
    const int across = isAlong(heading, kNorth) ? kWest : kSouth;
    if (linkOf(tile, across)) return across;
    return linkOf(tile, oppositeOf(across)) ? oppositeOf(across) : heading;
}

}  // namespace

Ref<MapLayer> MapLayer::create(int street, int kind, int heading, int x, int y) {
    const auto* roads = RoadUtils::shareInstance()->getRoadINfo(street);
    // initEvenIcon and initArrow go through the roads without a null check, so a street without
    // roads has to end here.
    if (!roads || roads->empty()) return nullptr;
    const RoadInfo* start = RoadUtils::shareInstance()->getBuildInfo(street, tileAt(x, y));
    if (!start) {
        // Index 1 would be out of range for a street with a single road, hence the fall back to 0.
        start = &(*roads)[roads->size() > 1 ? 1 : 0];
        role()->tile_x = start->x;
        role()->tile_y = start->y;
    }
    const int along = headingOn(*start, heading);
    if (along != heading) role()->direction = static_cast<std::int8_t>(along);
    return built(&MapLayer::init, street, kind, along, tileAt(start->x, start->y));
}

bool MapLayer::init(int street, int kind, int heading, Vec2 tile) {
    street_ = street;
    tile_ = tile;
    setSize(kBoard);
    // Sets root_ and map_, which the calls below use without checking.
    if (!addMapWithJsonFile()) return false;
    // Must come before the flags: setBuildFlagNotification derives the z of a flag's node from its
    // house, so the house needs its final z first.
    setSpriteZorder();
    initBuildSta();
    initEvenIcon();
    if (!initUserRole(kind, heading)) return false;

    panZoom_ = engine::PanZoom::create(this, {0, 0, kBoard.width, kBoard.height});
    // The scale is set before centring, because repositionCenter works out the tile's place on the
    // scaled map. It also bounds the result through panZoom_, which therefore has to exist by now.
    setScale(kFirstZoom);
    repositionCenter(static_cast<int>(tile.x), static_cast<int>(tile.y));

    auto& notifications = engine::Notifications::instance();
    notifications.observe(this, &MapLayer::hiddenNotification, news::kLordPanelOpened);
    notifications.observe(news::kEstateFlag, {this, [this](const engine::Payload& record) {
                                                  const auto* flag = record.as<BuildFlag>();
                                                  if (flag)
                                                      setBuildFlagNotification(flag->buildingCode, flag->occupied);
                                              }});
    return true;
}

void MapLayer::onEnter() {
    if (walkers_) walkers_->start();
    LayerRegTouchesEven::onEnter();
    engine::Input::instance().setWheelTarget(this, [this](Vec2 location, float notches) {
        // The wheel obeys the same test as a new touch, so it does nothing during a walk, under
        // the cover of a fork or behind a street window.
        if (!isResting()) panZoom_->wheel(location, notches);
    });
}

void MapLayer::onExit() {
    if (walkers_) walkers_->stop();
    LayerRegTouchesEven::onExit();
}

// --- The street ---

std::vector<std::string> MapLayer::sheetsOf(int street) {
    std::vector<std::string> sheets;
    for (int i = 0; i < 4; ++i) {
        const std::string sheet = strFormat("map%d-%d.plist", street, i);
        // Sheets have to be numbered without a gap: if map3-1.plist is missing, map3-2.plist is
        // not looked for.
        if (!engine::Files::instance().exists(sheet)) break;
        sheets.push_back(sheet);
    }
    return sheets;
}

bool MapLayer::addMapWithJsonFile() {
    for (const std::string& sheet : sheetsOf(street_)) engine::FrameCache::instance().addSheet(sheet);
    const Ref<Node> root = engine::loadScene(strFormat("map%d.json", street_));
    // Street 3 gives the tag 9310. A missing scene file and a missing ground node both end as null
    // here.
    Node* ground = root ? root->child(groundTag(street_, 10)) : nullptr;
    if (!ground) return false;
    for (const auto& child : ground->children()) {
        // The first tile map among the children is taken; the test on map_ passes over later ones.
        if (!map_) map_ = dynamic_cast<engine::TileMap*>(child.get());
    }
    if (!map_) return false;
    ground->setVisible(true);
    ground->setZ(2);
    map_->setZ(2);
    // Unlike the ground and the tile map, the two decorations are optional, and a street without
    // them still loads.
    for (const int part : {0, 1}) {
        if (Node* decoration = root->child(groundTag(street_, part))) decoration->setZ(0);
    }

    // Also optional; street 3 looks for 9300.png. The picture is a child of this layer, not of
    // root_, so the shift of root_ below does not move it.
    const std::string land = strFormat("9%d00.png", street_);
    if (engine::Files::instance().exists(land)) {
        const auto picture = engine::ImageView::create(land);
        picture->setAnchor({0, 0});
        picture->setPosition(0, street_ == 2 ? -8 : 0);
        addChild(picture);
    }
    // The scene file counts from a window in the middle of the board.
    root->setPosition((kBoard.width - engine::winSize().width) / 2, (kBoard.height - engine::winSize().height) / 2);
    addChild(root, 2, 1);
    root_ = root;
    return true;
}

void MapLayer::setSpriteZorder() {
    for (const auto& child : root_->children()) {
        const BuildingInfo* house = BuildingsUtils::shareInstance()->getBuildingInfo(street_, child->tag());
        // A record at 0, 0 counts as having no place on the board, and such a node keeps the z
        // from the scene file.
        if (house && (house->x != 0 || house->y != 0)) child->setZ(getBuildingZorder(house->x, house->y));
    }
}

// The sign becomes a child of the tile map and so moves and scales with it. The pointer returned
// lets the caller adjust it.
Node* MapLayer::addSign(const std::string& picture, Vec2 tile) {
    const auto sign = engine::ImageView::create(picture);
    sign->setPosition(centreOf(*map_, tile));
    map_->addChild(sign);
    return sign;
}

void MapLayer::initEvenIcon() {
    // The list cannot be null here, since create refuses a street without roads.
    for (const RoadInfo& road : *RoadUtils::shareInstance()->getRoadINfo(street_)) {
        if (road.evenType <= 0) continue;
        Node* sign = addSign(strFormat("dirEvent%d.png", road.evenType), tileAt(road.x, road.y));
        sign->setScale(kSignScale);
        sign->setPosition(sign->position() + Vec2{-1, -5});
    }
}

void MapLayer::initArrow() {
    constexpr const char* kArrows[] = {"dirUpRight.png", "dirDownLeft.png", "dirUpLeft.png", "dirDownRight.png"};
    for (const RoadInfo& road : *RoadUtils::shareInstance()->getRoadINfo(street_)) {
        if (road.direction < kNorth) continue;
        // Directions count from kNorth, so subtracting it gives the index in the order north,
        // south, west, east. On a tile with an event the arrow shrinks to the scale of the event
        // sign.
        addSign(kArrows[road.direction - kNorth], tileAt(road.x, road.y))->setScale(road.evenType > 0 ? kSignScale : 1);
    }
}

void MapLayer::roadTintTo() {
    constexpr const char* kLights[] = {"upRight_light.png", "downLeft_light.png", "upLeft_light.png",
                                       "downRight_light.png"};
    // Null before the first tap and after a tap that hit no house.
    if (!selected_) return;
    for (const BuildRoad& road : RoadUtils::shareInstance()->getRoadID(street_, selected_->tag())) {
        Node* light = addSign(kLights[road.direction - kNorth], road.position);
        light->setZ(2);
        spriteTintTo(light);
        // Remembered so that roadTintBack can remove just these lights and no other signs.
        roadLights_.push_back(light);
    }
}

void MapLayer::roadTintBack() {
    // The member is emptied before the nodes go, so no removed light stays in the list and a
    // second call does nothing.
    for (Node* light : std::exchange(roadLights_, {})) light->remove();
}

// --- Estates ---

bool MapLayer::isClickSelfBuild(int code) { return game()->getEstateModuleByCode(code); }

int MapLayer::getFirstBuildID() {
    const auto& estates = game()->getEstateList();
    return estates.empty() ? 0 : estates.front()->buildingCode;
}

// tile_ changes only when a walk ends, so during a walk this still answers for the tile where it
// began.
bool MapLayer::isClickLocalBuild(int code) const {
    const RoadInfo* road = RoadUtils::shareInstance()->getBuildInfo(street_, tile_);
    return road && road->buildID == code;
}

void MapLayer::initBuildSta() {
    // The list is not filtered by street; a code without nodes in this scene simply raises no
    // flag.
    for (const EstateModule* estate : game()->getEstateList()) setBuildFlagNotification(estate->buildingCode, true);
}

void MapLayer::setBuildFlagNotification(int code, bool occupied) {
    const Node* house = root_->child(code);
    Node* holder = root_->child(code + 1);
    if (house && holder) {
        holder->setZ(house->z() - 1);
        // Three tags belong together: for house 40 the flag's node is 41 and the picture on it 42.
        // Removing the old picture first keeps a repeated call from stacking a second flag.
        holder->removeChild(code + 2);
        if (occupied) raiseFlag(holder, code);
    }
    // Stands outside the test, so it also runs when the house is not in this scene.
    game()->updateSameStreetEarnings_up();
}

void MapLayer::raiseFlag(Node* holder, int code) {
    const RoadInfo* road = RoadUtils::shareInstance()->getBuildInfo(street_, code);
    if (!road) return;
    const auto base = engine::ImageView::create(road->buildType == 2 ? "A-0017.png" : "A-0016.png");
    holder->addChild(base, 0, code + 2);
    // Despite the name it is true for a road running north as well. It picks the flag's picture
    // and its side of the base, at 0.75 or 0.25 of the width.
    const bool southward = isAlong(road->direction, kNorth);
    const auto flag = engine::ImageView::create(southward ? "flag_south.png" : "flag_east.png");
    flag->setName(strFormat("flag%d", code));
    flag->setAnchor({0.5f, 0});
    flag->setPosition(base->size().width * (southward ? 0.75f : 0.25f), base->size().height * 0.75f);
    flag->setScale(kSignScale);
    base->addChild(flag);
}

void MapLayer::searchEstate(int code, const ReplyCallback& done) {
    // Cleared before asking, so that the owner of an earlier estate is not shown while the answer
    // is on its way.
    setSearchResultModule(nullptr);
    const ConfigSt* friendsFirst = ConfigUtils::shareInstance()->getConfig("ISFIRSTFRD");
    // Sends the piece's own tile and heading, not tile_, which lags behind until the walk has
    // ended. Without the config row the friends setting goes out as 0.
    game()->searchOtherPlayerEstate(static_cast<int>(piece_->tile().x), static_cast<int>(piece_->tile().y), code,
                                    piece_->heading(), friendsFirst ? std::atoi(friendsFirst->value.c_str()) : 0,
                                    street_, done);
}

void MapLayer::setSearchResultModule(const OtherPlayerWithDiceModule* owner) {
    owner_ = owner ? *owner : OtherPlayerWithDiceModule{};
}

// --- The piece ---

bool MapLayer::initUserRole(int kind, int heading) {
    const auto piece = UserRoleSprite::create(kind, heading, static_cast<int>(tile_.x), static_cast<int>(tile_.y),
                                              street_, map_->tileSize());
    if (!piece) return false;
    const auto container = centredLayer(map_->size());
    root_->addChild(container);
    container->addChild(piece);
    piece->setTxmTiledMap(map_);
    piece->setPosition(footOf(*map_, tile_));
    piece->repositionNormalSprite();
    // The layer listens to its own piece: willThrowPos and leaveTiled move the camera, and endWalk
    // stores the tile.
    piece->addUserRoleListener(this);
    // init fails without a piece, which is why the other methods use piece_ unchecked.
    piece_ = piece;
    return true;
}

void MapLayer::walk(int steps, int heading, bool chosen) {
    // Set before the piece starts, so that touches are refused from the first step on.
    walking_ = true;
    spriteTintBack(selected_);
    piece_->walk(steps, heading, chosen);
}

void MapLayer::endWalk(int x, int y, int) {
    tile_ = tileAt(x, y);
    walking_ = false;
}

void MapLayer::runEventAction(Node* window, const engine::Callback<>& done, float doneAfter) {
    constexpr float kGrowing = 0.3f;  // seconds
    // While the window hangs on this layer or on the scene, this tag makes isResting true and the
    // map refuses new touches.
    window->setTag(kStreetWindowTag);
    window->setVisible(true);
    window->setAnchor({0.5f, 0.5f});
    window->setScale(0.1f);
    // The window's position counts from the middle of the screen, where {0, 0} is its goal, so
    // half the screen is taken off the tile's world point.
    window->setPosition(toWorld(placeOf(tile_)) - Vec2{engine::winSize().width, engine::winSize().height} / 2);
    // The call waits for the longest of the three: a doneAfter of 1 delays it to 1 s, while 0.1
    // still leaves the 0.3 s of growing.
    window->run(
        act::sequence({act::together({act::scaleTo(kGrowing, 1), act::moveTo(kGrowing, {0, 0}), act::delay(doneAfter)}),
                       act::call(done)}));
}
