// Records that are odd, and what the playback makes of them.
#include <filesystem>

#include "battle/Battle.h"

namespace {

// These go into a record's type and count from 1, so kReinforcement is 4.
enum { kAttack = 1, kSkill, kEffect, kReinforcement };
// These go into a settlement's state. One that names no state carries just a change of life, or
// nothing.
enum { kDies = 1, kEnters, kLeaves };
constexpr int kEmpty = 5;  // a slot where nobody stands
constexpr int kGuoJia = 2002, kHuaTuo = 1012;

struct Playback : BattleTest<> {
    /// Plays the report with one more blow at its end, which must land.
    void playWithLastBlow(Report report) {
        // Second 9 lies behind the records of the tests that call this, which end at 2. The blow
        // lands only if the playback got past them.
        report.attack(9, 0, {{.cell = 9, .value = -1}});
        watch(report);
        // A failed ASSERT leaves this helper but not the test that called it, whose own checks
        // still run.
        ASSERT_TRUE(playOut());
        EXPECT_EQ(fighter(9)->curHp, report.blood(9));
        EXPECT_EQ(posted(news::kExitWar), 1);
    }
};

}  // namespace

TEST_F(Playback, RecordsWithNothingToShowDoNotHoldIt) {
    Report report = duel();
    report.add(1, kGuoJia, 1019, 1, 1000);
    // A skill without settlements: there is nobody whom it hits.
    report.unchecked({.time = 1, .type = kSkill, .position = 1, .code = 1019});
    report.unchecked({.time = 1, .type = kReinforcement, .settlements = {{.position = 0}}});
    // Here the attacker himself is missing, while the one he hits does stand in the field.
    report.unchecked({.time = 1, .type = kAttack, .position = kEmpty, .settlements = {{.position = 0}}});
    for (int i = 0; i < 200; ++i) report.unchecked({.time = 2, .type = kEffect, .code = 1000});
    playWithLastBlow(report);
}

TEST_F(Playback, AnEmptySlotIsPassedOver) {
    Report report = duel();
    for (const int cell : {1, 2}) report.add(cell, kGuanYu, 1009, 1, 1000);
    report.add(3, kZhaoYun, 1010, 1, 0);
    // The empty slot comes in the middle, so a playback that gave up there would miss the death of
    // 1.
    report.unchecked(
        {.time = 1,
         .type = kEffect,
         .code = 1008,
         .settlements = {{.position = 0, .value = -10}, {.position = kEmpty}, {.state = kDies, .position = 1}}});
    // Again the empty slot is in the middle: 3 must enter before it and 2 must still leave after
    // it.
    report.unchecked({.time = 2,
                      .type = kReinforcement,
                      .settlements = {{.state = kEnters, .position = 3, .value = 700},
                                      {.state = kEnters, .position = kEmpty},
                                      {.state = kLeaves, .position = 2}}});
    playWithLastBlow(report);
    // 1000 - 10; the last blow strikes 9 and takes nothing from 0.
    EXPECT_EQ(fighter(0)->curHp, 990);
    EXPECT_TRUE(fighter(1)->isDead);
    EXPECT_GT(fighter(2)->position().distance(fighter(2)->homePoint()), 100);
    EXPECT_TRUE(fighter(3)->isVisible());
    EXPECT_LT(fighter(3)->position().distance(fighter(3)->homePoint()), 1.5f);
    // He was added with a life of 0, so the 700 can only come from the settlement that let him
    // enter.
    EXPECT_EQ(fighter(3)->hpBar->getValue(), 700);
}

