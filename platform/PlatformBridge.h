#pragma once

#include <string>

/// What the platform's shell tells the game, from any thread.
class PlatformBridge {
public:
    /// The channel's log-in succeeded. The first text isn't used; the second is the result as JSON.
    static void login(const std::string& unused, const std::string& result);
    /// The player changes the account in the channel's screens.
    static void switchAccount();
    /// The device has another network.
    static void notifyReConnect();
};
