/*
 * Walks through the achievement and player windows in one off-screen session and saves a picture
 * of each state worth looking at. Most steps set the role's data directly, open a window, wait for
 * its motion or for a reply, and take the shot. The few expectations guard steps whose reply the
 * next picture depends on. Because the session is shared, the order matters: later windows see the
 * role as earlier steps left it.
 */
#include "engine/node/Sprite.h"
#include "support/Popup.h"
#include "uiLogin/sceneHome/achievement/AchievementLayer.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"
#include "uiLogin/sceneHome/player/ExchangeCodeLayer.h"
#include "uiLogin/sceneHome/player/LevelUpGift.h"
#include "uiLogin/sceneHome/player/OpenClothing.h"
#include "uiLogin/sceneHome/player/PlayMoreInfo.h"
#include "uiLogin/sceneHome/player/PurchaseInfoLayer.h"
#include "uiLogin/sceneHome/player/SettingLayer.h"
#include "uiLogin/sceneHome/player/SilverEXchangeLayer.h"

namespace {

void count(int code, int value) { EventNofityInfo{std::to_string(code), value}.post(); }

// Fixed values make the pictures comparable between runs. gift_level equals level, so no level-up
// window is due, and 86399 seconds is 23:59:59, the longest time below a full day.
void fillStore() {
    GameRoleModule& r = *role();
    r.name = "常山赵子龙";
    r.level = 12;
    r.gift_level = 12;
    r.prestige = 12345;
    r.protect_time = 86399;
    r.limit_reward_time = 5000;
}

}  // namespace

/// All windows and their states, to be looked at: build/.../shots/popup_*.png.
TEST(Popups, Pictures) {
    Session session(engine::Window::Mode::OffScreen);
    // Set on the server before the login, so the role that arrives with it already has this gold.
    // fillStore comes after the login because the arriving data could overwrite its values.
    session.server.run("set gold 888");
    session.login();
    Stage& stage = session.stage;
    fillStore();
    CAchievementManager::getInstance();
    const auto background = engine::Sprite::create("kit_bg_hall.png");
    background->setPosition(568, 320);
    // Removing all children takes the backdrop away too, so it is shown again for the next window.
    const auto clear = [&] {
        stage.scene()->removeAllChildren();
        stage.show(background);
    };
    const auto shot = [&](const char* name) { stage.shot(std::string("popup_") + name); };
    clear();

    count(1001, 5);
    count(1006, 2);
    count(2001, 12);
    // Marks this task as claimed without a request. The first picture thus holds claimable,
    // unfinished and claimed rows together.
    CAchievementManager::getInstance()->setCompleteProgress(1004, 0, 1);
    CAchievementManager::getInstance()->setComplete(1004, 0, true);
    open<AchievementLayer>(stage);
    shot("achievement_daily");
    stage.tap("btn_cancel#2");
    EXPECT_TRUE(reads(stage, "领取奖励成功"));
    stage.seconds(0.3);
    shot("achievement_claimed");
    stage.drag("568,200", {0, 400});
    // Gives the list time to come to rest after the drag, so the picture shows its end and not a
    // blur of positions.
    stage.seconds(1);
    shot("achievement_daily_end");
    stage.tap("tab2");
    shot("achievement_steps");
    stage.tap("tab3");
    shot("achievement_activity");
    clear();

    open<OpenClothing>(stage);
    shot("gifts");
    stage.tap("day1");
    EXPECT_TRUE(reads(stage, "领取成功"));
    stage.seconds(1.2);
    shot("gifts_taken");
    clear();

    // One below the level of 12, which makes exactly one level-up window due.
    role()->gift_level = 11;
    LevelUpGift::showLevelUpLayer();
    stage.seconds(1);
    shot("level");
    clear();

    open<PlayMoreInfo>(stage);
    shot("lord");
    stage.tap("btnAaddLimit");
    stage.seconds(0.5);
    shot("lord_limit");
    stage.scene()->removeAllChildren();
    stage.show(background);
    // The second opening shows the other variant of the window: a different sex value and no
    // protection time left.
    role()->sex = 2;
    role()->protect_time = 0;
    open<PlayMoreInfo>(stage);
    stage.tap("Button_8");
    stage.seconds(0.5);
    shot("code");
    stage.tap("input");
    stage.type("QUELTA888888");
    stage.frames(5);
    shot("code_typed");
    stage.scene()->removeAllChildren();
    stage.show(background);

    open<SilverEXchangeLayer>(stage);
    // The count comes with the server's reply. A shot before that would show the window without
    // its figures.
    EXPECT_TRUE(stage.waitUntil([] { return role()->exchange_count > 0; }));
    shot("silver");
    stage.tap("exchangeBtn");
    stage.seconds(0.4);
    shot("silver_exchanged");
    clear();
    // Forces the state in which no exchange is left, without spending the exchanges one by one.
    role()->exchange_count = 0;
    open<SilverEXchangeLayer>(stage);
    shot("silver_none_left");
    clear();
    open<PhysicalExchange>(stage);
    shot("stamina");
    clear();
    open<TokenChange>(stage);
    shot("orders");
    clear();

    open<SettingLayer>(stage);
    shot("settings");
    // Switches both sounds off and opens the about text, so that one picture covers all three.
    stage.tap("ImageView_MusicBG");
    stage.tap("ImageView_SoundBG");
    stage.tap("TextButton_About");
    stage.seconds(0.3);
    shot("settings_off_about");
}
