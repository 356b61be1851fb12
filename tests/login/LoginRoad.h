#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "server/GameServer.h"
#include "support/Stage.h"

/// The game from its splash on, with a server of its own.
class LoginRoad : public testing::Test {
protected:
    LoginRoad();
    ~LoginRoad() override;

    /// To the login screen, past splash and notice board.
    void openLogin();
    /// Waits for the login screen and closes its notice board.
    void closeBoard();
    /// From there through the zone list.
    void enterZone(const std::string& zone);
    /// To the screen where a role is created.
    void openRoleCreation();
    /// Answers with those bytes from now on.
    void answer(int command, const std::vector<std::uint8_t>& body, int status = 1000);
    /// The commands that came in since `server.forget()`, the heartbeat left out.
    std::vector<int> requests();
    /// Past the loading bar: in the hub, or, for a new lord, in the tutorial battle.
    bool inTheGame();
    bool waitForGame() {
        return stage.waitUntil([this] { return inTheGame(); });
    }

    loopback::GameServer::Options options;
    loopback::GameServer server;
    Stage stage;

private:
    std::string folders_;  // of the package, as the start hook names them
};
