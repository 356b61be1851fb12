/*
 * Walks the lord's piece over the road tiles and tells its listeners how the walk goes. A walk
 * first follows the road table to its end, which moves tile_, heading_ and street_ ahead at once,
 * and then plays the route as a chain of actions. The last action reports an arrival, a fork or an
 * exit; from a fork, a new walk with `chosen` goes on. The map has to be set before a route is
 * played, since the target of a move is worked out from it. The buff icon hangs on the figure and
 * runs its own actions, apart from the walk.
 */
#include "uiLogin/sceneHome/street/UserRoleSprite.h"

#include "base/Format.h"
#include "engine/io/Files.h"
#include "game/Game.h"
#include "tool/MapUtils.h"
#include "uiLogin/sceneHome/street/StreetBoard.h"

using engine::Ref;
using engine::Vec2;
namespace act = engine::act;

namespace {

constexpr Vec2 kFigurePlace{10, 80};
constexpr int kShadowTag = 5;

}  // namespace

Ref<UserRoleSprite> UserRoleSprite::create(int kind, int heading, int x, int y, int street, engine::Size tileSize) {
    return kind >= 1 && kind <= 5 ? built(&UserRoleSprite::init, heading, x, y, street, tileSize) : nullptr;
}

bool UserRoleSprite::init(int heading, int x, int y, int street, engine::Size tileSize) {
    tile_ = tileAt(x, y);
    street_ = street;
    if (heading >= kNorth && heading <= kEast) heading_ = heading;
    setSize(tileSize);
    setZ(99);

    const auto shadow = engine::ImageView::create("shadowSmall.png");
    shadow->setPosition(tileSize.width / 2, tileSize.height / 2);
    addChild(shadow, 0, kShadowTag);

    const auto figure = BusinessPedestrian::create(role()->sex == 1, heading, tileSize);
    figure->setPosition(kFigurePlace);
    addChild(figure);
    figure_ = figure;
    return true;
}

// The reference keeps the piece alive until the last listener was called. The loop runs over a
// copy of the list, so a listener added meanwhile can't upset it and first hears of the next
// event.
template <class Call>
void UserRoleSprite::tell(Call call) {
    const Ref<UserRoleSprite> keep = this;
    for (UserRoleListener* listener : std::vector(listeners_)) call(*listener);
}

// --- The route ---

void UserRoleSprite::walk(int steps, int heading, bool chosen) {
    // A listener told of the arrival may let go of the piece, yet createAction still has to run on
    // it.
    const Ref<UserRoleSprite> keep = this;
    steps_ = remaining_ = steps;
    if (chosen) heading_ = heading;
    std::vector<Step> route;
    const Stop stop = computerSteps(chosen, route);
    // Sent before the first action starts, so the listeners know the end tile while the figure
    // still stands at the beginning.
    if (stop == Stop::Arrived) {
        tell([this](auto& to) { to.willArrivTiled(static_cast<int>(tile_.x), static_cast<int>(tile_.y), heading_); });
    }
    createAction(route, stop);
}

// With 5 steps and a fork after two tiles, the route holds two steps and remaining_ is 3. An exit
// returns before the count goes down: with 5 steps and an exit on the second tile, remaining_ is
// 4, and the step onto the exit is still among them.
UserRoleSprite::Stop UserRoleSprite::computerSteps(bool chosen, std::vector<Step>& route) {
    for (; remaining_ > 0; --remaining_) {
        // The chosen heading counts for the first step alone; a second fork on the same walk stops
        // the piece again.
        const std::vector<Step> ways = getNextPoint(chosen && route.empty());
        if (ways.empty()) break;  // no road is known from here
        if (ways.size() > 1) return Stop::Fork;
        route.push_back(ways[0]);
        tile_ = ways[0].tile;
        heading_ = ways[0].heading;
        if (isJumpToNextStreetPoint()) return Stop::Exit;
    }
    return Stop::Arrived;
}

// The way back is kept apart, so that a straight road isn't taken for a fork: heading north with
// links north and south gives north alone. A chosen heading without a link falls through to the
// usual choice.
std::vector<UserRoleSprite::Step> UserRoleSprite::getNextPoint(bool chosen) const {
    const RoadInfo* road = RoadUtils::shareInstance()->getBuildInfo(street_, tile_);
    if (!road) return {};
    std::vector<Step> ways, back;
    for (const int heading : {kNorth, kSouth, kWest, kEast}) {
        const auto link = linkOf(*road, heading);
        if (!link) continue;
        if (chosen && heading == heading_) return {{*link, heading}};
        (heading == oppositeOf(heading_) ? back : ways).push_back({*link, heading});
    }
    return ways.empty() ? back : ways;
}

