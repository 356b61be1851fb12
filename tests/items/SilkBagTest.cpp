/*
 * Checks the opening of silk bags from the button to the prize: what the client asks for, what it
 * pays, and how the prize is revealed. The client draws the prizes itself and sends them in
 * request 3504, so tests can replace the table of kits and compare the bytes sent. The server is
 * told to refuse, hold or ignore that request to see that nothing is lost or paid twice, and
 * expectBooksAgree() compares both sides at the end. The Reveal tests need no server and look at
 * GiftGeneralLayer for one prize and KitTenOpen for ten.
 */
#include <set>

#include "Items.h"
#include "platform/AnalyticsSdk.h"
#include "support/Clock.h"
#include "support/Replies.h"
#include "support/Table.h"
#include "tool/MysteryGiftCfgUtils.h"
#include "uiLogin/sceneHome/SceneHome.h"
#include "uiLogin/sceneHome/items/GiftGeneralLayer.h"
#include "uiLogin/sceneHome/items/JinnangLayer.h"
#include "uiLogin/sceneHome/items/KitTenOpen.h"

namespace {

using Kits = MysteryGiftCfgUtils;

/// Both bags hold these kits.
auto bagsOf(Stage& stage, const std::string& kits) {
    // The result has to be kept in a variable for as long as the replaced table is needed.
    return OtherTable(stage, Kits::shareInstance(), "mysteryGiftLowCfg.xml",
                      "<t><b>" + kits + "</b><b>" + kits + "</b></t>");
}
// The single kit with its full probability leaves nothing to chance: it is always item 4001, three
// pieces.
const std::string kPotions = "<k type='prop' probability='100'><i code='4001' value='3'/></k>";
// Neither kit has a chance of being drawn: one has the probability 0 and the other none at all.
const std::string kGuaranteed = "<k type='general' value='0' probability='0'/><k type='general' value='6'/>";

/// The last opening as the server got it, without the role's id.
std::vector<std::uint8_t> lastOpening(Session& session) {
    // Lets the traffic come to rest first, so that a request just caused is among the frames.
    // Gives an empty list if there was none; otherwise the first 8 bytes are cut off.
    session.settle();
    const auto frames = session.server.frames(3504);
    if (frames.empty()) return {};
    return {frames.back().body.begin() + 8, frames.back().body.end()};
}

void closeReveal(Stage& stage) {
    // The reveal may come only after the server's answer, so it is waited for. It ignores taps
    // until the prize has landed, hence the second before the tap.
    ASSERT_TRUE(stage.waitUntil([] { return countOf<GiftGeneralLayer>() == 1; }));
    stage.seconds(1);
    stage.tap("20,20");
}

}  // namespace

TEST(SilkBag, TheGuideHasANewcomerOpenBoth) {
    Session session;
    Stage& stage = session.stage;
    // The step is set before the guide is started, which goes on from there.
    role()->guide_step = kGuideSilkBags;
    NewGuideLayer::initNewGuideInfoMap();
    stage.show(JinnangLayer::create(), 1);
    NewGuideLayer::nextNewGuide();
    engine::notify(news::kGuideStep);
    const auto follow = [&] {
        // Taps through the pages of talk until the pointer "quan" is there, then taps what it
        // points at. The limit of five keeps a guide that is stuck from looping forever.
        for (int pages = 0; pages < 5 && !stage.driver.find("quan"); ++pages) stage.tap("568,500");
        stage.tap("quan");
    };
    for (const int general : {3002, 3005}) {
        follow();
        closeReveal(stage);
        EXPECT_TRUE(Kits::hasThisGeneraly(general, general == 3005)) << general;
    }
    // The last lesson is to close the window, which moves the guide on to the first fight. Two
    // openings must have made exactly two requests.
    follow();
    EXPECT_EQ(countOf<JinnangLayer>(), 0);
    EXPECT_EQ(role()->guide_step, kGuideFirstFight);
    session.settle();
    EXPECT_EQ(session.server.frames(3504).size(), 2u);
    expectBooksAgree(session);
}

TEST(SilkBag, AFreeDrawThatFailedIsFreeAgainAndItsLessonComesAgain) {
    Session session;
    Stage& stage = session.stage;
    role()->guide_step = kGuideOrdinaryBag;
    stage.show(JinnangLayer::create(), 1);
    engine::notify(news::kGuideStep);
    for (const int general : {3002, 3005}) {
        // Both lessons fail in both ways before they succeed. After each failure the belongings
        // must be as before and the pointer must be back.
        for (const char* trouble : {"refuse 3504 x1", "silent 3504 x1"}) {
            const std::string before = Session::belongings();
            session.server.run(trouble);
            stage.tap("quan");
            session.settle();
            // A silent server sends no refusal either, so the clock has to run on until the client
            // gives up by itself.
            if (trouble[0] == 's') letPass(30001);
            stage.waitFor("quan");
            EXPECT_EQ(Session::belongings(), before);
        }
        stage.tap("quan");
        closeReveal(stage);
        EXPECT_TRUE(Kits::hasThisGeneraly(general, 0)) << general;
    }
    stage.tap("quan");
    EXPECT_EQ(role()->guide_step, kGuideFirstFight);
    expectBooksAgree(session);
}

