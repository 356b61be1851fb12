/*
 * Plays the way from the channel's login through zone choice and role creation to the loading bar
 * and the game, once undisturbed and then with a failure at each stage. The fixture's steps bring
 * a test to its screen, server.run() or answer() spoils a command, and the test checks what the
 * player reads and whether he can go on. Tables of cases run within one session, so each round has
 * to end where the next can begin. Later tests call LoginService directly and look at the data in
 * DataService.
 */
#include <algorithm>

#include "base/GameSettings.h"
#include "base/GlobalFunction.h"
#include "data/DataService.h"
#include "engine/core/Director.h"
#include "login/LoginRoad.h"
#include "net/NetService.h"
#include "platform/GameSdk.h"
#include "support/Clock.h"
#include "support/Table.h"
#include "tool/RoleNameUtils.h"
#include "uiCommon/modelwindow/ReConnectLayer.h"
#include "uiLogin/LoginService.h"
#include "uiLogin/RoleSelectionLayer.h"
#include "uiLogin/WelcomeLayer.h"

using vexagamesdk::CVEXAGameSdk;

namespace {

constexpr const char* kLoadFailed = "游戏角色基本信息加载失败，请退出游戏重试...";
// The loads in the order in which they are sent. The tests look for them in one piece, so a load
// that is added, dropped or moved has to be changed here too.
const std::vector<int> kLoads = {3003, 3005, 3004, 3006, 3007, 3008, 4002, 3018,
                                 4004, 3010, 3009, 6001, 4005, 3011, 3019, 3021};

/// Whether the list of requests has this part, in one piece.
bool contains(const std::vector<int>& requests, const std::vector<int>& part) {
    return std::search(requests.begin(), requests.end(), part.begin(), part.end()) != requests.end();
}

}  // namespace

TEST_F(LoginRoad, ANewPlayerCreatesALordAndFindsHimAgain) {
    openLogin();
    stage.waitText("Label_Area_Name", "1区");  // he is offered one that runs
    EXPECT_TRUE(stage.wasPlayed("home.mp3"));
    enterZone("3区 赤壁鏖兵");
    // The zone under maintenance only brings up a message, so he is still at the login screen and
    // can choose another zone.
    stage.waitFor("\"服务器维护中\"");
    enterZone("1区 桃园结义");
    stage.tap("roleWoman");
    EXPECT_TRUE(stage.wasPlayed("role_nv_login_select.mp3"));
    stage.tap("create");
    ASSERT_TRUE(waitForGame());
    // 1010 brings the zones, 1006 leads into the chosen one, 3001 asks for its roles, and 3002
    // creates the lord because there is none yet.
    EXPECT_TRUE(contains(requests(), {1001, 1010, 1006, 3001, 3002}));
    EXPECT_TRUE(contains(requests(), kLoads));
    const GameRoleModule* role = DataService::getInstance()->getGameRole();
    EXPECT_EQ(role->sex, 2);
    EXPECT_EQ(role->figure, 1);
    const std::string name = role->name;
    // The report to the channel has to be the last call so far, and it has to carry the name of
    // the new lord.
    const std::string told = CVEXAGameSdk::calls.back();
    EXPECT_NE(told.find("submitExtendData(loginGameRole"), std::string::npos) << told;
    EXPECT_NE(told.find(name), std::string::npos) << told;

    // He watches the tutorial battle and gets his first general; then the guide speaks in the hub.
    stage.waitText("txt_name", "哨兵");
    // The number of taps the battle needs isn't fixed, so the condition itself taps on each try
    // until the hub's button exists. The higher limit of 200 leaves time for the whole battle.
    ASSERT_TRUE(stage.waitUntil(
        [this] {
            stage.tap("568,400", 0.5);
            return stage.driver.find("btn_config") != nullptr;
        },
        200));
    stage.waitText("text", "锦囊");

    // Out and in again, within the same run.
    server.forget();
    engine::notify(news::kLogOut);
    closeBoard();
    stage.waitText("Label_Area_Name", "1区");
    stage.tap("Button_Enter");
    stage.waitFor("btn_config");
    EXPECT_FALSE(contains(requests(), {3002}));
    EXPECT_TRUE(contains(requests(), kLoads));
    EXPECT_EQ(DataService::getInstance()->getGameRole()->name, name);
}

