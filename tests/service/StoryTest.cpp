/*
 * Plays one account through its days against the loopback server. Each step sends a request and
 * then books the result in the local store, through the game's handler or by hand where a screen
 * would do it. expectSame then throws the store away, loads it again from the server and compares
 * both as text, so a step that is booked differently on the two sides fails under its own name.
 * The four acts share one Session and build on each other, so their order matters. Commands given
 * to the server directly change its books only, and need a reload before play goes on.
 */
#include <gtest/gtest.h>

#include <ctime>

#include "base/GlobalFunction.h"
#include "support/Session.h"
#include "tool/ChaptersInfoUtils.h"
#include "tool/GameRoleCfgUtils.h"
#include "tool/HierarchyCfgUtils.h"
#include "tool/MonsterCfgUtils.h"
#include "tool/PropsInfoUtils.h"
#include "tool/SystemCfgUtils.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"
#include "uiLogin/sceneHome/generals/GeneralShared.h"

namespace {

using Done = const ReplyCallback&;

/// A player's days. Each step books what its screen books, so that the store and the server must agree in the end.
struct StoryTest : testing::Test {
    // The session member is built before this body runs, so the login is already done when the
    // handlers are registered.
    StoryTest() { hearPushes(); }

    /// As the home scene does.
    static void hearPushes() {
        game()->registSysEmailPush({game(), &GameService::recvSysEmail});
        game()->registCombatEmailPush({game(), &GameService::recvCombatEmail});
        game()->registFriendEmailPush({game(), &GameService::recvFriendEmail});
        game()->registApplyFriendVerify({game(), &GameService::recvAuthInfo});
        game()->registLevelUpRewardPush({game(), &GameService::recvLevelUpReward});
        game()->registPayResult({game(), &GameService::recvPayResult});
    }

    // Sends one request and insists on status 1000. The failure names the command, and the reply
    // is returned either way, so callers go on with it.
    FullMessage good(const std::function<void(Done)>& send) {
        const FullMessage reply = session.ask(send);
        EXPECT_EQ(reply.status, 1000) << "command " << reply.command;
        return reply;
    }
    void server(const std::string& line) { EXPECT_EQ(session.server.run(line), "ok") << line; }
    /// Whatever the server has sent until now is booked afterwards.
    void settle() {
        // This request changes nothing that is compared; it serves as a fence. Messages on one
        // connection arrive in order, so once its reply is here, earlier pushes have come in as
        // well. The frames after it give their handlers time to run.
        good([](Done done) { game()->getXilianFreeTime(done); });
        session.stage.frames(5);
    }

    /// The server's books say the same as the store.
    void expectSame(const char* after, void (Session::*load)() = &Session::reload) {
        // Puts the name of the step into every failure below.
        SCOPED_TRACE(after);
        settle();
        // Silver is noted apart from the text, because it alone may differ after loading.
        const int silver = role()->getSliver();
        const std::string left = Session::belongings();
        (session.*load)();
        // His estates have earned something meanwhile.
        EXPECT_GE(role()->getSliver(), silver);
        // Without an estate the silver has to match exactly, and with one it may have grown by up
        // to 100. If 5000 was noted, 5040 passes only for a player who owns an estate.
        EXPECT_LE(role()->getSliver(), silver + (game()->getEstateList().empty() ? 0 : 100));
        // Takes the earnings out again, so that the comparison of the texts isn't upset by them.
        role()->setSliver(silver);
        EXPECT_EQ(Session::belongings(), left);
    }

    // The handler books the fight itself. The orders spent and the lord's experience are added
    // here from the stage tables.
    void winStage(int code) {
        server("win");
        game()->revBarrialFighting(code, good([=](Done done) { game()->barrialFighting(code, done); }));
        SectionsInfo* stage = ChaptersInfoUtils::shareInstance()->getSectionInfo(code);
        ASSERT_NE(stage, nullptr);
        role()->subMilitary(stage->needMilitary);
        role()->addExp(ChaptersInfoUtils::shareInstance()->getMonsterBySection(stage)->gameroleExp);
    }

