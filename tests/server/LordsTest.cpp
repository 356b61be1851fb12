/*
 * Tests how the server's own lords hold estates, pay, rob and occupy, and how fights and the
 * tournament treat them and the player. The fixture enters one player; his requests go through
 * Peer, while server.run, server.with and withRole set or read the world in between. Time is moved
 * on by the advance command or by World itself, so whole days pass within a test. Many checks
 * compare two readings of one thing, before and after a single change. When a test ends, the
 * fixture expects the server to have noted no faults.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "game/BattleRecords.h"
#include "server/GameServer.h"
#include "support/Address.h"
#include "tests/server/Peer.h"

using namespace loopback;

namespace {

constexpr int kFreeShop = 9011, kLordsHouse = 9021, kGuardedHouse = 9041;

/// A new player on the street, alone with the server's lords.
struct Lords : testing::Test {
    Lords() { peer.enter("lord", "赵子龙"); }
    ~Lords() override { EXPECT_EQ(server.faults(), std::vector<std::string>()); }

    struct Owner {
        int result;
        std::string message, name;
        std::uint64_t id;
        int sex, dogs;
    };
    /// From a tile that he has walked to, or from the last one again.
    Owner search(int estate, bool walked = true) {
        // The bool adds one or nothing, so the first walked search sends tile 21 and a search with
        // false repeats the last number.
        tile += walked;
        const auto found = peer.play(3110, tile, 2, estate, std::uint8_t{1}, std::uint8_t{0}, std::uint16_t{2});
        if (found.body.size() < 110) return {.result = found.at<std::int8_t>(0)};
        // Message and name are read up to their first zero byte, from offsets 1 and 73. Between
        // them stands the id at 65, which is 0 when no role holds the estate.
        return {found.at<std::int8_t>(0),    found.body.c_str() + 1,    found.body.c_str() + 73,
                found.at<std::uint64_t>(65), found.at<std::int8_t>(89), found.at<std::int8_t>(105)};
    }
    int get(const std::string& field) { return std::stoi(server.run("get " + field)); }

    /// The reports of so many days, on each of which he wins the shop anew; by kind.
    std::array<std::vector<SMS_LOAD::UP_DATA_COMBAT>, 3> visits(
        int days, const std::function<void(Role&, LOAD_ESTATE::DOWN_DATA&)>& guard = [](auto&, auto&) {}) {
        // reportType is the index, which gives the order in which callers unpack the array: tolls,
        // robberies, occupations.
        std::array<std::vector<SMS_LOAD::UP_DATA_COMBAT>, 3> reports;
        server.withRole([&](World& world, Role& role) {
            role.combatMails.clear();
            for (int day = 0; day < days; ++day) {
                // The shop is won before each day since an occupation may have taken it, and the
                // guard follows the win, so what it sets on the estate is in force when the day
                // passes.
                guard(role, world.book(role).winEstate(kFreeShop, 0));
                world.advance(86400);
                world.settle(role, false);
            }
            for (const auto& report : role.combatMails) reports[report.reportType].push_back(report);
        });
        return reports;
    }

    const GameServer::Options options = serverOptions();
    GameServer server{options};
    Peer peer{options.address};
    int tile = 20;
};

}  // namespace

TEST_F(Lords, HoldSomeEstatesAndLeaveTheRestToNewcomers) {
    server.run("set lessons 3");
    const Owner standIn = search(kFreeShop);
    // No role holds the shop, yet the panel shows a name; the checks below look that name up and
    // compare sex and message with its role.
    EXPECT_EQ(standIn.id, 0u);
    const Owner plain = search(kLordsHouse), guarded = search(kGuardedHouse);
    server.with([&](World& world) {
        EXPECT_EQ(plain.id, world.role("江东小霸王")->id);
        EXPECT_EQ(guarded.id, world.role("燕赵女侠")->id);
        const Role& shown = *world.role(standIn.name);
        EXPECT_EQ(std::tuple(standIn.sex, standIn.message), std::tuple(shown.sex, shown.message));
    });
    EXPECT_EQ(std::tuple(plain.name, plain.sex, plain.dogs), std::tuple("江东小霸王", 1, 0));
    EXPECT_EQ(std::tuple(guarded.message, guarded.sex, guarded.dogs), std::tuple("院里有狗，手里有剑。", 2, 3));

    peer.play(3111, guarded.id, kGuardedHouse, 30, 1);
    EXPECT_EQ(search(kGuardedHouse).dogs, 2);
}

TEST_F(Lords, LeaveTheFirstThreeEstatesToTheGuidesLessons) {
    server.run("give 2 1201 3");
    // While this buff lasts the search must not use up a lesson: three searches without dogs still
    // have to follow.
    server.withRole([](World&, Role& role) { role.buffs = {{.code = 2301, .count = 2}}; });
    search(kGuardedHouse);  // he may not fight there
    server.withRole([](World&, Role& role) { role.buffs.clear(); });
    for (int lesson = 0; lesson < 3; ++lesson) {
        const Owner owner = search(kGuardedHouse);
        EXPECT_EQ(owner.dogs, 0);
        // One int carries both numbers, sent as 02 02 00 00. With 0x0202 a win takes the estate,
        // and three pieces of 1201 were given for the three fights; the robberies further down
        // send 0x0102.
        peer.play(3202, owner.id, kGuardedHouse, 0x0202, 0, 0);
        server.withRole([](World&, Role& role) {
            EXPECT_EQ(role.estates.size(), 1u) << "he won";
            role.estates.clear();
        });
    }
    EXPECT_EQ(search(kGuardedHouse).dogs, 3);
}

TEST_F(Lords, ComeBackWhenThePlayersTimeIsOver) {
    const Owner owner = search(kLordsHouse);
    server.run("give 2 1201 1");
    server.run("win");
    EXPECT_EQ(peer.play(3202, owner.id, kLordsHouse, 0x0202, 0, 0).status, 1000);
    search(kFreeShop);
    server.with([&](World& world) { EXPECT_TRUE(world.role(owner.id)->estates.empty()); });
    server.run("advance 86400");
    peer.play(3007);
    EXPECT_EQ(search(kLordsHouse).id, owner.id);
}

TEST_F(Lords, PayTollsRobAndSeldomOccupy) {
    server.run("set silver 10000");
    peer.play(3003);
    peer.pushes.clear();  // the welcome
    const auto [tolls, robberies, occupations] = visits(20);
    ASSERT_FALSE(occupations.empty());
    EXPECT_GT(robberies.size(), occupations.size());
    EXPECT_GT(tolls.size(), robberies.size());
    EXPECT_EQ(tolls.front().silver, 980) << "as the estate's panel says";
    // A day is settled in one go, yet its visits have to carry times of their own.
    EXPECT_NE(tolls[0].time, tolls[1].time);
    // In a report of an occupation the silver field holds the code of the lost estate instead of a
    // sum.
    EXPECT_EQ(occupations.front().silver, kFreeShop);

    const auto robbed = std::ranges::find_if(robberies, [](auto& report) { return report.succeeded; });
    ASSERT_NE(robbed, robberies.end());
    EXPECT_LT(robbed->silver, 0);
    const std::string battle = peer.ask(3203, Peer::pack(robbed->battleRecordId)).body;
    EXPECT_NE(battle.find(robbed->rivalName), std::string::npos);
    EXPECT_NE(battle.find("赵子龙"), std::string::npos);
    // Pushes are gathered only while ask waits for a reply, so this looks at what came before the
    // answer to 3203.
    EXPECT_TRUE(peer.pushes.empty()) << "what happened while he was away comes with the loads";
}

TEST_F(Lords, AreHeldOffByProtectionDogsAndAStrongDefence) {
    // A protection of 86400 seconds is as long as one step in visits, which calls the guard again
    // after each win, so no part of a day stays open.
    const std::function<void(Role&, LOAD_ESTATE::DOWN_DATA&)> guards[] = {
        [](Role& role, auto&) { role.base.protectTime = 86400; },
        [](Role&, auto& estate) { estate.secondCountdown = 86400; },
        [](Role&, auto& estate) { estate.flag = 100; },
    };
    for (const auto& guard : guards) {
        const auto [tolls, robberies, occupations] = visits(3, guard);
        EXPECT_GT(tolls.size(), 30u);
        EXPECT_TRUE(robberies.empty() && occupations.empty());
    }
    // The dogs' guard has to stay last in the list, for this reads the flag that its final day
    // left.
    server.withRole([](World&, Role& role) { EXPECT_LT(role.estates.front().flag, 100) << "dogs get tired"; });

    const auto robberies = visits(3, [](Role& role, auto&) { role.generals.front().level = 90; })[kRobbery];
    EXPECT_FALSE(robberies.empty());
    for (const auto& report : robberies) EXPECT_EQ(std::pair(int{report.succeeded}, report.silver), std::pair(0, 0));
}

TEST_F(Lords, VisitAPlayerWhoAsksNothing) {
    server.withRole([](World& world, Role& role) { world.book(role).winEstate(kFreeShop, 0); });
    server.run("advance 1801");
    const auto push = peer.next();
    ASSERT_TRUE(push);
    EXPECT_EQ(push->command, 6012);
}

TEST_F(Lords, ATappedSearchIsNoTurn) {
    server.run(R"(set buffs [{"code":2101,"count":5,"kind":9}])");
    server.run("set mobility 2");
    server.run("give 2 1002 1");
    const auto books = [&] { return server.run("get mobility") + server.run("get exp") + server.run("get buffs"); };
    search(kLordsHouse);
    EXPECT_EQ(get("mobility"), 1);
    const std::string arrived = books();
    search(kLordsHouse, false);
    EXPECT_EQ(books(), arrived);

    // After request 3109 the search of the same tile costs stamina again. It goes 2, 1, 1, 0 over
    // the searches; at 0 a repeated search still answers 2, while a new tile gets -2.
    peer.play(3109, 1002, 1);
    search(kLordsHouse, false);
    EXPECT_EQ(get("mobility"), 0) << "staying is a turn";
    EXPECT_EQ(search(kLordsHouse, false).result, 2) << "looking needs no stamina";
    EXPECT_EQ(search(kLordsHouse).result, -2);
}

TEST_F(Lords, StreetBuffsAndTheIronWallCountInFightsOverEstates) {
    server.withRole([](World& world, Role& role) {
        // The unbuffed attack is taken first as the measure. A buff whose count is 0 changes
        // nothing, and 2201 is a buff without effect on the attack.
        const double attack = world.raidersOf(role).front().attack;
        for (const auto& [code, count, factor] :
             {std::tuple{2101, 3, 1.2}, {2501, 1, 0.8}, {2101, 0, 1.0}, {2201, 3, 1.0}}) {
            role.buffs = {{code, static_cast<std::int8_t>(count), 9}};
            EXPECT_DOUBLE_EQ(world.raidersOf(role).front().attack, attack * factor) << code;
        }
        const double defense = world.defendersOf(role, kFreeShop).front().defense;
        // A valueB of 10 adds ten percent to the defence: 200 would become 220.
        world.book(role).winEstate(kFreeShop, 0).valueB = 10;
        EXPECT_DOUBLE_EQ(world.defendersOf(role, kFreeShop).front().defense, defense * 1.1);
    });

    // The same robbery, by the same dice, goes another way with each of them.
    const Owner owner = search(kLordsHouse);
    const auto rob = [&](int buff, int wall) {
        server.withRole([&](World& world, Role& role) {
            // Buff, wall and seed are all set anew before each robbery, since the fight before may
            // have changed them. 2201 leaves the attack alone, so it serves as the plain case with
            // the same number of buffs.
            role.buffs = {{buff, 3, 9}};
            world.book(*world.role(owner.id)).estate(kLordsHouse)->valueB = wall;
            world.random.seed(1);
        });
        const std::string report = peer.play(3202, owner.id, kLordsHouse, 0x0102, 0, 0).body;
        return report.substr(8);  // without its id
    };
    const std::string plain = rob(2201, 0);
    EXPECT_TRUE(rob(2201, 0) == plain);
    EXPECT_FALSE(rob(2101, 0) == plain);
    EXPECT_FALSE(rob(2201, 100) == plain);
}

TEST_F(Lords, WhoDefendsHasAllHisGeneralsAndSealsWithHim) {
    server.run("set lessons 3");
    const std::uint64_t lord = search(kLordsHouse).id;
    server.with([&](World& world) {
        Role& role = *world.role(lord);
        for (int cell = 0; cell < 9; ++cell) {
            role.defence.codes[cell] = 3001 + cell;
            world.book(role).addGeneral({.generalCode = 3001 + cell});
        }
        role.defence.tian.fill(mmt_huo);
    });
    /// How many defenders stand in that report, and with how much life.
    const auto defence = [](const void* bytes, std::size_t size) {
        MemWR in(static_cast<const std::uint8_t*>(bytes), static_cast<int>(size));
        AttackRecord record;
        EXPECT_TRUE(record.read(in));
        int blood = 0;
        for (const auto& fighter : record.defenders) blood += fighter.blood;
        return std::pair(record.defenders.size(), blood);
    };
    const auto requested = [&](int command, const auto&... fields) {
        server.run("lose");
        const std::string body = peer.play(command, fields...).body;
        return defence(body.data(), body.size());
    };
    const auto fights = [&](int sealLevel) {
        Bytes match;
        server.with([&](World& world) {
            world.role(lord)->seals[mmt_huo - 1].level = static_cast<std::int8_t>(sealLevel);
            Tournament& t = world.tournament;
            // Only two of the eight places are taken, and nextPhase moves on from the bets to the
            // matches at once; the first report is the player against the lord, who defends.
            t = {.phase = Tournament::kBetting, .phaseEnd = world.now(), .eight = {peer.roleId, lord}};
            world.nextPhase(world.now());
            match = *world.report(t.reports[0]);
            t.champion = lord;
        });
        return std::map<std::string, std::pair<std::size_t, int>>{
            {"match", defence(match.data(), match.size())},
            {"raid", requested(3202, lord, kLordsHouse, 0x0102, 0, 0)},
            {"challenge", requested(3554, lord, 5)},
            {"sparring", requested(3404, lord)}};
    };
    const auto plain = fights(0), sealed = fights(10);
    for (const auto& [fight, found] : plain) {
        EXPECT_EQ(found.first, 9u) << fight;
        EXPECT_EQ(found.second, plain.at("raid").second) << fight;
        EXPECT_GT(sealed.at(fight).second, found.second) << fight;
    }
}

TEST_F(Lords, TheTournamentRunsByTheClock) {
    std::string pages;
    // Fifty looks, 20 seconds apart. A round of 900 seconds fits in, with enough left over to see
    // the next sign-up; repeated letters are folded into one.
    for (int seconds = 0; seconds < 1000; seconds += 20) {
        const auto progress = peer.play(3552);
        const char page = progress.at<std::int8_t>(0) == 2 ? 'c'
                          : progress.at<int>(2) > 0        ? 's'
                          : progress.at<int>(6) > 0        ? 'b'
                                                           : 'm';
        if (!pages.ends_with(page)) pages += page;
        server.run("advance 20");
    }
    EXPECT_EQ(pages, "sbmcs") << "sign-up, bets, matches, champion, and anew";
}

TEST_F(Lords, ATournamentIsPlayedOutWhileNobodyAsks) {
    EXPECT_EQ(peer.play(3551, 2000).status, 1000);
    // A thousand rounds of 900 seconds and 240 seconds into the next, which is within the time for
    // bets.
    server.run("advance " + std::to_string(1000 * 900 + 240));
    const auto bracket = peer.play(3552);
    EXPECT_GT(bracket.at<int>(6), 0) << "bets are open in the 1001st round";
    EXPECT_EQ(bracket.at<int>(18 + 48), 1) << "its first player was among the eight of the only round played";
    EXPECT_EQ(get("timesInEight"), 1);
    server.with([](World& world) {
        int champions = 0, inFour = 0;
        // Though 1000 rounds have passed, one champion and four places in the last four, summed
        // over the whole world, show that a single one was played.
        for (const auto& [id, role] : world.roles) champions += role.timesChampion, inFour += role.timesInFour;
        EXPECT_EQ(std::pair(champions, inFour), std::pair(1, 4));
    });
}

TEST_F(Lords, TheBracketKeepsTheStrongestApartAndTheChampionGetsHisPrize) {
    server.withRole([](World&, Role& role) {
        role.signedUp = true;
        role.base.level = 60;
        role.generals.front().powerPoints = role.generals.front().healthPoints = 9000;
    });
    server.run("tournament betting");
    server.with([](World& world) {
        std::vector<int> levels;
        for (const auto id : world.tournament.eight) levels.push_back(world.role(id)->base.level);
        auto strongest = levels;
        std::ranges::sort(strongest, std::greater{});
        // The pairs are 1-8, 4-5, 3-6 and 2-7, so the two strongest can meet only in the last
        // match. Levels are compared instead of ids because roles of equal level may stand in
        // either order.
        for (std::size_t place = 0; const int seed : {1, 8, 4, 5, 3, 6, 2, 7})
            EXPECT_EQ(levels[place++], strongest[std::size_t(seed - 1)]) << "place " << place;
    });
    server.run("tournament champion");
    const auto page = peer.play(3552);
    EXPECT_EQ(page.at<std::uint64_t>(11), peer.roleId);
    server.withRole([&](World&, Role& role) {
        ASSERT_EQ(role.systemMails.front().items.size(), 1u);
        EXPECT_EQ(role.systemMails.front().items[0].count, page.at<int>(7)) << "as the page promises";
    });
}

TEST_F(Lords, AnActivityCountsForASweepAsForAWin) {
    server.run("set level 30");
    server.run("set rewardedLevel 30");
    server.run("give 2 1204 1");
    server.run("activity 1 2");
    server.run("win");
    EXPECT_EQ(peer.play(3201, 110101).status, 1000);
    const int won = get("exp");
    server.withRole([](World&, Role& role) { role.stages[0].stars = 3; });
    EXPECT_EQ(peer.play(3205, 110101, 1).status, 1000);
    // The equation holds only when exp stood at 0 before the win: the win brings the first half,
    // the sweep the second.
    EXPECT_EQ(get("exp"), 2 * won);
}

TEST_F(Lords, ATreasureBowlRaisesTheIncome) {
    const auto hourWith = [&](int bowl) {
        int silver = 0;
        server.withRole([&](World& world, Role& role) {
            world.book(role).winEstate(kFreeShop, 0).earnRate = bowl;
            role.awaySilver = 0;
            // A Book set one hour past the role's own clock settles that hour without advancing
            // the world, so both calls measure 3600 seconds. 900 and ten percent make 990, with 1
            // left for rounding.
            Book(world.rules, role, role.clock + 3600).settle(false);
            silver = role.awaySilver;
        });
        return silver;
    };
    EXPECT_EQ(hourWith(0), 900);
    EXPECT_NEAR(hourWith(10), 990, 1);
}
