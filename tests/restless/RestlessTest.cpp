#include <gtest/gtest.h>

#include "base/GameSettings.h"
#include "base/StartupService.h"
#include "engine/io/Files.h"
#include "platform/VEXASdk.h"
#include "restless/RestlessPlayer.h"
#include "street/Board.h"
#include "support/Address.h"
#include "support/Mistakes.h"
#include "tool/PropsInfoUtils.h"

// Nothing that a player does ends the program, breaks an expectation or traps him. The seed decides where he starts and
// all he does; with an odd one the server misbehaves. `tools/restless` plays many seeds; one is played again by
//     RESTLESS_SEED=77 RESTLESS_ACTS=1000 build/test/tests/test_restless --gtest_filter='*/0'
// With RESTLESS_SHOT=1 the game is painted, and its last picture saved as build/test/shots/restless.png.

namespace {

enum Lord { kNobody, kNewcomer, kPauper, kClimber, kVeteran };

/// Who he is, and where he is led each time that he has found home.
struct Outset {
    Lord lord;
    std::vector<std::string> way;
    std::optional<Start> tile;
    std::string command;
};

const std::vector<std::string> kOneStep = {"building4", "icon", "face1"};
constexpr Start kToTrainGround{9, 6, kNorth, 1}, kToBlackMarket{5, 6, kNorth, 1}, kToPostHouse{8, 12, kEast, 1};

const Outset kOutsets[] = {
    {kNobody},
    {kNewcomer},
    {kVeteran},
    {kPauper},
    {kClimber, {"building1"}},
    {kVeteran, {"building1"}},
    {kPauper, {"building1"}},
    {kVeteran, {"building2"}},
    {kVeteran, {"building2", "wj_item", "tab3", "icon", "icon", "btnTraining", "btnTupo"}},
    {kVeteran, {"building3"}},
    {kVeteran, {"btn_bag"}},
    {kVeteran, {"btn_shop"}},
    {kVeteran, {"jinnangBtn"}},
    {kVeteran, {"btn_friends"}},
    {kVeteran, {"btn_msg"}},
    {kClimber, {"building4"}, kOverFork},
    {kPauper, {"building4"}, kOverExit},
    {kVeteran, kOneStep, kToLargeShop},
    {kVeteran, kOneStep, kToLargeShop, kOwnLargeShop},
    {kVeteran, kOneStep, kToTavern},
    {kVeteran, kOneStep, kToBlackMarket},
    {kVeteran, kOneStep, kToPostHouse},
    {kVeteran, kOneStep, kToTrainGround, "tournament signup"},
    {kVeteran, kOneStep, kToTrainGround, "tournament betting"},
    {kVeteran, kOneStep, kToTrainGround, "tournament final"},
    {kVeteran, kOneStep, kToTrainGround, "tournament champion"},
    {kNewcomer, {}, {}, "package 1.1.0 1.1.0.zip"},
};

/// What makes the session's new lord that one.
std::vector<std::string> careerOf(Lord lord) {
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
            add({strFormat("give 1 %d 1", general), strFormat("give 2 %d0 200", general)});
        }
        for (int prop = 1001; prop < 10000; ++prop) {
            if (PropsInfoUtils::shareInstance()->getcontent(prop)) add({strFormat("give 2 %d 60", prop)});
        }
    }
    return commands;
}

int setting(const char* name, int otherwise) {
    const char* value = std::getenv(name);
    return value ? std::atoi(value) : otherwise;
}

struct Restless : testing::TestWithParam<int> {
    Restless() {
        setenv("ALSOFT_DRIVERS", "none", 1);  // a sound device would try to keep up with his clock
        for (const std::string& folder : engine::Files::instance().searchPaths()) folders += folder + ",";
        cmesss = folders.c_str();
        GameSettings::get().login_server = ownAddress();
        GameSettings::get().channel_session = outset.lord == kNobody ? "stranger" : "guest";
        VEXASdk::start();
        for (const std::string& command : careerOf(outset.lord))
            EXPECT_EQ(session.server.run(command), "ok") << command;
        if (outset.lord == kClimber) {
            session.server.withRole([](auto&, auto& role) { role.generals.front().level = 60; });
        }
        std::filesystem::remove(serverOptions().packages);  // left by a crash
        std::filesystem::create_directory_symlink(UPDATES_FOLDER, serverOptions().packages);
        if (!outset.command.empty()) session.server.run(outset.command);
    }
    ~Restless() override { std::filesystem::remove(serverOptions().packages); }

    void lead(RestlessPlayer& player) {
        if (outset.tile) {
            role()->tile_x = outset.tile->x;
            role()->tile_y = outset.tile->y;
            role()->direction = static_cast<std::int8_t>(outset.tile->heading);
        }
        if (!outset.command.empty()) session.server.run(outset.command);
        player.follow({"close"});
        player.follow(outset.way);
    }

    /// A server that cuts its answers can't expect sound requests.
    bool isWell() {
        EXPECT_EQ(takeMistakes(), 0) << "see \"programming error\" in the log";
        if (!rough) {
            EXPECT_EQ(session.server.faults(), std::vector<std::string>());
        }
        session.server.forget();
        return !HasFailure();
    }

    const unsigned seed = setting("RESTLESS_SEED", GetParam());
    const bool rough = seed % 2 == 1;
    const Outset& outset = kOutsets[seed / 2 % std::size(kOutsets)];
    const bool painted = std::getenv("RESTLESS_SHOT");
    std::string folders;
    Session session{painted ? engine::Window::Mode::OffScreen : engine::Window::Mode::None};
};

}  // namespace

TEST_P(Restless, HeBreaksNothingAndFindsHome) {
    constexpr int kActsAway = 125, kActsOfAWeather = 12;
    SCOPED_TRACE("seed " + std::to_string(seed));
    RestlessPlayer player(session, seed);
    const int wanted = setting("RESTLESS_ACTS", 250);
    int acts = 0;
    for (; isWell(); ++acts) {
        // Those who are new here meet the login and the guide with restless fingers.
        if (acts == wanted || (acts % kActsAway == 0 && (acts > 0 || outset.lord > kNewcomer))) {
            EXPECT_TRUE(player.goHome()) << "he is trapped; " << session.stage.driver.describe();
            if (!isWell() || acts == wanted) break;
            lead(player);
        }
        if (rough && acts % kActsOfAWeather == 0) player.changeWeather();
        player.act();
    }
    if (painted) session.stage.shot("restless");
    std::printf("acts %d\n", acts);
    for (const std::string& window : Sight::allWindows()) {
        std::printf("%s %s\n", player.windowsSeen().contains(window) ? "reached" : "missed", window.c_str());
    }
}

INSTANTIATE_TEST_SUITE_P(Seeds, Restless, testing::Values(0, 3, 5, 10, 15, 33, 40));
