/*
 * Fills one screen at a time: it empties the screen, lays a new grid, winds a random path through
 * it, and tries stakes beside the path before coins go on the cells left over and on the path
 * itself. The lists of cells point into grid_, so they are good only until the next filling
 * replaces it. The check of the first screen reads the same grid and has to run before another
 * screen is filled. The rows of the table set both the classes to draw from and the number of
 * tries.
 */
#include "scene/posthouse/PostHouseMap.h"

#include <cmath>
#include <cstdlib>
#include <ranges>

using engine::Node;
using engine::Rect;
using engine::Ref;
using engine::Vec2;

namespace {

constexpr int kStartLane = 1;
constexpr int kStartLineColumn = 2;

template <class T>
std::size_t getRandIndexVec(const std::vector<T>& list) {
    // The list must not be empty, or this divides by zero.
    return static_cast<std::size_t>(lrand48()) % list.size();
}

/// Takes any one out of a list that isn't empty; the last one takes its place.
template <class T>
T takeAny(std::vector<T>& list) {
    std::swap(list[getRandIndexVec(list)], list.back());
    const T taken = list.back();
    list.pop_back();
    return taken;
}

// Works in whole percents: with 0.7 the draws 0 to 69 succeed, and with 1 all of them do.
bool _getRandProbility(float probability) { return static_cast<float>(lrand48() % 100) < probability * 100; }

/// A step of the path. Each time it is taken it gets less likely, until it starts over; that makes the path wind.
struct MPDIR {
    int lanes = 0;  // 0: a column forward
    float weight = 1;
};

// Tries the allowed steps in random order, each against its weight. The weight of a step so chosen
// goes from 1 to 0.7, 0.4 and 0.1, then back to 1. If all are refused, one is drawn evenly and
// keeps its weight. The steps belong to the caller, so their weights last for the whole path.
MPDIR* chooseStep(const std::vector<MPDIR*>& allowed) {
    for (std::vector<MPDIR*> candidates = allowed; !candidates.empty();) {
        MPDIR* step = takeAny(candidates);
        if (!_getRandProbility(step->weight)) continue;
        step->weight = static_cast<float>(step->weight - 0.3);
        if (step->weight <= 0) step->weight = 1;
        return step;
    }
    return allowed[getRandIndexVec(allowed)];
}

}  // namespace

PostHouseMap::PostHouseMap(const Geometry& geometry) : geometry_(geometry) {
    using namespace POST_CFG;
    for (const auto& [kind, type] :
         {std::pair{GRID_BUFF, type_buff}, {GRID_DEBUFF, type_debuff}, {GRID_BLOCK, type_block}}) {
        auto& rows = items_[kind];
        for (const ITEM* row : PostHouseCfgUtils::getInstance()->getItemWithType(type)) rows.push_back(*row);
    }
}

// --- Grid ---

Vec2 PostHouseMap::getPositionByIndex(int column, int lane) const {
    // A lane other than 1 or 2 is taken as 0, so a bad lane gives the top one and never reads past
    // the array.
    return {static_cast<float>(column) * geometry_.cell.width,
            std::trunc(geometry_.laneY[lane == 1 || lane == 2 ? lane : 0])};
}

PostSprite::MapIndex PostHouseMap::getIndexByPosition(Vec2 position) const {
    const int column = static_cast<int>(position.x / geometry_.cell.width);
    for (int lane = 0; lane < kLanes; ++lane) {
        // An exact match: just the lower edge of a lane finds it, and a point in the middle of a
        // cell gives -1.
        if (position.y == std::trunc(geometry_.laneY[lane])) return {column, lane};
    }
    return {column, -1};
}

bool PostHouseMap::isInGrid(int column, int lane) const {
    return column >= 0 && column < geometry_.columns && lane >= 0 && lane < kLanes;
}

std::vector<PostHouseMap::Y_POINT> PostHouseMap::_getAllPosition() const {
    std::vector<Y_POINT> grid(geometry_.columns);
    for (int column = 0; column < geometry_.columns; ++column) {
        for (int lane = 0; lane < kLanes; ++lane) {
            grid[column][lane].pos = {static_cast<float>(column) * geometry_.cell.width, geometry_.laneY[lane]};
        }
    }
    engine::log("can set position num is %d", geometry_.columns);
    return grid;
}

// --- Screens ---

void PostHouseMap::_initGameMap(Node* screen) {
    for (const auto& child : screen->children()) {
        if (child->tag() != kKeptTag) child->remove();
    }
    const Sprites items = _getRandMapData(screen);
    for (const auto& item : std::views::reverse(items)) screen->addChild(item);
}

PostHouseMap::Sprites PostHouseMap::_getRandMapData(Node* screen) {
    // Read before the flag is set and the grid replaced below. On a refill, the last column of the
    // screen filled before is kept, so that spacing goes on across the border; on a screen's first
    // filling nothing stands before it.
    const bool filledBefore = screen->userValue(false) && !grid_.empty();
    lastColumn_ = filledBefore ? grid_.back() : Y_POINT{};
    screen->setUserValue(true);
    grid_ = _getAllPosition();

    Cells path;
    Cells cells = _selectRunPath(path);
    Sprites placed;
    // Without a single stake the screen stays without coins as well.
    if (_setRandItem(placed, cells, GRID_BLOCK) == 0) return placed;
    // The path joins the free cells only after the stakes are set, which is what keeps stakes off
    // it.
    cells.insert(cells.end(), path.begin(), path.end());
    if (_setRandItem(placed, cells, GRID_BUFF) > 0) _setRandItem(placed, cells, GRID_DEBUFF);
    return placed;
}