/// Without a login, whoever refused it, the button opens the channel's login again.
TEST_F(LoginRoad, AFailedChannelLoginCanBeTriedAgain) {
    const struct {
        const char* what;
        std::function<void()> spoil;
        std::vector<int> sent;
    } cases[] = {
        {"the player closes it", [] { CVEXAGameSdk::answerNext("login", -600); }, {}},
        {"a session that fits no request", [] { CVEXAGameSdk::nextSid = std::string(200, 's'); }, {}},
        {"refused", [&] { server.run("refuse 1010 1009"); }, {1010}},
    };
    // The first login fails too, so that the screen shows its button without a zone choice and the
    // first case starts in the same state as the others.
    CVEXAGameSdk::answerNext("login", -600);
    engine::Director::instance().replace(WelcomeLayer::scene());
    stage.waitFor("Button_Enter");
    for (const auto& world : cases) {
        SCOPED_TRACE(world.what);
        server.forget();
        // The session of the second case would otherwise stay and keep the third from sending its
        // 1010.
        CVEXAGameSdk::nextSid = GameSettings::get().channel_session;
        world.spoil();
        stage.tap("Button_Enter");
        // The comparison with an empty list is true at once; the two seconds give an unwanted
        // request time to show up.
        stage.seconds(2);
        EXPECT_TRUE(stage.waitUntil([&] { return requests() == world.sent; }));
        EXPECT_FALSE(stage.driver.find("Button_Area"));
    }
    server.behave();
    stage.tap("Button_Enter");
    closeBoard();
    stage.waitFor("Button_Area");
}

TEST_F(LoginRoad, TheBackKeyAsksTheChannelWhetherToLeave) {
    openLogin();
    stage.driver.key(engine::Key::Back);
    stage.waitFor("leave");
    // A second press closes the dialog that the first one opened, so the loop below starts without
    // one.
    stage.driver.key(engine::Key::Back);
    stage.waitGone("leave");
    for (const bool leaves : {false, true}) {
        stage.driver.key(engine::Key::Back);
        stage.tap(leaves ? "leave" : "stay");
        stage.frames(2);
        EXPECT_EQ(engine::Application::isQuitting(), leaves);
    }
}

TEST_F(LoginRoad, ThereIsOneNoticeBoardAndItOpensAtItsFirstLine) {
    openLogin();
    // The notice arrives while the board is open. It must not put a second board on top, which
    // would still show its title after the single tap on "close" below.
    engine::notify(news::kChannelLogin);
    const auto view = stage.scene()->find<engine::ScrollView>("ScrollView");
    const engine::Vec2 atTheTop = view->innerPosition();
    stage.drag("ScrollView", {0, 60});
    EXPECT_NE(view->innerPosition(), atTheTop);
    // The view was scrolled by the drag; showing the board again takes the same view back to its
    // first line.
    engine::notify(news::kChannelLogin);
    EXPECT_EQ(view->innerPosition(), atTheTop);
    stage.tap("close");
    stage.waitGone("\"公告\"");
}

/// Whatever happens to the way into a zone: the player reads it, nothing covers the dialog, and its button leads back
/// to a login that works.
TEST_F(LoginRoad, AFailedEntryLeadsBackToTheLogin) {
    openLogin();
    const struct {
        const char* what;
        std::function<void()> spoil;
        // Set where no dialog is expected: after the unanswered request the login screen comes
        // back by itself.
        bool silent = false;
    } cases[] = {
        {"no game server", [&] { server.run("refuse 1006 1009"); }},
        {"half an address", [&] { server.run("cut 1006 20"); }},
        {"no answer", [&] { server.run("silent 1006"); }, true},
        {"connection closed", [&] { NetService::getInstance()->unRegist(LOGIN_SERVICE); }},
        {"roles refused", [&] { server.run("refuse 3001 1009"); }},
        {"roles promised", [&] { answer(3001, {0xFF}); }},
    };
    for (const auto& world : cases) {
        SCOPED_TRACE(world.what);
        // The zone is chosen before the world is spoiled, so that the failure hits the entry and
        // not the choice.
        stage.tap("Button_Area");
        stage.tap("\"1区 桃园结义\"");
        world.spoil();
        // Counted before the tap, because the requests of earlier rounds are still on record. The
        // clock may jump only after a new 1006 has gone out, or the wait for its answer wouldn't
        // have begun.
        const auto sent = server.frames(1006).size();
        stage.tap("Button_Enter");
        if (world.silent) {
            stage.waitUntil([&] { return server.frames(1006).size() > sent; });
            letPass(31000);
        } else {
            stage.waitText("Detail", kLoadFailed);
            stage.tap("ok");
        }
        closeBoard();
        server.behave();
    }
    // After all these failures the same session still has to get into the zone.
    enterZone("1区 桃园结义");
    stage.waitFor("roleMan");
}

