/*
 * Starts the application with a loopback address as its login server and checks the message a
 * player gets, how time in the background is taken off a running timer, and which notices wait for
 * a frame. Both startup tests set the address before appNativeInit, and the frames run afterwards
 * carry the startup forward. The last test needs no application, just a Stage that records posted
 * notices.
 */
#include "base/GameApplication.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "base/AudioService.h"
#include "base/GameSettings.h"
#include "base/StartupService.h"
#include "data/CGameSchedule.h"
#include "data/ConfigUtils.h"
#include "data/DataService.h"
#include "engine/core/Director.h"
#include "engine/io/Files.h"
#include "platform/PlatformBridge.h"
#include "support/Stage.h"
#include "uiCommon/modelwindow/ReConnectLayer.h"

using namespace engine;

TEST(GameApplication, StartsWithoutAServerAndCountsTheTimeAwayOnce) {
    GameSettings::get().login_server = "127.1.0.1";
    Stage stage;
    appNativeInit();
    ASSERT_TRUE(Application::instance()->launched());
    EXPECT_TRUE(stage.waitText("Detail", "网络出现异常,与服务器断开连接,请稍候重试."));
    std::string folders = cmesss;
    EXPECT_EQ(std::count(folders.begin(), folders.end(), ','), 60);
    notify(news::kPlayPressed);
    EXPECT_TRUE(stage.wasPlayed("button_press.mp3"));

    CGameSchedule::getInstance();
    GameRoleModule* role = DataService::getInstance()->getGameRole();
    role->tavern_time = 1000;
    Window::instance().setBackground(true);
    const auto start = std::chrono::steady_clock::now();
    std::this_thread::sleep_for(std::chrono::milliseconds(3100));
    Window::instance().setBackground(false);
    const std::chrono::duration<float> away = std::chrono::steady_clock::now() - start;
    runFrame(away.count());  // as the host measures it
    // About 3.1 seconds away should leave about 996.9. Charging the absence twice would give 993.8
    // and not charging it would leave 1000, and both lie outside the tolerance of 1.5.
    EXPECT_NEAR(role->tavern_time, 1000 - away.count(), 1.5f);
}

TEST(GameApplication, HiddenAndShownBeforeItsFirstFrameItStillFindsItsSettings) {
    GameSettings::get().login_server = "127.1.0.1";
    Stage stage;
    // Emptied so that search paths left by an earlier test can't make the lookup at the end
    // succeed.
    Files::instance().setSearchPaths({});
    appNativeInit();
    ASSERT_TRUE(Application::instance()->launched());
    Window::instance().setBackground(true);
    Window::instance().setBackground(false);
    stage.waitFor("Detail");
    EXPECT_EQ(ConfigUtils::shareInstance()->getValue("is_music_on"), "on");
}

TEST(PlatformBridge, HandsItsNewsToTheMainThread) {
    Stage stage;
    std::thread(&PlatformBridge::notifyReConnect).join();
    // join() has returned, so the call is over, yet its notice waits for a frame. switchAccount
    // below runs on the main thread and posts without one.
    EXPECT_FALSE(stage.wasPosted(news::kNetChange));
    stage.frames(1);
    EXPECT_TRUE(stage.wasPosted(news::kNetChange));
    PlatformBridge::switchAccount();
    EXPECT_TRUE(stage.wasPosted(news::kLogOut));
}
