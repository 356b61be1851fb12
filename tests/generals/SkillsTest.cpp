/*
 * Tests the upgrading and the refining of a general's skills, mostly through the windows a player
 * would use. Each windowed test starts from the belongings given by equip, taps its way on, and
 * compares the texts on the screen with the requests that reached the server. Refining draws its
 * result in the client from the srand48 generator, so the tests choose a seed to get the grade
 * they need. The forms of the descriptions and the odds of the draws are checked on the static
 * functions alone, without a window.
 */
#include "Lord.h"
#include "tool/GeneralsSkillUtils.h"
#include "uiCommon/modelwindow/UIMessgaeLayer.h"
#include "uiLogin/sceneHome/generals/GeneralPromoteLayer.h"
#include "uiLogin/sceneHome/generals/GeneralSuccinctLayer.h"

namespace {

using SkillUpgrade = Lord;

TEST_F(SkillUpgrade, BothBoxesMoveUpAtOnceUntilTheGeneralsLevel) {
    openDetails(stage);
    stage.tap("btnUpgrade");
    const auto state = [&] {
        return text("jineng_box1/lv_1") + " " + text("jineng_box2/lv_1") + " " + text("number") + " " +
               text("silverValue");
    };
    // A row holds the present level, the next one, the material held and needed, and the silver.
    // Five presses use 1 + 1 + 1 + 2 + 2 = 7 of the ten, which leaves 3. The sixth is refused, as
    // the skill has reached the general's level 6, and so five requests are sent.
    for (const char* expected : {"Lv.1 Lv.2 10/1 200", "Lv.2 Lv.3 9/1 557", "Lv.3 Lv.4 8/1 1016", "Lv.4 Lv.5 7/2 1556",
                                 "Lv.5 Lv.6 5/2 2165", "Lv.6 Lv.7 3/2 2835"}) {
        EXPECT_EQ(state(), expected);
        stage.tap("btn_upgrade");
    }
    EXPECT_TRUE(reads(stage, "武将等级不够高，无法驾驭更厉害的技能了~"));
    stage.tap("close");
    EXPECT_EQ(text("skill1Lv"), "Lv.6");
    EXPECT_EQ(sent(3105).size(), 5u);
    expectBooked();
}

TEST_F(SkillUpgrade, MaterialIsAskedForBeforeSilverAndChancesEndAtAHundred) {
    // At this level both chances stand at 100% and the ten pieces from equip are too few. The
    // silver is gone as well, so the first message shows which of the two is checked first.
    general().promoteLevel = 400;
    role()->sliver = 0;
    stage.show(GeneralPromoteLayer::create(&general()));
    EXPECT_EQ(text("jineng_box1/chufaValue") + text("jineng_box2/chufaValue"), "触发概率：100%触发概率：100%");
    stage.tap("btn_upgrade");
    EXPECT_TRUE(reads(stage, "技能升级材料不足"));
    // Now the material suffices and the next press gets as far as the silver. Both refusals come
    // from the client, as no request is sent.
    game()->addProp({.code = 9011, .count = 91});
    stage.tap("btn_upgrade");
    EXPECT_TRUE(reads(stage, "银币不足"));
    EXPECT_EQ(sent(3105), Bodies{});
}

TEST(SkillDescription, EachKindOfEffectHasItsForm) {
    // At level 2 the first pair of numbers gives 1.5 + 0.25 * 2 = 2, written 200.0%, and the
    // second 10 + 2.75 * 2 = 15.5, cut to 15. In the fourth case the second pair gives 0.5 + 0.5 *
    // 2 = 1.5 and is written as 150.0%.
    const std::pair<SkillEffectList, const char*> cases[] = {
        {{"", 1.5f, 0.25f, 0, 0}, "&200.0%&"}, {{"", 0.5f, 0, 10, 2.75f}, "&50.0%+15&"}, {{"", 0, 0, 1, 2.75f}, "&6&"},
        {{"", 0, 0, 0.5f, 0.5f}, "&150.0%&"},  {{"", 0, 0, 0, 0}, "&0.0%+0&"},
    };
    for (const auto& [effect, value] : cases) {
        // The effect stands at index 1, so both |1| are replaced, while |2| has no effect behind
        // it and stays, as does the %s.
        const SkillCfgInfo skill{.upgradeDesc = "|1|，%s|1||2|", .effects = {{}, effect}};
        EXPECT_EQ(GeneralPromoteLayer::initIntInfo(skill, 2), std::string(value) + "，%s" + value + "|2|");
    }
}

// --- Refining ---

struct Refining : Lord {
    void openWindow() {
        stage.tap("btnXiLian");
        stage.waitUntil([] { return !WaitingLayer::busy(); });
    }
    /// Makes the next draw one of the best grade, or of another.
    static void nextDraw(bool best) {
        // Tries seeds until a draw has the wanted grade, then sets that seed again so that the
        // next draw repeats it. This holds only while refineSkillCode, which the draw depends on,
        // is unchanged and nothing else draws first.
        for (long seed = 1;; ++seed) {
            srand48(seed);
            const bool isBest = GeneralSuccinctLayer::randomTenical(general().refineSkillCode) > 4500;
            if (isBest == best) return srand48(seed);
        }
    }
};

TEST_F(Refining, TheFirstIsFreeTheNextCostsGoldAndACandidateCanBeAdopted) {
    openDetails(stage);
    openWindow();
    EXPECT_EQ(text("name1/name") + "|" + text("name2/name") + "|" + text("freeUsed"), "初级坚守||1/");
    EXPECT_FALSE(stage.scene()->find<engine::Widget>("btn_tihuan")->isTouchEnabled());

    nextDraw(false);
    stage.tap("btn_xilian");
    const int first = general().refineSkillCode;
    EXPECT_FALSE(shows("freeBox"));
    const int price = std::stoi(text("fee/number"));
    role()->gold = price - 1;
    stage.tap("btn_xilian");
    EXPECT_TRUE(reads(stage, "金元宝不足"));
    // Back to the amount the server holds, or the comparison in expectBooked would fail.
    role()->gold = 100;
    stage.tap("btn_xilian");
    const int second = general().refineSkillCode;
    // The request carries the code drawn by the client and the price, which is 0 for the free one.
    // The attempt with too little gold is missing here because it was not sent.
    EXPECT_EQ(sent(3116), (Bodies{{kZhangFei, first, 0}, {kZhangFei, second, price}}));
    EXPECT_EQ(reported("技能洗练"), 2);

    const std::string candidate = text("name2/name");
    stage.tap("btn_tihuan");
    EXPECT_EQ(text("name1/name"), candidate);
    EXPECT_EQ(reported("技能替换"), 1);
    EXPECT_FALSE(stage.scene()->find<engine::Widget>("btn_tihuan")->isTouchEnabled());
    stage.tap("close");
    EXPECT_EQ(text("skill2Lv") + text("skill2Name"), candidate);
    openWindow();
    EXPECT_TRUE(stage.scene()->find<engine::Widget>("btn_tihuan")->isTouchEnabled());
    expectBooked();
}

TEST_F(Refining, TheBestGradeIsOnlyGivenUpAfterAWarning) {
    openDetails(stage);
    openWindow();
    nextDraw(true);
    stage.tap("btn_xilian");
    // Where no warning appears, the tap refines at once. Each false result therefore adds a
    // request: one from the start and three from the later calls make the four at the end.
    const auto warns = [&] {
        nextDraw(true);
        stage.tap("btn_xilian");
        return shows("\"已洗到宗师技能，确定要重新洗炼吗？\"");
    };
    ASSERT_TRUE(warns());
    hold("ok");
    slide({0, 120});
    lift();
    stage.tap("close");
    ASSERT_TRUE(warns()) << "sliding off confirms nothing";
    const auto comeBack = [&] {
        stage.tap("close");
        openWindow();
    };
    stage.tap("close");
    comeBack();
    ASSERT_TRUE(warns()) << "nor does closing the window";
    stage.tap("ok");
    // Confirming sends nothing by itself; it lets the next press through.
    EXPECT_EQ(sent(3116).size(), 1u);
    EXPECT_FALSE(warns());
    stage.tap("btn_tihuan");
    EXPECT_FALSE(warns());
    stage.tap("btn_tihuan");
    comeBack();
    EXPECT_FALSE(warns());
    EXPECT_EQ(sent(3116).size(), 4u);
}

TEST(RefiningDraws, KeepTheirOddsAndNeverRepeatTheCandidate) {
    srand48(1);
    std::map<int, int> grades, kinds;
    for (int i = 0; i < 99000; ++i) {
        const int code = GeneralSuccinctLayer::randomTenical(0);
        ++grades[code / 100 - 40];
        ++kinds[code % 100];
    }
    const std::map<int, int> weights{{1, 44}, {2, 30}, {3, 15}, {4, 8}, {5, 2}};
    // Codes are 4000 + 100 * grade + kind, so 4305 is grade 3, kind 5. The sizes must be read
    // before the loop, since operator[] would add a missing key.
    EXPECT_EQ(grades.size() + kinds.size(), 10u);
    for (const auto& [grade, weight] : weights) {
        // The weights add up to 99, so 99000 draws give 1000 for each unit of weight, and each of
        // the five kinds gets 99000 / 5 = 19800.
        EXPECT_NEAR(grades[grade], weight * 1000, 450);
        EXPECT_NEAR(kinds[grade], 19800, 450);
    }
    // A draw free to repeat would hit 4101 in about 9 of 100 tries (44 / 99 / 5), so 200 draws
    // would show it.
    for (int i = 0; i < 200; ++i) EXPECT_NE(GeneralSuccinctLayer::randomTenical(4101), 4101);
}

}  // namespace
