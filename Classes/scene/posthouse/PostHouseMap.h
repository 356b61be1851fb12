#pragma once

#include <array>
#include <vector>

#include "scene/posthouse/PostSprite.h"

enum GRID_STATE { GRID_EMPTY = 0, GRID_PATH = 1, GRID_BUFF = 2, GRID_DEBUFF = 3, GRID_BLOCK = 4 };

/// Fills the screens of the runner's course. Each is a grid of three lanes: a random path from end to end stays free of
/// stakes, and coins lie on what the stakes leave. All draws come from `lrand48`.
class PostHouseMap {
public:
    static constexpr int kLanes = 3;
    /// Children of a screen with this tag survive its filling.
    static constexpr int kKeptTag = 10087;

    struct Geometry {
        engine::Size cell;                  // that of a stake
        std::array<float, kLanes> laneY{};  // the lower edges, the top lane first; whole points
        engine::Rect impact;                // the part of a cell in which an item collides
        int columns = 0;                    // of one screen
    };

    PostHouseMap() = default;
    /// Takes the kinds of items from the table.
    explicit PostHouseMap(const Geometry& geometry);

    /// Replaces what stands on the screen by new items.
    void _initGameMap(engine::Node* screen);
    /// For the first screen, right after it was filled: clears the start and draws the start line.
    void _checkFirstEnterGame(engine::Node* screen) const;

    /// The lower left corner of a cell in its screen.
    engine::Vec2 getPositionByIndex(int column, int lane) const;
    /// The row is -1 for a place on no lane.
    PostSprite::MapIndex getIndexByPosition(engine::Vec2 position) const;

private:
    struct MPOSITION {
        GRID_STATE state = GRID_EMPTY;
        engine::Vec2 pos;
    };
    using Y_POINT = std::array<MPOSITION, kLanes>;  // one column
    using Cells = std::vector<MPOSITION*>;
    using Sprites = std::vector<engine::Ref<PostSprite>>;

    Sprites _getRandMapData(engine::Node* screen);
    std::vector<Y_POINT> _getAllPosition() const;
    /// Marks the path and adds it to `path`; gives the cells beside it, but for those of the first column.
    Cells _selectRunPath(Cells& path);
    bool _canRandRunDir(int column, int lane) const;
    /// Takes the cells that it fills out of `cells`, and tells how many.
    int _setRandItem(Sprites& placed, Cells& cells, GRID_STATE kind);
    engine::Ref<PostSprite> placeItem(MPOSITION& cell, GRID_STATE kind);
    /// Whether the cell is free, and at most one of that kind is within two steps along a line.
    bool _canRandItem(GRID_STATE kind, engine::Vec2 position) const;
    int _canRandItemNum(GRID_STATE kind) const;
    bool isInGrid(int column, int lane) const;
    GRID_STATE stateAt(int column, int lane) const { return grid_[column][lane].state; }

    Geometry geometry_;
    std::map<GRID_STATE, std::vector<POST_CFG::ITEM>> items_;
    std::vector<Y_POINT> grid_;  // of the screen filled last
    Y_POINT lastColumn_;         // what stands before its first column, when a screen is filled once more
};