TEST_F(Playback, LifeComesAlsoFromOneWhoIsNamedFirst) {
    Report report = duel();
    report.add(1, kHuaTuo, 1031, 1, 100);
    // This takes his whole life, 100 - 100 = 0, so the effect that follows has to raise him again.
    report.attack(1, 9, {{.cell = 1, .value = -100}});
    // Slot 1 is the one the record names as acting and is not among its defenders, yet he has a
    // settlement of his own: 0 + 300 = 300.
    report.unchecked({.time = 2,
                      .type = kEffect,
                      .position = 1,
                      .code = 1031,
                      .defenders = {{.position = 0}},
                      .settlements = {{.position = 0, .value = -300}, {.position = 1, .value = 300}}});
    playWithLastBlow(report);
    EXPECT_TRUE(fighter(1)->idleBody->isShown());
    EXPECT_EQ(fighter(1)->curHp, 300);
}

TEST_F(Playback, ARecordThatCannotBePlayedEndsItAndIsKept) {
    Report report = duel();
    // Unlike the effect in AnEmptySlotIsPassedOver, this one has no settlement for somebody who
    // stands, so nothing of it can be played.
    report.unchecked({.time = 1, .type = kEffect, .code = 1008, .settlements = {{.position = kEmpty}}});
    report.attack(2, 0, {{.cell = 9, .value = -1}});
    watch(report);
    playOut();
    // The blow of second 2 was not played, or 999 would be left.
    EXPECT_EQ(fighter(9)->curHp, 1000);
    const std::filesystem::directory_iterator files(stage.folder());
    EXPECT_TRUE(std::any_of(begin(files), end(files), [](const auto& file) {
        return file.path().filename().string().starts_with("error_war_");
    }));
}

TEST_F(Playback, TheClockCountsTheReportsSeconds) {
    Report report = duel();
    // One blow at the very start and one at 92, two seconds beyond the 90 that the clock has to
    // count.
    report.attack(0, 0, {{.cell = 9, .value = -1}});
    report.attack(92, 0, {{.cell = 9, .value = -1}});
    // Frames well below a second, so that no text of the clock is missed between two looks.
    frameSeconds = 0.25f;
    watch(report);
    std::vector<std::string> seen;
    // The exit is checked first, so the clock is not read once the battle has been told to leave.
    playUntil([&] {
        if (posted(news::kExitWar) > 0) return true;
        if (seen.empty() || seen.back() != textOf(war.get(), "time")) seen.push_back(textOf(war.get(), "time"));
        return false;
    });
    // From 01:30 down to 00:00 with both ends makes 91 texts. Index 30 is 01:00, and the clock
    // rests at 00:00 until the late blow.
    ASSERT_EQ(seen.size(), 91u);
    EXPECT_EQ(seen[0] + " " + seen[30] + " " + seen[31] + " " + seen[90], "01:30 01:00 00:59 00:00");
}

TEST_F(Playback, ABorrowedSkillThatWasSkippedHidesNoNameLater) {
    setStars(kFirstStage, 3);
    open();
    const int enemy = enemySlot();
    Report report = duel(enemy);
    report.skill(1, 0, 1017, {{.cell = enemy, .value = -1}});
    report.skill(2, enemy, 1005, {{.cell = 0, .value = -1}});
    report.attack(9, enemy, {{.cell = 0, .value = -1}});
    prepare(report);
    start();
    // The steps from the banner to the first wound.
    const auto stepsOfFirstSkill = [&] {
        // Clearing the posts makes the count start here, so both calls must begin at the same
        // point, the banner.
        stage.posts.clear();
        playUntil([&] { return fighter(enemy)->curHp == 999; });
        return posted(news::kWarPlayNext);
    };
    const int withName = stepsOfFirstSkill();
    // The enemy's skill of second 2 has landed now, 1000 - 1 = 999, and his blow of second 9 is
    // still to come when the skip cuts in.
    playUntil([&] { return fighter(0)->curHp == 999; });
    stage.tap("\"跳过战斗\"");
    choose(news::kWarReplay);
    stage.waitFor("banner");
    // The same skill must take as many steps as in the first run; a name left hidden by the skip
    // would change the count.
    EXPECT_EQ(stepsOfFirstSkill(), withName);
}
