/*
 * Shows the street's player info alone over a plain colour, changes the role in the store and
 * reads the labels a frame later. Silver, experience and mobility follow the role, while the panel
 * that folds out keeps what it read on opening.
 */
#include "street/Board.h"
#include "uiLogin/sceneHome/items/StoreLayer.h"
#include "uiLogin/sceneHome/street/UIPlayerInfo.h"

TEST(StreetHud, FollowsTheRoleAndFoldsOut) {
    Stage stage(engine::Window::Mode::OffScreen);
    enterStreet();
    role()->protect_time = 3700;
    game()->addEstate(estateAt(kLargeShop));
    for (const int code : {2101, 4001, 4011, 4021}) {
        game()->addBuff({code, 2, static_cast<std::int8_t>(code == 2101 ? AchievementReward::kBuff : 1)});
    }
    const auto hud = UIPlayerInfo::create();
    stage.show(engine::ColorLayer::create({149, 171, 68}));
    stage.show(hud);
    stage.waitText("tiLi", "95 / 120");
    role()->addSliver(44);
    role()->exp = 750;
    // With no mobility left the label changes from an amount to the time to wait: 61 seconds read
    // 00:01:01.
    role()->mobility = 0;
    role()->mobility_time = 61;
    stage.frames(1);
    EXPECT_EQ(textOf(hud, "silverShu"), "123500");
    EXPECT_EQ(textOf(hud, "expShu_2"), "750 / 1000");
    EXPECT_EQ(textOf(hud, "tiLi"), "00:01:01");

    stage.tap("touXiang");
    EXPECT_TRUE(stage.wasPosted(news::kLordPanelOpened));
    EXPECT_EQ(textOf(hud, "fanChanDetail"), "1");
    EXPECT_FALSE(stage.driver.find("buff1/buffIcon")) << "no potion";
    EXPECT_TRUE(stage.driver.find("buff3/buffIcon"));
    hud->setToolBarVisibel(true);
    hud->showNum(250, kGoldGain);
    stage.seconds(0.3);
    stage.shot("street_hud");

    role()->protect_time = 0;
    stage.frames(1);
    // The open panel still shows the 3700 seconds from before, 1 hour, 1 minute and 40 seconds.
    // The zero appears once it is folded in and out again.
    EXPECT_EQ(textOf(hud, "menShenDetail"), "01:01:40");
    engine::notify(news::kMapTouched);
    EXPECT_FALSE(stage.driver.find("extraInfo"));
    stage.tap("touXiang");
    EXPECT_EQ(textOf(hud, "menShenDetail"), "无");
    stage.tap("Button_27");
    EXPECT_EQ(countOf<StoreLayer>(), 1);
}
