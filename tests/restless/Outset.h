#pragma once

#include <optional>

#include "restless/RestlessPlayer.h"
#include "street/Board.h"

enum Lord { kNobody, kNewcomer, kPauper, kClimber, kVeteran };

/// Who plays, and where he is led from the hub.
struct Outset {
    Lord lord;
    std::vector<std::string> way = {};
    std::optional<Start> tile = {};
    std::string command = {};  // for the server
};

const std::vector<std::string> kOneStep = {"building4", "icon", "face1"};
constexpr Start kToSmallShop{10, 2, kEast, 1}, kToTrainGround{9, 6, kNorth, 1}, kToBlackMarket{5, 6, kNorth, 1},
    kToPostHouse{8, 12, kEast, 1};

/// The stage for a whole program, with a server that knows such a lord. With RESTLESS_SHOT in the environment the game
/// is painted.
struct WholeGame {
    explicit WholeGame(Lord lord);
    ~WholeGame();
    /// From the hub.
    void lead(RestlessPlayer& player, const Outset& outset);

    const bool painted = std::getenv("RESTLESS_SHOT");
    std::string folders;
    Session session{painted ? engine::Window::Mode::OffScreen : engine::Window::Mode::None, serverOptions(0)};
};
