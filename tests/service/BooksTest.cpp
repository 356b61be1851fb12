/*
 * Plays a stretch of the game against the test server and checks that the role's belongings are
 * the same before and after a new login. A Lord prepares the role on the server and loads it into
 * the client. The tests then send requests through ask(), let the service's parsers book the
 * replies, and repeat by hand what a screen books itself, such as mobility spent.
 * expectAgreement() comes last, so a booking made twice or left out on one side shows as a
 * difference.
 */
#include <gtest/gtest.h>

#include "scene/welcomescene/uiLogin/sceneHome/achievement/CAchievementManager.h"
#include "support/Session.h"
#include "uiLogin/LoginService.h"

/// The client and the server book everything by themselves; a new login shows whether they came to the same.

namespace {

// The text has to be taken before login(), which loads the server's state over the client's.
// Replies still on their way at this point would make the two differ for that reason alone.
void expectAgreement(Session& session) {
    const std::string held = Session::belongings();
    session.login();
    EXPECT_EQ(held, Session::belongings());
}

/// A rich lord of level 30, whom nothing in a test lifts to the next level.
struct Lord : Session {
    // The lines in more run after the defaults and so override them, as OfALevelWon does with
    // level 4. The rewarded level equals the level, so that no level reward is due.
    explicit Lord(std::initializer_list<const char*> more = {}) {
        for (const char* line : {"set level 30", "set rewardedLevel 30", "set silver 200000", "set gold 5000"})
            EXPECT_EQ(server.run(line), "ok");
        for (const char* line : more) EXPECT_EQ(server.run(line), "ok") << line;
        reload();
    }
    const Json::Value& stageRow(int code) {
        // Static, so that the rules are built once and the returned reference stays valid after
        // the call.
        static const loopback::Rules rules;
        return rules.stage(code);
    }
    /// A fight with what the chapter map does after it.
    void fight(const char* outcome) {
        // The outcome has to be set before the request that it is meant for. The parser books what
        // is in the report; military and the role's experience are booked here, after a lost fight
        // too.
        server.run(outcome);
        game()->revBarrialFighting(110101, ask([](auto& done) { game()->barrialFighting(110101, done); }));
        role()->subMilitary(stageRow(110101)["needMilitary"].asInt());
        role()->addExp(stageRow(110101)["gameroleExp"].asInt());
    }
    void use(int code, int count) {
        // Waits until the count has fallen by exactly the number used, because only then has the
        // reply been booked and may the next step follow.
        const int before = game()->getPropCnt(code);
        game()->propUsed(code, count, {game(), &GameService::revPropUsed});
        EXPECT_TRUE(stage.waitUntil([&] { return game()->getPropCnt(code) == before - count; })) << code;
    }
};

}  // namespace

// One 4001 gives three uses and there are three fights, so both sides have to count the buff down
// to nothing, over wins and a loss alike.
TEST(Books, OfFights) {
    Lord lord({"give 2 4001 3"});
    lord.use(4001, 1);
    for (const char* outcome : {"win", "lose", "win"}) lord.fight(outcome);
    expectAgreement(lord);
}

TEST(Books, OfALevelWon) {
    Lord lord({"set silver 90000", "set level 4", "set rewardedLevel 4", "set exp 755"});
    // The reward for the new level comes as a push, so its handler must be registered before the
    // fight, and the comparison has to wait until reward_level has followed the level to 5.
    game()->registLevelUpRewardPush({game(), &GameService::recvLevelUpReward});
    lord.fight("win");
    EXPECT_EQ(role()->level, 5);
    EXPECT_TRUE(lord.stage.waitUntil([] { return role()->reward_level == 5; }));
    expectAgreement(lord);
}

TEST(Books, OfProps) {
    Lord lord({"give 2 4001 9", "give 2 4021 2", "give 2 1006 3", "give 2 1009 2", "give 2 2002 2", "give 2 1003 1",
               "give 2 5001 1", "give 2 9012 10", "set mobility 10", "set military 5"});
    lord.use(4001, 2), lord.use(4021, 1), lord.use(4001, 3);
    lord.use(1006, 3), lord.use(1009, 2), lord.use(2002, 2), lord.use(1003, 1), lord.use(5001, 1);
    game()->delProp(9012, 10);  // the tavern takes the bottles itself
    lord.ask([](auto& done) {
        // A reward is a type, a field left at 0, a code and a count: five of prop 30010, then 300
        // silver.
        game()->usePropsToGetReward(9012, 10, {{2, 0, 30010, 5}, {5, 0, 0, 300}, {3, 0, 0, 20}}, done);
    });
    expectAgreement(lord);
}

TEST(Books, OfSealsAndSweeps) {
    Lord lord({"give 2 4101 20", "give 2 1204 5"});
    lord.fight("win");
    // stages[0] exists only because of the fight above. The stars are changed on the server alone,
    // so the client needs the reload to learn of them.
    lord.server.withRole([](auto&, auto& role) { role.stages[0].stars = 3; });
    lord.reload();
    MINT_MARK_UNLOCK_WORK::DOWN_DATA unlocked;
    EXPECT_TRUE(
        game()->revMintMarkUnLock(unlocked, lord.ask([](auto& done) { game()->mintMarkUnlock({.type = 1}, done); })));
    MINT_MARK_LEVEL_UP_WORK::DOWN_DATA raised;
    for (int i = 0; i < 3; ++i)
        EXPECT_TRUE(game()->revMintMarkLevelup(
            raised, lord.ask([](auto& done) { game()->mintMarkLevelup({.type = 1, .level = 1}, done); })));
    ONE_KEY_CLEAR_FUBEN_WORK::DOWN_DATA swept;
    EXPECT_TRUE(game()->revOneKeyClearFuben(
        swept, lord.ask([](auto& done) { game()->oneKeyClearFuben({.stageCode = 110101, .times = 2}, done); })));
    role()->subMilitary(2 * lord.stageRow(110101)["needMilitary"].asInt());  // as the stage's pop-up does
    // One 1204 for each of the two sweeps, so three of five are left.
    game()->delProp(1204, 2);
    expectAgreement(lord);
}

