/*
 * Drives the achievement window and its manager against a test server, from a progress event to a
 * claimed reward. Progress comes either from posted events or from the role data that a session
 * reloads, and the window sorts its rows by it. The tests call manager() before posting events so
 * that it exists to receive them, and they settle the session where a reply has to arrive before
 * the next check.
 */
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "support/Finger.h"
#include "support/Popup.h"
#include "uiLogin/sceneHome/achievement/AchievementConvert.h"
#include "uiLogin/sceneHome/achievement/AchievementLayer.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"
#include "uiLogin/sceneHome/player/LevelUpGift.h"

namespace {

constexpr int kDice = 1001;       // the first daily task, 5 times
constexpr int kEstates = 1004;    // a later one, once
constexpr int kOrders = 2001;     // an achievement of 10, 20, 50
constexpr int kConquests = 3002;  // how many chapters are cleared
constexpr int kChests = 3302;     // an activity: all chests of all chapters

CAchievementManager& manager() { return *CAchievementManager::getInstance(); }
void count(int code, int value) { EventNofityInfo{std::to_string(code), value}.post(); }

/// The titles of the first rows of the open tab, and what their buttons read.
std::string rows(const engine::Node* window) {
    // Assumes that the open tab is the first child of the first page container. Only three rows
    // are read, so a list needs at least that many.
    const engine::Node* pages = window->find("content")->children()[0];
    const auto* tab = dynamic_cast<const AchievementDataLayer*>(pages->children()[0]);
    std::string text;
    for (int i = 0; i < 3; ++i) {
        const engine::Node* row = tab->getListView()->MyGetItem(i);
        const auto caption = row->find<engine::Text>("cancel");
        // A hidden caption is read as "*", the mark of a claimed row. Otherwise its text tells
        // "claim" from "not finished".
        text += textOf(row, "jiangli") + (caption->isVisible() ? caption->text() : "*") + " ";
    }
    return text;
}

}  // namespace

TEST(Achievements, WhatCanBeClaimedStandsFirstAndWhatWasClaimedLast) {
    Session session;
    manager();
    count(kEstates, 1);
    AchievementLayer::switchTab(2);
    const auto window = open<AchievementLayer>(session.stage);
    EXPECT_EQ(rows(window), "沙场老将未完成 走南闯北未完成 练兵有方未完成 ");
    // Creating the layer again refills the one already held in window, which now shows the first
    // tab.
    AchievementLayer::create();  // the choice holds for one opening
    EXPECT_EQ(rows(window), "豪华大餐未完成 开疆拓土领取 行走江湖未完成 ");
    EXPECT_TRUE(window->find("tab1")->child(100)) << "no red dot";
    session.stage.frames(2);

    // The second such button belongs to the second row, the estates task, which is the one that
    // can be claimed.
    session.stage.tap("btn_cancel#2");
    EXPECT_TRUE(reads(session.stage, "领取奖励成功"));
    // The claimed row keeps its place while the window is open, so rows don't jump under the
    // finger. The next creation moves it behind the unfinished ones.
    EXPECT_EQ(rows(window), "豪华大餐未完成 开疆拓土* 行走江湖未完成 ");
    EXPECT_FALSE(window->find("tab1")->child(100));
    AchievementLayer::create();
    EXPECT_EQ(rows(window), "豪华大餐未完成 行走江湖未完成 冲锋陷阵未完成 ");
}

TEST(Achievements, TheGuideClaimsAndWhatWasDoneBeyondTheStepCountsForTheNext) {
    Session session;
    manager();
    count(kOrders, 12);
    AchievementLayer::switchTab(2);
    const auto window = open<AchievementLayer>(session.stage);
    // The step has to be in the store before the notice goes out, because the notice itself
    // carries no step.
    role()->guide_step = kGuideClaimAchievement;
    engine::notify(news::kGuideStep);
    ASSERT_TRUE(session.stage.scene()->child(NewGuideLayer::kTag));
    session.stage.tap("quan");
    EXPECT_TRUE(reads(session.stage, "领取奖励成功"));
    // The first step needs 10. The 12 orders aren't reset or reduced by the claim, so the next
    // step of 20 starts at 12.
    EXPECT_TRUE(session.stage.driver.find("\"12/20\"")) << session.stage.driver.describe();
}

