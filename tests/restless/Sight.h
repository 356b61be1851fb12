#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"

/// What a glance at the screen tells. Here the root of each layout has the name of its file.
struct Sight {
    struct Thing {
        std::string window;  // the layout that it lies in, if any
        std::string name;
        engine::Vec2 at;
    };
    static Sight take();
    /// The layouts of the game, without those that are only a part of others.
    static std::set<std::string> allWindows();

    /// The topmost control of that name, or null.
    const Thing* control(std::string_view name) const;

    std::vector<Thing> controls;     // widgets that a finger would reach, topmost first
    std::vector<engine::Vec2> rest;  // whatever else lies in front: houses, fighters, cells of a formation
    std::set<std::string> windows;   // the layouts that are shown, covered or not
};