TEST(Books, OfTheStreet) {
    Lord lord({"set silver 2000000000"});  // more than he can hold
    EXPECT_LT(role()->getSliver(), 2000000000);
    EXPECT_EQ(lord.ask([](auto& done) { game()->applyBudokai(50000, done); }).status, 1000);
    const auto* rival = game()->PaseSearchResult(
        lord.ask([](auto& done) { game()->searchOtherPlayerEstate(4, 2, 9011, 1, 0, 2, done); }));
    ASSERT_NE(rival, nullptr);
    role()->subMobility(1);  // the walk ends
    // The reply isn't given to a parser, so the toll leaves the client's silver only through
    // subSliver() below.
    lord.ask([&](auto& done) { game()->tollPay(rival->toll, 9011, false, done); });
    role()->subSliver(rival->toll);

    lord.server.run("win");
    game()->revPlayerFighting(lord.ask(
        [&](auto& done) { game()->playerFighting(rival->ownerId, 1, rival->toll, rival->silver, 9011, done); }));
    // With the walk before and the event after it, the test takes 1 + 3 + 1 = 5 mobility by hand.
    role()->subMobility(3);

    PUBLIC_BUILDING_REPORT::UP_DATA event{.street = 2, .tileX = 4, .tileY = 5, .direction = 1};
    event.items = {{AchievementReward::kSilver, 0, 0, 300}};
    lord.ask([&](auto& done) { game()->pbReport(event, done); });
    role()->addSliver(300);
    role()->subMobility(1);
    expectAgreement(lord);
}

TEST(Books, OfWhatIsEarnedWhileTheTotalIsOnItsWay) {
    Lord lord;
    const std::pair<int, std::function<void()>> totals[] = {
        {3505, [] { game()->getEstateSiliver(); }},
        {3003, [] { LoginService::getInstance()->LoadGameRole(); }},
    };
    for (const auto& [command, ask] : totals) {
        SCOPED_TRACE(command);
        // Holds back one reply to the command while the exchange is made and booked. The total
        // that arrives late may be older than the exchange, and taking it over as it stands could
        // lose the 20000 silver.
        lord.server.run("hold " + std::to_string(command) + " x1");
        ask();
        lord.ask([](auto& done) { game()->querySiliverExchange(3, 10, done); });
        role()->addSliver(20000);
        role()->subGold(10);
        lord.server.run("release " + std::to_string(command));
        for (int round = 0; round < 2; ++round) lord.settle();  // it is asked for once more
        expectAgreement(lord);
    }
}

TEST(Books, OfTheShopAndGifts) {
    Lord lord({"set mobility 10", "push mail 贺礼 恭喜 5,0,777 2,9002,3"});
    // The goods, their price and the purchase record are entered by hand, as this reply isn't
    // parsed. The gold taken by hand comes to 12 + 20 + 10 = 42; the black market and the
    // turntable are left to their parsers.
    lord.ask([](auto& done) { game()->buyComminity(1, 2, 2, done); });
    role()->subGold(12);
    game()->addProp({.code = 1001, .count = 2});
    game()->getBuyRecord()[1] = {.id = 1, .count = 2};
    lord.ask([](auto& done) { game()->buyMobilt(done, {.count = 5, .price = 20}); });
    role()->mobility = role()->mobility_max;
    role()->subGold(20);
    lord.ask([](auto& done) { game()->querySiliverExchange(3, 10, done); });
    role()->addSliver(20000);
    role()->subGold(10);
    BUY_BLACK_MARKET_PROP::DOWN_DATA goods;
    EXPECT_TRUE(game()->revBuyBlackMarketProp(lord.ask([](auto& done) { game()->buyBlackMarketProp({.no = 1}, done); }),
                                              &goods));
    BuyTurntableModule reel;
    EXPECT_TRUE(game()->revBuyTurntableNum(lord.ask([](auto& done) { game()->buyTurntableNum(done); }), &reel));

    SEVEN_GIFT::DOWN_DATA gift;
    EXPECT_TRUE(game()->revSevenGifts(lord.ask([](auto& done) { game()->getSevenGifts(done); }), &gift));
    ++role()->seven_day, role()->seven_day_flag = true;
    AchievementReward::UP_DATA claim{.code = 2003, .times = 0};
    game()->revRewardByTimes(lord.ask([&](auto& done) { game()->getRewardByTimes(claim, done); }));
    // The mail pushed at the start carries 777 silver and three of prop 9002, hence the 2 expected
    // below. If it hasn't arrived, at() throws and ends the test here.
    SmsLoadSysEmailModule* mail = game()->getSysEmails().at(0);
    std::vector<ExtractSmsAppendixModule> attachments;
    EXPECT_EQ(game()->revExtactSmsAppendix(
                  attachments, lord.ask([&](auto& done) { game()->extractSmsAppendix(mail->id, 0, done); })),
              2);
    mail->readFlag = mail->takenFlag = 1;
    // There has to be a champion before he can be worshipped.
    lord.server.run("tournament champion");
    WorshipCHampionModule worship;
    game()->revWorshipChampion(lord.ask([](auto& done) { game()->worshipChampion(3, done); }), &worship);
    EXPECT_FALSE(worship.items.empty());
    expectAgreement(lord);
}
