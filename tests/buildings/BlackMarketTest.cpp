/*
 * Offers are bought, refreshed and left to expire in the black market window, and its buttons are
 * compared with the saved offers and the role's figures. Market starts a session on the street
 * with one of prop 1203, the card that a refresh uses up. Replies can be held on the server and
 * its clock moved, which lets the tests place a late answer or an expired time exactly. Offers are
 * kept outside the window, so closing and reopening it is part of several tests.
 */
#include "Street.h"
#include "support/Mistakes.h"
#include "support/Replies.h"
#include "uiLogin/LoginService.h"
#include "uiLogin/sceneHome/street/BlackMarketLayer.h"

namespace {

struct Market : testing::Test {
    Market() { enterStreet(session, {"give 2 1203 1"}); }

    /// "x" for each offer on sale, "n" for a sold one.
    static std::string onSale(const engine::Node* market) {
        std::string all;
        // What counts is whether the button takes touches, so a window with all its buttons
        // disabled also reads "nnnnnn".
        for (int i = 1; i <= 6; ++i) all += takesTouches(market, strFormat("item%d", i)) ? 'x' : 'n';
        return all;
    }
    static BLACK_MARKET saved(int slot) {
        // The offers are loaded anew, so the result is what was stored and not what an open window
        // holds. It is a copy and stays as it was when the market changes.
        EXPECT_TRUE(BlackMarketCfgUtils::shareInstance()->loadSix());
        return BlackMarketCfgUtils::shareInstance()->getSix()->at(slot);
    }
    void buyFirst() { stage.tap("item1"), stage.tap("ok"), session.settle(); }

    Session session;
    Stage& stage = session.stage;
};

}  // namespace

TEST_F(Market, AnOfferIsSoldOnceUntilACardBringsNewOnes) {
    const auto achievements = engine::make<Achievements>();
    open<BlackMarketLayer>(stage);
    const BLACK_MARKET offer = saved(0);
    const int had = game()->getPropCnt(offer.code);
    // One coin short is refused, and the exact price is enough and leaves 0, which checks both
    // sides of the limit.
    role()->sliver = offer.silver - 1;
    stage.tap("item1");
    EXPECT_TRUE(reads(stage, "银币不足"));
    ++role()->sliver;
    buyFirst();
    EXPECT_EQ(show(role()->sliver, game()->getPropCnt(offer.code)), show(0, had + offer.count));
    EXPECT_EQ(achievements->keys, "1007 2008 ");
    EXPECT_EQ(countCalls("黑市消费分布"), 1);
    stage.tap("close");

    const auto market = open<BlackMarketLayer>(stage);
    // The new window knows of the sale from the saved offers.
    EXPECT_EQ(onSale(market), "nxxxxx");
    stage.tap("refreshBtn");
    stage.tap("ok");
    EXPECT_EQ(onSale(market), "xxxxxx");
    // The only card is spent by this refresh, so the next press is refused.
    stage.waitText("card_num", "0");
    stage.tap("refreshBtn");
    EXPECT_TRUE(reads(stage, "您没有黑金卡！"));
}

TEST_F(Market, ALateReplySellsNoneOfTheNewOffers) {
    // With both replies held back, the time can run out while the purchase is still unanswered.
    for (const char* line : {"hold 3509", "hold 3003"}) session.server.run(line);
    const auto market = open<BlackMarketLayer>(stage);
    buyFirst();
    // A time below zero must be shown as zero, and new offers are drawn while the old purchase is
    // pending.
    role()->black_market_time = -1;
    stage.seconds(2.1);
    EXPECT_EQ(textOf(market, "refreshTimeValue"), "00:00:00");
    session.server.run("release 3509");
    EXPECT_TRUE(reads(stage, "购买成功"));
    // The purchase succeeds, but its slot now holds a new offer, which must not be marked as sold.
    EXPECT_EQ(onSale(market), "xxxxxx");
    session.settle();
    // The time stayed expired for about two ticks, yet the request went out once.
    EXPECT_EQ(session.server.frames(3003).size(), 1u);
}

TEST_F(Market, HasNewOffersWhenItsTimeRanOutWhileThePlayerWasAway) {
    open<BlackMarketLayer>(stage);
    buyFirst();
    stage.tap("close");
    session.server.run("advance 86400");
    session.login();
    const auto market = open<BlackMarketLayer>(stage);
    // Right after opening, the old offers are still there. The tick of the next second notices the
    // expired time and replaces them.
    EXPECT_EQ(onSale(market), "nxxxxx");
    stage.seconds(1);
    EXPECT_EQ(onSale(market), "xxxxxx");
    session.settle();
    EXPECT_GT(role()->black_market_time, 0);

    market->setAllBtnEnabled(false);  // as he sees it from afar
    role()->black_market_time = 0;
    stage.seconds(1.1);
    // New offers must not switch the buttons on again in a window that is for viewing only.
    EXPECT_EQ(onSale(market), "nnnnnn");
}

TEST_F(Market, WhoTakesTheFeastOrReconnectsFirstStillHasNewOffers) {
    const auto loadRole = [this] {
        LoginService::getInstance()->LoadGameRole();
        session.settle();
        return role()->black_market_time;
    };
    session.server.run("set blackMarketTime 0");
    session.login();
    session.ask([](auto& done) { game()->getLimitReward({}, done); });
    // Taking the reward must not use up the zero that calls for new offers. This first load still
    // returns it, and the load after it sees the new time.
    EXPECT_EQ(loadRole(), 0);
    EXPECT_GT(loadRole(), 0) << "the market has drawn them";

    session.server.run("set blackMarketTime 0");
    NetService::getInstance()->RestNetData();
    ASSERT_TRUE(stage.waitUntil([this] { return stage.wasPosted(news::kReconnected); }));
    // The same holds for a reconnection: the zero is still there for the next load.
    EXPECT_EQ(loadRole(), 0);
}

TEST_F(Market, AClassWithoutGoodsIsSoldOut) {
    std::string rows;
    // Position 4 has no goods. Positions count from 1 and saved slots from 0, so it is slot 3 that
    // ends up empty.
    for (const int position : {1, 2, 3, 5, 6}) {
        rows +=
            strFormat("<g><No>%d</No><Position>%d</Position><Code>9001</Code><Name>a</Name></g>", position, position);
    }
    const OtherTable table(stage, BlackMarketCfgUtils::shareInstance(), "blackProps.xml", "<t>" + rows + "</t>");
    // The first opening draws the offers and reports one mistake. The second takes the saved ones,
    // with "-" as the name in the empty slot, and reports none.
    for (const int mistakes : {1, 0}) {  // the second time it is not drawn anew
        EXPECT_EQ(onSale(open<BlackMarketLayer>(stage)), "xxxnxx");
        EXPECT_EQ(takeMistakes(), mistakes);
    }
    EXPECT_EQ(saved(3).name, "-");
}
