#pragma once

/// The channel platform as the game sees it. Stand-in: no channel.
class PlatFormSdk {
public:
    static PlatFormSdk* getInstance() {
        static PlatFormSdk sdk;
        return &sdk;
    }
    void closeLogin() {}
};