TEST(Achievements, WhatTheStoreHoldsCountsWithoutAnEvent) {
    Session session;
    session.server.run("clear 120118");
    // One chest of the third chapter is still closed. The activity then reports 0, not a partial
    // count, until the second set of chests opens it.
    session.server.run("set chests [[1,1,1],[1,1,1],[1,1,0]]");
    // Brings the server's changes into the local store. checkHaveCanComplete then derives progress
    // from there, with no event posted.
    session.reload();
    manager().checkHaveCanComplete();
    EXPECT_EQ(manager().getCompleteProgress(kConquests, 0), 2);
    EXPECT_EQ(manager().getCompleteProgress(kChests, 0), 0);
    session.server.run("set chests [[1,1,1],[1,1,1],[1,1,1]]");
    session.reload();
    manager().checkHaveCanComplete();
    EXPECT_TRUE(manager().canComplete(kChests, 0));
}

TEST(Achievements, AnActivityIsClaimedOnce) {
    Session session;
    session.server.run("clear 130118");
    session.server.run("set chests [[1,1,1],[1,1,1],[1,1,1]]");
    session.reload();
    manager();
    AchievementLayer::switchTab(3);
    const auto window = open<AchievementLayer>(session.stage);
    EXPECT_TRUE(window->find("tab3")->child(100));
    session.stage.tap("btn_cancel");
    EXPECT_TRUE(reads(session.stage, "领取奖励成功"));
    EXPECT_EQ(session.server.frames(3301).size(), 1u);
    EXPECT_FALSE(window->find("tab3")->child(100));
}

TEST(Achievements, OfTwoPressedAtOnceTheOtherCanStillBeClaimed) {
    Session session;
    Stage& stage = session.stage;
    manager();
    count(kDice, 5);
    count(kEstates, 1);
    const auto window = open<AchievementLayer>(stage);
    EXPECT_EQ(rows(window), "豪华大餐未完成 行走江湖领取 开疆拓土领取 ");
    // Both fingers are down before either is lifted, so two claims are attempted while the first
    // has no reply yet.
    Finger dice(stage, "btn_cancel#2", 7), estates(stage, "btn_cancel#3", 8);
    dice.lift(0);
    estates.lift();
    session.settle();
    // Just the first claim went through. The second must not be marked as claimed or stay locked,
    // which the later tap on it proves.
    EXPECT_EQ(rows(window), "豪华大餐未完成 行走江湖* 开疆拓土领取 ");
    stage.tap("btn_cancel#3");
    session.settle();
    EXPECT_EQ(rows(window), "豪华大餐未完成 行走江湖* 开疆拓土* ");
}

TEST(Achievements, AClaimIsBookedThoughItsWindowHasGone) {
    Session session;
    manager();
    count(kDice, 5);
    open<AchievementLayer>(session.stage);
    // The reply is held back so that the window can be taken away between the request and its
    // answer.
    session.server.run("hold 3301");
    session.stage.tap("btn_cancel#2");
    session.settle();
    session.stage.scene()->removeAllChildren();
    // Layers kept for reuse are dropped as well, since removing the scene's children alone could
    // leave the window alive.
    UIModelLayer::clearPrestrainLayer();
    const int silver = role()->sliver;
    // Makes a level-up window due, to show that a reply arriving without its window doesn't open
    // one.
    role()->gift_level = role()->level - 1;
    session.server.run("release 3301");
    session.settle();
    EXPECT_GT(role()->sliver, silver);
    EXPECT_EQ(countOf<LevelUpGift>(), 0) << "it waits for the next occasion";
    open<AchievementLayer>(session.stage);
    session.stage.waitFor("btn_cancel#2");
}

TEST(Achievements, NumbersOfRewardTexts) {
    const AchievementConvert::Items items(7, {.count = 12});
    std::vector<int> numbers;
    // With a count of 12 the results are 12*3=36, 12+3=15, 12-3=9, 12/3=4 and, for '=', the
    // operand 3 itself. Division by zero and the unknown '%' add no number, so seven operations
    // give five results.
    AchievementConvert::convertChengjiuNums_(items, numbers,
                                             {{'*', 3}, {'+', 3}, {'-', 3}, {'/', 3}, {'/', 0}, {'%', 3}, {'=', 3}});
    EXPECT_EQ(numbers, (std::vector{36, 15, 9, 4, 3}));
    std::string text = "before";
    // Five numbers for a single place: the output keeps its old content, with nothing half filled
    // in.
    AchievementConvert::getFormatStringByVec_("%d", text, numbers);  // too many
    EXPECT_EQ(text, "before");
    // Only %d is a place for a number. %s and %n stay as plain text, so a table's text can't
    // trigger other printf conversions.
    AchievementConvert::getFormatStringByVec_("%s%n %d/%d", text, {1, 2});
    EXPECT_EQ(text, "%s%n 1/2");
}
