/*
 * Checks the two windows that tell where a prop or a general's fragments can be got, and the
 * touches that open, keep and close them. The sources come from the shop's tabs and from several
 * XML tables, which the tests replace with tiny ones, so that each expected line can be traced to
 * one entry. The texts are read from windows that need not be on the stage; only the touch tests
 * show them.
 */
#include "Items.h"
#include "support/Table.h"
#include "tool/BlackMarketCfgUtils.h"
#include "tool/ChaptersInfoUtils.h"
#include "tool/MysteryGiftCfgUtils.h"
#include "tool/ReWardCfgUtils.h"
#include "uiLogin/sceneHome/fuben/UIFuben.h"
#include "uiLogin/sceneHome/items/Offer.h"
#include "uiLogin/sceneHome/items/PropsTipsLayer.h"
#include "uiLogin/sceneHome/items/SuipianTipsLayer.h"

namespace {

// A hidden label gives "-", which keeps it apart from a visible one without text and shows at
// which place a line is missing.
std::string shownOf(const engine::Node* window, std::initializer_list<const char*> names) {
    std::string all;
    for (const char* name : names) all += window->find(name)->isVisible() ? textOf(window, name) : "-";
    return all;
}

}  // namespace

TEST(ItemTips, NameTheSourcesInOrderAndGrowWithThem) {
    Stage stage;
    fillRole();
    // Prop 4001 is in the props tab, in a reward and in a bag, which makes three sources. The
    // treasure tab has 1001 too, but that doesn't count as a place to buy the prop.
    game()->getStoreData()->tabs = {{kPropsTab, {{.itemCode = 4001}}}, {"财宝类", {{.itemCode = 1001}}}};
    OtherTable market(stage, BlackMarketCfgUtils::shareInstance(), "blackProps.xml", "<t/>");
    OtherTable rewards(stage, ReWardCfgUtils::shareInstance(), "rewardCfg.xml",
                       "<t><r rewardCode='7'><i detailCode='4001' detailNum='1' detailType='2'/></r></t>");
    // General 1001, whom this bag never gives, has the code of an item.
    OtherTable bags(stage, MysteryGiftCfgUtils::shareInstance(), "mysteryGiftLowCfg.xml",
                    "<t><b><k type='general'><i code='1001'/></k></b><b><k type='prop'><i code='4001'/></k></b></t>");

    const auto three = PropsTipsLayer::create(4001);
    const auto none = PropsTipsLayer::create(1001);
    // The order is that of the window, not of the tables above. Two of the five lines stay hidden.
    EXPECT_EQ(shownOf(three, {"way1", "way2", "way3", "way4", "way5"}), "商城购买;锦囊开启;副本掉落;--");
    EXPECT_EQ(shownOf(none, {"daoJuName", "way1", "way5"}), "遥控骰子--");
    // Three lines more make the window 90 higher, 30 for each.
    EXPECT_EQ(three->layoutRoot()->size().height - none->layoutRoot()->size().height, 90);
}

TEST(ItemTips, StayWhileTheFingerRestsOnAProp) {
    Stage stage;
    fillBag({{4001, 1}, {30010, 1}});
    openDetail(stage, 4001);
    for (const bool slides : {false, true}) {
        Finger finger(stage, "daoJuframe");
        // A finger trembles, so a few points of movement must not close the tips; 200 points lead
        // off the prop and do.
        finger.slide({5, 5});
        EXPECT_EQ(countOf<PropsTipsLayer>(), 1);
        slides ? finger.slide({200, 0}) : finger.lift();
        EXPECT_EQ(countOf<PropsTipsLayer>(), 0);
        // After sliding off, the finger is still down and has to be lifted before the next tap.
        if (slides) finger.lift();
    }
    stage.tap("close");
    // For 30010 the same touch opens no tips.
    openDetail(stage, 30010);
    Finger finger(stage, "daoJuframe");
    EXPECT_EQ(countOf<PropsTipsLayer>(), 0);
}

TEST(FragmentTips, WithoutAStageTheSourcesBeginInTheFirstLine) {
    Stage stage;
    fillRole();
    OtherTable chapters(stage, ChaptersInfoUtils::shareInstance(), "chaptersInfo.xml", "<t/>");
    OtherTable market(stage, BlackMarketCfgUtils::shareInstance(), "blackProps.xml", "<t/>");
    // Fragments of general 1007 have the code 10070. The bag lists it twice, yet the source may be
    // named only once.
    OtherTable bags(stage, MysteryGiftCfgUtils::shareInstance(), "mysteryGiftLowCfg.xml",
                    "<t><b><k type='prop'><i code='10070'/><i code='10070'/></k></b></t>");
    const auto tips = SuipianTipsLayer::create(1007, "祝融", "3", "10");
    EXPECT_EQ(shownOf(tips, {"fubenGuakaName", "bottomBar11note", "chengjiu"}), "-锦囊开启;驿站跑商;");
    EXPECT_TRUE(tips->find("bottomBar11")->isVisible());
}

// The same window is made twice, before and after the stage is cleared. Before, the line is marked
// as closed and can't be touched; after, it opens the dungeon.
TEST(FragmentTips, LeadIntoTheDungeonOnceTheStageIsCleared) {
    Session session;
    Stage& stage = session.stage;
    stage.show(SuipianTipsLayer::create(3003, "张飞", "0", "10"));
    const std::string closed = engine::Driver::textOf(stage.driver.find("fubenGuakaName"));
    // Only the ends of the line are compared, so the stage's own name is left to the table.
    EXPECT_TRUE(closed.starts_with("第1章 ") && closed.ends_with("  (未开放)")) << closed;
    EXPECT_FALSE(stage.scene()->find<engine::Widget>("fubenGuakaName")->isTouchEnabled());
    EXPECT_FALSE(stage.driver.find("bottomBar11note"));
    stage.tap("close");

    session.server.run("clear 110118");
    give(session, {});
    stage.show(SuipianTipsLayer::create(3003, "张飞", "0", "10"));
    stage.tap("fubenGuakaName");
    EXPECT_EQ(countOf<UIFuben>(), 1);
    // The tips stay open beneath the dungeon.
    EXPECT_EQ(countOf<SuipianTipsLayer>(), 1);
}
