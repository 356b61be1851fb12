/*
 * Drives the shop, purchase, stamina and treasure windows by taps on named widgets and reads the
 * outcome from labels, notices and the role. Tests with a bare Stage put offers straight into the
 * shop's tabs and have no server behind them; tests with a Session send real requests, whose
 * replies can be held, cut or refused by commands to the server. After purchases,
 * expectBooksAgree() closes the circle between both sides, so a change made to the role by hand
 * has to come after it.
 */
#include <ctime>

#include "Items.h"
#include "platform/GameSdk.h"
#include "support/Replies.h"
#include "uiLogin/sceneHome/items/BuyThingLayer.h"
#include "uiLogin/sceneHome/items/CBuyMobiltLayer.h"
#include "uiLogin/sceneHome/items/Offer.h"
#include "uiLogin/sceneHome/items/RechargeLayer.h"
#include "uiLogin/sceneHome/items/StoreLayer.h"
#include "uiLogin/sceneHome/items/TreasureCell.h"
#include "uiLogin/sceneHome/items/TreasureLayer.h"

using vexagamesdk::CVEXAGameSdk;

namespace {

// The id 5 is also the key under which RefusesInOrder enters its earlier purchases. A limit left
// at 0 means the offer has none.
CommodityDetails offerOf(STORE_DATA::PAYMENT payment, int dailyLimit = 0, int limitTime = 0) {
    return {.id = 5, .itemCode = 4001, .dailyLimit = dailyLimit, .limitTime = limitTime, .payments = {payment}};
}

}  // namespace

// The two prices play two zones. The layers exist before the tabs are filled, so they must fetch
// the offers when they open, not when they are created.
TEST(Store, ShowsAShopThatCameLateAndThatOfTheNextZone) {
    Stage stage;
    for (const int price : {111, 222}) {
        fillRole();
        UIModelLayer::clearPrestrainLayer();
        StoreLayer::create();  // as the loading screen does
        RechargeLayer::create();
        const CommodityDetails offer = offerOf({.price = price});
        game()->getStoreData()->tabs = {{kPropsTab, {offer}}, {"财宝类", {offer}}};
        // The second opening would reveal a list that appends to its old cells: "#2" asks for a
        // second widget of the same name, which must not exist.
        for (int openings = 0; openings < 2; ++openings) {
            openInHub<StoreLayer>(stage)->openTabPage(kPropsTab);
            stage.waitText("silverNum", std::to_string(price));
            EXPECT_FALSE(stage.driver.find("silverNum#2"));
            stage.tap("close");
            open<RechargeLayer>(stage);
            stage.waitText("price", "¥" + std::to_string(price));
            EXPECT_FALSE(stage.driver.find("price#2"));
            stage.tap("close");
        }
    }
}

// Three offers give two badges. The plain one has none, so "limit#1" belongs to the discounted
// offer, which wears the discount badge although it has a daily limit too, and "limit#2" to the
// one with a time limit.
TEST(Store, BadgesTellDiscountsFromLimitsAndShineAtEveryOpening) {
    Stage stage;
    fillRole();
    game()->getStoreData()->tabs = {{kPropsTab, {offerOf({}), offerOf({.discount = 8}, 3), offerOf({}, 0, 60)}}};
    for (int openings = 0; openings < 2; ++openings) {
        openInHub<StoreLayer>(stage);
        EXPECT_TRUE(shows<engine::ImageView>(stage.driver.find("limit#1"), "v1_shop_daoju_sale.png"));
        EXPECT_TRUE(shows<engine::ImageView>(stage.driver.find("limit#2"), "v1_shop_daoju_sale1.png"));
        EXPECT_FALSE(stage.driver.find("limit#3"));
        const auto& shine = stage.driver.find("limit")->children();
        // One child with one action, at the second opening as at the first: the shine is neither
        // lost nor stacked.
        ASSERT_EQ(shine.size(), 1u);
        EXPECT_EQ(shine[0]->runningActions(), 1);
        stage.tap("close");
    }
}

