#pragma once

#include <string>

/// What an operator may set for an installation: addresses, ids and passwords that aren't the game's own business.
///
/// Each has a default that suits a game server on this machine. "settings.conf" in the writable folder replaces it by a
/// line "name = value", an environment variable QUELTA_NAME (the name in capitals) replaces both.
struct GameSettings {
    std::string login_server = "127.0.0.1";  // host name or dotted number; the port is always 9001
    std::string keychain_password;           // enciphers what the key chain holds; empty: drawn at the first start
    int local_file_key = 0x5A;               // scrambles the local files, 1 to 255
    std::string collector_host;              // gets crash reports, but nobody switches `SignalManager` on here
    std::string analytics_key;               // the stand-in for the analytics service needs none
    int developer_id = 1;                    // of the channel account, as is the next
    int game_id = 1;
    std::string channel_session = "loopback";  // what the channel's login gives on this machine
    std::string notify_host;                   // hears of payments; empty: the login server
    std::string chat_group = "100000";         // shown in the about text

    /// Read on first use, once the writable folder is known.
    static GameSettings& get();
    void read(const std::string& file);
};
