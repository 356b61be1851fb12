/*
 * Moves the camera over the board and turns touches into drags or taps on houses. Touches are fed
 * to panZoom_, and a single, short one is handed at its end to tap, which finds the house, tints
 * it and opens what belongs to it. isResting refuses new touches, and during a walk willThrowPos
 * moves the layer along the route instead. For the estate before which the lord stands, showEstate
 * may have to ask for the owner first; the panel then opens from callBackBuildSearch.
 */
#include <cmath>

#include "base/GlobalFunction.h"
#include "base/News.h"
#include "engine/core/Director.h"
#include "engine/input/Input.h"
#include "game/Game.h"
#include "scene/posthouse/PostHouse.h"
#include "tool/BuildingsUtils.h"
#include "tool/MapUtils.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/street/BlackMarketLayer.h"
#include "uiLogin/sceneHome/street/EventHouseLayer.h"
#include "uiLogin/sceneHome/street/EventMyHouseLayer.h"
#include "uiLogin/sceneHome/street/EventOtherHouseLayer.h"
#include "uiLogin/sceneHome/street/EventTopLayer.h"
#include "uiLogin/sceneHome/street/GrogShopLayer.h"
#include "uiLogin/sceneHome/street/MapLayer.h"
#include "uiLogin/sceneHome/street/StreetBoard.h"
#include "uiLogin/sceneHome/street/TrainGround/TrainGround.h"

using engine::Node;
using engine::Ref;
using engine::Touches;
using engine::Vec2;
namespace act = engine::act;

namespace {

constexpr float kLeastDrag = 20;  // points; less is a tap
constexpr int kLeastAlpha = 100;  // of a pixel that can be tapped

engine::Scene* scene() { return engine::Director::instance().scene(); }

void clickBuildAction(Node* house) { house->run(act::sequence({act::scaleTo(0.1f, 1.05f), act::scaleTo(0.1f, 1)})); }

/// A public building is used on arrival; a tap only shows it.
template <class Window>
Ref<UIModelLayer> toLookAt() {
    const auto window = Window::create();
    if (window) window->setAllBtnEnabled(false);
    return window;
}

}  // namespace

// --- The camera ---

Vec2 MapLayer::placeOf(Vec2 tile) const {
    // The map lies in the middle of the layer's height, so half the difference is added: in a
    // layer 1104 high, a map 1000 high starts 52 up.
    return centreOf(*map_, tile) + Vec2{0, (size().height - map_->size().height) / 2};
}

Vec2 MapLayer::getClickIndex(Vec2 point) const {
    constexpr int kLastTile = 14;
    return MapUtils::convertTouchToTiledPoint(map_->size(), static_cast<int>(map_->tileSize().width),
                                              static_cast<int>(map_->tileSize().height), scale(), kLastTile, kLastTile,
                                              point);
}

// At scale 1.7 a layer of 1920 by 1104 gives 672 and 386.4, which is half its size times 0.7.
Vec2 MapLayer::getScaleZeroPos() const { return Vec2{size().width, size().height} / 2 * (scale() - 1); }

Vec2 MapLayer::centringOn(Vec2 point) const {
    const float lower = (size().height - map_->size().height + 1.5f * map_->tileSize().height) / 2;
    return getScaleZeroPos() + Vec2{engine::winSize().width / 2, engine::winSize().height / 2 - lower} - point;
}

void MapLayer::repositionCenter(int x, int y) { repositionCenter(centreOf(*map_, tileAt(x, y), scale())); }

void MapLayer::repositionCenter(Vec2 pointOfScaledMap) {
    // A camera move still running would overwrite the position set below.
    stopAllActions();
    // Bounded twice: the step down by one tile is taken from a place already within bounds and may
    // leave them again.
    setPosition(panZoom_->bound(panZoom_->bound(centringOn(pointOfScaledMap)) - Vec2{0, map_->tileSize().height}));
}

