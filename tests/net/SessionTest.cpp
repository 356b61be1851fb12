/*
 * Plays whole sessions of the client against the loopback game server: start, log-in, requests,
 * reconnects and log-out. enter() leads from the login service to the main one and leaves the
 * role's id for the requests that follow, and leave() goes back. The server is steered with text
 * commands, such as silencing one command, and letPass moves the clock past the time limits. After
 * each test the server must have no faults to report.
 */
#include <gtest/gtest.h>

#include "base/GameSettings.h"
#include "base/StartupService.h"
#include "data/DataService.h"
#include "engine/core/Director.h"
#include "engine/io/Files.h"
#include "net/NetService.h"
#include "platform/PlatformBridge.h"
#include "server/GameServer.h"
#include "support/Address.h"
#include "support/Clock.h"
#include "support/Stage.h"
#include "uiCommon/modelwindow/ReConnectLayer.h"
#include "uiCommon/modelwindow/UIMessgaeLayer.h"
#include "uiLogin/WelcomeLayer.h"

using namespace engine;

namespace {

/// The client as it runs, with the game server of this machine.
class SessionTest : public testing::Test {
protected:
    SessionTest() {
        options = serverOptions();
        server = std::make_unique<loopback::GameServer>(options);
        GameSettings::get().login_server = options.address;
        // The start sets the search paths anew, from this list.
        static std::string folders;
        // Static because cmesss keeps a pointer to its characters beyond this constructor. The
        // pointer is taken after the last append, which could still move them.
        folders.clear();
        for (const std::string& folder : Files::instance().searchPaths()) folders += folder + ",";
        cmesss = folders.c_str();
    }
    void TearDown() override {
        EXPECT_EQ(server->faults(), std::vector<std::string>());
        NetService::getInstance()->unRegist(MAIN_SERVICE);
    }

    // Sends a request and runs frames until its reply is in, so that a test can go through a
    // log-in step by step. A failure reported by the client also counts as an answer and shows in
    // the status.
    FullMessage ask(SOCKET_SERVICE_TYPE type, int command, const MemWR& body = {}, int length = 0) {
        FullMessage answer;
        bool answered = false;
        NetService::getInstance()->sendMsg(
            type, command, body,
            [&](Node*, const FullMessage& reply) {
                answer = reply;
                answered = true;
            },
            length);
        EXPECT_TRUE(stage.waitUntil([&] { return answered; })) << command;
        return answer;
    }

    /// From the splash to the role of that account.
    void enter(const std::string& account) {
        NetService* net = NetService::getInstance();
        // start() opens the login connection that the next two requests use.
        ASSERT_TRUE(StartupService::getInstance()->start());
        MemWR session, zone, id;
        session.writeFields(wire::text<46>(account));
        ASSERT_EQ(ask(LOGIN_SERVICE, 1010, session, 46).status, 1000);
        zone.writeType(std::int8_t{1});
        // The answer for zone 1 names the game server's host, the session number and the port.
        MemWR game = ask(LOGIN_SERVICE, 1006, zone).reader();
        std::string host;
        std::uint32_t number = 0;
        std::int32_t port = 0;
        ASSERT_TRUE(game.readFields(wire::text<16>(host), number, port));
        // Set before the main connection is opened, since a reconnect identifies itself with this
        // number.
        DataService::getInstance()->setSessionID(number);
        ASSERT_TRUE(net->regist(MAIN_SERVICE, host, port));
        net->unRegist(LOGIN_SERVICE);

        id.writeType(number);
        // A body of one zero byte means that the account has no role yet, so one is created. A
        // later log-in with the same account skips this.
        if (ask(MAIN_SERVICE, 3001, id).body == std::vector<std::uint8_t>{0}) {
            MemWR name;
            std::string text = account;
            name.writeFields(wire::text<16>(text), std::int8_t{1}, std::int8_t{4});
            ASSERT_EQ(ask(MAIN_SERVICE, 3002, name).status, 1000);
        }
        // Asked again in either case, because the answer now holds the role: one byte to skip,
        // then the id of eight bytes.
        MemWR roles = ask(MAIN_SERVICE, 3001, id).reader();
        roles.readType<std::int8_t>();
        role = MemWR();
        role.writeType(roles.readType<std::uint64_t>());
    }
    /// The log-out as a window asks for it, up to the splash, which stays away.
    void leave() {
        // An end of session posted earlier must not satisfy the wait below.
        stage.posts.clear();
        notify(news::kLogOut);
        ASSERT_TRUE(stage.waitUntil([&] { return stage.wasPosted(news::kSessionEnds); }));
        Director::instance().replace(Scene::create());
        EXPECT_FALSE(NetService::getInstance()->isOpen(MAIN_SERVICE));
    }

    template <class Layer>
    static bool isShown() {
        for (const auto& child : Director::instance().scene()->children()) {
            if (dynamic_cast<Layer*>(&*child)) return true;
        }
        return false;
    }

    loopback::GameServer::Options options;
    std::unique_ptr<loopback::GameServer> server;
    Stage stage;
    MemWR role;  // its id, the body of most requests
};

}  // namespace

