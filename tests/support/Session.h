#pragma once

#include <functional>
#include <string>

#include "game/Game.h"
#include "support/Address.h"
#include "support/Stage.h"

/// A player who is logged in: the client's real services and a server of their own, all in this process.
///
///     Session session;
///     session.server.run("give 2 4001 5");  // see server/Control.cpp
///     session.login();                      // loads everything anew, as the next day's player does
///     const auto reply = session.ask([](auto& done) { game()->saleProp(4001, 2, done); });
///     EXPECT_EQ(reply.status, 1000);
///
/// Whatever the server finds wrong with a request fails the test.
class Session {
public:
    explicit Session(engine::Window::Mode mode = engine::Window::Mode::None,
                     const loopback::GameServer::Options& options = serverOptions());
    ~Session();

    /// A new account gets a role; an old one finds what it left.
    void login();
    /// Fills the store anew on the same connection, which takes a second less.
    void reload();
    /// Sends a request and runs frames until its reply is there.
    FullMessage ask(const std::function<void(const ReplyCallback& done)>& send);
    /// Waits until the server has taken and answered all that was sent before.
    void settle();
    /// What the store holds of the role, as sorted lines; countdowns are left out.
    static std::string belongings();

    loopback::GameServer server;
    Stage stage;

private:
    /// Forgets everything and loads it as the login does, once the role is known.
    void enter(const std::function<void()>& askForRole);
};

/// One request as it has to be on the wire, in hex.
struct RequestCase {
    int command;
    std::function<void(const ReplyCallback& done)> send;
    std::string body;       // ROLE stands for the player's id
    bool roleFirst = true;  // the body comes behind that id
};
void checkRequests(Session& session, const std::vector<RequestCase>& cases);