void MapLayer::willThrowPos(const std::vector<Vec2>& route) {
    const Vec2 margin{0, (size().height - map_->size().height) / 2};
    act::Actions moves;
    for (const Vec2 tile : route) {
        const Vec2 target = centringOn(centreOf(*map_, tile, scale())) - margin;
        // One move for each tile keeps the camera in time with the route. Each target is bounded
        // by itself, so near the board's edge the camera can stand still while the piece goes on.
        moves.push_back(act::moveTo(kSecondsPerTile, panZoom_->bound(target)));
    }
    run(act::sequence(moves));
}

// --- Fingers ---

bool MapLayer::isResting() const {
    // A street window may hang on this layer or on the scene, so both are searched for its tag.
    return walking_ || child(kMapCoverTag) || child(kStreetWindowTag) || scene()->child(kStreetWindowTag);
}

void MapLayer::onTouchesBegan(const Touches& touches) {
    if (isResting()) return;
    // The finger that stays still in a pinch taps nothing.
    const bool joins = touches[0].id != firstFinger_ && engine::Input::instance().isDown(firstFinger_);
    // The first finger keeps its id while it is down, so a second finger is recognised as joining
    // and does not pass for a fresh touch.
    if (!joins) firstFinger_ = touches[0].id;
    mayBeTap_ = !joins && touches.size() == 1;
    panZoom_->began(touches);
}

void MapLayer::onTouchesMoved(const Touches& touches) {
    if (!walking_) panZoom_->moved(touches);
}

void MapLayer::onTouchesEnded(const Touches& touches) {
    // Has to be read before onTouchesCancelled, which clears mayBeTap_. A finger that moved 19
    // points still taps, one that moved 20 does not.
    const bool wasTap = mayBeTap_ && touches[0].start.distance(touches[0].location) < kLeastDrag;
    onTouchesCancelled(touches);
    // A walk or a window may have begun while the finger was down. panZoom_ has been told of the
    // end by now, but nothing is opened.
    if (isResting()) return;
    engine::notify(news::kMapTouched);
    wasTap ? tap(touches[0].location) : engine::log("enter at touchMoved");
}

void MapLayer::onTouchesCancelled(const Touches& touches) {
    mayBeTap_ = false;
    panZoom_->ended(touches);
}

// --- Picking a house ---

engine::Sprite* MapLayer::getClickBuild(Vec2 point) const {
    const auto* rows = BuildingsUtils::shareInstance()->getBuildingInfo(street_);
    if (!rows) return nullptr;
    // The first match is returned, so where pictures overlap, the order of the table decides.
    for (const BuildingInfo& row : *rows) {
        auto* house = dynamic_cast<engine::Sprite*>(root_->child(row.code));
        if (!row.isCanclick || !house) continue;
        const Vec2 away = point - house->position();
        // A cheap test with half the scaled size about the house's position, so that the picture
        // is loaded only for houses near the point.
        const engine::Size reach = house->size() * (house->scaleX() / 2);
        if (std::abs(away.x) > reach.width || std::abs(away.y) > reach.height) continue;
        if (isClickTheRealSprite(row.png, house->toLocal(root_->toWorld(point)))) return house;
    }
    return nullptr;
}

bool MapLayer::isClickTheRealSprite(const std::string& picture, Vec2 point) {
    if (picture.empty() || point.x < 0 || point.y < 0) return false;
    const engine::Bitmap pixels = engine::Bitmap::load(picture);
    // The point counts upward from the bottom, the rows downward from the top: in a picture 100
    // high, y 0 is row 99 and y 99 is row 0.
    const int column = static_cast<int>(point.x), row = pixels.height - 1 - static_cast<int>(point.y);
    if (column >= pixels.width || row < 0) return false;
    // Four bytes make a pixel and the fourth is alpha, so pixel 10 has its alpha at byte 43.
    return pixels.rgba[static_cast<std::size_t>(row * pixels.width + column) * 4 + 3] >= kLeastAlpha;
}