// One tap on "jia" raises the count from 1 to 2, the number that must then stand in the day's
// record.
TEST(Purchase, EveryOfferIsBookedAsTheServerBooksIt) {
    Session session;
    give(session, {});
    for (const CommodityDetails& offer : offersOf(kPropsTab)) {
        session.stage.show(BuyThingLayer::create(&offer));
        session.stage.tap("jia");
        session.stage.tap("btn_buy");
        session.settle();
        // A purchase that succeeds closes its window. The loop stops otherwise, since a window
        // left open would take the taps meant for the next one.
        ASSERT_EQ(countOf<BuyThingLayer>(), 0) << offer.itemCode;
        EXPECT_EQ(boughtToday(offer), 2);
    }
    for (const auto notice : {news::kBought, news::kBoughtForWar, news::kBoughtForRobbery}) {
        EXPECT_TRUE(session.stage.wasPosted(notice));
    }
    expectBooksAgree(session);
}

// The reply to 3501 is held back, so everything between the tap on "btn_buy" and the release
// happens while the order is under way.
TEST(Purchase, FingersThatWereDownChangeNothingOfWhatWasSent) {
    Session session;
    Stage& stage = session.stage;
    give(session, {}, 0, 50000);
    session.server.run("hold 3501");
    BuyThingLayer::BuyPropWithCode(4051);
    // Both fingers go down before the order is sent. Lifting the one on "close" must not shut the
    // window, and the one resting on "jia" must not raise the count beyond 2.
    Finger plus(stage, "jia"), close(stage, "close", 8);
    stage.tap("btn_buy", 0.01);
    close.lift();
    stage.seconds(1);
    EXPECT_EQ(engine::Driver::textOf(stage.driver.find("buyNum")), "2/99");
    session.settle();
    session.server.run("release 3501");
    EXPECT_TRUE(reads(stage, "购买成功"));
    // Two pieces took 2000 of the 50000 silver, which fits the count that was on show.
    EXPECT_EQ(role()->sliver, 48000);
    expectBooksAgree(session);
}

// The first case breaks every rule at once and must name the time; the second leaves time but asks
// for 3 + 3 = 6 of 5; the third may have 6 but costs 3 * 297 = 891 of 888 gold. At 296 the sum is
// exactly 888 and the order goes out. A discount of 8 takes eight tenths of the list price,
// rounded down for each piece: 372 gives 297 and is too dear, 371 gives 296 and is not. The last
// case also shows that a discounted offer heeds neither price nor limits.
TEST(Purchase, RefusesInOrder) {
    // The role has 888 gold and 123456 silver, has bought three, and asks for three. Without a server a purchase fails.
    const std::pair<CommodityDetails, const char*> cases[] = {
        {offerOf({.currency = 2, .price = 999}, 5, 10), "限购时间已到"},
        {offerOf({.currency = 2, .price = 999}, 5, 100000), "超过了限购次数上限"},
        {offerOf({.currency = 2, .price = 297}, 6), "金元宝不足"},
        {offerOf({.currency = 2, .price = 296}, 6), "购买失败"},
        {offerOf({.currency = 4, .price = 50000}), "银币不足"},
        {offerOf({.currency = 4, .price = 1000}), "购买失败"},
        {offerOf({.currency = 2, .discount = 8, .listPrice = 372, .price = 1}), "金元宝不足"},
        {offerOf({.currency = 2, .discount = 8, .listPrice = 371, .price = 999}, 1, 10), "购买失败"},
    };
    Stage stage;
    fillRole();
    // Twenty seconds are gone: too many for a limit of 10, few for one of 100000.
    game()->getStoreData()->loadedAt = std::time(nullptr) - 20;
    game()->getBuyRecord()[5] = {5, 3};
    for (const auto& [offer, text] : cases) {
        // Some texts occur in several cases, so the last window and its notice must be gone before
        // the next text is looked for.
        stage.scene()->removeAllChildren();
        stage.show(BuyThingLayer::create(&offer));
        for (const char* button : {"jia", "jia", "btn_buy"}) stage.tap(button);
        EXPECT_TRUE(stage.driver.find(std::string("\"") + text + "\"")) << text << stage.driver.describe();
    }
    // No tab holds this code, so a notice has to take the place of the window.
    BuyThingLayer::BuyPropWithCode(777);
    EXPECT_TRUE(reads(stage, "商城中无此道具!"));
}