    void train(int generalCode, int material, int count) {
        good(
            [=](Done done) { game()->generalTrain({.generalCode = generalCode, .items = {{material, count}}}, done); });
        GeneralModule* general = game()->getGeneral(generalCode);
        // Experience per item depends on the general's level before the training. Five of 9001 at
        // level 1 give 5 * 53 = 265, or 286 with the factor 1.08 for figure 4, since the cast
        // drops the fraction. Each point costs 8 silver, so that is 2120 or 2288.
        const int each = material == 9001 ? 3 * general->level + 50 : 12 * general->level + 220;
        const int gain = static_cast<int>(count * each * (role()->figure == 4 ? 1.08 : 1));
        role()->subSliver(gain * 8);
        game()->delProp(material, count);
        general->exp += gain;
        GameRoleCfgInfo row;
        // The lord's level limits how far a general can rise. The row has to be read before the
        // level is computed from the experience.
        GameRoleCfgUtils::shareInstance()->getRoleInfo(role()->level, row);
        GlobalFunction::computerLvWithExp(general->level, row.generalsLevMax, general->exp);
        // Comes last, as the points follow from the new level.
        countFreePoints(*general);
    }

    void recruit(int code) {
        const int fragments = HierarchyCfgUtils::shareInstance()->getCurrentHierarchyCfgInfo(0)->needPatch;
        game()->addGeneral({.generalCode = code, .assistSkillCode = 0, .sortValue = int(std::time(nullptr))});
        good([=](Done done) { game()->enlistGeneral({.generalCode = code, .fragments = fragments}, done); });
        // Fragments of a general are props whose code is ten times the general's: 30020 for
        // general 3002.
        game()->delProp(code * 10, fragments);
    }

    void breakThrough(int code) {
        GeneralModule* general = game()->getGeneral(code);
        // The costs stand in the row of the grade to be reached, so it is looked up before the
        // grade is raised. The request still uses this row afterwards.
        const HierarchyCfgInfo* next =
            HierarchyCfgUtils::shareInstance()->getCurrentHierarchyCfgInfo(general->hierarchy + 1);
        role()->subSliver(next->needVcurrency);
        ++general->hierarchy;
        game()->delProp(code * 10, next->needPatch);
        good([=](Done done) { game()->generalBreak({.generalCode = code, .fragments = next->needPatch}, done); });
    }

    void buy(int code, int count) {
        const CommodityDetails* offer = game()->getStoreData(code, 2);
        ASSERT_NE(offer, nullptr) << code;
        const auto payment = offer->payments.at(0);
        const FullMessage reply = good([=](Done done) {
            game()->buyComminity(offer->id, static_cast<std::int8_t>(count), payment.currency, done);
        });
        std::uint64_t order = 0;
        EXPECT_EQ(game()->revBuyComminity(offer->id, reply, order), 1);
        // Currency 1 is silver, anything else is paid in gold here. The price is for one piece.
        payment.currency == 1 ? role()->subSliver(payment.price * count) : role()->subGold(payment.price * count);
        game()->addProp({.code = code, .count = count});
        // Creates the record on the first purchase of the day, which is why the id is set each
        // time as well.
        auto& record = game()->getBuyRecord()[static_cast<int>(offer->id)];
        record.id = static_cast<int>(offer->id);
        record.count += count;
    }

    /// The lord stops at somebody else's estate.
    const OtherPlayerWithDiceModule* visit(int estate) {
        // Every stop costs one stamina.
        role()->subMobility(1);
        return game()->PaseSearchResult(
            good([=](Done done) { game()->searchOtherPlayerEstate(estate % 100, 3, estate, 1, 0, 2, done); }));
    }

