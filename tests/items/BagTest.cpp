/*
 * Drives the bag window, its cells and the details of an item, from listing to selling and using.
 * Tests on a bare Stage fill the store with fillBag() and look at the client alone. Tests with a
 * Session have the server give the things, let the client book a sale or use, and mostly end with
 * expectBooksAgree(), which loads everything again and compares. The picker opened by btn_sell or
 * btn_use starts at 1, and its jian and jia buttons change the amount.
 */
#include "Items.h"
#include "uiLogin/sceneHome/items/PackLayer.h"
#include "uiLogin/sceneHome/items/PropItem.h"

namespace {

/// The counts on the cells that are shown, in their order.
std::string counts(Stage& stage) {
    std::string all;
    // Cells are numbered from 1 and the first missing number ends the walk. Each count is followed
    // by a space, so three cells give "3 2 1 " with one at the end.
    for (int cell = 1; const auto* number = stage.driver.find("number#" + std::to_string(cell)); ++cell) {
        all += engine::Driver::textOf(number) + " ";
    }
    return all;
}

}  // namespace

TEST(Bag, ListsEachKindOnItsTabTheBestFirst) {
    Stage stage;
    fillBag({{1005, 1}, {1006, 2}, {1007, 3}, {30010, 4}, {9001, 5}, {9003, 6}, {777, 7}});  // 777 is no item
    openInHub<PackLayer>(stage);
    EXPECT_FALSE(WaitingLayer::busy());
    // The codes 1005, 1006 and 1007 have the counts 1, 2 and 3, so this order means the highest
    // code comes first.
    EXPECT_EQ(counts(stage), "3 2 1 ");
    stage.tap("tab2");
    EXPECT_EQ(counts(stage), "4 ");
    EXPECT_TRUE(stage.driver.find("suipian.png"));
    stage.tap("tab3");
    EXPECT_EQ(counts(stage), "6 5 ");
}

TEST(Bag, ClosedBeforeItIsFilledLeavesNoOverlay) {
    Stage stage;
    fillBag({});
    const auto bag = PackLayer::create();
    stage.show(bag);
    // No time has passed since the bag was shown, so it is still waiting to be filled. Removing it
    // must take its overlay along, or the screen would stay blocked.
    ASSERT_TRUE(WaitingLayer::busy());
    bag->remove();
    EXPECT_FALSE(WaitingLayer::busy());
}

TEST(Bag, ACellLooksItsEntryUpWhenPressed) {
    Stage stage;
    fillBag({{4001, 9}});
    const auto cell = PropItem::create();
    // The entry handed over says 2 and is destroyed at the end of this statement, while the store
    // says 9. The 9 read below shows that the cell goes by the code and does not keep the pointer.
    cell->setInfo(*std::make_unique<PropModule>(PropModule{.code = 4001, .count = 2}));
    cell->setPosition(100, 100);
    stage.show(cell);

    // A drag that starts on a cell scrolls and must not count as a press, and the cell has to
    // return to its normal size.
    stage.drag("bagItem", {0, 200});
    EXPECT_EQ(countOf<PropDetailInfoLayer>(), 0);
    EXPECT_EQ(cell->scaleX(), 1);
    stage.tap("bagItem");
    stage.waitText("price", "9");
}

TEST(Bag, ASaleIsBookedAtOnceAndTheTabStays) {
    Session session;
    Stage& stage = session.stage;
    give(session, {{9014, 5}}, 0, 1000);
    // The answer to the sale is held back, so everything checked before the release is what the
    // client booked by itself.
    session.server.run("hold 3118");
    openInHub<PackLayer>(stage);
    stage.tap("tab3");
    stage.tap("number");
    stage.tap("btn_sell");
    // The amount wraps at both ends: down from 1 gives 5, up from 5 gives 1, and two more presses
    // reach 3. Three pieces bring 240, so silver goes from 1000 to 1240 and 2 pieces remain.
    for (const auto& [button, shown] : {std::pair{"jian", "5/5"}, {"jia", "1/5"}, {"jia", "2/5"}, {"jia", "3/5"}}) {
        stage.tap(button);
        stage.waitText("buyNum", shown);
    }
    stage.waitText("priceSum", "240");
    stage.tap("btn_buy");
    EXPECT_TRUE(reads(stage, "出售成功,获得银币240"));
    EXPECT_EQ(role()->sliver, 1240);
    EXPECT_EQ(countOf<PropDetailInfoLayer>(), 0);
    EXPECT_TRUE(counts(stage).starts_with("2 ")) << counts(stage);
    session.settle();
    session.server.run("release 3118");
    expectBooksAgree(session);
}

