/*
 * Runs the game against a loopback server and offers the steps through the login screens, each of
 * which starts where the one before it ends. The constructor points the settings at the server
 * before it starts the SDK, and the destructor makes the checks that hold for every test on this
 * fixture.
 */
#include "login/LoginRoad.h"

#include "base/GameSettings.h"
#include "base/StartupService.h"
#include "engine/core/Director.h"
#include "engine/io/Files.h"
#include "platform/GameSdk.h"
#include "platform/VEXASdk.h"
#include "scene/warscene/WarScene.h"
#include "support/Address.h"
#include "uiLogin/WelcomeLayer.h"
#include "uiLogin/sceneHome/SceneHome.h"

LoginRoad::LoginRoad() : options(serverOptions()), server(options) {
    // Each path is followed by a comma, as in "a,b,". The text is a member, so it lasts as long as
    // the fixture while cmesss refers to it.
    for (const std::string& folder : engine::Files::instance().searchPaths()) folders_ += folder + ",";
    cmesss = folders_.c_str();
    GameSettings::get().login_server = options.address;
    GameSettings::get().channel_session = "secret-of-the-channel";
    VEXASdk::start();
}

LoginRoad::~LoginRoad() {
    EXPECT_EQ(server.faults(), std::vector<std::string>());
    EXPECT_FALSE(stage.wasLogged("secret-of-the-channel"));
    // The session id is static and would otherwise reach the next test.
    vexagamesdk::CVEXAGameSdk::nextSid.clear();
}

void LoginRoad::openLogin() {
    engine::Director::instance().replace(WelcomeLayer::scene());
    closeBoard();
}

void LoginRoad::closeBoard() {
    stage.waitFor("Button_Enter");
    stage.tap("close");
}

void LoginRoad::enterZone(const std::string& zone) {
    stage.tap("Button_Area");
    stage.tap("\"" + zone + "\"");
    stage.tap("Button_Enter");
}

void LoginRoad::openRoleCreation() {
    openLogin();
    enterZone("1区 桃园结义");
    stage.waitFor("roleMan");
}

void LoginRoad::answer(int command, const std::vector<std::uint8_t>& body, int status) {
    loopback::Switch how;
    // The switch takes 0 for the normal status 1000; other statuses pass unchanged.
    how.status = status == 1000 ? 0 : status;
    how.withBody = true;
    how.body = body;
    server.spoil(command, how);
}

std::vector<int> LoginRoad::requests() {
    std::vector<int> commands;
    for (const auto& frame : server.frames()) {
        if (frame.command != 0) commands.push_back(frame.command);
    }
    return commands;
}

bool LoginRoad::inTheGame() {
    for (engine::Node* node : stage.scene()->children()) {
        // Only direct children of the running scene are looked at.
        if (dynamic_cast<SceneHome*>(node) || dynamic_cast<WarScene*>(node)) return true;
    }
    return false;
}
