/*
 * Covers the gifts of the VIP window and the bars, privileges and offers of the recharge window.
 * State reaches them in two ways: the tests either write the VIP record themselves with
 * updateVipInfo(), or pay through a Session and let the server's messages change it. Claims go out
 * as command 3020 with the kind of gift in the body, and the tests follow them through refusal,
 * repetition, delay and a reply cut short. Small helpers turn rows, bars, slots and pages into one
 * string each, so that a single comparison also catches what is too much.
 */
#include "Items.h"
#include "support/Replies.h"
#include "support/Table.h"
#include "tool/ReWardCfgUtils.h"
#include "tool/VipCfgUtils.h"
#include "uiLogin/sceneHome/items/Offer.h"
#include "uiLogin/sceneHome/items/PropsTipsLayer.h"
#include "uiLogin/sceneHome/items/RechargeLayer.h"
#include "uiLogin/sceneHome/items/VipLayer.h"

namespace {

/// Each row of the level gifts from the top: its level, and + claimable, - claimed, or nothing when it is locked.
std::string rowsOf(const engine::Node* node) {
    // The search ends at a row and doesn't look inside it. Elsewhere it goes through the children
    // in their order, which gives the rows from the top.
    if (dynamic_cast<const VipItemLayer*>(node)) {
        const char* state = node->find("btnLingQu")->isVisible() ? "+" : node->find("yiLingQu")->isVisible() ? "-" : "";
        // Skips the four characters before the number; a shorter text would make substr() throw.
        return textOf(node, "vipValue").substr(4) + state + " ";
    }
    std::string rows;
    for (const auto& child : node->children()) rows += rowsOf(child);
    return rows;
}

std::string barOf(const engine::Node* window, const std::string& name) {
    // Both bars have labels called valueNow and valueLimit, so the search has to start in the
    // bar's own box.
    const auto box = window->find(name + "Box");
    return show(textOf(box, "valueNow"), textOf(box, "valueLimit"), box->find<engine::LoadingBar>(name)->percent());
}

}  // namespace

// Claimed rows move behind the others, and level 3, reached but without an entry, counts as
// claimed. With level 4 the rows are back in plain order, claimed ones included. The entry for
// level 0 has no row.
TEST(Vip, ClaimedGiftsGoLastUntilTheLevelChanges) {
    Stage stage;
    fillRole();
    game()->updateVipInfo({.vipLevel = 3, .levelGifts = {{0, 0}, {1, 0}, {2, 1}}});  // level 3 has no entry
    EXPECT_EQ(rowsOf(VipLayer::create()), "2+ 4 5 6 7 8 9 10 11 12 13 14 15 1- 3- ");
    game()->updateVipInfo({.vipLevel = 4, .levelGifts = {{0, 0}, {1, 0}, {2, 1}, {3, 0}, {4, 1}}});
    EXPECT_EQ(rowsOf(VipLayer::create()), "1- 2+ 3- 4+ 5 6 7 8 9 10 11 12 13 14 15 ");
}

TEST(Vip, APaymentOpensAllFourGiftsAndAFailedClaimCanBeRepeated) {
    Session session;
    Stage& stage = session.stage;
    openInHub<VipLayer>(stage);
    stage.tap("btn3");
    // Without a month card the button offers to recharge and leads to the recharge window instead
    // of sending a claim.
    stage.waitText("lingqu", "充值");
    stage.tap("btnLingQu");
    EXPECT_EQ(countOf<RechargeLayer>(), 1);
    // One for the recharge window, one for the VIP window beneath it.
    stage.tap("close");
    stage.tap("close");
    pay(session, kMonthCardOffer);
    openInHub<VipLayer>(stage);

    for (const auto& [tab, claim] : {std::pair{"btn1", "1 1"}, {"btn2", "2 2"}, {"btn3", "3 0"}, {"btn4", "4 0"}}) {
        SCOPED_TRACE(tab);
        // Forgets the frames of the earlier tabs, so that the two counted below are the refused
        // claim and its repetition.
        session.server.forget();
        // Refuses once only; the second claim gets through.
        session.server.run("refuse 3020 999 x1");
        stage.tap(tab);
        const std::string before = Session::belongings();
        stage.tap("btnLingQu");
        EXPECT_TRUE(reads(stage, "领取失败"));
        // Nothing may be added before the server agrees, and the button must stay as it was, ready
        // for another try.
        EXPECT_EQ(Session::belongings(), before);
        EXPECT_TRUE(shows<engine::Button>(stage.driver.find("btnLingQu"), "vip_btn_gold.png"));
        EXPECT_FALSE(stage.driver.find("yiLingQu"));
        stage.waitText("lingqu", "领取");
        stage.seconds(2);

        stage.tap("btnLingQu");
        EXPECT_TRUE(reads(stage, "领取成功"));
        EXPECT_NE(Session::belongings(), before);
        const auto frames = session.server.frames(3020);
        ASSERT_EQ(frames.size(), 2u);
        // The repeated claim names the kind of gift and its number: the level gift goes out as "1
        // 1", the month card as "3 0".
        EXPECT_EQ(show(frames[1].body[8], frames[1].body[9]), claim);
        stage.seconds(2);
    }
    // Opened anew, the window must still know that the month card's gift is taken: 30 days are
    // left, but the button has the claimed picture and no label.
    stage.tap("close");
    openInHub<VipLayer>(stage);
    stage.tap("btn3");
    stage.waitText("text1-2", "30");
    EXPECT_TRUE(shows<engine::Button>(stage.driver.find("btnLingQu"), "v1_chengjiu_lingqu.png"));
    EXPECT_FALSE(stage.driver.find("lingqu"));
    expectBooksAgree(session);
}

