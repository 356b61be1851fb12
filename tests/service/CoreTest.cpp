/*
 * Checks the basics that the other parts of the game build on: finding generals and props by code,
 * the messages for failed replies, and a session with the test server from a request to the state
 * after the next login. The GameService tests fill the store by hand and call the parsers
 * directly. The Session tests send real requests, let time pass on the stage and then compare the
 * client, the server and the screen.
 */
#include <gtest/gtest.h>

#include "base/GlobalFunction.h"
#include "game/CBFun.h"
#include "support/Session.h"

TEST(GameService, FindsGeneralsAndPropsByCode) {
    Stage stage;
    DataService::reset();
    DataService::getInstance()->initGeneralInfoList();
    // 0 and -1 both stand for no known street and give 12; a real one such as 5 is returned as it
    // is.
    for (const auto& [street, known] : {std::pair{0, 12}, {-1, 12}, {5, 5}}) {
        role()->street_id = static_cast<std::int8_t>(street);
        EXPECT_EQ(game()->getStreetID(), known);
    }
    game()->addGeneral({.generalCode = 3003, .hierarchy = 3});
    game()->addGeneral({.generalCode = 3003, .hierarchy = 1});  // stays beside the better one
    EXPECT_EQ(game()->getGeneral(3003)->hierarchy, 1);
    EXPECT_EQ(game()->getGeneral(3002), nullptr);

    // A negative count is a debt that enters the sum: -1 + 3 + 5 = 7. Taking away 3 passes over
    // the debt, uses up the first heap and drops it from the list; the next 3 come from the
    // second, which keeps 5 - 3 = 2.
    PropModule owed{.code = 9001, .count = -1}, first{.code = 9001, .count = 3}, second{.code = 9001, .count = 5};
    game()->getPropList() = {&owed, &first, &second};
    EXPECT_EQ(game()->getProp(9001), &owed);
    EXPECT_EQ(game()->getPropCnt(9001), 7);
    game()->delProp(9001, 3);
    EXPECT_EQ(game()->getPropList(), (std::vector{&owed, &second}));
    game()->delProp(9001, 3);
    EXPECT_EQ(second.count, 2);
}

TEST(GameService, SaysWhatWentWrong) {
    Stage stage;
    DataService::reset();
    DataService::getInstance()->initGeneralInfoList();
    game()->addGeneral({.generalCode = 3003});
    // The tag equals the sequence of the refused reply below, which ties that reply to this
    // general.
    game()->getGeneral(3003)->tag = 7;
    const FullMessage refused{.sequence = 7, .status = 1009}, empty{.status = 1000};
    QueryArenaModule arena;
    WorshipCHampionModule worship;
    MINT_MARK_LEVEL_UP_WORK::DOWN_DATA seal;
    // A case with an empty toast or line isn't checked for one, so each row names only what it is
    // sure to bring. Status 1000 alone doesn't make a success: a missing body, an unknown state 7
    // and a pay result of 0 are reported too.
    const struct {
        std::function<void()> happen;
        std::string toast, line;
    } cases[] = {
        {[&] { game()->recvGeneralsTrainInfo(nullptr, refused); }, "训练立即完成失败", "训练立即完成失败 ====="},
        {[&] { game()->revPropUsed(nullptr, refused); }, "道具使用失败", ""},
        {[&] { game()->revAchievement(refused); }, "查询成就进度失败", ""},
        {[&] { game()->revRewardByTimes(refused); }, "", "领取成就奖励失败了 角色id: "},
        {[&] { game()->revBudokaiProgress(refused, &arena); }, "获取擂台进度失败!", ""},
        {[&] { game()->revBudokaiProgress({.status = 1000, .body = {7}}, &arena); }, "", "错误的校场状态 7"},
        {[&] { game()->revWorshipChampion(refused, &worship); }, "膜拜失败", ""},
        {[&] { game()->revGetEstateSiliver(nullptr, refused); }, "", "收取房产银币失败了！！！！！！！"},
        {[&] { game()->PaseSearchResult(empty); }, "", "body can't be nil!"},
        {[&] { game()->revMintMarkLevelup(seal, empty); }, "", "Quelta-Warning: revMintMarkLevelup body is nil!"},
        {[&] { game()->recvPayResult(nullptr, {.status = 1000, .body = {0}}); }, "付费失败", ""},
        {[&] { game()->addJiangli({.type = AchievementReward::kGold, .count = 5}); }, "金元宝+5", ""},
    };
    for (const auto& [happen, toast, line] : cases) {
        happen();
        EXPECT_TRUE(toast.empty() || stage.waitFor("\"" + toast + "\""));
        EXPECT_TRUE(line.empty() || stage.wasLogged(line)) << line;
    }
}

