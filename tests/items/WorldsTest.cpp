/*
 * Lists the requests a player can trigger in the item windows and hands the list to two suites,
 * WorldsTest and BooksTest. Each Press says how to reach the window, what to tap, which command
 * goes out and which text follows an answer or a refusal. The helpers build these steps as
 * functions that run only when a suite calls them with its Session. A new kind of request needs a
 * row here to be tested by both suites.
 */
#include "support/Worlds.h"

#include "Items.h"
#include "uiLogin/sceneHome/items/BuyThingLayer.h"
#include "uiLogin/sceneHome/items/CBuyMobiltLayer.h"
#include "uiLogin/sceneHome/items/JinnangLayer.h"
#include "uiLogin/sceneHome/items/Offer.h"
#include "uiLogin/sceneHome/items/PackLayer.h"
#include "uiLogin/sceneHome/items/TreasureCell.h"
#include "uiLogin/sceneHome/items/VipLayer.h"

namespace {

/// A tired lord with a month card, money and a few potions opens that window.
template <class Window>
Step opens() {
    return [](Session& session) {
        pay(session, kMonthCardOffer);
        // Stamina must not be full, or the window would turn the purchase down without sending
        // 3502.
        session.server.run("set mobility 1");
        give(session, {{4001, 3}});
        openInHub<Window>(session.stage);
    };
}

void openPotions(Session& session) {
    // The first call makes the step, the second runs it at once.
    opens<PackLayer>()(session);
    openDetail(session.stage, 4001);
}

// The four gifts share one command and the same texts; only the tab tells them apart.
Press vipGift(const char* name, const char* tab) {
    return {.name = name,
            .command = 3020,
            .press = taps({tab, "btnLingQu"}),
            .answered = "领取成功",
            .refused = "领取失败",
            .prepare = opens<VipLayer>()};
}

Press silkBag(const char* name, const char* button) {
    // Designated initializers have to follow the order of the members in Press, here as in the
    // table.
    return {.name = name,
            .command = 3504,
            .press = taps({button}),
            .answered = "恭喜您获得",
            .refused = "开启失败",
            .leave = nullptr,
            .prepare = opens<JinnangLayer>()};
}

// Where the texts for answer and refusal are equal, the text doesn't depend on the reply: the sale
// is announced beforehand, and the stamina window shows its heading either way. The order of gold
// expects no text at all. Rows without a preparation open what they need in the press itself.
const Press kPresses[] = {
    {.name = "a use",
     .command = 3109,
     .press = taps({"btn_use", "btn_buy"}),
     .answered = "使用成功",
     .refused = "道具使用失败",
     .prepare = openPotions},
    {.name = "a use without the picker",
     .command = 3109,
     .press = taps({"btn_use"}),
     .answered = "使用成功",
     .refused = "道具使用失败",
     .prepare =
         [](Session& session) {
             // This prop goes out with the first tap; the potions of the row above need a second
             // one, on the picker's "btn_buy".
             give(session, {{5001, 2}});
             openInHub<PackLayer>(session.stage);
             openDetail(session.stage, 5001);
         }},
    {.name = "a sale",
     .command = 3118,
     .press = taps({"btn_sell", "btn_buy"}),
     .answered = "出售成功,获得银币100",
     .refused = "出售成功,获得银币100",
     .silent = nullptr,  // he has read it at once
     .prepare = openPotions},
    silkBag("one silk bag", "bag1/btn_open"),
    silkBag("one advanced silk bag", "bag2/btn_open"),
    silkBag("ten silk bags", "bag2/btn_open_10"),
    {.name = "a purchase",
     .command = 3501,
     .press =
         [](Session& session) {
             openInHub<PackLayer>(session.stage);
             BuyThingLayer::BuyPropWithCode(1001);
             session.stage.tap("btn_buy");
         },
     .answered = "购买成功",
     .refused = "购买失败"},
    {.name = "an order of gold",
     .command = 3501,
     .press =
         [](Session& session) {
             const auto cell = TreasureCell::create();
             cell->setInfo(offersOf("财宝类").at(0));
             session.stage.show(cell);
             // Called directly, because a tap on a treasure only brings up a notice and sends no
             // order.
             cell->showExchangeGoodLayer();
         },
     .answered = nullptr,
     .refused = nullptr,
     .leave = nullptr},
    {"the price of stamina", 3013, [](Session& session) { open<CBuyMobiltLayer>(session.stage); }, "体力购买",
     "体力购买"},
    {.name = "stamina",
     .command = 3502,
     .press = taps({"exchangeBtn"}),
     .answered = "购买成功",
     .refused = "购买失败，请重试",
     .prepare = opens<CBuyMobiltLayer>()},
    vipGift("a level gift", "btn1"),
    vipGift("the weekly gift", "btn2"),
    vipGift("the month card", "btn3"),
    vipGift("the first recharge", "btn4"),
};

}  // namespace

// GoogleTest wants the generated names to be unique within a suite, so two rows must not come out
// of nameOf with the same one.
INSTANTIATE_TEST_SUITE_P(Items, WorldsTest, testing::ValuesIn(kPresses), WorldsTest::nameOf);
INSTANTIATE_TEST_SUITE_P(Items, BooksTest, testing::ValuesIn(kPresses), BooksTest::nameOf);
