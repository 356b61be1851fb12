/*
 * Brings the item windows into chosen states and saves a picture of each. Album holds the session
 * and a clean scene: shot() saves and leaves the window open for the next state, last() saves and
 * clears for the next window. The tests check next to nothing themselves, so what matters is that
 * each state is reached before its picture is taken. Extreme amounts are used on purpose, because
 * long texts are the first to run out of their frames.
 */
#include "Items.h"
#include "engine/node/Sprite.h"
#include "tool/PropsInfoUtils.h"
#include "uiLogin/sceneHome/items/BuyThingLayer.h"
#include "uiLogin/sceneHome/items/CBuyMobiltLayer.h"
#include "uiLogin/sceneHome/items/GiftGeneralLayer.h"
#include "uiLogin/sceneHome/items/JinnangLayer.h"
#include "uiLogin/sceneHome/items/KitTenOpen.h"
#include "uiLogin/sceneHome/items/Offer.h"
#include "uiLogin/sceneHome/items/PackLayer.h"
#include "uiLogin/sceneHome/items/RechargeLayer.h"
#include "uiLogin/sceneHome/items/StoreLayer.h"
#include "uiLogin/sceneHome/items/SuipianTipsLayer.h"
#include "uiLogin/sceneHome/items/TreasureLayer.h"
#include "uiLogin/sceneHome/items/VipLayer.h"

namespace {

// All windows and their states, to be looked at: build/.../shots/items_*.png.

struct Album {
    Album() { clear(); }
    // The background is put back each time, since removing all children takes it away too. It lies
    // at -1, below the windows.
    void clear() {
        stage.scene()->removeAllChildren();
        const auto background = engine::Sprite::create("kit_bg_hall.png");
        background->setPosition(568, 320);
        stage.show(background, -1);
    }
    void shot(const std::string& name) {
        // Gives a change made just before, such as a new value in the role, time to reach the
        // screen.
        stage.frames(2);
        stage.shot("items_" + name);
    }
    void last(const std::string& name) {
        shot(name);
        clear();
    }

    // Declared before the stage reference, which is bound to a member of it. The window is
    // off-screen, but it does draw, as the pictures need.
    Session session{engine::Window::Mode::OffScreen};
    Stage& stage = session.stage;
};

}  // namespace

TEST(Bag, Pictures) {
    Album album;
    Stage& stage = album.stage;
    // Drops whatever the login brought, so that the first picture shows an empty bag.
    game()->getPropList().clear();
    openInHub<PackLayer>(stage);
    album.last("bag_empty");

    for (int code = 1; code < 50000; ++code) {
        // Any count from 1 to 97, fixed by the code so that pictures can be compared between runs:
        // 1005 % 97 + 1 = 36. Item 2003 gets the long number instead.
        const int count = code == 2003 ? 99999 : code % 97 + 1;
        if (PropsInfoUtils::shareInstance()->getcontent(code)) game()->addProp({.code = code, .count = count});
    }
    openInHub<PackLayer>(stage);
    album.shot("bag_props");
    stage.tap("tab2");
    album.shot("bag_fragments");
    stage.tap("tab3");
    album.last("bag_materials");

    openDetail(stage, 2003);
    stage.tap("btn_sell");
    // One step down from 1 wraps to the highest amount, which gives the longest texts.
    stage.tap("jian");
    album.last("detail_sale");
    openDetail(stage, 4001);
    // The tips show while the finger is down, so it is lifted after the picture and before the
    // next tap.
    Finger finger(stage, "daoJuframe");
    album.shot("detail_tips");
    finger.lift();
    stage.tap("btn_use");
    album.last("detail_use");
    openDetail(stage, 30010);
    album.last("detail_fragment");

    stage.show(SuipianTipsLayer::create(3003, "张飞", "9999", "120"));
    album.last("sources_stage");
    stage.show(SuipianTipsLayer::create(1007, "祝融", "0", "10"));
    album.last("sources_other");
}