    void attack(const OtherPlayerWithDiceModule& owner, int type, int estate) {
        server("win");
        const FullMessage reply = good([&](Done done) {
            game()->playerFighting(owner.ownerId, std::int8_t(type), owner.toll, owner.silver, estate, done);
        });
        // Only a robbery, type 1, costs stamina. For an occupation the caller takes away a prop
        // instead.
        if (type == 1) role()->subMobility(3);
        game()->revPlayerFighting(reply);
    }

    void winInTheDungeon();
    void spend();
    void walkTheStreet();
    void meetPeople();

    Session session;
};

// First act: stages, chests, generals and formations. It leaves behind the generals and the level
// that the later acts go on with.
void StoryTest::winInTheDungeon() {
    for (int stage = 110101; stage <= 110110; ++stage) winStage(stage);
    // The gift for a new level comes as a push, so it has to be waited for before reward_level is
    // checked.
    settle();
    EXPECT_GT(role()->level, 1);
    EXPECT_EQ(role()->reward_level, role()->level);  // its gift has come
    expectSame("ten stages");

    // Enough stars for the first chest of the chapter.
    std::vector<AchievementReward::VecData> chest;
    EXPECT_TRUE(good([](Done done) { game()->getChallengeReward({.chapter = 1, .chest = 1}, done); })
                    .reader()
                    .readList<std::uint8_t>(chest));
    EXPECT_FALSE(chest.empty());
    // Called for what it does to the store, as its result isn't used. The comparison after the
    // chest includes these items.
    CAchievementManager::getInstance()->getRewardContent(chest, "");
    // The request counts chapters and chests from 1, the store from 0.
    DataService::getInstance()->updateChallengeRewardStatus(0, 0, 1);
    expectSame("a chest");

    // What days of playing would bring.
    for (const char* line : {"give 2 1204 5", "give 2 30020 50", "give 2 30030 50", "give 2 9011 9", "give 2 4101 9",
                             "set silver 90000", "set gold 5000", "set military 30"}) {
        server(line);
    }
    // Changes the server's own record directly, so the reload below has to follow before the first
    // stage is swept.
    session.server.withRole([](auto&, auto& role) { role.stages[0].stars = 3; });
    session.reload();

    ONE_KEY_CLEAR_FUBEN_WORK::DOWN_DATA drops;
    EXPECT_TRUE(game()->revOneKeyClearFuben(
        drops, good([](Done done) { game()->oneKeyClearFuben({.stageCode = 110101, .times = 2}, done); })));
    // Two sweeps cost the stage's orders twice, and one prop 1204 each.
    role()->subMilitary(2 * ChaptersInfoUtils::shareInstance()->getSpecJunling(110101));
    game()->delProp(1204, 2);
    expectSame("a sweep");

    recruit(3002);
    train(3003, 9001, 5);
    train(3003, 9002, 2);
    expectSame("recruiting and training");
    // The break-through below counts on the level gained by training, so the act ends here if that
    // wasn't enough.
    ASSERT_GE(game()->getGeneral(3003)->level, 5);
    breakThrough(3003);

    // Looked up again after expectSame, since the reload has reset the store that an older pointer
    // would refer to.
    GeneralModule* general = game()->getGeneral(3003);
    good([](Done done) { game()->generalLevelUp(3003, done); });
    role()->subSliver(200);
    game()->delProp(9011, 1);
    ++general->promoteLevel;
    good([](Done done) { game()->assistSkillUpdate(3003, 4102, 0, done); });
    general->refineSkillCode = 4102;
    expectSame("a break-through and refining");

    // Nine cells, numbered from 0. General 3003 stands in cell 4 and general 3002 in cell 1.
    std::vector<Embattle_Set> cells(9);
    cells[4].code = 3003;
    cells[1].code = 3002;
    MINT_MARK_UNLOCK_WORK::DOWN_DATA unlocked;
    // The seal is unlocked, then raised, and only after that placed in a cell.
    EXPECT_TRUE(
        game()->revMintMarkUnLock(unlocked, good([](Done done) { game()->mintMarkUnlock({.type = 1}, done); })));
    MINT_MARK_LEVEL_UP_WORK::DOWN_DATA raised;
    EXPECT_TRUE(game()->revMintMarkLevelup(
        raised, good([](Done done) { game()->mintMarkLevelup({.type = 1, .level = 1}, done); })));
    cells[4].mint_mark[mmet_tian].type = MintMarkType(1);
    for (const EMBATTLE_MODE mode : {em_attack, em_defence}) {
        good([&](Done done) { game()->embattleSetting(cells, mode, done); });
        // Moves general 3003 and the seal from cell 4 to cell 0 before the defence is sent. Two
        // equal formations would hide a mix-up of attack and defence.
        std::swap(cells[0], cells[4]);
    }
    expectSame("seals and formations");
}

void StoryTest::spend() {
    server("set gold 5000");
    server("set silver 90000");
    session.reload();
    // Three are bought, two used and one sold, so the count has to end where it began.
    const int before = game()->getPropCnt(4001);
    buy(4001, 3);
    buy(1204, 2);
    expectSame("buying");

    // This request isn't waited for by itself; revPropUsed books its reply. The sale below waits
    // for a later reply, so the use is booked by the time the count is checked.
    game()->propUsed(4001, 2, {game(), &GameService::revPropUsed});
    good([](Done done) { game()->saleProp(4001, 1, done); });
    game()->delProp(4001, 1);
    role()->addSliver(PropsInfoUtils::shareInstance()->getcontent(4001)->salePrice);
    EXPECT_EQ(game()->getPropCnt(4001), before);
    expectSame("using and selling");

    good([](Done done) { game()->openJinnang(done, {.kind = 1, .items = {{.type = 2, .code = 9002, .count = 1}}}); });
    // The first bag is free and uses up one of the free ones. The second is paid in gold at the
    // configured price.
    --role()->free_jinnang_count;
    game()->addProp({.code = 9002, .count = 1});
    good([](Done done) {
        game()->openJinnang(done, {.kind = 2, .paid = 1, .items = {{.type = 1, .code = 3005, .count = 2}}});
    });
    role()->subGold(SystemCfgUtils::shareInstance()->getCfgIntValue("gj_kit_price"));
    // An item of type 1 is a general, and its count 2 turns up as the grade.
    game()->addGeneral({.generalCode = 3005, .hierarchy = 2, .assistSkillCode = 0, .sortValue = 1});
    expectSame("silk bags");

    BUY_BLACK_MARKET_PROP::DOWN_DATA offer;
    EXPECT_TRUE(
        game()->revBuyBlackMarketProp(good([](Done done) { game()->buyBlackMarketProp({.no = 1}, done); }), &offer));
    // Orders have their own requests but share the reply handlers with stamina.
    const LOAD_MOBILT_PRICE::DOWN_DATA price =
        game()->revMobiltPrice(good([](Done done) { game()->getJunlingPrice(done); }));
    role()->addMilitary(game()->revBuyMobilt(
        good([=](Done done) { game()->buyJunling(done, {.count = price.count, .price = price.price}); })));
    role()->subGold(price.price);
    SiliverExchangeNumModule exchange;
    game()->revSiliverExchangeNum(good([](Done done) { game()->querySiliverExchangeNum(done); }), &exchange);
    // The count and price must be those the server has just named.
    good([=](Done done) { game()->querySiliverExchange(exchange.count, exchange.price, done); });
    role()->subGold(exchange.price);
    role()->addSliver(20000);
    BuyTurntableModule reel;
    game()->revBuyTurntableNum(good([](Done done) { game()->buyTurntableNum(done); }), &reel);
    EXPECT_EQ(role()->turntable_count, 1);
    expectSame("the black market, orders, silver and a reel");
}

// Third act: estates, the tournament and an occupation. It needs stamina for the visits and silver
// for the toll and the bet.
void StoryTest::walkTheStreet() {
    server("give 2 1201 2");
    server("give 2 2031 1");
    session.reload();
    const int first = 9011, second = 9021;
    const OtherPlayerWithDiceModule* owner = visit(first);
    ASSERT_EQ(owner->result, 2);
    good([&](Done done) { game()->tollPay(owner->toll, first, false, done); });
    // The server takes the toll when it is paid, and this line books the same amount locally.
    role()->subSliver(owner->toll);
    good([](Done done) {
        game()->pbReport({.street = 2, .tileX = 5, .tileY = 3, .items = {{.type = 5, .count = 300}}}, done);
    });
    // The event costs another stamina and brings the 300 silver that was reported.
    role()->subMobility(1);
    role()->addSliver(300);
    expectSame("a toll and an event");

    attack(*visit(first), 1, first);
    expectSame("a robbery");

    // The tournament moves on only by these commands. Signing up, betting and worshipping each
    // belong to their own phase, so the requests must stay between them.
    server("tournament signup");
    good([](Done done) { game()->applyBudokai(2000, done); });
    server("tournament betting");
    QueryArenaModule arena;
    game()->revBudokaiProgress(good([](Done done) { game()->queryBudokaiProgress(done); }), &arena);
    ASSERT_EQ(arena.finalEight.size(), 8u);
    EXPECT_EQ(arena.signedUp, 1);
    good([&](Done done) { game()->betBudokai(arena.finalEight[1].roleId, 1000, done); });
    role()->subSliver(1000);
    server("tournament champion");
    game()->revBudokaiProgress(good([](Done done) { game()->queryBudokaiProgress(done); }), &arena);
    EXPECT_EQ(arena.state, 2);
    WorshipCHampionModule worship;
    // Uses the number from the progress fetched after the champion was set, not from the one
    // during the betting.
    game()->revWorshipChampion(good([&](Done done) { game()->worshipChampion(arena.worshipsLeft, done); }), &worship);
    EXPECT_FALSE(worship.items.empty());
    expectSame("the tournament");

    const int slots = SystemCfgUtils::shareInstance()->getCfgIntValue("buy_estate_max");
    EXPECT_TRUE(game()->revEstateBuyUpperLimit(good([=](Done done) { game()->EstateBuyUpperLimit(slots, 50, done); })));
    role()->subGold(50);
    ++role()->estate_limit;

    owner = visit(second);
    // An occupation uses up one prop 1201, booked before the fight so that the store agrees
    // afterwards.
    game()->delProp(1201, 1);
    attack(*owner, 2, second);
    game()->addEstate(
        {.estateId = owner->ownerId, .buildingCode = second, .secondCountdown = 1800, .occupyTime = 3600});
    good([=](Done done) { game()->buildingPropUsed(2031, second, done); });
    // Prop 2031 adds five dogs to the estate that was just taken, so addEstate must have run
    // before.
    game()->getEstateModuleByCode(second)->flag += 5;
    expectSame("an occupation");
}

void StoryTest::meetPeople() {
    const std::uint64_t id = game()->getGameRoleID();
    std::vector<std::string> neighbours;
    // Collects the names of the server's own players. The act uses the first three of them.
    session.server.with([&](auto& world) {
        for (const auto& [key, role] : world.roles) {
            if (role.bot) neighbours.push_back(role.name);
        }
    });
    server("set requests []");  // the one that every newcomer finds
    session.reload();
    good([&](Done done) { game()->applyAddFriend(id, neighbours[0], done); });
    good([&](Done done) { game()->applyAddFriend(id, neighbours[1], done); });
    server("push friend " + neighbours[2]);
    settle();
    // Both applications became friendships without a confirmation here, while the pushed request
    // is still waiting. Confirming it makes three friends, and deleting one leaves the two that
    // are expected below.
    ASSERT_EQ(game()->getFriends().size(), 2u);
    ASSERT_EQ(game()->getNeedConfirmFriends().size(), 1u);
    const std::uint64_t asking = game()->getNeedConfirmFriends().begin()->first;
    game()->recvAuthInfo(nullptr, good([=](Done done) { game()->confirmFriendVerify(asking, 1, done); }));
    const std::uint64_t former = game()->getFriends().begin()->first;
    game()->recvAuthInfo(nullptr, good([=](Done done) { game()->deleteFriend(former, done); }));
    EXPECT_EQ(game()->getFriends().size(), 2u);
    expectSame("making friends");

    // The mail carries five of prop 9001 and 700 of an item of type 5, hence the two attachments
    // checked below.
    server("push mail 贺礼 恭喜主公 2,9001,5 5,0,700");
    server("push letter " + neighbours[0] + " 问候 别来无恙");
    server("push report 1 -300 -5");
    server("push report 0 60 0");
    settle();
    SmsLoadSysEmailModule* mail = game()->getSysEmails().at(0);
    ASSERT_EQ(mail->attachments.size(), 2u);
    std::vector<ExtractSmsAppendixModule> taken;
    EXPECT_EQ(
        game()->revExtactSmsAppendix(taken, good([=](Done done) { game()->extractSmsAppendix(mail->id, 0, done); })),
        2);
    mail->readFlag = mail->takenFlag = 1;
    const std::uint64_t letter = game()->getFriendEmails().at(0)->id;
    good([=](Done done) { game()->readSms(letter, 1, done); });
    game()->getFriendEmails()[0]->readFlag = 1;
    // A toll lies in its report until that is deleted.
    for (const auto* report : std::vector(game()->getCombatEmails())) {
        if (report->reportType != 0) continue;
        role()->addSliver(static_cast<int>(report->silver));
        good([=](Done done) { game()->delSms(id, report->id, 2, done); });
    }
    expectSame("mail");

    // A payment: gold, and a VIP level with its gift.
    server("push pay 23");
    settle();
    // The second round leaves time for whatever the booking of the payment sets off.
    settle();
    EXPECT_GT(game()->getVipInfo()->vipLevel, 0);
    // A copy is changed and handed back through updateVipInfo, rather than changing the store in
    // place.
    VIPInfoModule vip = *game()->getVipInfo();
    SEVEN_GIFT::DOWN_DATA gift;
    const FullMessage claimed = good([](Done done) { game()->receiveVipRes({.type = 1, .level = 1}, done); });
    EXPECT_TRUE(gift.read(claimed.body.data(), claimed.bodyLength()));
    CAchievementManager::getInstance()->getRewardContent(gift.items, "VIP");
    vip.levelGifts.at(1).state = 0;
    game()->updateVipInfo(vip);
    expectSame("a payment");

    good([](Done done) { game()->ExchangeCode({.code = "QUELTA888888"}, done); });
    SEVEN_GIFT::DOWN_DATA day;
    EXPECT_TRUE(game()->revSevenGifts(good([](Done done) { game()->getSevenGifts(done); }), &day));
    ++role()->seven_day, role()->seven_day_flag = true;
    // Ten counts for achievement 2001 are posted before the reward is asked for, and its first
    // step must then be complete.
    EventNofityInfo{"2001", 10}.post();
    game()->revRewardByTimes(good([](Done done) { CAchievementManager::getInstance()->checkGetReward(2001, done); }));
    EXPECT_TRUE(CAchievementManager::getInstance()->isComplete(2001, 0));
    expectSame("gifts");
    // On another device the server tells what was claimed.
    CAchievementManager::getInstance()->clearUserDataXml();
    game()->revAchievement(good([](Done done) { game()->searchAchievement(done); }));
    EXPECT_EQ(CAchievementManager::getInstance()->getCurrentProgressIndex(2001), 1);
}

}  // namespace

// An ASSERT inside an act ends that act only, and the following ones still run. The last
// comparison uses login instead of reload, so the whole connection is set up anew and the account
// has to come back the same.
TEST_F(StoryTest, OneAccountPlayedThrough) {
    winInTheDungeon();
    spend();
    walkTheStreet();
    meetPeople();
    expectSame("a fresh login", &Session::login);
}