TEST(Bag, UsingSeveralActsThatOftenAlsoBeyondTheCap) {
    Session session;
    Stage& stage = session.stage;
    const int cap = role()->mobility_max;
    // One below the cap, so the item may still be used. Three pieces add 5 each: cap - 1 + 15 =
    // cap + 14, which is not cut down to the cap.
    session.server.run("set mobility " + std::to_string(cap - 1));
    give(session, {{1006, 5}});
    openDetail(stage, 1006);
    stage.tap("btn_use");
    EXPECT_FALSE(stage.driver.find("priceSum"));
    stage.tap("jia");
    stage.tap("jia");
    stage.tap("btn_buy");
    stage.waitText("price", "2");
    ASSERT_TRUE(stage.waitUntil([&] { return stage.wasPosted(news::kPropsChanged); }));
    EXPECT_EQ(role()->mobility, cap + 14);
    expectBooksAgree(session);
}

TEST(Bag, UsingTheLastOneClosesTheDetailsAndARefusalKeepsTheCount) {
    Session session;
    Stage& stage = session.stage;
    give(session, {{5001, 2}});
    // Just one use is refused. It leaves both pieces, and the two uses after it spend them.
    session.server.run("refuse 3109 1009 x1");
    openDetail(stage, 5001);
    stage.tap("btn_use");  // one at a time, without a picker
    EXPECT_TRUE(reads(stage, "道具使用失败"));
    stage.waitText("price", "2");
    stage.tap("btn_use");
    stage.tap("btn_use");
    EXPECT_EQ(countOf<PropDetailInfoLayer>(), 0);
    session.settle();
    EXPECT_FALSE(WaitingLayer::busy());
    EXPECT_FALSE(game()->getProp(5001));
}

TEST(Bag, NothingIsWastedOnAFullBar) {
    for (const auto& [code, text] : {std::pair{1005, "体力值已满"}, {1007, "体力值已满"}, {1010, "军令值已满"}}) {
        Stage stage;
        fillBag({{code, 1}});
        // Set after fillBag(), which fills the role anew with 95 of 120 and 8 of 10.
        role()->mobility = role()->mobility_max;
        role()->military = role()->military_max;
        openDetail(stage, code);
        stage.tap("btn_use");
        stage.tap("btn_buy");
        EXPECT_TRUE(reads(stage, text));
        EXPECT_TRUE(stage.driver.find("buyNum"));
        EXPECT_FALSE(WaitingLayer::busy());
    }
}

TEST(Bag, AHeldButtonCountsUntilItsPickerCloses) {
    Stage stage;
    fillBag({{4001, 50}});
    openDetail(stage, 4001);
    stage.tap("btn_sell");
    // The finger stays down: in 0.55 seconds the amount climbs from 1 to 7. The picker is then
    // closed under the finger, and the one opened next must stay at 1 instead of counting on.
    Finger finger(stage, "jia");
    stage.seconds(0.55);
    EXPECT_EQ(engine::Driver::textOf(stage.driver.find("buyNum")), "7/50");
    stage.tap("20,20");
    stage.seconds(1);
    finger.lift();
    EXPECT_FALSE(stage.driver.find("buyNum"));
    stage.tap("btn_sell");
    stage.seconds(0.5);
    EXPECT_EQ(engine::Driver::textOf(stage.driver.find("buyNum")), "1/50");
}

TEST(Bag, MarksAreThereOnceHoweverOftenTheDetailsAreFilled) {
    Stage stage;
    fillBag({{30010, 3}, {4001, 1}});
    const auto detail = PropDetailInfoLayer::create();
    const auto marks = [&] {
        return detail->find("daoJuIcon")->children().size() + detail->find("btn_use")->children().size();
    };
    // A plain item gives the number of children to compare with. A fragment adds two marks, and
    // three fills must still give two, not six; going back to the plain item removes them.
    detail->setPropInfo(game()->getProp(4001), 0);
    const auto plain = marks();
    for (int fills = 0; fills < 3; ++fills) detail->setPropInfo(game()->getProp(30010), 0);
    EXPECT_EQ(marks(), plain + 2);
    EXPECT_FALSE(detail->find<engine::Widget>("btn_use")->isTouchEnabled());
    detail->setPropInfo(game()->getProp(4001), 0);
    EXPECT_EQ(marks(), plain);
}