TEST_F(LoginRoad, ARefusedLordCanBeNamedAnew) {
    openRoleCreation();
    const struct {
        const char* what;
        std::function<void()> spoil;
        std::string reads;
        bool silent = false;
    } cases[] = {
        {"refused", [&] { server.run("refuse 3002 1011"); }, GlobalFunction::getMsgCode(1011)},
        {"refused with a body", [&] { answer(3002, std::vector<std::uint8_t>(8, 7), 1011); },
         GlobalFunction::getMsgCode(1011)},
        {"no role in the reply", [&] { answer(3002, {1, 2, 3}); }, "创建角色失败，请检查名字是否合法"},
        {"no answer", [&] { server.run("silent 3002"); }, GlobalFunction::getMsgCode(999), true},
    };
    for (const auto& world : cases) {
        SCOPED_TRACE(world.what);
        world.spoil();
        const auto sent = server.frames(3002).size();
        stage.tap("create");
        if (world.silent) {
            stage.waitUntil([&] { return server.frames(3002).size() > sent; });
            // The jump takes the clock past the wait for the reply, which then ends with the
            // message for code 999.
            letPass(31000);
        }
        stage.waitFor("\"" + world.reads + "\"");
        stage.waitGone("\"" + world.reads + "\"");  // the next one may read the same
        // None of the failures may leave a role behind, or the game would hold a lord the server
        // doesn't know.
        EXPECT_TRUE(DataService::getInstance()->getRoleBaseList().empty());
        server.behave();
    }
    stage.tap("create");  // nothing covers it
    EXPECT_TRUE(waitForGame());
}

TEST_F(LoginRoad, AClosedConnectionEndsTheCreation) {
    openRoleCreation();
    // The connection goes before the tap, so the creation has nothing to send on. It ends in a
    // dialog whose button leads back to the login.
    NetService::getInstance()->unRegist(MAIN_SERVICE);
    stage.tap("create");
    stage.tap("ok");
    stage.waitFor("Button_Enter");
}

/// The server throws him out while the bar runs: the home screen may still come, but nothing of it follows him.
TEST_F(LoginRoad, ThrownOutWhileLoadingThePlayerLogsInAgain) {
    openRoleCreation();
    // 3021 is the last of the loads, so holding its reply keeps the bar on screen while the server
    // pushes him out.
    server.run("hold 3021");
    stage.tap("create");
    stage.waitFor("ProgressBar");
    stage.seconds(1);
    server.run("push elsewhere");
    stage.waitText("Detail", "您的帐号在另一设备登录，您被迫下线");
    stage.tap("ok");
    // The late reply comes after he has left. The second of waiting below gives it time to act,
    // and no dialog may come of it.
    server.run("release 3021");
    server.behave();
    closeBoard();
    stage.seconds(1);
    EXPECT_FALSE(stage.driver.find("Detail"));
    stage.tap("Button_Enter");
    EXPECT_TRUE(waitForGame());
}

TEST(RoleName, TakesLettersDigitsAndChinese) {
    // The result counts characters, not bytes: three Chinese ones take nine bytes and give 3. A
    // sign that isn't allowed gives -1 and an empty name 0. A first byte without the rest adds
    // nothing, so the last case is one character and two letters, which makes 3.
    const std::pair<std::string, int> cases[] = {
        {"Ab3", 3},
        {"A b", -1},
        {"刘_备", -1},
        {"刘玄德", 3},
        {"é", -1},
        {"\U0001F600", -1},
        {"", 0},
        {"\xE4"
         "A\xBD\xA0",
         2},  // a letter inside a broken character counts
        {"刘\xE5", 1},
        {"刘\xE5\x41\x41", 3},
    };
    for (const auto& [name, length] : cases) {
        EXPECT_EQ(check_utf8_chinese(name.data(), static_cast<int>(name.size())), length) << name;
    }
}

TEST(RoleName, StaysWhenThereIsNoneToDraw) {
    Tables tables{{"role_nameCfg.xml", "<t><a name=''/><b name='x'/><c name='y'/></t>"}};
    // The names are read once and kept in a shared instance, so this table counts only if no
    // earlier test has loaded one.
    if (RoleNameUtils::shareInstance()->getRoleXingSize() > 0) GTEST_SKIP() << "An earlier test has read the table.";
    tables.show(RoleSelectionLayer::create());
    tables.scene()->find<engine::TextField>("TextField_6")->setText("刘备");
    tables.tap("random");
    // The button finds no name to draw here and must not empty the field or replace what the
    // player typed.
    EXPECT_EQ(tables.scene()->find<engine::TextField>("TextField_6")->text(), "刘备");
}

TEST_F(LoginRoad, ABadNameIsNotSent) {
    openRoleCreation();
    // The requests of the way here are dropped, so the empty list at the end shows that none of
    // the three names went out.
    server.forget();
    // The last name has six characters, as a Latin letter counts like a Chinese one, and is one
    // over the limit of five.
    const std::pair<const char*, const char*> cases[] = {
        {"", "请输入角色名称"}, {"刘 备", "名字中不允许有符号"}, {"一二三四五a", "名字最多为5个字"}};
    for (const auto& [name, complaint] : cases) {
        stage.scene()->find<engine::TextField>("TextField_6")->setText(name);
        stage.tap("create");
        stage.waitFor("\"" + std::string(complaint) + "\"");
    }
    EXPECT_EQ(requests(), std::vector<int>());
}