TEST(Store, Pictures) {
    Album album;
    Stage& stage = album.stage;
    openInHub<StoreLayer>(stage);
    album.shot("store");
    stage.drag("frame#8", {0, 400});
    stage.seconds(1);
    album.last("store_end");

    for (const auto& [name, code] : {std::pair{"plain", 4001}, {"discount", 9003}, {"count", 1204}, {"time", 9011}}) {
        BuyThingLayer::BuyPropWithCode(code);
        stage.tap("jian");
        album.last(std::string("buy_") + name);
    }
    // A copy, so the store's own offer stays as it is. It gets 99 days in seconds and a price of
    // six digits to fill the window's texts as far as possible.
    CommodityDetails fragments = offersOf(kPropsTab).back();
    fragments.limitTime = 99 * 86400;
    fragments.payments[0] = {.currency = kCurrencySilver, .price = 999999};
    stage.show(BuyThingLayer::create(&fragments));
    stage.tap("jian");
    album.last("buy_largest");

    open<CBuyMobiltLayer>(stage);
    // The window is not complete at once; the button's arrival shows that it can be pictured.
    stage.waitFor("exchangeBtn");
    album.last("stamina");
    const auto pages = TreasureLayer::createPagesLayer(offersOf("财宝类"), {720, 510});
    pages->setPosition(208, 65);
    stage.show(pages);
    album.last("treasures");

    UIModelLayer::clearPrestrainLayer();
    // Emptied at the end, because the pictures above need the offers.
    game()->getStoreData()->tabs.clear();
    open<StoreLayer>(stage);
    album.last("store_empty");
    open<RechargeLayer>(stage);
    album.last("recharge_empty");
}

TEST(SilkBag, Pictures) {
    Album album;
    Stage& stage = album.stage;
    role()->free_jinnang_ready = 1;
    open<JinnangLayer>(stage);
    album.shot("silk_free");
    // The window is still open and follows the role. 172799 is one second short of 48 hours, so
    // the clock shows 47 hours, 59 minutes and 59 seconds.
    role()->free_jinnang_count = 0;
    role()->second_jinnang_time = 172799;
    album.last("silk_paid");

    GiftGeneralLayer::reveal({"general", 3005, 6}, kAdvancedBag, 0);
    // At 0.4 seconds the prize is still on its way; a second later it has landed.
    stage.seconds(0.4);
    album.shot("reveal_flight");
    stage.seconds(1);
    album.last("reveal_general");
    GiftGeneralLayer::reveal({"prop", 30020, 5}, kOrdinaryBag, 0);
    stage.seconds(1.4);
    album.last("reveal_item");

    std::vector<GiftItemInfo> prizes{{"general", 3001, 6}};
    // Nine items and the general make the ten prizes of a board.
    for (int code : {9001, 9002, 2003, 30020, 1007, 5001, 4103, 1203, 10010}) prizes.push_back({"prop", code, 50});
    stage.show(KitTenOpen::create(prizes, kAdvancedBag));
    stage.seconds(1);
    // Closes the general's reveal, for which the board waits. The nine items then come about 0.7
    // seconds apart, 6.3 in all, so 7 seconds are enough.
    stage.tap("20,20");
    stage.seconds(7);
    album.last("silk_ten");
}

TEST(Vip, Pictures) {
    Album album;
    Stage& stage = album.stage;
    // Leaves the recharge window open on its privileges page, so that the caller can go on from
    // there. The next step has to clear the scene or use that window.
    const auto shootAll = [&](const std::string& who) {
        openInHub<VipLayer>(stage);
        for (const char* tab : {"btn1", "btn2", "btn3", "btn4"}) {
            stage.tap(tab);
            album.shot("vip_" + who + "_" + tab);
        }
        album.clear();
        open<RechargeLayer>(stage);
        album.shot("recharge_" + who);
        stage.tap("btnTeQuan");
        stage.seconds(1.4);
        album.shot("privileges_" + who);
    };
    shootAll("new");
    stage.tap("arrowLeft");
    album.last("privileges_card");

    // Replaces the state of a new player with high numbers and gifts to claim, after the pictures
    // that need the new one.
    VIPInfoModule vip{.vipLevel = 14, .rechargeGold = 199999, .weekGiftState = 1, .weekGiftCode = 7034};
    vip.monthCardTimes = 9;
    vip.monthCardDays = 270;
    vip.monthCardCanClaim = 1;
    vip.levelGifts = {{0, 0}, {1, 0}, {2, 1}};
    game()->updateVipInfo(vip);
    shootAll("rich");
}
