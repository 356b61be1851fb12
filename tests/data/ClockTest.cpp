/*
 * Feeds seconds to CGameSchedule, directly through timer or by letting the stage run, and checks
 * what they do to stamina, countdowns, estates and the dungeon's day. The fixture starts with a
 * new store and schedule, while the last two tests go through a Session with its server. Several
 * countdowns act a tick late: one that reaches zero has its effect with the tick after. The code
 * also replaces time(), so that adding to ahead moves the program's clock forward.
 */
#include <gtest/gtest.h>

#include <ctime>

#include "data/CGameSchedule.h"
#include "data/DataService.h"
#include "data/RoleNetDataCheck.h"
#include "net/NetService.h"
#include "support/Session.h"
#include "tool/ChaptersInfoUtils.h"
#include "tool/GameRoleCfgUtils.h"
#include "tool/SystemCfgUtils.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"

namespace {

std::time_t ahead = 0;  // how far the computer's clock is set forward

struct ClockTest : testing::Test {
    ClockTest() {
        DataService::reset();
        store = DataService::getInstance();
        role = store->getGameRole();
        CGameSchedule::reset();
        clock = CGameSchedule::getInstance();
    }
    EstateModule& estate(int occupied, int earning) {
        store->addEstate({.buildingCode = 99999, .earnCountdown = earning, .occupyTime = occupied});
        return *store->getEstateList().back();
    }

    Stage stage;
    DataService* store;
    GameRoleModule* role;
    CGameSchedule* clock;
};

}  // namespace

// The program's own definition is found before that of the library.
extern "C" std::time_t time(std::time_t* copy) noexcept {
    // Read from clock_gettime, since asking time() here would call this very function again.
    timespec now{};
    clock_gettime(CLOCK_REALTIME, &now);
    return copy ? *copy = now.tv_sec + ahead : now.tv_sec + ahead;
}

TEST_F(ClockTest, StaminaGrowsWhileTheGameRuns) {
    const int period = SystemCfgUtils::shareInstance()->getCfgIntValue("gamerole_mobility_time") * 60;
    role->mobility_max = 2;
    // No room for military orders: their countdown still starts again, but the count stays at 0.
    role->military_max = 0;
    role->mobility_time = role->military_time = 1;
    stage.seconds(1.1);
    EXPECT_EQ(role->mobility, 0);  // the point comes with the tick after the countdown's end
    stage.seconds(1);
    EXPECT_EQ(role->mobility, 1);
    EXPECT_EQ(role->getMilitary(), 0);
    EXPECT_GT(role->military_time, 1);

    // The fraction is dropped: 1.7 seconds take one from the countdown that restarted at period.
    clock->timer(1.7f);
    EXPECT_EQ(role->mobility_time, period - 1);
    role->mobility_time = 0;
    clock->timer(1);
    EXPECT_EQ(role->mobility, 2);
    // Already at the maximum of 2, so even more than a whole period adds nothing and the countdown
    // rests at its full length.
    clock->timer(1 + period);
    EXPECT_EQ(role->mobility, 2);
    EXPECT_EQ(role->mobility_time, period);
}

TEST_F(ClockTest, HoursAwayBringWhatHoursOfPlayBring) {
    const auto grown = [&](int ticks, int secondsOfATick) {
        role->mobility_time = role->military_time = 100;
        role->mobility = role->military = 5;
        for (; ticks > 0; --ticks) clock->timer(static_cast<float>(secondsOfATick));
        return std::array{role->mobility, role->mobility_time, role->military, role->military_time};
    };
    role->mobility_max = 20;
    role->military_max = 12;
    // A point takes the countdown plus one tick. From 100 the first comes at second 101, and with
    // a period of 360 the next at 462, so 461 and 462 lie on either side of it. In 5000 seconds 14
    // points fit (101 + 13 x 361 = 4794), which turns 5 into 19, while military orders stop at
    // their maximum of 12.
    for (const int seconds : {100, 101, 461, 462, 4000, 5000})
        EXPECT_EQ(grown(1, seconds), grown(seconds, 1)) << seconds;
    EXPECT_EQ(role->mobility, 19);
    EXPECT_EQ(role->military, 12);
}

TEST_F(ClockTest, CountdownsOfTheRole) {
    role->free_jinnang_time = 1;
    role->second_jinnang_time = 1;
    role->protect_time = 5;
    role->tavern_time = 1;
    clock->timer(3);
    EXPECT_EQ(role->free_jinnang_time, 0);
    EXPECT_EQ(role->second_jinnang_time, 0);
    EXPECT_EQ(role->free_jinnang_ready, 0);
    EXPECT_EQ(role->protect_time, 2);
    // This one isn't stopped at zero: 1 - 3 gives -2, and once below zero it no longer moves.
    EXPECT_EQ(role->tavern_time, -2);
    clock->timer(1);
    EXPECT_EQ(role->free_jinnang_ready, 1);
    EXPECT_EQ(role->tavern_time, -2);
}