// The grid must still be that of this screen, since it tells which items are coins to be gained.
// Those go up to the start line's column, the others up to the column from the table.
void PostHouseMap::_checkFirstEnterGame(Node* screen) const {
    const int lastHarmless = PostHouseCfgUtils::getInstance()->getCfg()->FirstBlockAppeareM;
    for (const auto& child : screen->children()) {
        const auto* item = dynamic_cast<PostSprite*>(child.get());
        if (!item) continue;
        const auto [column, lane] = item->getMapIndex();
        if (!isInGrid(column, lane)) continue;
        if (column <= (stateAt(column, lane) == GRID_BUFF ? kStartLineColumn : lastHarmless)) child->remove();
    }
    const auto line = engine::Sprite::create("yz_shuxian.png");
    // Half a cell before the column: with cells 100 wide the line stands at 150.
    line->setPosition(getPositionByIndex(kStartLineColumn, kStartLane) - Vec2{geometry_.cell.width / 2, 0});
    screen->addChild(line);
}

// --- Path ---

bool PostHouseMap::_canRandRunDir(int column, int lane) const {
    // Cells of the path aren't empty any more, so the path can't turn back on itself within a
    // column.
    return isInGrid(column, lane) && stateAt(column, lane) == GRID_EMPTY;
}

PostHouseMap::Cells PostHouseMap::_selectRunPath(Cells& path) {
    engine::log("开始寻路");
    MPDIR up{-1}, down{1}, forward{0};
    const std::vector<MPDIR*> all{&up, &down, &forward};
    std::vector<MPDIR*> allowed = all;
    Cells beside;
    int column = 0;
    int lane = kStartLane;
    while (column < geometry_.columns) {
        const MPDIR* step = chooseStep(allowed);
        if (step != &forward && !_canRandRunDir(column, lane + step->lanes)) {
            // Up or down is blocked by an edge or by the path. Forward stays among the choices, so
            // there is a way out of each column.
            allowed = {step == &up ? &down : &up, &forward};
            continue;
        }
        allowed = all;
        lane += step->lanes;
        if (step == &forward) {
            // The path never comes back to a column it leaves, so what is empty now stays beside
            // it. The first column is left out, and no stake can stand there.
            for (MPOSITION& cell : grid_[column]) {
                if (column > 0 && cell.state == GRID_EMPTY) beside.push_back(&cell);
            }
            if (++column == geometry_.columns) break;
        }
        grid_[column][lane].state = GRID_PATH;
        path.push_back(&grid_[column][lane]);
    }
    engine::log("寻路结束");
    return beside;
}

// --- Items ---

int PostHouseMap::_canRandItemNum(GRID_STATE kind) const {
    // This counts tries, not items: rows with counts 3 and 2 give five tries, and a refused cell
    // uses one up.
    int attempts = 0;
    for (const POST_CFG::ITEM& row : items_.at(kind)) attempts += row.count;
    return attempts;
}

bool PostHouseMap::_canRandItem(GRID_STATE kind, Vec2 position) const {
    const auto [column, lane] = getIndexByPosition(position);
    // Relies on the order of GRID_STATE: empty and path cells are free, and the values above them
    // are items.
    if (!isInGrid(column, lane) || stateAt(column, lane) > GRID_PATH) return false;
    static constexpr std::pair<int, int> kDirections[] = {{0, -1},  {0, 1},  {-1, 0}, {1, 0},
                                                          {-1, -1}, {1, -1}, {-1, 1}, {1, 1}};
    int near = 0;
    for (const auto& [across, along] : kDirections) {
        for (const int distance : {1, 2}) {
            const int c = column + across * distance;
            const int l = lane + along * distance;
            // For a stake at column 5, lane 1, others at (4, 0) and (7, 1) make two and refuse it,
            // while one at (7, 0) is on no line and doesn't count. In the first column, the kept
            // column of the screen before is compared as well, by lane.
            if (isInGrid(c, l)) near += stateAt(c, l) == kind || (column == 0 && lastColumn_[l].state == kind);
        }
    }
    return near <= 1;
}

int PostHouseMap::_setRandItem(Sprites& placed, Cells& cells, GRID_STATE kind) {
    const std::size_t before = placed.size();
    // Refused cells wait here, so they aren't drawn again for this kind but are back in the list
    // for the next one.
    Cells refused;
    for (int attempts = _canRandItemNum(kind); attempts > 0 && !cells.empty(); --attempts) {
        MPOSITION* cell = takeAny(cells);
        if (const auto item = _canRandItem(kind, cell->pos) ? placeItem(*cell, kind) : nullptr) {
            placed.push_back(item);
        } else {
            refused.push_back(cell);
        }
    }
    cells.insert(cells.end(), refused.begin(), refused.end());
    return static_cast<int>(placed.size() - before);
}

// The cell is marked at the very end, so if no sprite could be made it stays free.
Ref<PostSprite> PostHouseMap::placeItem(MPOSITION& cell, GRID_STATE kind) {
    const auto& rows = items_.at(kind);
    const auto item = PostSprite::createSprite(rows[getRandIndexVec(rows)].className);
    if (!item) return nullptr;
    item->setAnchor({0.5f, 0.5f});
    item->setPosition(cell.pos + Vec2{geometry_.cell.width, geometry_.cell.height} / 2);
    item->fixPositionByOffset();
    const Rect& impact = geometry_.impact;
    // Comes after the position and its offset, since it is taken from the rectangle of the item
    // itself.
    item->setImpactRect(PostSprite::insideRect(
        PostSprite::getRect(item, true), {cell.pos.x + impact.x, cell.pos.y + impact.y, impact.width, impact.height}));
    // Taken from the corner of the cell, because the item's own position is off the lane's edge
    // and would find no lane.
    item->setMapIndex(getIndexByPosition(cell.pos));
    cell.state = kind;
    return item;
}
