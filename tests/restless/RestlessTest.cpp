#include <gtest/gtest.h>

#include <numeric>

#include "base/Format.h"
#include "restless/Outset.h"
#include "support/Mistakes.h"

// Nothing that a player does ends the program, breaks an expectation or traps him. The seed decides where he starts and
// all he does. With an odd one the server misbehaves; with an even one client and server agree on what he has.
// `tools/restless` plays many seeds; one is played again by
//     RESTLESS_SEED=77 RESTLESS_ACTS=1000 build/test/tests/test_restless --gtest_filter='*/0'
// With RESTLESS_SHOT=1 the game is painted, and its last picture saved as build/test/shots/restless.png.

namespace {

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

int setting(const char* name, int otherwise) {
    const char* value = std::getenv(name);
    return value ? std::atoi(value) : otherwise;
}

const auto& itself(const auto& one) { return one; }
template <class T>
const T& itself(T* one) {
    return *one;
}

/// What he has by one of the two books: the client's, whose lists hold pointers, or the server's.
std::string belongings(const auto& role, const auto& generals, const auto& props) {
    std::multiset<std::string> lines{strFormat("gold %d\n", role.gold)};
    for (const auto& one : generals) {
        const auto& general = itself(one);
        if (general.sortValue <= 0) continue;  // the client also lists whom he doesn't own
        lines.insert(strFormat("general %d: grade %d, level %d, exp %d\n", general.generalCode, general.hierarchy,
                               general.level, general.exp));
    }
    for (const auto& one : props) {
        const auto& prop = itself(one);
        if (prop.count > 0) lines.insert(strFormat("prop %d x %d\n", prop.code, prop.count));
    }
    return std::accumulate(lines.begin(), lines.end(), std::string());
}

struct Restless : testing::TestWithParam<int> {
    Restless() {
        if (!outset.command.empty()) session.server.run(outset.command);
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

    /// Silver isn't compared: the client learns only every few minutes what his estates earn.
    void compareBooks() {
        session.server.withRole([](loopback::World& world, loopback::Role& lord) {
            world.settle(lord, true);
            EXPECT_EQ(belongings(*role(), store()->getGeneralsList(), store()->getPropList()),
                      belongings(lord.base, lord.generals, lord.props));
            // The client counts whole seconds, and so falls a little behind.
            EXPECT_NEAR(role()->mobility, lord.base.mobility, 1);
            EXPECT_NEAR(role()->military, lord.base.military, 1);
        });
    }

    const unsigned seed = setting("RESTLESS_SEED", GetParam());
    const bool rough = seed % 2 == 1;
    const Outset& outset = kOutsets[seed / 2 % std::size(kOutsets)];
    WholeGame game{outset.lord};
    Session& session = game.session;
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
            if (!rough) compareBooks();
            if (!isWell() || acts == wanted) break;
            game.lead(player, outset);
        }
        if (rough && acts % kActsOfAWeather == 0) player.changeWeather();
        player.act();
    }
    if (game.painted) session.stage.shot("restless");
    std::printf("acts %d\n", acts);
    for (const std::string& window : Sight::allWindows()) {
        std::printf("%s %s\n", player.windowsSeen().contains(window) ? "reached" : "missed", window.c_str());
    }
}

INSTANTIATE_TEST_SUITE_P(Seeds, Restless, testing::Values(0, 3, 5, 10, 15, 33, 40));