TEST(Session, RefusalIsShownToThePlayer) {
    Session session;
    const auto text = "\"" + GlobalFunction::getMsgCode(1009) + "\"";
    // The text must not be on the screen beforehand, or the wait below would succeed without the
    // refusal.
    session.stage.frames(2);
    EXPECT_EQ(session.stage.driver.find(text), nullptr);
    // Refuses just one request, so the same step sent again is accepted and only then changes the
    // server's 0 to 1101.
    session.server.run("refuse 3602 1009 x1");
    game()->SaveGuideStep(1101, {CBFun::getInstance(), &CBFun::NetCB_Fun});
    EXPECT_TRUE(session.stage.waitFor(text));
    EXPECT_EQ(session.server.run("get guideStep"), "0");
    EXPECT_EQ(session.ask([](auto& done) { game()->SaveGuideStep(1101, done); }).status, 1000);
    EXPECT_EQ(session.server.run("get guideStep"), "1101");
}

TEST(Session, FormationIsThereAfterTheNextLogin) {
    Session session;
    // One entry for each of the nine cells; those without a code stay empty. The same cells are
    // saved for attack and defence, and the checks after the login look at the general in one and
    // his mark in the other.
    std::vector<Embattle_Set> cells(9);
    cells[7].code = 3003;
    cells[7].mint_mark[mmet_di].type = MintMarkType(5);
    for (const auto mode : {em_attack, em_defence}) {
        EXPECT_TRUE(
            game()->revEmbattleSetting(session.ask([&](auto& done) { game()->embattleSetting(cells, mode, done); })));
    }
    const std::string before = Session::belongings();
    session.login();
    EXPECT_EQ(role()->attack_code[7], 3003);
    EXPECT_EQ(role()->defence_di[7], 5);
    EXPECT_EQ(Session::belongings(), before);
}

TEST(Session, SeveralUsesOfPropsCanBeOnTheirWay) {
    Session session;
    session.server.run("give 2 4001 6");
    session.server.run("give 2 1203 2");
    session.reload();
    const ReplyCallback used{game(), &GameService::revPropUsed};
    // Both requests leave before either is answered. Waiting for the second is enough: by then the
    // first must be booked as well, with 6 - 5 = 1 left. The five make a single buff of 15 uses,
    // three for each, and 1203 adds none.
    game()->propUsed(4001, 5, used);
    game()->propUsed(1203, 1, used);
    EXPECT_TRUE(session.stage.waitUntil([] { return game()->getPropCnt(1203) == 1; }));
    EXPECT_EQ(game()->getPropCnt(4001), 1);
    ASSERT_EQ(game()->getBuffList().size(), 1u);
    EXPECT_EQ(game()->getBuffList()[0]->count, 15);
    EXPECT_TRUE(session.stage.wasPosted(news::kPropsChanged));
}

TEST(Session, StageFightBringsItsReportRewardsAndStars) {
    Session session;
    session.server.run("win");
    // The formation has to reach the server before the fight, since it decides who attacks; the
    // single general in it is the one attacker found in the saved report.
    EXPECT_TRUE(game()->revEmbattleSetting(session.ask([](auto& done) {
        std::vector<Embattle_Set> cells(9);
        cells[4].code = 3003;
        game()->embattleSetting(cells, em_attack, done);
    })));
    // Noted before the reply is parsed, because parsing books the rewards.
    const int silver = role()->sliver;
    game()->revBarrialFighting(110101, session.ask([](auto& done) { game()->barrialFighting(110101, done); }));
    AttackRecord fought, saved;
    game()->getAttackRecord(fought);
    EXPECT_GT(fought.actions.size(), 1u);
    EXPECT_GT(role()->sliver, silver);
    ASSERT_EQ(game()->getBarrialList().size(), 1u);
    EXPECT_EQ(game()->getBarrialList()[0]->stars, fought.stars);
    EXPECT_GT(fought.stars, 0);

    // Reads the stored report back into the service, replacing the record of the fight, which is
    // why that was copied to fought first.
    game()->readLocalFightingRecord(0);
    game()->getAttackRecord(saved);
    EXPECT_EQ(saved.actions.size(), fought.actions.size());
    EXPECT_EQ(saved.attackers.size(), 1u);
    EXPECT_EQ(saved.attackerName, role()->name);
}

TEST(Session, HeartbeatsAreAnswered) {
    Session session;  // finds heartbeats with a body wrong
    // Lets enough time pass for a heartbeat to fall due.
    session.stage.seconds(51);
    EXPECT_TRUE(session.stage.driver.waitLog("recv main heart beat")) << session.stage.driver.error();
}