// The VIP window stays open during the payment and has to bring both the page on show and the
// other tabs up to date.
TEST(Vip, APaymentShowsWhileTheWindowIsOpen) {
    Session session;
    Stage& stage = session.stage;
    openInHub<VipLayer>(stage);
    stage.tap("btn3");
    stage.tap("btnChongZhi");
    pay(session, kMonthCardOffer);
    stage.tap("20,20");
    stage.waitText("text1-2", "30");
    stage.waitText("lingqu", "领取");
    stage.tap("btn1");
    EXPECT_TRUE(stage.driver.find("\"领取\""));
}

// The finger on the fourth tab is lifted between claim and reply. The reply must still mark the
// month card, which was claimed, and leave the first recharge claimable, hence "0 1".
TEST(Vip, TheReplyMarksTheClaimThatWasSent) {
    Session session;
    Stage& stage = session.stage;
    pay(session, kMonthCardOffer);
    session.server.run("hold 3020");
    openInHub<VipLayer>(stage);
    stage.tap("btn3");
    Finger otherTab(stage, "btn4");
    stage.tap("btnLingQu");
    otherTab.lift();
    session.settle();
    session.server.run("release 3020");
    EXPECT_TRUE(reads(stage, "领取成功"));
    EXPECT_EQ(show(game()->getVipInfo()->monthCardCanClaim, game()->getVipInfo()->firstRechargeCanClaim), "0 1");
}

TEST(Vip, ARewardListEndsAtTheFirstItemThatDoesNotFit) {
    Session session;
    pay(session, kMonthCardOffer);
    // Emptied so that the size below counts only what the reply brought.
    game()->getPropList().clear();
    session.server.run("cut 3020 30");  // the count, two of four items and a piece
    openInHub<VipLayer>(session.stage);
    session.stage.tap("btn4");
    session.stage.tap("btnLingQu");
    // The claim counts as a success although its list breaks off; the two whole items are kept and
    // the piece is dropped.
    EXPECT_TRUE(reads(session.stage, "领取成功"));
    EXPECT_EQ(game()->getPropList().size(), 2u);
}

// One row is filled again and again, as "5* 1? " twice in a row and after a fuller reward shows:
// badges must not pile up, and slots that are no longer needed must vanish.
TEST(Vip, ARowIsRefilledFromCleanSlots) {
    Stage stage;
    fillRole();
    const auto item = [](int type, int code, int count) {
        return "<i detailType='" + show(type) + "' detailCode='" + show(code) + "' detailNum='" + show(count) + "'/>";
    };
    // Reward 4 has five items for four slots, so the last, with a count of 5, is left out. 150000
    // is shortened to 15W, while 99999 is written in full. Reward 9 doesn't exist and leaves the
    // row empty.
    OtherTable rewards(stage, ReWardCfgUtils::shareInstance(), "rewardCfg.xml",
                       "<t><r rewardCode='2'>" + item(2, 30010, 5) + item(2, 4001, 1) + "</r><r rewardCode='4'>" +
                           item(2, 4001, 99999) + item(5, 0, 150000) + item(6, 0, 4) + item(7, 0, 3) + item(8, 0, 5) +
                           "</r></t>");
    const auto row = VipItemLayer::create();
    row->setPosition(568, 320);
    row->setAnchor({0.5f, 0.5f});
    stage.show(row);
    // The count of each slot, then a * for a badge and a ? for tips.
    const auto slots = [&] {
        std::string all;
        for (const std::string slot : {"prizeItem1", "prizeItem2", "prizeItem3", "prizeItem4"}) {
            // A slot that isn't shown can't be found or touched and adds nothing to the string.
            if (!stage.driver.find(slot + "/count")) continue;
            // Resting on the icon opens the tips of a prop; they are counted before the finger is
            // lifted, which closes them.
            Finger finger(stage, slot + "/icon");
            all += textOf(row->find(slot), "count") +
                   std::string(row->find(slot)->find("icon")->children().size(), '*') +
                   std::string(countOf<PropsTipsLayer>(), '?') + " ";
            finger.lift();
        }
        return all;
    };
    for (const auto& [reward, shown] :
         {std::pair{2, "5* 1? "}, {2, "5* 1? "}, {4, "99999? 15W 4 3 "}, {2, "5* 1? "}, {9, ""}}) {
        row->initInfo(1, reward, kGiftClaimable, kLevelGift);
        EXPECT_EQ(slots(), shown);
    }
}