TEST_F(SessionTest, AsksHearsAndComesBackAfterSilence) {
    enter("周瑜");
    NetService* net = NetService::getInstance();
    std::string heard;
    const auto hear = [&](const std::string& what) {
        return [&heard, what](Node*, const FullMessage& reply) { heard += what + std::to_string(reply.status) + " "; };
    };
    net->registServerPush(6032, hear("notice"));
    ASSERT_EQ(server->run("push notice 1 天下三分"), "ok");
    for (int i = 0; i < 10; ++i) {
        net->sendMsg(MAIN_SERVICE, 3003, role, hear(""));
        stage.frames(1);
    }
    // Ten replies of five characters, "1000 ", and one push of eleven, "notice1000 ", make 61.
    // Counting the length leaves open where among the replies the push comes.
    EXPECT_TRUE(stage.waitUntil([&] { return heard.size() == 10 * 5 + 11; })) << heard;

    heard.clear();
    // Requests with 3003 now go unanswered, but 3001 still works, so the reconnect can be
    // admitted.
    server->run("silent 3003");
    for (const char* name : {"a", "b", "c"}) net->sendMsg(MAIN_SERVICE, 3003, role, hear(name));
    letPass(30001);
    stage.frames(1);
    EXPECT_EQ(heard, "a999 b999 c999 ");
    EXPECT_TRUE(stage.waitUntil([&] { return stage.wasPosted(news::kReconnected); }));
    server->run("normal");
    // The role's id from before is still good on the new connection.
    EXPECT_EQ(ask(MAIN_SERVICE, 3003, role).body.size(), 104u);
}

TEST_F(SessionTest, GivesWayToAnotherDevice) {
    enter("鲁肃");
    ASSERT_EQ(server->run("push elsewhere"), "ok");
    // The box is opened by the server's push, without any request from the client.
    EXPECT_TRUE(stage.waitUntil(&isShown<UIMessgaeLayer>));
    // Also when the loading screen gives way to the home screen meanwhile.
    Director::instance().replace(Scene::create(), Transition::CrossFade, 0.1f);
    stage.frames(30);
    EXPECT_TRUE(isShown<UIMessgaeLayer>());
    // Any log-out ends the box, not only its own button.
    PlatformBridge::switchAccount();
    EXPECT_TRUE(stage.waitUntil(&isShown<WelcomeLayer>));
    stage.frames(2);
    EXPECT_FALSE(isShown<UIMessgaeLayer>());
}

TEST_F(SessionTest, GoesBackToTheSplashWhenTheServerStaysSilent) {
    enter("吕蒙");
    server->run("silent 3003");
    // With 3001 silent too, the reconnect can't be admitted either.
    server->run("silent 3001");
    int status = 0;
    NetService::getInstance()->sendMsg(MAIN_SERVICE, 3003, role,
                                       [&](Node*, const FullMessage& reply) { status = reply.status; });
    // Every check moves the clock on by a second, so first the request and then the attempts to be
    // admitted run out of time, with frames in between.
    EXPECT_TRUE(stage.waitUntil([] {
        letPass(1000);
        return isShown<ReConnectLayer>();
    }));
    EXPECT_EQ(status, 999);
    EXPECT_EQ(server->frames(3001).size(), 2u + 2);  // entering asks twice, and so does the reconnect
    EXPECT_FALSE(stage.wasPosted(news::kReconnected));

    server->run("normal");
    stage.tap("ok");
    // Back at the splash although the server would answer again: the button ends the session and
    // doesn't try once more.
    EXPECT_TRUE(stage.waitUntil(&isShown<WelcomeLayer>));
    EXPECT_FALSE(NetService::getInstance()->isOpen(MAIN_SERVICE));
}

TEST_F(SessionTest, LogsOutAndInThirtyTimes) {
    for (int round = 0; round < 30; ++round) {
        // Two accounts in turn, so that each log-in follows one of the other account.
        enter(round % 2 ? "孙权" : "刘备");
        // A failed ASSERT in enter() leaves only that function, so the test has to stop by itself.
        if (HasFatalFailure()) return;
        NetService* net = NetService::getInstance();
        bool heard = false;
        for (int i = 0; i < 3; ++i) {
            net->sendMsg(MAIN_SERVICE, 3003, role, [&](Node*, const FullMessage&) { heard = true; });
        }
        server->run("push notice 1 天下三分");
        // In every third round the log-out comes upon a reconnect that has just been asked for.
        if (round % 3 == 0) notify(news::kNetChange);
        leave();
        // Replies up to the log-out were allowed. One that sets the flag from here on belongs to
        // the session that has ended.
        heard = false;
        stage.posts.clear();
        stage.frames(5);
        EXPECT_FALSE(heard);
        EXPECT_FALSE(stage.wasPosted(news::kReconnected));
    }
}

TEST_F(SessionTest, StartsAgainAfterAFailure) {
    StartupService* startup = StartupService::getInstance();
    const char* const folders = cmesss;
    // The empty entry between the two commas must not become a search path.
    cmesss = "fonts,res,,res/data,";
    server.reset();
    // With no server the start fails and must not leave a login connection behind.
    EXPECT_FALSE(startup->start());
    EXPECT_FALSE(NetService::getInstance()->isOpen(LOGIN_SERVICE));
    // The same options put the server back at the address the client already has.
    server = std::make_unique<loopback::GameServer>(options);
    EXPECT_TRUE(startup->start());
    const std::string own = stage.folder();
    const std::vector<std::string> once{own + "/res/", own + "/res/1136/", "fonts", "res", "res/data"};
    std::vector<std::string> twice = once;
    // The failed start has set its paths as well, so the full list is there twice: the two folders
    // of the stage first, then the three named entries.
    twice.insert(twice.end(), once.begin(), once.end());
    EXPECT_EQ(startup->searchPaths(), twice);
    cmesss = folders;
}