TEST_F(ClockTest, EstatesEarnAndBecomeFree) {
    GameRoleCfgInfo row;
    ASSERT_TRUE(GameRoleCfgUtils::shareInstance()->getRoleInfo(role->level, row));
    // One above the cap, so that the payment shows: it brings the silver down to maxTongbi, while
    // a tick without payment leaves it.
    role->setSliver(row.maxTongbi + 1);
    EstateModule& held = estate(100, 1);
    EstateModule& ending = estate(1, 30);
    clock->timer(1);
    EXPECT_GT(role->getSliver(), row.maxTongbi);
    EXPECT_FALSE(stage.wasPosted(news::kEstateFlag));
    clock->timer(1);
    EXPECT_EQ(role->getSliver(), row.maxTongbi);
    EXPECT_EQ(held.earnCountdown, 60);
    EXPECT_EQ(held.occupyTime, 98);
    EXPECT_EQ(ending.earnCountdown, 0);
    EXPECT_TRUE(stage.wasPosted(news::kEstateFlag));
}

TEST_F(ClockTest, DayOfTheDungeonChangesOnlyForARole) {
    NetService* net = NetService::getInstance();
    const int sent = net->getCurSequnce();
    role->fuben_time = 1;
    clock->timer(5 * 3600);  // back from the background, on the login screen
    clock->timer(1);
    stage.seconds(301);
    EXPECT_EQ(net->getCurSequnce(), sent);
    EXPECT_GT(role->fuben_time, -86400);

    store->setGameRoleID(7);
    role->fuben_time = 1;
    auto& stages = ChaptersInfoUtils::shareInstance()->getData()->at(0).points.at(0).sections;
    stages[0].attacksLeft = 0;
    // This tick crosses the end, but the refill waits for the next one. The three days don't pile
    // up: plain counting would give 1 - 259200 - 1, yet fuben_time ends at -86400, a single day.
    clock->timer(3 * 86400);  // however long he was away
    EXPECT_EQ(stages[0].attacksLeft, 0);
    clock->timer(1);
    EXPECT_EQ(stages[0].attacksLeft, stages[0].attackMax);
    EXPECT_EQ(role->fuben_time, -86400);
}

TEST_F(ClockTest, HoursOnTheLoginScreenEndNoDayOfTheRole) {
    constexpr int kDice = 1001;  // a daily task
    // These hours pass before a role is set, so the tick after must not wipe the daily progress.
    clock->timer(5 * 3600);
    store->setGameRoleID(7);
    CAchievementManager::getInstance()->addCompleteProgress(kDice, 0, 1);
    clock->timer(1);
    EXPECT_EQ(CAchievementManager::getInstance()->getCompleteProgress(kDice, 0), 1);
}

TEST_F(ClockTest, RoleCheckNamesWhatDiffersFromTheServer) {
    role->setGold(90);
    MemWR body;
    LOAD_GAME_ROLE::DOWN_DATA{.gold = 100, .exp = 3'000'000'000}.write(body);
    FullMessage reply{.status = 1000, .body = {body.getMemData(), body.getMemData() + body.getWriteLength()}};
    RoleNetDataCheck::getInstance()->checkRoleData(nullptr, reply);
    stage.waitFor("\"\"元宝\"不一致！！ 服务器 100, 本地 90\"");
    EXPECT_TRUE(stage.wasLogged("\"经验\"不一致！！ 服务器 3000000000, 本地 0"));
    EXPECT_TRUE(stage.wasLogged("两者相差了 -10 "));

    role->setSliver(1);
    reply.body.pop_back();
    RoleNetDataCheck::getInstance()->checkRoleData(nullptr, reply);
    EXPECT_FALSE(stage.wasLogged("银币"));
}

TEST(Return, AfterAWhileBringsWhatTheEstatesHaveEarned) {
    Session session;
    const auto silverAfter = [&](int seconds) {
        CGameSchedule::getInstance()->endSchedule();
        ahead += seconds;
        CGameSchedule::getInstance()->beginSchedule();
        session.settle();
        return role()->sliver;
    };
    // The extra 100 exist on the server alone, so the client's silver shows whether the return
    // fetched it: 200 seconds away don't, 300 do.
    const int before = role()->sliver;
    session.server.run(strFormat("set silver %d", before + 100));
    EXPECT_EQ(silverAfter(200), before);
    EXPECT_EQ(silverAfter(300), before + 100);
}

TEST(Midnight, BringsWhoIsOnlineWhatALoginBrings) {
    Session session;
    // Leaves five seconds of the day, so that six more, first on the server and then on the
    // client, go past midnight.
    session.server.run(strFormat("advance %d", ::role()->fuben_time - 5));
    session.server.run("push pay 20");  // a month card
    session.server.run("push pay 21");
    session.server.withRole([](auto&, auto& lord) {
        lord.today.monthCard = true;
        lord.base.freeJinnangCount = 0;
    });
    session.reload();
    game()->registPayResult({game(), &GameService::recvPayResult});  // as the hub does
    session.server.run("advance 6");
    session.settle();
    session.server.run("push pay 22");  // the client's day still lasts
    ASSERT_TRUE(session.stage.waitUntil([] { return game()->getBuyRecord().contains(22); }));
    CGameSchedule::getInstance()->timer(6);
    CGameSchedule::getInstance()->timer(1);
    session.settle();
    const std::string online = Session::belongings();
    session.reload();
    EXPECT_EQ(online, Session::belongings());
}