// Each text is value, limit and percentage, rounded down: 149 of 300 gives 49. Two thousand
// million gold must stop at 100 percent, and multiplying it by 100 would not fit into 32 bits. At
// the highest level "max" replaces the limit and the bar is full.
TEST(Recharge, BarsFollowTheRecord) {
    Stage stage;
    fillRole();
    const auto window = open<RechargeLayer>(stage);
    const struct {
        VIPInfoModule vip;
        const char* vipBar;
        const char* cardBar;
    } cases[] = {
        {{.vipLevel = 1, .rechargeGold = 149}, "149 300 49", "100 300 33"},
        {{.vipLevel = 1, .rechargeGold = 2000000000, .monthCardTimes = 2}, "2000000000 300 100", "600 1000 60"},
        {{.vipLevel = 15, .rechargeGold = 7, .monthCardTimes = 9}, "7 max 100", "2000 max 100"},
    };
    for (const auto& [vip, vipBar, cardBar] : cases) {
        game()->updateVipInfo(vip);
        engine::notify(news::kVipLoaded);
        EXPECT_EQ(barOf(window, "vipBar"), vipBar);
        EXPECT_EQ(barOf(window, "yuekaBar"), cardBar);
        EXPECT_EQ(window->find("PanelVip")->isVisible(), vip.vipLevel < 15);
    }

    // Both tables now give a limit of 0, for which the bar must show 0 percent instead of dividing
    // by it.
    OtherTable levels(stage, VipCfgUtils::shareInstance(), "vipConfig.xml", "<t><r vipLv='1' rechargeCount='0'/></t>");
    OtherTable cards(stage, MouthCfgUtils::shareInstance(), "mouthCfg.xml",
                     "<t><r mouth_times='0' time_exp='5' up_exp='0'/></t>");
    game()->updateVipInfo({.rechargeGold = 5});
    window->updateData();
    EXPECT_EQ(barOf(window, "vipBar"), "5 0 0");
    EXPECT_EQ(barOf(window, "yuekaBar"), "5 0 0");
}

TEST(Recharge, PrivilegesTurnFromTheMonthCardToTheHighestLevel) {
    Stage stage;
    fillRole();
    const auto window = open<RechargeLayer>(stage);
    // Labels that can't be found are left out, so the first page has no part for "prev" and the
    // last none for "next".
    const auto page = [&] {
        std::string all;
        for (const char* name : {"prev", "title", "text1-1", "text1-2", "next"}) {
            if (stage.driver.find(name)) all += textOf(window, name) + "|";
        }
        return all;
    };
    stage.tap("btnTeQuan");
    EXPECT_EQ(page(), "月卡|VIP0 等级特权|无礼包|VIP 1|");
    stage.tap("arrowLeft");
    EXPECT_EQ(page(), "月卡 等级特权|VIP 0|");
    // The month card and the levels 0 to 15 make 17 pages, so 16 turns lead from the first to the
    // last.
    for (int turns = 0; turns < 16; ++turns) stage.tap("arrowRight");
    EXPECT_EQ(page(), "VIP14|VIP15 等级特权|可获得|VIP15等级礼包|");
    // After all that turning the arrow runs one action and the panel holds one child; neither has
    // gathered more with each page.
    EXPECT_EQ(window->find("arrowLeft")->runningActions(), 1);
    EXPECT_EQ(window->find("panelText2")->children().size(), 1u);
}

// The month card never shows the double badge. The second offer brings 120 gold the first time and
// 60 the second, and its badge goes with the first payment while the third offer keeps its own.
TEST(Recharge, OffersSendNothingAndAreDoubleOnceADay) {
    Session session;
    open<RechargeLayer>(session.stage);
    const auto badges = [&] {
        std::string all;
        for (const char* cell : {"chongZhiItem#1", "chongZhiItem#2", "chongZhiItem#3"}) {
            all += show(session.stage.driver.find(cell)->parent()->find("doubleIcon")->isVisible());
        }
        return all;
    };
    EXPECT_EQ(badges(), "011");
    for (const int gold : {120, 60}) {
        const int before = role()->gold;
        pay(session, kMonthCardOffer + 1);
        EXPECT_EQ(role()->gold, before + gold);
        EXPECT_EQ(badges(), "001");
    }
    session.stage.tap("chongZhiItem");
    EXPECT_TRUE(reads(session.stage, "敬请期待！"));
    // Anything the tap might have sent gets time to arrive before the frames are counted.
    session.settle();
    EXPECT_TRUE(session.server.frames(3501).empty());
}
