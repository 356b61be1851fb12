/*
 * Sends a server false, huge or endless input as a client and checks that sums, stores and
 * connections hold. Requests travel over real sockets through Peer, while server.with reaches into
 * the world to prepare roles and read them back. The fixture enters both players before each test,
 * and their roleIds lead to their state in the world. Most checks therefore look at what is stored
 * for the victim and not at the liar's reply alone.
 */
#include <gtest/gtest.h>
#include <sys/resource.h>

#include <algorithm>
#include <random>

#include "server/GameServer.h"
#include "support/Address.h"
#include "tests/server/Peer.h"

using namespace loopback;

namespace {

constexpr int kShop = 9011;

/// One client tells the server what it likes; another one plays.
struct Liars : testing::Test {
    Liars() {
        victim.enter("victim", "老实人");
        liar.enter("liar", "骗子");
        // Past the guide's lessons he meets other players.
        server.with([&](World& world) { world.role(liar.roleId)->lessons = 3; });
    }
    int silverOf(const Peer& peer) {
        int silver = 0;
        server.with([&](World& world) { silver = world.role(peer.roleId)->base.silver; });
        return silver;
    }
    void setSilver(const Peer& peer, int silver) {
        server.with([&](World& world) { world.role(peer.roleId)->base.silver = silver; });
    }

    const GameServer::Options options = serverOptions();
    GameServer server{options};
    Peer victim{options.address}, liar{options.address};
};

}  // namespace

TEST_F(Liars, PayNoMoreThanTheyHaveAndOnlyToWhoHoldsTheEstate) {
    constexpr int kMost = 2147483647;
    // victimGets is what is left after three limits: the payer's silver, the room below kMost in
    // the owner's purse, and nothing for a negative toll. With kMost - 100 in the purse and kMost
    // offered, only 100 fit.
    const struct {
        int hasVictim, hasLiar, toll;
        bool holds;
        int victimGets;
    } cases[] = {{500, 300, kMost, true, 300},
                 {kMost - 100, kMost, kMost, true, 100},
                 {500, 300, -kMost, true, 0},
                 {500, 300, 200, false, 0}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.toll);
        server.with([&](World& world) {
            Role& owner = *world.role(victim.roleId);
            world.book(owner).winEstate(kShop, 0).secondCountdown = 0;
            owner.combatMails.clear();
        });
        // The explicit widths matter: play packs each field with the size of its type, so a bare 1
        // would take four bytes instead of one and shift those behind it.
        const auto found = liar.play(3110, 4, 2, kShop, std::uint8_t{1}, std::uint8_t{0}, std::uint16_t{2});
        ASSERT_EQ(found.at<std::uint64_t>(65), victim.roleId);
        EXPECT_EQ(found.at<std::int32_t>(101), 980) << "the toll that the owner's panel shows";
        // The estate is lost between search and payment, so the liar pays on an answer that was
        // true when he got it.
        if (!c.holds) server.with([&](World& world) { world.role(victim.roleId)->estates.clear(); });
        setSilver(victim, c.hasVictim);
        setSilver(liar, c.hasLiar);
        liar.play(3111, victim.roleId, kShop, c.toll, 0);
        victim.play(6003, std::uint64_t{0}, 2);  // a toll is collected by deleting its mail
        EXPECT_NEAR(silverOf(victim), c.hasVictim + c.victimGets, 2) << "the shop earns, too";
    }
}

