#pragma once

#include <vector>

#include "engine/base/Geometry.h"

/// Where the lord looks and walks. The numbers are those of the road table, the role and the wire.
enum Heading : int {
    kNoHeading = -1,
    kNorth = 1,  // up to the right on the screen
    kSouth = 2,
    kWest = 3,  // up to the left
    kEast = 4,
};

/// Hears the die. Listeners aren't owned.
class DevilsBonesListener {
public:
    /// False cancels the throw.
    virtual bool onBeforeThrow() { return true; }
    /// The die lies still and shows 1 to 6.
    virtual void onAfterThrow(int /*value*/) {}

protected:
    ~DevilsBonesListener() = default;
};

/// Hears the lord's piece, which knows its whole route before it takes the first step. A walk ends in one of `endWalk`,
/// `onDirectionChange` and `maplayerChange`. Listeners aren't owned.
class UserRoleListener {
public:
    /// The walk will end on that tile; comes before the first step.
    virtual void willArrivTiled(int /*x*/, int /*y*/, int /*heading*/) {}
    /// The figure sets off over these tiles; the one it stands on isn't among them.
    virtual void willThrowPos(const std::vector<engine::Vec2>& /*route*/) {}
    virtual void endWalk(int /*x*/, int /*y*/, int /*heading*/) {}
    /// It stands at a fork and waits for the player's choice.
    virtual void onDirectionChange(int /*remaining*/, int /*x*/, int /*y*/, int /*heading*/) {}
    /// It stands on an exit. The tile is where it enters the next street; `remaining` includes the step onto the exit.
    virtual void maplayerChange(int /*steps*/, int /*remaining*/, int /*x*/, int /*y*/, int /*heading*/,
                                int /*street*/) {}
    /// Asks to look at a point of the map. The piece itself never does.
    virtual void leaveTiled(engine::Vec2 /*point*/) {}

protected:
    ~UserRoleListener() = default;
};