// --- The data ---

TEST_F(LoginRoad, ShortRepliesLoadWhatTheyHold) {
    // Each load gets a single byte. Where it is read as a count it promises 255 entries that don't
    // follow, and the loading still has to reach the game.
    for (const int command : kLoads) answer(command, {0xFF});
    openRoleCreation();
    stage.tap("create");
    EXPECT_TRUE(waitForGame());
}

/// The dialog leads back to the login, whatever has happened to the data.
TEST_F(LoginRoad, TheFirstFailedLoadStopsTheBar) {
    openRoleCreation();
    server.run("refuse 3004 1009");
    stage.tap("create");
    // The refusal set above causes the first dialog. Each round then prepares the next attempt, so
    // "silent 3004" causes the second, "close 3004" the third, and after "normal" the game starts.
    for (const char* next : {"silent 3004", "close 3004", "normal"}) {
        stage.waitText("Detail", kLoadFailed);
        stage.seconds(2);
        EXPECT_FALSE(inTheGame());
        stage.tap("ok");
        closeBoard();
        // A step of -1 reports a failed load. The bar is gone by now, so no dialog may answer it.
        engine::notify(news::kLoadingStep, -1);  // nobody listens any more
        stage.frames(1);
        EXPECT_FALSE(stage.driver.find("Detail"));

        // behave() has to come before run(), or it would take back the new setting. Forgetting the
        // frames makes sure that the 3004 waited for below belongs to the new attempt.
        server.behave();
        server.run(next);
        server.forget();
        stage.tap("Button_Enter");
        EXPECT_TRUE(stage.waitUntil([&] { return !server.frames(3004).empty(); })) << next;
        if (std::string(next) != "normal") letPass(31000);
    }
    EXPECT_TRUE(waitForGame());
}

TEST_F(LoginRoad, LaterLoadsKeepWhatThePlayerHas) {
    openRoleCreation();
    stage.tap("create");
    ASSERT_TRUE(waitForGame());
    LoginService* login = LoginService::getInstance();
    DataService* store = DataService::getInstance();
    // Runs a load, waits until a loading step is posted, and returns how many requests of that
    // command went out meanwhile. The posts are cleared first, as an old step would end the wait
    // at once.
    const auto reload = [&](int command, auto load) {
        const auto before = server.frames(command).size();
        stage.posts.clear();
        load();
        EXPECT_TRUE(stage.waitUntil([&] { return stage.wasPosted(news::kLoadingStep); }));
        return server.frames(command).size() - before;
    };

    // A second request while the first is out sends nothing.
    EXPECT_EQ(reload(3003,
                     [&] {
                         login->LoadGameRole();
                         login->LoadGameRole();
                     }),
              1u);

    // One that a reconnect swallows doesn't stand in the way of the next, which follows with three other loads.
    EXPECT_EQ(reload(3003,
                     [&] {
                         engine::notify(news::kNetChange);
                         stage.frames(1);
                         login->LoadGameRole();
                     }),
              1u);
    // One step belongs to 3003 and three to the loads that follow it.
    EXPECT_TRUE(stage.waitUntil([&] {
        return std::count_if(stage.posts.begin(), stage.posts.end(),
                             [](const Stage::Post& post) { return post.notice == news::kLoadingStep; }) == 4;
    }));

    // The stage exists only on this side. A refused 3008 must not clear the list, so the count has
    // to stay the same.
    store->addBarrial({.code = 110100, .state = 1, .stars = 3, .attackCount = 2});
    const auto stages = store->getBarrialList().size();
    server.run("refuse 3008 1009");
    reload(3008, [&] { login->LoadBarria(); });
    EXPECT_EQ(store->getBarrialList().size(), stages);

    // Earned silver stops at the level's cap, and without a level in the table nowhere.
    const auto earn = [&](int level) {
        store->getGameRole()->level = level;
        store->getGameRole()->setSliver(1);
        // The lowest byte comes first: FF 93 35 77 is 0x773593FF. Added to the 1 above it makes
        // 2000000000, which level 1 cuts to 999999999 and the unknown level 999 leaves alone.
        answer(3007, {0xFF, 0x93, 0x35, 0x77, 0});  // 1999999999
        login->load();
        EXPECT_TRUE(stage.waitUntil([&] { return store->getGameRole()->getSliver() != 1; }));
        return store->getGameRole()->getSliver();
    };
    // Without an answer to 3003 no role data can overwrite the level and silver that earn() sets.
    server.run("silent 3003");
    EXPECT_EQ(earn(1), 999999999);
    EXPECT_EQ(earn(999), 2000000000);
}