/// Requests of sound length whose numbers mean something here and there. The checker for undefined behaviour watches.
TEST_F(Liars, OverflowNoNumber) {
    std::mt19937 dice(7);
    const std::vector<std::int32_t> words{0,    0,    1,      1,      2,    3,    3003,       3001,
                                          9002, 1201, 110101, 110102, 4001, 9011, 2147483647, -2147483647 - 1,
                                          -1,   1000, 50000,  30030,  5001, 2001, 1005,       int(victim.roleId)};
    const auto refill = [this] {
        server.withRole([](World& world, Role& role) {
            role.base.level = role.rewardedLevel = 60;
            role.base.silver = role.base.gold = role.base.military = role.base.mobility = 2147483647;
            role.props.clear();
            for (const int code : {9002, 1201, 4001, 30030, 1002, 1003, 1005, 2001, 2031, 1204})
                world.book(role).addProp(code, 2147483647);
            world.book(role).openStage(110101).stars = 3;
            world.book(role).openStage(110101).attackCount = 9;
            world.book(role).winEstate(kShop, 0);
        });
    };
    for (int command = 3003; command < 7000; ++command) {
        const Row* row = findRow(command);
        if (!row) continue;
        refill();
        for (int round = 0; round < 200; ++round) {
            // A row with items gets one to three of them behind its fixed part. A size of 10 with
            // itemSize 4 and count 2 makes a body of 18 bytes; words fill bytes 0 to 15 and the
            // last two stay zero.
            std::string body(std::size_t(row->size), '\0');
            const int count = row->itemSize ? 1 + int(dice() % 3) : 0;
            body.resize(body.size() + std::size_t(row->itemSize * count));
            for (std::size_t at = 0; at + 4 <= body.size(); at += 4)
                std::memcpy(&body[at], &words[dice() % words.size()], 4);
            // Count and role id go in after the random words, which would otherwise overwrite them
            // and make the request's length or its sender wrong.
            if (row->itemSize) body[std::size_t(row->countAt)] = char(count);
            if (row->roleAt >= 0) std::memcpy(&body[std::size_t(row->roleAt)], &liar.roleId, sizeof liar.roleId);
            ASSERT_NE(liar.ask(command, body).status, -1) << command;
        }
        ASSERT_GE(silverOf(victim), 0) << command;
    }
    EXPECT_EQ(server.faults(), std::vector<std::string>());
}

TEST_F(Liars, OverflowNoNumberWithWhatTheyToldBefore) {
    constexpr int kMost = 2147483647;
    const auto win = [&](int type, int code, int count) {
        liar.play(3114, std::uint8_t{2}, 4, 5, std::uint8_t{1}, std::uint8_t{1}, type, code, count);
    };
    win(AchievementReward::kProp, 1003, kMost);
    liar.play(3109, 1003, kMost);  // packs
    liar.play(3504, std::uint8_t{1}, std::uint8_t{0}, std::uint8_t{1}, int{AchievementReward::kGeneral}, 3002, kMost);
    liar.play(3104, 3002, 0, 0);  // his next grade
    // Two times -2147483647 is -4294967294, below the lowest int of -2147483648, so the second one
    // can't simply be added.
    for (int i = 0; i < 2; ++i) win(AchievementReward::kMobility, 0, -kMost);
    EXPECT_EQ(liar.play(3502, 1, 0).at<int>(0), kMost) << "stamina up to its maximum";
}

TEST_F(Liars, WhoSendsAnEndlessLineIsSentAway) {
    for (const auto& [port, answer] : {std::pair{options.httpPort, "HTTP/1.1 400"}, {options.controlPort, ""}}) {
        Peer endless(options.address);
        endless.call(port);
        for (int i = 0; i < 100; ++i) endless.write(std::string(1000, 'a'));
        EXPECT_EQ(endless.take(1 << 20, 20000).substr(0, 12), answer) << port;
        EXPECT_TRUE(endless.isOver()) << port;
    }
}

TEST_F(Liars, FillNobodysMemoryWithLetters) {
    for (int i = 0; i < 100; ++i)
        liar.ask(6004, Peer::pack(liar.roleId) + Peer::text("骗子", 16) + Peer::pack(victim.roleId) +
                           Peer::text(std::to_string(i), 32) + Peer::text("", 256));
    server.with([&](World& world) {
        const auto& letters = world.role(victim.roleId)->playerMails;
        EXPECT_LE(letters.size(), 60u);
        // The newest letter stands in front, so the limit has to drop the oldest ones.
        EXPECT_EQ(letters.front().title, "99");
    });
}

TEST_F(Liars, WhoTakesAllConnectionsKeepsNobodyFromPlayingOn) {
    rlimit before{}, few{};
    getrlimit(RLIMIT_NOFILE, &before);
    // The soft limit alone is lowered, for the hard one can't be raised again without privileges.
    // Client and server ends share this process: 90 connections need up to 180 descriptors besides
    // those already open.
    few = {200, before.rlim_max};
    // The peers are copied while they have no socket; copies of an open one would each close the
    // same descriptor.
    std::vector<Peer> crowd(90, Peer(options.address));
    setrlimit(RLIMIT_NOFILE, &few);
    for (Peer& one : crowd) one.call(options.gamePort);
    EXPECT_EQ(victim.play(3003).status, 1000);
    EXPECT_TRUE(crowd.back().isOver()) << "the last ones are sent away, and don't wait for ever";
    // Only EXPECT is used above, as a failed ASSERT would return and leave the limit at 200 for
    // the tests that follow.
    setrlimit(RLIMIT_NOFILE, &before);
}