// Of the 100 seconds 40 have passed at creation, which leaves 60, shown as 00:01:00.
TEST(Purchase, TheTimeLimitCountsFromTheLoadingOfTheShop) {
    Stage stage;
    fillRole();
    const CommodityDetails offer = offerOf({.price = 7}, 0, 100);
    engine::Ref<BuyThingLayer> window;
    std::time_t now = 0;
    // Repeated when the clock moved on to another second during the creation, because the text
    // would then be one second short.
    do {
        now = std::time(nullptr);
        game()->getStoreData()->loadedAt = now - 40;
        window = BuyThingLayer::create(&offer);
    } while (std::time(nullptr) != now);
    EXPECT_EQ(textOf(window, "xianshiValue"), "00:01:00");
    stage.show(window);
    // Going down from 1 wraps round to the maximum, and 99 * 7 = 693.
    stage.tap("jian");
    EXPECT_EQ(show(textOf(window, "buyNum"), textOf(window, "priceSum")), "99/99 693");
    stage.seconds(61);
    EXPECT_EQ(textOf(window, "xianshiValue"), "限购时间已到");
}

// Walks through the reasons to refuse a refill: full stamina, missing gold, and no purchases left.
TEST(Stamina, IsFilledUpForGoldWhilePurchasesAreLeft) {
    Session session;
    Stage& stage = session.stage;
    session.server.run("set mobility 3");
    give(session, {});
    open<CBuyMobiltLayer>(stage);
    stage.waitText("count1", "5");
    stage.tap("exchangeBtn");
    stage.waitText("count1", "4");
    EXPECT_EQ(role()->mobility, role()->mobility_max);
    EXPECT_TRUE(stage.wasPosted(news::kAchievement));
    stage.tap("exchangeBtn");
    EXPECT_TRUE(reads(stage, "体力已满~"));
    expectBooksAgree(session);
    // Stamina is still full here, yet the notice speaks of gold, so gold is checked first. The
    // role is changed on this side alone, hence after the comparison of the books.
    role()->gold = 0;
    stage.tap("exchangeBtn");
    EXPECT_TRUE(reads(stage, "金元宝不足"));
    stage.tap("close");

    // Without an answer to 3013 the window knows of no purchases left. It must say so before it
    // looks at the gold, which is still 0, and send nothing: the single 3502 is that of the first
    // refill.
    session.server.run("refuse 3013");
    role()->mobility = 0;
    open<CBuyMobiltLayer>(stage);
    stage.tap("exchangeBtn");
    EXPECT_TRUE(reads(stage, "当天体力购买次数达到上限, 您可以充值VIP增加购买次数，或者明天再来试试吧~"));
    EXPECT_EQ(session.server.frames(3502).size(), 1u);
}

TEST(Treasures, SixToAPageWithAPlaceholderBehind) {
    Stage stage;
    // The placeholder takes a place of its own behind the offers, so the pages number offers / 6 +
    // 1, rounded down: five offers fill one page with it, six push it onto a second.
    for (const auto& [offers, pages] : {std::pair{0, 1}, {5, 1}, {6, 2}}) {
        const auto layer = TreasureLayer::createPagesLayer(std::vector(offers, offerOf({})), {720, 510});
        EXPECT_EQ(static_cast<engine::PageView*>(layer->children()[0])->pageCount(), pages);
    }
    TreasureLayer delegate(std::vector(7, offerOf({})));
    EXPECT_TRUE(delegate.createCell(4)->find("goldNum")->isVisible());
    EXPECT_FALSE(delegate.createCell(5)->find("goldNum")->isVisible());
}

TEST(Treasures, OnlyAWholeOrderIsPaid) {
    Session session;
    const auto cell = TreasureCell::create();
    cell->setTag(1);
    cell->setInfo(offersOf("财宝类").at(1));
    cell->setPosition(500, 300);
    session.stage.show(cell);
    // A tap on the cell only announces that the offer is yet to come, so the loop below calls
    // showExchangeGoodLayer() itself.
    session.stage.tap("frame");
    EXPECT_TRUE(reads(session.stage, "敬请期待！"));
    EXPECT_TRUE(session.server.frames(3501).empty());

    // A reply cut short and a refusal that still has a body must both end the waiting without a
    // payment.
    for (const auto& [server, payments] : {std::pair{"cut 3501 3", 0}, {"refuse 3501 1009 body", 0}, {"normal", 1}}) {
        // The calls are gathered in a static list; without clearing it, a payment would be counted
        // again in later rounds.
        CVEXAGameSdk::calls.clear();
        session.server.run(server);
        cell->showExchangeGoodLayer();
        session.settle();
        EXPECT_FALSE(WaitingLayer::busy());
        EXPECT_EQ(
            std::ranges::count_if(CVEXAGameSdk::calls, [](auto& call) { return call.starts_with("pay(true, 30,"); }),
            payments)
            << server;
    }
    EXPECT_TRUE(session.stage.wasLogged("花费30RMB购买320金元宝"));
}
