#pragma once

#include <string>
#include <vector>

#include "engine/node/Layer.h"
#include "engine/node/TileMap.h"
#include "uiLogin/sceneHome/street/Pedestrian.h"
#include "uiLogin/sceneHome/street/StreetListeners.h"

/// The lord's piece: his figure with its shadow and his buff, on one road tile.
///
/// `walk` works the whole route out at once, so `tile` is ahead of the picture; the listeners hear where it leads and
/// how it ends. The piece lies in a container as large as the map, whose z it keeps right among the houses.
class UserRoleSprite : public engine::Layer {
public:
    /// Null for a kind of figure other than 1 to 5, which all look the same.
    static engine::Ref<UserRoleSprite> create(int kind, int heading, int x, int y, int street, engine::Size tileSize);
    /// The map that it walks on; it must outlive the piece.
    void setTxmTiledMap(const engine::TileMap* map) { map_ = map; }
    void addUserRoleListener(UserRoleListener* listener) { listeners_.push_back(listener); }

    /// Walks on as it is headed; or, with `chosen`, in that heading from the fork it stands on.
    void walk(int steps, int heading, bool chosen);
    engine::Vec2 tile() const { return tile_; }
    int heading() const { return heading_; }
    const Pedestrian* figure() const { return figure_; }

    /// Sorts the container among the houses, for the tile it stands on.
    void repositionNormalSprite() { repositionSprite(0); }
    /// The same for the tile to its east, before it steps in front of a house there.
    void repositionLeftToRightSprite() { repositionSprite(1); }

    /// The icon hovers over the lord's head; it flickers in the buff's last turn.
    void showBuffIcon(const std::string& picture, int turnsLeft);
    void hideBuffIcon();

private:
    struct Step {
        engine::Vec2 tile;
        int heading;
    };
    enum class Stop { Arrived, Fork, Exit };

    bool init(int heading, int x, int y, int street, engine::Size tileSize);
    /// Moves `tile_` ahead as far as the steps reach.
    Stop computerSteps(bool chosen, std::vector<Step>& route);
    /// The ways on from `tile_`: several at a fork, the way back at a dead end.
    std::vector<Step> getNextPoint(bool chosen) const;
    /// On an exit that is open: takes street and tile of its other side.
    bool isJumpToNextStreetPoint();
    void createAction(const std::vector<Step>& route, Stop stop);
    engine::Ref<engine::Action> createActionSequence(Step step);
    /// Lets the figure walk in that heading.
    void tounRound(int heading);
    /// Tells the listeners which tiles he will pass.
    void notifiThrowPos(const std::vector<Step>& route);
    void finishWalk(Stop stop);
    void repositionSprite(int columnOffset);
    void createBuffActio(int turnsLeft);
    /// The listeners may add others, or destroy the piece.
    template <class Call>
    void tell(Call call);

    std::vector<UserRoleListener*> listeners_;
    const engine::TileMap* map_ = nullptr;
    Pedestrian* figure_ = nullptr;
    engine::Sprite* buffIcon_ = nullptr;
    engine::Vec2 tile_;
    int street_ = 0;
    int heading_ = kNorth;
    int steps_ = 0;      // of the last `walk`
    int remaining_ = 0;  // of those
    bool buffFlickers_ = false;
};
