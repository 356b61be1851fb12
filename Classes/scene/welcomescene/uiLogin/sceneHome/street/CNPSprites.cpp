/*
 * Reads the walkers of a street from its file and sets them going. A row becomes an NPCInfo, that
 * becomes a sprite with a shadow, and its route becomes one endless action which the sprite runs
 * by itself. After that only the drawing order needs care: a scheduled call gives the walkers a
 * depth from the tile they are on. The sprites belong to their parents and are held weakly here,
 * as is the map, so both are tested before use.
 */
#include "uiLogin/sceneHome/street/CNPSprites.h"

#include "engine/action/Actions.h"
#include "engine/io/Files.h"
#include "tool/MapUtils.h"
#include "tool/XmlUtils.h"
#include "uiLogin/sceneHome/street/StreetBoard.h"

using engine::Ref;
using engine::Sprite;
using engine::Vec2;
namespace act = engine::act;

namespace {

enum WalkerType { kOnHost = 0, kByTiles = 1 };  // any other: by points of the map

/// One point of a walker's round.
struct NPCMoveToInfo {
    Vec2 position;
    Vec2 offset;          // of where he really goes; the time is reckoned without it
    float delaytime = 0;  // he rests there
    std::vector<std::string> frames;
};

// One walker as his row tells it, with his places already turned into points.
struct NPCInfo {
    Vec2 position;
    int type = kOnHost;
    float delayPerUnit = 0;  // seconds a frame
    Vec2 shadow;
    int speedPix = 0;  // points a second
    std::vector<NPCMoveToInfo> route;
};

Vec2 pairOf(XmlRow row, const char* x, const char* y) { return {row.decimal(x), row.decimal(y)}; }

NPCInfo readWalker(XmlRow row, const engine::TileMap& map) {
    NPCInfo walker{.type = row.number("type"),
                   .delayPerUnit = row.decimal("delayPerUnit"),
                   .shadow = pairOf(row, "shadowX", "shadowY"),
                   .speedPix = row.number("speedPix")};
    // For type 1 the file gives tiles, which are turned into points and shifted by the offset of
    // the walker's own row, not by that of the route point. This reads walker.type, so the type
    // has to be set before the first call.
    const auto placeOf = [&](XmlRow point) {
        const Vec2 given = pairOf(point, "x", "y");
        return walker.type == kByTiles ? footOf(map, given) - pairOf(row, "offsetX", "offsetY") : given;
    };
    walker.position = placeOf(row);
    for (XmlRow point : row) {
        NPCMoveToInfo to{placeOf(point), pairOf(point, "offsetX", "offsetY"), point.decimal("delaytime"), {}};
        for (XmlRow frame : point) to.frames.push_back(frame.text());
        walker.route.push_back(std::move(to));
    }
    return walker;
}

/// Goes through the pictures again and again for that long; once when that is less than one of them takes.
engine::Animation stride(const std::vector<std::string>& pictures, float seconds, float secondsEach) {
    engine::Animation animation;
    if (pictures.empty()) return animation;
    // A leg of 2 seconds at 0.25 a picture takes 8 pictures; with three pictures they run 0, 1, 2,
    // 0, 1, 2, 0, 1. The caller must see to it that secondsEach is above 0.
    const auto fitting = static_cast<std::size_t>(seconds / secondsEach);
    for (std::size_t i = 0; i < (fitting > 0 ? fitting : pictures.size()); ++i) {
        const auto frame = engine::SpriteFrame::load(pictures[i % pictures.size()]);
        // A picture that can't be loaded is left out, which shortens the animation.
        if (frame) animation.frames.push_back({frame, secondsEach});
    }
    return animation;
}

/// Null for a walker who stands.
Ref<engine::Action> roundOf(const NPCInfo& walker) {
    // This also keeps the divisions by speed and by frame time away from zero.
    if (walker.speedPix <= 0 || walker.delayPerUnit <= 0 || walker.route.empty()) return nullptr;
    act::Actions legs;
    Vec2 from = walker.position;
    for (const NPCMoveToInfo& to : walker.route) {
        // 120 points at a speed of 60 take 2 seconds. The first leg is reckoned from the starting
        // place on every round, so the pace holds when the route ends where it began.
        const float seconds = from.distance(to.position) / static_cast<float>(walker.speedPix);
        legs.push_back(act::together({act::moveTo(seconds, to.position + to.offset),
                                      act::animate(stride(to.frames, seconds, walker.delayPerUnit))}));
        legs.push_back(act::delay(to.delaytime));
        from = to.position;
    }
    return act::forever(act::sequence(legs));
}

Ref<Sprite> initNPC(const NPCInfo& walker) {
    const auto image = Sprite::create();
    image->setAnchor({0, 0});
    image->setPosition(walker.position);
    // One who stands needs this picture, since no animation will give him any.
    if (!walker.route.empty() && !walker.route[0].frames.empty()) image->setPicture(walker.route[0].frames[0]);
    image->run(roundOf(walker));
    const auto shadow = engine::ImageView::create("shadowSmall.png");
    shadow->setAnchor({0, 0});
    shadow->setPosition(walker.shadow);
    image->addChild(shadow, -1);
    return image;
}

}  // namespace

Ref<CNPSprites> CNPSprites::create(int street, engine::TileMap* map, engine::Node* host) {
    return built(&CNPSprites::init, street, map, host);
}

// The scheduler was given this object in init and must not call it once it is gone.
CNPSprites::~CNPSprites() { engine::Scheduler::instance().stopAll(this); }

bool CNPSprites::init(int street, engine::TileMap* map, engine::Node* host) {
    XmlUtils file;
    if (!file.initConfigFile(strFormat("tiledmap%d_NPC.xml", street))) return false;
    map_ = map;
    for (XmlRow row : file.root()) {
        const NPCInfo walker = readWalker(row, *map);
        const auto image = initNPC(walker);
        walker.type == kOnHost ? host->addChild(image, -1) : map->addChild(image);
        walkers_.emplace_back(image);
    }
    start();
    engine::Scheduler::instance().every(this, &CNPSprites::repositionSprite);
    return true;
}

void CNPSprites::repositionSprite(float) {
    // Stopping halts the sorting alone; the actions of the sprites go on.
    if (!active_ || !map_) return;
    for (const auto& walker : walkers_) {
        if (!walker) continue;
        // The anchor is the picture's corner, so the tile is looked up from a point inside the
        // picture.
        const Vec2 tile = convertto2d(walker->position().x + 80, walker->position().y + 60);
        // Column and row together give the depth: tile (3, 4) gives 7, and all tiles on one
        // diagonal share it.
        const int z = static_cast<int>(tile.x + tile.y);
        if (walker->z() != z) walker->setZ(z);
    }
}

Vec2 CNPSprites::convertto2d(float x, float y) const {
    return MapUtils::convertto2d(x, y, map_->position(), map_->mapSize(), map_->tileSize());
}
