// The battle as a player sees it, for tools/gallery.
#include "battle/Battle.h"

using BattlePictures = BattleTest<engine::Window::Mode::OffScreen>;

TEST_F(BattlePictures, BeforeTheFight) {
    session.server.run("give 2 4001 2");
    // The second list is the formation by slot, and a 0 leaves its slot empty: kZhangFei stands at
    // 0, kGuanYu at 2 and kZhaoYun at 7.
    recruit({kGuanYu, kZhaoYun, kLiuBei, 3005, 3006, 3007, 2001, 2002}, {kZhangFei, 0, kGuanYu, 0, 0, 0, 0, kZhaoYun});
    setStars(110117, 3);
    push(WAR_TYPE_STAGE, 110118);
    stage.shot("battle_1_loading");
    stage.waitFor("btn_right");
    stage.seconds(2);
    stage.tap("item1/icon");
    stage.tap("item_back1");
    stage.shot("battle_2_potions");
    stage.tap("Button_45");
    stage.waitFor("item1/text1");
    stage.seconds(2);
    stage.shot("battle_3_standing");
    stage.tap("btn_left");
    stage.seconds(1.1);
    stage.tap("100,500");
    stage.shot("battle_4_editing");
    start();
    stage.seconds(0.5);
    stage.shot("battle_5_banner");
}

TEST_F(BattlePictures, AFullField) {
    open(WAR_TYPE_REPLAY, loopback::World::kSkillsOnParade);
    // Both sides are full, 2 x 9 slots.
    EXPECT_EQ(fighters().size(), 18u);
    // Long frames bring the wanted moment sooner. The clock starts at 01:30, so 01:08 is 22
    // seconds into the report.
    frameSeconds = 0.1f;
    playUntil([&] { return textOf(war.get(), "time") == "01:08"; });
    stage.shot("battle_6_full_field");
}

TEST_F(BattlePictures, OfTheGuide) {
    open(WAR_TYPE_STAGE, WarScene::kTutorialId);
    playUntil([&] { return stage.driver.find("talk"); });
    stage.seconds(0.6);
    stage.shot("battle_7_talk");
    // The tutorial must go first, since no second battle is created while one is open. The frames
    // let the pop take effect.
    engine::Director::instance().pop();
    stage.frames(3);
    role()->guide_step = kGuideChangeGenerals;
    open();
    stage.seconds(2.1);
    stage.shot("battle_8_pointer");
}