TEST(SilkBag, TheHubLeadsBackToALessonWhoseWindowClosedBeforeTheAnswer) {
    // With "hold" the answer comes after the window has closed; with "silent" it never comes and
    // the client connects again.
    for (const char* trouble : {"hold", "silent"}) {
        SCOPED_TRACE(trouble);
        Session session;
        Stage& stage = session.stage;
        role()->guide_step = kGuideSilkBags;
        run(stage, SceneHome::scene());
        const auto follow = [&] {
            for (int pages = 0; pages < 5 && !stage.driver.find("quan"); ++pages) stage.tap("568,500");
            stage.tap("quan");
        };
        // From the hub the first round leads into the window, the second presses the bag. Only the
        // second is to meet the trouble, so the server is told in between.
        follow();
        session.server.run(trouble + std::string(" 3504 x1"));
        follow();
        session.settle();
        WaitingLayer::closeLyaer();  // as a change of the network does
        stage.tap("close");
        if (trouble[0] == 's') {
            letPass(30001);
            stage.waitUntil([&] { return stage.wasPosted(news::kReconnected); });
        }
        // Lets a held answer through now. With its window gone, it must open neither the window
        // nor a reveal.
        session.server.run("release 3504");
        session.settle();
        EXPECT_EQ(countOf<JinnangLayer>() + countOf<GiftGeneralLayer>(), 0);

        // The same two rounds again: the hub leads to the window, and the lesson starts over. This
        // time the general arrives and the guide moves on to the advanced bag.
        for (int press = 0; press < 2; ++press) follow();
        closeReveal(stage);
        EXPECT_TRUE(Kits::hasThisGeneraly(3002, 0));
        EXPECT_EQ(role()->guide_step, kGuideAdvancedBag);
        stage.scene()->removeAllChildren();  // the hub would miss its lord while he loads
        expectBooksAgree(session);
    }
}

TEST(SilkBag, AGuideBegunAnewOnlyShowsItsGeneralAgain) {
    Stage stage;
    fillRole(902);
    store()->initGeneralInfoList();
    // Added after fillRole(), which resets the store. With the general already owned, the press
    // shows the reveal but does not report an opening, so he is not given twice.
    game()->addGeneral({.generalCode = 3002, .sortValue = 1});
    open<JinnangLayer>(stage);
    stage.tap("bag1/btn_open");
    EXPECT_EQ(countOf<GiftGeneralLayer>(), 1);
    EXPECT_FALSE(stage.wasPosted(news::kSilkBagOpened));
}

TEST(SilkBag, TheFirstOpeningIsFreeAndTheNextIsPaid) {
    Session session;
    Stage& stage = session.stage;
    // Enough for one paid opening of each bag: the first costs 3000 silver and leaves 0, the
    // second 60 gold and leaves 50.
    give(session, {}, 110, 3000);
    const auto bags = bagsOf(stage, kPotions);
    role()->free_jinnang_ready = 1;
    open<JinnangLayer>(stage);
    stage.waitText("bag1/freeStatu", "免费次数:5/5");
    stage.waitText("bag2/freeStatu", "免费次数:1/1");

    // A request starts with the kind of opening, 0 for free or 1 for paid, and the number of
    // prizes. Each prize takes 12 bytes: it begins with 1 for a general or 2 for an item and ends
    // with code and count, low byte first. So ba0b0000 is 0x0bba = 3002, and a10f0000 is 0x0fa1 =
    // 4001. The money is silver, then gold.
    const struct {
        const char* button;
        const char* request;
        const char* line;
        const char* money;
    } openings[] = {
        {"bag1/btn_open", "01 00 01  01 00 0000 ba0b0000 00000000", "恭喜您获得新武将",
         "3000 110"},  // 3002, until owned
        {"bag1/btn_open", "01 01 01  02 00 0000 a10f0000 03000000", "恭喜您获得攻击药剂", "0 110"},
        {"bag2/btn_open", "02 00 01  02 00 0000 a10f0000 03000000", "恭喜您获得攻击药剂", "0 110"},
        {"bag2/btn_open", "02 01 01  02 00 0000 a10f0000 03000000", "恭喜您获得攻击药剂", "0 50"},
    };
    for (const auto& [button, request, line, money] : openings) {
        stage.tap(button);
        EXPECT_EQ(lastOpening(session), bytes(request));
        EXPECT_TRUE(reads(stage, line));
        EXPECT_EQ(show(role()->sliver, role()->gold), money);
        closeReveal(stage);
    }
    EXPECT_TRUE(stage.wasPlayed("jin_nang_kai_qi.mp3"));
    // Of the two openings of the advanced bag just the paid one is reported as a purchase.
    EXPECT_EQ(std::ranges::count(Analytics::calls, "AnalyticsItem::buy(锦囊, 开启锦囊花费, 1, 60, 金元宝, )"), 1);
    stage.waitText("bag1/freeStatu", "后免费");
    stage.waitText("bag2/goldNum", "60");

    // With 0 silver and 50 gold left, neither one nor ten openings can be paid. The client has to
    // notice this itself: the count below allows no further request.
    for (const char* button : {"btn_open", "btn_open_10"}) {
        for (const auto& [bag, text] : {std::pair{"bag1/", "银币不足"}, {"bag2/", "金元宝币不足"}}) {
            stage.seconds(2);
            stage.tap(std::string(bag) + button);
            EXPECT_TRUE(reads(stage, text));
        }
    }
    EXPECT_EQ(session.server.frames(3504).size(), std::size(openings));
    expectBooksAgree(session);
}

