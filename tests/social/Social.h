#pragma once

#include "base/Format.h"
#include "support/Popup.h"
#include "uiLogin/sceneHome/SceneHome.h"

/// The home screen, which hears the server's pushes, with every mail and request gone that a new lord finds.
inline void goHome(Session& session) {
    session.server.withRole([](auto&, auto& role) {
        role.base.guideStep = 2803;
        role.requests.clear();
        role.systemMails.clear();
        role.playerMails.clear();
        role.combatMails.clear();
    });
    session.reload();
    engine::Director::instance().replace(SceneHome::scene());
    session.stage.frames(3);
}

/// Loads all anew, which the home screen must not see.
inline void leaveHome(Session& session) {
    engine::Director::instance().replace(engine::make<engine::Scene>());
    session.stage.frames(2);
    session.reload();
}

/// Lets the server push, and waits until that has arrived.
inline void push(Session& session, const std::string& what) {
    EXPECT_EQ(session.server.run("push " + what), "ok") << what;
    session.settle();
    session.settle();
}

/// Taps a button of the home screen, and a tab of the window that it opens.
inline void openFromHome(Stage& stage, const char* button, const char* tab = nullptr) {
    stage.tap(button);
    stage.seconds(0.5);
    if (tab) stage.tap(tab);
}

/// Players that only the client knows.
inline FriendsModule stranger(int number) {
    return {.roleId = 5'000'000'000u + number,
            .name = strFormat("常山赵%d", 100000 + number),
            .sex = static_cast<std::uint8_t>(1 + number % 2),
            .level = 255};
}
