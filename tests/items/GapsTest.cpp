/*
 * Walks through the item windows while a table is empty or pictures are gone, and expects them to
 * open, take taps and close as usual. visitAllWindows() is the common walk; visitWithout() runs it
 * with one table replaced, and the last test runs it with resources lost. An item whose code has
 * no row is checked separately.
 */
#include "Items.h"
#include "engine/io/Files.h"
#include "support/Table.h"
#include "tool/AllGeneralCfgUtils.h"
#include "tool/HierarchyCfgUtils.h"
#include "tool/PropsInfoUtils.h"
#include "tool/ReWardCfgUtils.h"
#include "tool/RichTextCfgUtils.h"
#include "tool/VipCfgUtils.h"
#include "uiLogin/sceneHome/items/GiftGeneralLayer.h"
#include "uiLogin/sceneHome/items/KitTenOpen.h"
#include "uiLogin/sceneHome/items/Offer.h"
#include "uiLogin/sceneHome/items/PackLayer.h"
#include "uiLogin/sceneHome/items/RechargeLayer.h"
#include "uiLogin/sceneHome/items/StoreLayer.h"
#include "uiLogin/sceneHome/items/SuipianTipsLayer.h"
#include "uiLogin/sceneHome/items/VipLayer.h"

// An update may leave tables and pictures behind what the server sends.

namespace {

void visitAllWindows(Stage& stage) {
    UIModelLayer::clearPrestrainLayer();
    fillBag({{4001, 2}});
    // The offers and the VIP state are set after fillBag(), because that resets the stored data
    // first.
    const CommodityDetails offer{.itemCode = 4001, .dailyLimit = 1, .payments = {{.price = 1}}};
    game()->getStoreData()->tabs = {{kPropsTab, {offer}}, {"财宝类", {offer}}};
    game()->updateVipInfo({.vipLevel = 2, .weekGiftState = 1, .weekGiftCode = 7022});
    // Taps the targets in order, expects no waiting overlay to remain, and empties the scene so
    // that the next window stands alone.
    const auto press = [&](std::initializer_list<const char*> targets) {
        for (const char* target : targets) stage.tap(target);
        EXPECT_FALSE(WaitingLayer::busy());
        stage.scene()->removeAllChildren();
    };
    openInHub<PackLayer>(stage);
    press({"tab2", "close"});
    openDetail(stage, 4001);
    press({"daoJuframe", "btn_sell"});
    openInHub<StoreLayer>(stage);
    press({"frame", "jia", "btn_buy"});
    open<RechargeLayer>(stage);
    press({"btnTeQuan", "arrowRight", "close"});
    openInHub<VipLayer>(stage);
    press({"btn2", "btn3", "btn4", "close"});
    stage.show(SuipianTipsLayer::create(3002, "赵云", "0", "10"));
    press({"close"});

    // The general is revealed on its own before the board goes on, so the first tap closes the
    // reveal and the second the full board.
    stage.show(KitTenOpen::create({{"general", 3002, 1}, {"prop", 30020, 5}}, kOrdinaryBag));
    stage.seconds(1);
    stage.tap("568,320");
    stage.seconds(1);
    stage.tap("568,320");
    EXPECT_EQ(countOf<KitTenOpen>(), 0);
    GiftGeneralLayer::reveal({"prop", 4001, 1}, kAdvancedBag, 0);
    stage.seconds(1);
    stage.tap("568,320");
    EXPECT_EQ(countOf<GiftGeneralLayer>(), 0);
}

template <class Reader>
void visitWithout(Stage& stage, Reader* reader, const char* file) {
    SCOPED_TRACE(file);
    // The replacement lasts as long as this object, so it has to be a named local: a temporary
    // would be gone before the walk starts. The trace adds the table's name to a failure.
    OtherTable empty(stage, reader, file, "<t/>");
    visitAllWindows(stage);
}

}  // namespace

TEST(ItemWindows, WorkWithAnyTableEmpty) {
    Stage stage;
    visitWithout(stage, PropsInfoUtils::shareInstance(), "resConfig.xml");
    visitWithout(stage, HierarchyCfgUtils::shareInstance(), "hierarchyCfg.xml");
    visitWithout(stage, AllGeneralCfgUtils::shareInstance(), "allGenerals.xml");
    visitWithout(stage, ReWardCfgUtils::shareInstance(), "rewardCfg.xml");
    visitWithout(stage, VipCfgUtils::shareInstance(), "vipConfig.xml");
    visitWithout(stage, MouthCfgUtils::shareInstance(), "mouthCfg.xml");
    visitWithout(stage, RichTextCfgUtils::getInstance(), "richTextCfg.xml");
}

TEST(ItemWindows, AnItemWithoutARowIsNeitherUsedNorSold) {
    Stage stage;
    fillBag({{777, 2}});
    // The store keeps the item although no table knows it, so its details can be opened. Without a
    // row there is no price and no effect: no picker appears and the use button is off.
    openDetail(stage, 777);
    stage.tap("btn_sell");
    EXPECT_FALSE(stage.driver.find("btn_buy"));
    EXPECT_FALSE(stage.scene()->find<engine::Widget>("btn_use")->isTouchEnabled());
}

TEST(ItemWindows, WorkWithoutTheirAnimations) {
    Stage stage;
    loseResources(stage, {"jinnang_out.plist", "jiang_li_da_ting_", "light_action_"});
    // Makes sure that the loss took effect; with the pictures still there the walk would prove
    // nothing.
    ASSERT_FALSE(engine::Files::instance().exists("light_action_1.png"));
    visitAllWindows(stage);
}