bool UserRoleSprite::isJumpToNextStreetPoint() {
    for (const RoadInfo& road : *RoadUtils::shareInstance()->getRoadINfo(street_)) {
        if (tileAt(road.x, road.y) != tile_ || road.nextStreetID < 1) continue;
        // This file's being there switches a street on; nothing reads it.
        if (!engine::Files::instance().exists(strFormat("map%d.csb", road.nextStreetID))) continue;
        // The route still ends on the exit tile of the old street, while street_ and tile_ already
        // name the other side. Both must change together, because tiles are looked up within a
        // street.
        street_ = road.nextStreetID;
        tile_ = tileAt(road.nextStreetX, road.nextStreetY);
        return true;
    }
    return false;
}

// --- Walking it ---

void UserRoleSprite::createAction(const std::vector<Step>& route, Stop stop) {
    tounRound(route.empty() ? heading_ : route[0].heading);
    // A fork or an arrival on the spot is reported at once, without an action.
    if (route.empty()) return finishWalk(stop);
    act::Actions steps;
    for (const Step& step : route) steps.push_back(createActionSequence(step));
    steps.push_back(act::call({this, [this, stop] { finishWalk(stop); }}));
    run(act::sequence(steps));
    notifiThrowPos(route);
}

void UserRoleSprite::tounRound(int heading) { figure_->move(heading); }

void UserRoleSprite::notifiThrowPos(const std::vector<Step>& route) {
    std::vector<Vec2> tiles;
    for (const Step& step : route) tiles.push_back(step.tile);
    tell([&](auto& to) { to.willThrowPos(tiles); });
}

Ref<engine::Action> UserRoleSprite::createActionSequence(Step step) {
    const auto turn = act::call({this, [this, step] { tounRound(step.heading); }});
    const auto move = act::moveTo(kSecondsPerTile, footOf(*map_, step.tile));
    // Going east, the container is sorted for the next tile before the move; in the other headings
    // the old order holds until the move is over.
    if (step.heading == kEast) {
        return act::sequence({turn, act::call({this, &UserRoleSprite::repositionLeftToRightSprite}), move});
    }
    return act::sequence({turn, move, act::call({this, &UserRoleSprite::repositionNormalSprite})});
}

void UserRoleSprite::finishWalk(Stop stop) {
    figure_->stopMove();
    figure_->await();
    const int x = static_cast<int>(tile_.x), y = static_cast<int>(tile_.y);
    // The values are copied first, because a listener may start the next walk, which changes the
    // members while others still have to hear how this one ended.
    tell([=, steps = steps_, remaining = remaining_, heading = heading_, street = street_](auto& to) {
        if (stop == Stop::Arrived) to.endWalk(x, y, heading);
        if (stop == Stop::Fork) to.onDirectionChange(remaining, x, y, heading);
        if (stop == Stop::Exit) to.maplayerChange(steps, remaining, x, y, heading, street);
    });
}

void UserRoleSprite::repositionSprite(int columnOffset) {
    if (!map_ || !parent()) return;
    // The figure's place lies one column before the tile that it stands on.
    const Vec2 place = position() + kFigurePlace;
    const Vec2 tile = MapUtils::convertto2d(place.x, place.y, map_->position(), map_->mapSize(), map_->tileSize());
    // The added 1 makes up for that column. If the place converts to column 7, the piece is sorted
    // for column 8, or for 9 ahead of a step east.
    const int z = getBuildingZorder(static_cast<int>(tile.x) + columnOffset + 1, static_cast<int>(tile.y));
    if (parent()->z() != z) parent()->setZ(z);
}

// --- The buff ---

void UserRoleSprite::showBuffIcon(const std::string& picture, int turnsLeft) {
    if (!buffIcon_) {
        const auto icon = engine::Sprite::create();
        figure_->addChild(icon);
        buffIcon_ = icon;
    }
    buffIcon_->setVisible(true);
    // The same picture with turns to spare keeps its swing undisturbed. Going from 3 turns to 2
    // returns here; 1 goes on and starts the flicker, and a renewed buff goes on as well, to end
    // it.
    if (buffIcon_->name() == picture && turnsLeft >= 2 && !buffFlickers_) return;
    buffIcon_->setPicture(picture);
    buffIcon_->setName(picture);
    createBuffActio(turnsLeft);
}

void UserRoleSprite::createBuffActio(int turnsLeft) {
    constexpr float kSwing = 0.8f;  // seconds
    // Stopping leaves the icon wherever swing and tint had brought it. Both actions are relative,
    // so place and colour are set back first, or they would drift with every restart.
    buffIcon_->stopAllActions();
    buffIcon_->setColor({255, 255, 255});
    buffIcon_->setPosition(figure_->size().width / 2 + kFigurePlace.x,
                           figure_->size().height - kFigurePlace.y + buffIcon_->size().height / 2);
    buffFlickers_ = turnsLeft == 1;
    buffIcon_->run(toAndFro(act::moveBy(kSwing, {0, -10})));
    if (buffFlickers_) buffIcon_->run(toAndFro(act::tintBy(kSwing, -127, -127, -127)));
}

void UserRoleSprite::hideBuffIcon() {
    if (!buffIcon_) return;
    buffIcon_->setVisible(false);
    buffIcon_->setColor({255, 255, 255});
}
