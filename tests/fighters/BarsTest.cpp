/*
 * Drives the HP bar, step bar, buff icons, portrait and reward badge by hand and measures them
 * while frames go by. A test sets a value, lets part of an animation run on the Field's clock,
 * then reads percent, position, visibility or drawn text. The fight speed is static state shared
 * between tests, so those that change it rely on Field to put it back to 1.
 */
#include "Field.h"
#include "engine/ui/Text.h"
#include "scene/warscene/GeneralWarAvantar.h"
#include "scene/warscene/RewardSprite.h"

namespace {

struct Bars : testing::Test {
    Field field;
    // Uses field, which must therefore stay declared above it. He starts with 1000 HP, so 10 HP
    // are one percent.
    Fighter* fighter = field.dummy(0);
};

TEST_F(Bars, HpSlideToTheirValueAndNoFarther) {
    Bar* bar = fighter->hpBar;
    bar->setValue(400);
    EXPECT_TRUE(field.driver.find("\"400\""));
    field.frames(4);
    // The slide from 100 to 40 lasts 0.2 seconds. Four frames are a third of that, so 20 of the 60
    // points are gone.
    EXPECT_NEAR(bar->percent(), 80, 1);
    field.seconds(0.15);
    EXPECT_FLOAT_EQ(bar->percent(), 40);

    bar->setMaxValue(2000);
    field.seconds(0.2);
    // 400 of 2000 would be 20 percent, but a new maximum alone does not move the bar; the next
    // setValue does.
    EXPECT_FLOAT_EQ(bar->percent(), 40);
    bar->setValue(2500);
    field.seconds(0.2);
    EXPECT_EQ(bar->percent(), 100);
    EXPECT_TRUE(field.driver.find("\"2000\""));
}

TEST_F(Bars, ASlideFromBeforeASkipDoesNotHaveTheLastWord) {
    fighter->hpBar->setValue(900);
    field.frames(2);
    field.setSpeed(0);
    fighter->hpBar->setValue(100);
    // Long enough for the first slide to reach 90 if the skip had left it running.
    field.seconds(0.3);
    EXPECT_FLOAT_EQ(fighter->hpBar->percent(), 10);
}

TEST_F(Bars, TheyAreMadeOnceAndALifeGiftLeavesHimWithoutHp) {
    fighter->createBlood(5);
    EXPECT_EQ(fighter->hudLayer->children().size(), 3);
    EXPECT_EQ(fighter->maxHp, 1000);
    fighter->setBloodMax(2000);
    // The bar is filled to the new maximum while his own HP drop to 0.
    EXPECT_EQ(fighter->curHp, 0);
    EXPECT_EQ(fighter->hpBar->getValue(), 2000);
    fighter->delBlood();
    EXPECT_TRUE(fighter->hudLayer->children().empty());
}

TEST_F(Bars, TheStepBarIsFullAtEachOfHisAttacks) {
    const AtkStepBar* bar = fighter->stepBar;
    const engine::Node* fill = bar->children()[1];
    fighter->SetUpdateState(false);
    for (const int ordinal : {3, 7, 12}) fighter->AddSpeedStep(ordinal);
    for (int battle = 0; battle < 2; ++battle) {
        std::vector<int> fullAt;
        // Runs well past the last ordinal, so a bar that filled again after 12 would show up in
        // fullAt.
        for (int record = 1; record < 40; ++record) {
            fighter->UpdateSpeedStep(record);
            EXPECT_EQ(bar->percent(), bar->IsFull() ? 100 : 0);
            if (bar->IsFull()) {
                fullAt.push_back(record);
                field.seconds(0.5);
                EXPECT_LT(fill->opacity(), 70);
            }
            fighter->EndUpdateSpeedStep();
            field.frames(2);
            EXPECT_EQ(fill->opacity(), 255);
        }
        EXPECT_EQ(fullAt, (std::vector{3, 7, 12}));
        // Restarts the count but keeps the ordinals, hence the same three records in the second
        // battle.
        fighter->ResetEvent();
    }
}

TEST_F(Bars, TheStepBarCreepsByTheSpeedAndStandsASkip) {
    const AtkStepBar* bar = fighter->stepBar;
    field.frames(2);
    fighter->AddSpeedStep(4);
    field.setSpeed(4);
    field.frames(10);
    // One point a frame at speed 4, a quarter at speed 1. The two frames before the step was added
    // count for nothing.
    EXPECT_NEAR(bar->percent(), 10, 0.01);
    field.setSpeed(0);
    field.frames(1);
    EXPECT_EQ(bar->percent(), 100);

    field.setSpeed(1);
    fighter->ResetEvent();
    field.frames(4);
    EXPECT_NEAR(bar->percent(), 1, 0.01);
}

TEST_F(Bars, BuffIconsCloseRanksAlsoWhileTheyOpen) {
    GeneralWarBuffLayer* row = fighter->buffLayer;
    for (const int code : {1, 2, 3, 2, 99, 4, 5, 6, 7}) row->AddBuffer(code);  // one twice, one without an icon
    ASSERT_EQ(row->children().size(), 7);
    EXPECT_TRUE(isAt(row->buffs()[6].icon, {0, 0}));
    field.seconds(0.25);
    // The icons are still opening here; the six that stay must end in rows of three at full scale.
    row->RemoveBuffer(1);
    row->RemoveBuffer(99);
    field.seconds(1);

    const engine::Vec2 cells[] = {{0, 0}, {30, 0}, {60, 0}, {0, 30}, {30, 30}, {60, 30}};
    ASSERT_EQ(row->children().size(), 6);
    for (int i = 0; i < 6; ++i) {
        const auto& [icon, code] = row->buffs()[i];
        EXPECT_EQ(code, i + 2);
        EXPECT_TRUE(isAt(icon, cells[i]));
        EXPECT_EQ(icon->scale(), 1);
    }
}

TEST(Portrait, IsCrossedOutFromHisDeathToTheReset) {
    Field field;
    const auto portrait = GeneralWarAvantar::create(3001, "关羽");
    portrait->setPosition(300, 300);
    field.show(portrait);
    const engine::Node* cross = portrait->children()[2];
    portrait->doDead();
    field.seconds(0.4);
    EXPECT_FALSE(cross->isVisible());
    field.seconds(0.2);
    portrait->resetAvantar(3003, "张飞");
    // A new name and face do not take the cross away.
    EXPECT_TRUE(cross->isVisible());
    EXPECT_TRUE(field.driver.find("\"张飞\""));
    EXPECT_EQ(portrait->children().size(), 3);

    portrait->doDead();
    portrait->reset();
    // The cross is due about half a second after doDead, so this would reveal one that reset had
    // left pending.
    field.seconds(1);
    EXPECT_FALSE(cross->isVisible());
}

TEST(RewardBadge, OnlyAGainHasAPlus) {
    Field field;
    for (const auto& [count, text] : {std::pair{1, "\"+1\""}, {0, "\"0\""}, {-3, "\"-3\""}}) {
        field.show(RewardSprite::create("yuanbao.png", "元宝", count));
        EXPECT_TRUE(field.driver.find(text)) << text;
    }
}

}  // namespace
