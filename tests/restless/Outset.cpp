/*
 * Prepares a server with a lord of the chosen standing, and leads the player from the hub to where
 * a run is to go on. A WholeGame must exist before its RestlessPlayer, whose constructor starts
 * the program: address, account and career have to be in place by then. lead() starts from the
 * state in which goHome() succeeds, and can be called again after each return.
 */
#include "restless/Outset.h"

#include <gtest/gtest.h>

#include "base/GameSettings.h"
#include "base/StartupService.h"
#include "engine/io/Files.h"
#include "platform/VEXASdk.h"
#include "support/Address.h"
#include "tool/PropsInfoUtils.h"

namespace {

/// What makes the session's new lord that one.
std::vector<std::string> careerOf(Lord lord) {
    // Relies on the order of Lord: those without a past come first.
    if (lord <= kNewcomer) return {};
    std::vector<std::string> commands = {"set guideStep 2803"};
    const auto add = [&](std::initializer_list<std::string> more) { commands.insert(commands.end(), more); };
    if (lord == kClimber) {
        // Each of the next stages opens a feature and its lesson; strong generals win them.
        add({"set level 5", "set rewardedLevel 5", "clear 110105", "set military 200", "give 1 3002 1",
             "give 1 3005 1"});
    } else if (lord == kPauper) {
        add({"set level 8", "set rewardedLevel 8", "clear 110112", "set gold 0", "set silver 0", "set mobility 2",
             "set military 1"});
    } else {
        add({"set level 30", "set rewardedLevel 30", "clear 130103", "set gold 50000", "set silver 200000",
             "set mobility 500", "set military 200", "push pay 25"});
        for (const int general : {1001, 1002, 1003, 1006, 2002, 2003, 3001, 3002, 3005, 4002, 4003, 4004}) {
            // The second code is the general's with a 0 behind it: 10010 for 1001.
            add({strFormat("give 1 %d 1", general), strFormat("give 2 %d0 200", general)});
        }
        for (int prop = 1001; prop < 10000; ++prop) {
            if (PropsInfoUtils::shareInstance()->getcontent(prop)) add({strFormat("give 2 %d 60", prop)});
        }
    }
    return commands;
}

}  // namespace

WholeGame::WholeGame(Lord lord) {
    setenv("ALSOFT_DRIVERS", "none", 1);  // a sound device would try to keep up with his clock
    for (const std::string& folder : engine::Files::instance().searchPaths()) folders += folder + ",";
    cmesss = folders.c_str();
    GameSettings::get().login_server = ownAddress();
    GameSettings::get().channel_session = lord == kNobody ? "stranger" : "guest";
    VEXASdk::start();
    for (const std::string& command : careerOf(lord)) EXPECT_EQ(session.server.run(command), "ok") << command;
    if (lord == kClimber) {
        // front() needs a general in the list, so this waits until the commands above have given
        // him some.
        session.server.withRole([](auto&, auto& role) { role.generals.front().level = 60; });
    }
    std::filesystem::remove(serverOptions().packages);  // left by a crash
    // This throws if the path is still taken, hence the remove before it.
    std::filesystem::create_directory_symlink(UPDATES_FOLDER, serverOptions().packages);
}

// Takes away the link itself; the folder it points to stays.
WholeGame::~WholeGame() { std::filesystem::remove(serverOptions().packages); }

void WholeGame::lead(RestlessPlayer& player, const Outset& outset) {
    if (outset.tile) {
        role()->tile_x = outset.tile->x;
        role()->tile_y = outset.tile->y;
        role()->direction = static_cast<std::int8_t>(outset.tile->heading);
        // The server takes no stamina from who seems to stand where he arrives.
        session.server.withRole([&](auto&, auto& lord) {
            lord.base.tileX = outset.tile->x;
            lord.base.tileY = outset.tile->y;
        });
    }
    if (!outset.command.empty()) session.server.run(outset.command);
    // goHome() ends with the settings open.
    player.follow({"close"});
    player.follow(outset.way);
}
