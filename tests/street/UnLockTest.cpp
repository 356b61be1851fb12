/*
 * Checks when a feature opens, which hint a locked one shows, and which notices appear when a won
 * stage or a new level opens some. Each test fills the store first, because fillRole resets it;
 * where stages matter, the chapters are loaded next and stages are won last. What was announced is
 * remembered for each role and outlasts a restart.
 */
#include <gtest/gtest.h>

#include "support/Player.h"
#include "support/Popup.h"
#include "tool/ChaptersInfoUtils.h"

namespace {

void win(int stageCode) { ChaptersInfoUtils::shareInstance()->getSectionInfo(stageCode)->stars = 1; }

/// The notices on the screen, from the lowest up.
std::string notices(const Stage& stage) {
    std::string all;
    for (const auto& child : stage.scene()->children()) {
        // Height and text are joined without a space, so one comparison checks the number, order
        // and z of the notices.
        if (dynamic_cast<UnLock*>(child.get())) all += std::to_string(child->z()) + textOf(child, "text");
    }
    return all;
}

}  // namespace

TEST(UnLock, ALockedFeatureSaysWhatItTakes) {
    const struct {
        int feature;
        const char* hint;
        void (*earn)();
    } cases[] = {
        {kUnlockStreet, "通关1-5后开启街区", [] { win(110105); }},
        {kUnlockRankings, "主公6级后开启排行榜", [] { role()->level = 6; }},
        {kUnlockDefence, "通关1-12后开启防守阵型", [] { win(110112); }},
        {kUnlockDefence, "通关1-12后开启防守阵型", [] { game()->addEstate({.buildingCode = 9011}); }},
    };
    for (const auto& c : cases) {
        Stage stage;
        fillRole();
        // One below the level that opens the rankings; the 12 from fillRole would open them at
        // once.
        role()->level = 5;
        ChaptersInfoUtils::shareInstance()->setSerInfo();
        EXPECT_FALSE(UnLock::isUnLock(c.feature)) << c.hint;
        stage.waitFor(std::string("\"") + c.hint + "\"");
        c.earn();
        EXPECT_TRUE(UnLock::isUnLock(c.feature)) << c.hint;
        EXPECT_EQ(notices(stage), "");
    }
}

TEST(UnLock, AStageAnnouncesItsFeaturesOnceForEachRole) {
    Stage stage;
    fillRole();
    ChaptersInfoUtils::shareInstance()->setSerInfo();
    EXPECT_FALSE(UnLock::checkPassFuben(110105)) << "not won";
    win(110104), win(110105);
    // This stage is won too, but it opens no feature.
    EXPECT_FALSE(UnLock::checkPassFuben(110104));
    EXPECT_TRUE(UnLock::checkPassFuben(110105));
    EXPECT_EQ(notices(stage), "101恭喜！已解锁【街区】102恭喜！已解锁【成就】");
    EXPECT_TRUE(UnLock::checkPassFuben(110105));
    // The repeated call still returns true, yet adds no third notice.
    EXPECT_EQ(countOf<UnLock>(), 2);

    stage.restart();
    fillRole();
    ChaptersInfoUtils::shareInstance()->setSerInfo();
    EXPECT_TRUE(UnLock::isUnLock(kUnlockStreet)) << "announced once, it is open without the stage";
    EXPECT_FALSE(UnLock::setUnLock(kUnlockStreet));
    // fillRole made role 7, so for role 8 nothing has been announced yet.
    store()->setGameRoleID(8);
    EXPECT_TRUE(UnLock::setUnLock(kUnlockStreet));
}

TEST(UnLock, Pictures) {
    Stage stage(engine::Window::Mode::OffScreen);
    fillRole();
    EXPECT_FALSE(UnLock::checkLevelUp(5));
    EXPECT_TRUE(UnLock::checkLevelUp(4));
    stage.seconds(0.5);
    stage.shot("street_unlock");
    stage.waitText("text", "恭喜！已解锁【银币兑换】");
    stage.tap("close");
    EXPECT_TRUE(UnLock::checkLevelUp(4));
    EXPECT_EQ(notices(stage), "");
}