void MapLayer::spriteTintTo(Node* house) {
    if (house) house->run(toAndFro(act::tintBy(0.5f, -127, -127, -127)));
}

void MapLayer::spriteTintBack(Node* house) {
    if (!house) return;
    // The tint has to stop before the colour is reset, or it would go on changing it.
    house->stopAllActions();
    house->setColor({255, 255, 255});
}

void MapLayer::hiddenNotification() {
    // This also runs from a notification, which can come while the layer has no parent. Without a
    // pop-up the selected house keeps its tint.
    if (!parent() || !parent()->child(kStreetPopUpTag)) return;
    parent()->removeChild(kStreetPopUpTag);
    spriteTintBack(selected_);
}

void MapLayer::tap(Vec2 location) {
    parent()->removeChild(kStreetPopUpTag);
    Node* house = getClickBuild(root_->toLocal(location));
    // A second tap on the same house leaves the tint as it is and just opens its panel again. Both
    // tint calls accept null, for the first tap and for a tap beside the houses.
    if (house != selected_) {
        spriteTintBack(selected_);
        spriteTintTo(house);
        selected_ = house;
    }
    if (!house) return;
    isPublicBuilding(house->tag()) ? showPublicBuild(house->tag()) : showEstate(house->tag());
}

// --- What a tap opens ---

void MapLayer::showPublicBuild(int code) {
    switch (code) {
        case kTavern:
            // Only when the lord stands before the tavern is the street window's tag passed, the
            // one that makes the map refuse touches.
            return openOnScene(toLookAt<GrogShopLayer>(), 0,
                               isClickLocalBuild(code) ? kStreetWindowTag : engine::kNoTag);
        case kTrainGround:
            if (const auto ground = toLookAt<TrainGround>()) scene()->addChild(ground, 0, kStreetWindowTag);
            return;
        case kPostHouse:
            return openOnScene(toLookAt<PostHouse>(), 0, kStreetWindowTag);
        case kBlackMarket:
            return openOnScene(toLookAt<BlackMarketLayer>());
        default:
            return;
    }
}

void MapLayer::showEstate(int code) {
    const bool mine = isClickSelfBuild(code);
    // Stays null when the owner has to be asked for; the function then returns early and the reply
    // opens the panel.
    Ref<UIModelLayer> panel;
    if (!isClickLocalBuild(code)) {
        panel = EventHouseLayer::create(&owner_, code, mine);
    } else if (mine) {
        panel = EventMyHouseLayer::create(code);
    } else if (owner_.held) {
        panel = EventOtherHouseLayer::create(&owner_, code);
    } else {
        WaitingLayer::showLayer();
        searchEstate(code, {this, [this, code](Node*, const FullMessage& reply) { callBackBuildSearch(code, reply); }});
    }
    if (!panel) return;
    scene()->addChild(panel);
    // Even an empty record: without one the bar would be the player's own message board.
    EventTopLayer* bar = addOwnerBar(panel);
    bar->initMateInfo(mine ? nullptr : &owner_, panel->layoutRoot(), false);
    bar->setVisible(mine || owner_.held);
    // tap stored the house before calling, so selected_ is the one whose panel opens and is not
    // null.
    clickBuildAction(selected_);
}

void MapLayer::callBackBuildSearch(int code, const FullMessage& reply) {
    // Comes before the tests that can return, so a failed reply does not leave the waiting layer
    // up.
    WaitingLayer::closeLyaer();
    if (!GlobalFunction::isMsgSuccess(reply.status)) return;
    const OtherPlayerWithDiceModule* owner = game()->PaseSearchResult(reply);
    if (!owner) return;
    // Copied before the panel is made, since the panel gets a pointer to owner_. With `held` set,
    // the next tap on this house opens the panel without asking again.
    setSearchResultModule(owner);
    if (!owner_.held) return;
    if (const auto panel = EventOtherHouseLayer::create(&owner_, code)) scene()->addChild(panel);
}
