/*
 * Checks how achievements and daily tasks gather progress, are claimed, are saved for each role
 * and pay out. Progress comes in as events through `count`, and the singleton manager is then
 * asked what it made of them. The fixture starts as role 7; `stage.restart()` followed by `enter`
 * plays a new start of the game, so whatever is still known afterwards was read from the saved
 * file.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "data/DataService.h"
#include "data/UserData.h"
#include "game/GameService.h"
#include "scene/welcomescene/uiLogin/sceneHome/achievement/CAchievementManager.h"
#include "support/Stage.h"
#include "tool/AchievementCfgUtils.h"
#include "tool/ChaptersInfoUtils.h"
#include "tool/GeneralCfgUtils.h"
#include "tool/PropsInfoUtils.h"

namespace {

constexpr int kDice = 1001;      // a daily task
constexpr int kOrders = 2001;    // an achievement of 10, 20, 50
constexpr int kGenerals = 3001;  // an achievement: how many the player has

CAchievementManager& manager() { return *CAchievementManager::getInstance(); }
// The code travels as text beside its value, which is why a later test can also post a text that
// is no number.
void count(int code, int value) { EventNofityInfo{std::to_string(code), value}.post(); }

struct AchievementTest : testing::Test {
    AchievementTest() { enter(7); }
    // The order counts: the role id and the list of generals are set on the fresh service before
    // the manager is first fetched.
    static void enter(std::uint64_t roleId) {
        DataService::reset();
        DataService::getInstance()->setGameRoleID(roleId);
        DataService::getInstance()->initGeneralInfoList();
        manager();
    }

    // As a member it is built before the body of the constructor runs, so `enter` already finds it
    // in place.
    Stage stage;
};

}  // namespace

TEST_F(AchievementTest, ProgressStaysOverARestartAndWithItsRole) {
    // 7 + 5 makes 12, past the 10 that step 0 needs. Once that step is claimed, the 45 goes to
    // step 1 alone, which later reads 45 and not 57.
    count(kOrders, 7);
    count(kOrders, 5);
    manager().setComplete(kOrders, 0, true);
    count(kOrders, 45);
    EXPECT_EQ(UserData::readFileData("achievemetData.xml").find("zone"), std::string::npos);  // nothing to read there

    stage.restart();
    enter(8);
    // Another role on the same device starts from nothing, and what it counts here must not reach
    // role 7, whose dice are still at 0 further down.
    EXPECT_EQ(manager().getCompleteProgress(kOrders, 0), 0);
    count(kDice, 1);
    EXPECT_EQ(manager().getHaveProgressReward().size(), 1u);

    stage.restart();
    enter(7);
    EXPECT_EQ(manager().getCompleteProgress(kOrders, 0), 12);
    EXPECT_TRUE(manager().isComplete(kOrders, 0));
    EXPECT_EQ(manager().getCurrentProgressIndex(kOrders), 1);
    EXPECT_EQ(manager().getCompleteProgress(kOrders, 1), 45);
    EXPECT_EQ(manager().getCompleteProgress(kDice, 0), 0);
}

TEST_F(AchievementTest, AFailedSaveLosesNothingThatWasKept) {
    count(kOrders, 3);
    // The last character is cut off so that the "~" is added to the folder's own name and does not
    // name something inside it.
    const std::string folder = stage.folder().substr(0, stage.folder().size() - 1);
    std::filesystem::rename(folder, folder + "~");
    // This save finds no folder. The 6 in memory is lost with the restart, but the file that was
    // moved away and back still says 3.
    count(kOrders, 3);
    std::filesystem::rename(folder + "~", folder);
    stage.restart();
    enter(7);
    EXPECT_EQ(manager().getCompleteProgress(kOrders, 0), 3);
}

TEST_F(AchievementTest, ADamagedFileStartsAnew) {
    count(kOrders, 3);
    // Overwrites the good save with text that can't be used. The manager has to log it, begin at 0
    // and write a usable file again: after the next restart the progress is 1, neither 0 nor 4.
    UserData::writeFileData("achievemetData.xml", "<zone7.2001/>");
    stage.restart();
    enter(7);
    EXPECT_TRUE(stage.wasLogged("next step is clearUserDataXml"));
    EXPECT_FALSE(stage.wasLogged("parse error! 0"));
    EXPECT_EQ(manager().getCompleteProgress(kOrders, 0), 0);
    count(kOrders, 1);
    stage.restart();
    enter(7);
    EXPECT_EQ(manager().getCompleteProgress(kOrders, 0), 1);
}

TEST_F(AchievementTest, StepsOfAnAchievementComeOneAfterTheOther) {
    EXPECT_FALSE(manager().canComplete(kOrders, 0));
    // With no progress, neither this check nor a forced `setComplete` may turn step 0 into a
    // claimed one.
    manager().checkProgress(kOrders);
    EXPECT_FALSE(manager().canComplete(kOrders, 0));
    manager().setComplete(kOrders, 0, true);
    EXPECT_FALSE(manager().isComplete(kOrders, 0));

    for (int step = 0; step < 3; ++step) {
        SCOPED_TRACE(step);
        EXPECT_EQ(manager().getCurrentProgressIndex(kOrders), step);
        EXPECT_TRUE(manager().haveNextReward(kOrders));
        // Feeds just the needed amount, so reaching the number is enough and it need not be
        // passed. After the claim the same step can't be claimed again.
        count(kOrders, manager().getNeedProgress(kOrders, step));
        EXPECT_TRUE(manager().canComplete(kOrders, step));
        manager().setCompleteLast(kOrders, true);
        EXPECT_FALSE(manager().canComplete(kOrders, step));
    }
    EXPECT_EQ(manager().getCurrentProgressIndex(kOrders), 2);  // the last one stays
    EXPECT_FALSE(manager().haveNextReward(kOrders));

    // A daily task has a single step, so its index stays at 0 even after the claim.
    count(kDice, 100);
    manager().setCompleteLast(kDice, true);
    EXPECT_EQ(manager().getCurrentProgressIndex(kDice), 0);
    EXPECT_FALSE(manager().haveNextReward(kDice));
}

TEST_F(AchievementTest, TheNextStepStartsWhereTheOneBeforeEnded) {
    count(kOrders, 10);
    manager().setCompleteLast(kOrders, true);
    // Carries the 10 of the finished step over to step 1, although nothing was counted for that
    // one.
    manager().checkProgress(kOrders);
    EXPECT_EQ(manager().getCompleteProgress(kOrders, 1), 10);
    // An index of -1 is taken from the end, here step 2 of the steps 0 to 2.
    manager().setCompleteProgress(kOrders, -1, 5);  // the last step
    EXPECT_EQ(manager().getCompleteProgress(kOrders, 2), 5);
    // A negative value is logged and dropped, so step 1 keeps its 10.
    manager().setCompleteProgress(kOrders, 1, -5);
    EXPECT_TRUE(stage.wasLogged("setCompleteProgress中输入了无效的负值 -5"));
    EXPECT_EQ(manager().getCompleteProgress(kOrders, 1), 10);
}

TEST_F(AchievementTest, WhatCountsForNothingChangesNothing) {
    const std::string before = UserData::readFileData("achievemetData.xml");
    // An unknown code, a text that is no number, a bare number in place of the event's object, and
    // an unknown code or kind given directly: after all of them the file has to be the same text
    // as before.
    count(4711, 1);
    EventNofityInfo{"text"}.post();
    engine::notify(news::kAchievement, 5);
    manager().setCompleteIndex(4711, 2);
    manager().resetUserDataXml(4);
    EXPECT_EQ(UserData::readFileData("achievemetData.xml"), before);
    // An unknown code needs 1. A need of 0 would be met by a progress of 0.
    EXPECT_EQ(manager().getNeedProgress(4711, 0), 1);
}

TEST_F(AchievementTest, RedMarksShowWhatCanBeClaimed) {
    EXPECT_FALSE(manager().checkHaveCanComplete());
    EXPECT_FALSE(manager().haveCanComplete());
    count(kDice, 100);
    // The marks are worked out by this call; `haveCanComplete` is asked after it and tells them
    // apart by kind.
    manager().checkHaveCanComplete();
    EXPECT_TRUE(manager().haveCanComplete(kDailyTask));
    EXPECT_FALSE(manager().haveCanComplete(kAchievement));

    for (const int chapter : {0, 1, 2}) {
        // Gives stages 110118, 120118 and 130118 three stars each, then sets the state of three
        // chests in each chapter to 1.
        DataService::getInstance()->addBarrial({.code = 110118 + 10000 * chapter, .stars = 3});
        for (const int chest : {0, 1, 2}) DataService::getInstance()->updateChallengeRewardStatus(chapter, chest, 1);
    }
    ChaptersInfoUtils::shareInstance()->setSerInfo();
    // One general of every configured code, so the progress compared below is the size of the
    // whole list and not a fixed number.
    for (const auto& [code, general] : *GeneralCfgUtils::shareInstance()->getGeneralCfgInfo()) {
        DataService::getInstance()->addGeneral({.generalCode = code});
    }
    EXPECT_TRUE(manager().checkHaveCanComplete());
    EXPECT_TRUE(manager().haveCanComplete(kActivity));
    EXPECT_EQ(manager().getCompleteProgress(kGenerals, 0),
              static_cast<int>(DataService::getInstance()->getGeneralsList().size()));

    const int silver = DataService::getInstance()->getGameRole()->getSliver();
    manager().getReward(kDice, 0);
    // The second claim is deliberate: the task has to stay claimed and its mark has to stay off.
    manager().getReward(kDice, 0);
    EXPECT_FALSE(manager().haveCanComplete(kDailyTask));
    EXPECT_TRUE(manager().isComplete(kDice, 0));
    EXPECT_GE(DataService::getInstance()->getGameRole()->getSliver(), silver);
}

TEST_F(AchievementTest, ANewDayClearsTheDailyTasksOnce) {
    // Seconds until the day ends. From 0 down to -86399 the day has just ended and the dailies are
    // cleared; 1 is too early, and from -86400 on nothing is cleared any more.
    const struct {
        int secondsLeft;
        bool resets;
    } cases[] = {{1, false}, {0, true}, {-86399, true}, {-86400, false}, {-90000, false}};
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.secondsLeft);
        count(kDice, 1);
        count(kOrders, 1);
        EXPECT_EQ(manager().checkLoginOnNextDay(expected.secondsLeft), expected.resets);
        EXPECT_EQ(manager().getCompleteProgress(kDice, 0) == 0, expected.resets);
    }
    // One order was counted in each of the five cases, and no reset touched them, as an
    // achievement is not a daily task.
    EXPECT_EQ(manager().getCompleteProgress(kOrders, 0), 5);
    // The last case passed -90000, yet the stored time stays at one full day below zero.
    EXPECT_EQ(DataService::getInstance()->getGameRole()->achievement_day_time, -86400);

    // A time that differs from the last one clears the dailies. The same 1000 a second time leaves
    // the new count alone, and 2000 clears it again.
    manager().checkDayAchievementTime(1000);
    EXPECT_EQ(manager().getCompleteProgress(kDice, 0), 0);
    count(kDice, 1);
    manager().checkDayAchievementTime(1000);
    EXPECT_EQ(manager().getCompleteProgress(kDice, 0), 1);
    manager().checkDayAchievementTime(2000);
    EXPECT_EQ(manager().getCompleteProgress(kDice, 0), 0);
}

TEST_F(AchievementTest, RewardItemsGoToTheRoleAndCanBeTakenBack) {
    GameRoleModule* role = DataService::getInstance()->getGameRole();
    // A start of 100 makes the gains of 3 and 4 visible as 103 and 104, and lets the removal be
    // checked against 100.
    role->mobility = role->prestige = 100;
    // The type decides where an entry goes: 1 is a general with `subType` as his hierarchy, 2 a
    // prop, 5 silver, 6 gold, 7 prestige, 8 mobility, 10 military. Type 4 has no expectation of
    // its own below.
    const std::vector<AchievementReward::VecData> items{{.type = 1, .subType = 2, .code = 3002},
                                                        {.type = 2, .code = 9002, .count = 5},
                                                        {.type = 5, .count = 300},
                                                        {.type = 6, .count = 20},
                                                        {.type = 7, .count = 3},
                                                        {.type = 8, .count = 4},
                                                        {.type = 10, .count = 6},
                                                        {.type = 4, .count = 1}};
    manager().getRewardContent(items, "测试");
    const GameService* game = GameService::getInstance();
    ASSERT_TRUE(game->getGeneral(3002));
    EXPECT_EQ(game->getGeneral(3002)->hierarchy, 2);
    EXPECT_GT(game->getGeneral(3002)->sortValue, 0);  // or he would count as not owned
    EXPECT_EQ(game->getPropCnt(9002), 5);
    EXPECT_EQ(game->getProp(9002)->extra, PropsInfoUtils::shareInstance()->getcontent(9002)->salePrice);
    EXPECT_EQ(role->getSliver(), 300);
    EXPECT_EQ(role->getGold(), 20);
    EXPECT_EQ(role->prestige, 103);
    EXPECT_EQ(role->mobility, 104);
    EXPECT_EQ(role->getMilitary(), 6);

    // Takes back whatever has a count; the general stays with the player.
    manager().removeContent(items);
    EXPECT_TRUE(game->getGeneral(3002));
    EXPECT_EQ(game->getPropCnt(9002), 0);
    EXPECT_EQ(role->getSliver() + role->getGold() + role->getMilitary(), 0);
    EXPECT_EQ(role->prestige, 100);
    EXPECT_EQ(role->mobility, 100);

    // A prop code that is not configured is logged as a failure, without the message that
    // something was received.
    manager().getRewarContent(4711, 2, 1, 0, "测试");
    EXPECT_TRUE(stage.wasLogged("获取商品失败 无效奖励编码 4711"));
    EXPECT_FALSE(stage.wasLogged("领取到了 code:4711"));
}