TEST(SilkBag, ARefusalCostsNothing) {
    Session session;
    give(session, {});
    session.server.run("refuse 3504");
    role()->free_jinnang_ready = 1;
    open<JinnangLayer>(session.stage);
    const std::string before = Session::belongings();
    // A free opening of each bag and a paid one of ten. The belongings and both free counts must
    // come out as they went in.
    for (const char* button : {"bag1/btn_open", "bag2/btn_open", "bag2/btn_open_10"}) {
        session.stage.tap(button);
        session.settle();
    }
    EXPECT_EQ(Session::belongings(), before);
    session.stage.waitText("bag1/freeStatu", "免费次数:5/5");
    session.stage.waitText("bag2/freeStatu", "免费次数:1/1");
}

TEST(SilkBag, WhoHasFewerFreeOpeningsThanHeThoughtCanPayForTheNext) {
    Session session;
    Stage& stage = session.stage;
    give(session, {}, 0, 3000);
    // Set after give(), whose reload would tell the client. So the client still believes in a free
    // opening that the server no longer grants.
    session.server.run("set freeJinnangCount 0");  // its day began earlier, and with an opening
    session.server.run("set blackMarketTime 0");
    open<JinnangLayer>(stage);
    // Asked for as a free one and refused. The client then learns the true count, so the same
    // button pays 3000 silver the next time.
    stage.tap("bag1/btn_open");
    EXPECT_TRUE(reads(stage, "开启失败"));
    session.settle();
    EXPECT_EQ(role()->black_market_time, 0) << "its new offers are still to be drawn";
    stage.tap("bag1/btn_open");
    closeReveal(stage);
    EXPECT_EQ(role()->sliver, 0);
    expectBooksAgree(session);
}

TEST(SilkBag, ASecondFingerCannotMixTwoOpenings) {
    Session session;
    Stage& stage = session.stage;
    give(session, {}, 1000);
    session.server.run("hold 3504");
    open<JinnangLayer>(stage);
    // The finger rests on the single opening while the other button is tapped, and is lifted
    // afterwards. Both presses end on their buttons, but just the first completed one may count.
    Finger single(stage, "bag1/btn_open");
    stage.tap("bag2/btn_open_10");
    single.lift();
    const auto request = lastOpening(session);
    // Three bytes of head and ten prizes of 12 bytes make 123. All ten belong to the paid opening,
    // which costs 540 gold: 1000 - 540 = 460.
    ASSERT_EQ(request.size(), 3 + 12 * 10u);
    EXPECT_EQ(show(request[0], request[1], request[2], request[3], request[4]), "10 1 10 1 6");
    EXPECT_EQ(session.server.frames(3504).size(), 1u);
    session.server.run("release 3504");
    ASSERT_TRUE(stage.waitUntil([] { return countOf<KitTenOpen>() == 1; }));
    EXPECT_EQ(role()->gold, 460);
    expectBooksAgree(session);
}

TEST(SilkBag, TenGeneralsAreAllDifferentAndThoseOwnedBecomeFragments) {
    Session session;
    Stage& stage = session.stage;
    give(session, {}, 9000);
    const auto bags = bagsOf(stage, "<k type='general' value='6' probability='100'/>");
    // Six rounds make 60 prizes and cost 6 * 540 = 3240 gold, well within the 9000.
    for (int round = 0; round < 6; ++round) {  // more prizes than there are generals
        stage.show(JinnangLayer::create());
        stage.tap("bag2/btn_open_10");
        const auto request = lastOpening(session);
        std::set<int> generals;
        for (std::size_t entry = 3; entry < request.size(); entry += 12) {
            // The code is put together from its two low bytes; ba 0b gives 186 + 256 * 11 = 3002.
            const int code = request[entry + 4] + 256 * request[entry + 5];
            // A prize that is no general passes without being inserted, so a fragment may occur
            // more than once in a round.
            EXPECT_TRUE(request[entry] != 1 || generals.insert(code).second) << code;
        }
        stage.scene()->removeAllChildren();
    }
    EXPECT_TRUE(std::ranges::any_of(game()->getPropList(), [](auto* prop) { return prop->code >= 10000; }));
    expectBooksAgree(session);
}

TEST(SilkBag, ATableThatGivesNothingTakesNothing) {
    // An empty bag, and one whose kits have no chance. In both cases no prize can be drawn, so the
    // free openings and their times must stay as they are and nothing may be reported.
    for (const std::string& kits : {std::string(), kGuaranteed}) {
        Stage stage;
        fillRole();
        role()->gold = 5000;
        role()->free_jinnang_count = 3;
        role()->free_jinnang_time = role()->second_jinnang_time = 0;
        const auto bags = bagsOf(stage, kits);
        open<JinnangLayer>(stage);
        // Emptied after the window has opened, so that just the four presses are judged.
        Analytics::calls.clear();
        for (const char* button : {"bag1/btn_open", "bag2/btn_open", "bag1/btn_open_10", "bag2/btn_open_10"}) {
            stage.tap(button);
        }
        EXPECT_EQ(show(role()->free_jinnang_count, role()->free_jinnang_time, role()->second_jinnang_time), "3 0 0");
        EXPECT_EQ(Analytics::calls, std::vector<std::string>());
        EXPECT_FALSE(stage.driver.find("\"开启失败\""));  // as any request would without a server
    }
}

TEST(Reveal, ClosesByAnyTapOnceThePrizeHasLanded) {
    Stage stage;
    fillRole();
    // The fourth value marks a general who is already owned; his reveal says that he turned into
    // fragments.
    const std::pair<GiftItemInfo, const char*> prizes[] = {
        {{"general", 3002, 0}, "恭喜您获得新武将"},
        {{"general", 3002, 0, true}, "您已获得该武将,自动转化为碎片"},
        {{"prop", 1005, 2}, "恭喜您获得小还丹"},
        {{"prop", 30020, 5}, "恭喜您获得赵云碎片"},
    };
    for (const auto& [prize, line] : prizes) {
        stage.posts.clear();
        GiftGeneralLayer::reveal(prize, kOrdinaryBag, 0);
        // At 0.6 seconds the prize is still moving and the tap does nothing. At 1.0 it has landed,
        // and a tap anywhere closes the reveal.
        stage.seconds(0.6);
        stage.tap("20,20");
        EXPECT_EQ(engine::Driver::textOf(stage.driver.find("name")), line);
        stage.seconds(0.4);
        stage.tap("568,320");
        EXPECT_EQ(countOf<GiftGeneralLayer>(), 0);
        // Exactly two notices, the closing before the prize, since those who listen may rely on
        // that order. The posts of the previous prize were dropped above.
        ASSERT_EQ(stage.posts.size(), 2u);
        EXPECT_EQ(stage.posts[0].notice, news::kGiftCloses);
        EXPECT_EQ(stage.posts[1].notice, news::kPrizeShown);
    }
}

TEST(Reveal, TheBoardWaitsForGeneralsAndClosesOnceItIsFull) {
    Stage stage;
    fillRole();
    std::vector<GiftItemInfo> prizes{{"general", 3001, 6}, {"prop", 30020, 5, true}};
    // Fills the list up to ten with eight equal items behind the general and the fragments.
    prizes.resize(10, {"prop", 5001, 2});
    stage.show(KitTenOpen::create(prizes, kAdvancedBag), kMessageZ);
    stage.seconds(2);
    // However long it takes, the second prize waits until the general's reveal is closed. The
    // fragments come from an owned general and so have a reveal of their own.
    EXPECT_FALSE(stage.driver.find("item2"));
    closeReveal(stage);
    stage.waitText("item2", "赵云碎片*5");
    EXPECT_TRUE(reads(stage, "您已获得该武将,自动转化为碎片"));
    closeReveal(stage);

    // The items follow 0.7 seconds apart, so these 4.55 seconds end between the ninth and the
    // tenth. A tap now must not close the board; once the tenth is there, it does.
    stage.seconds(0.7 * 6.5);
    stage.tap("568,320");
    EXPECT_TRUE(stage.driver.find("item9"));
    EXPECT_FALSE(stage.driver.find("item10"));
    stage.seconds(1.5);
    stage.waitText("item10", "张飞将令*2");
    EXPECT_EQ(stage.driver.find("item10")->color(), (engine::Color{255, 138, 0}));
    stage.tap("568,320");
    EXPECT_EQ(countOf<KitTenOpen>(), 0);
}
