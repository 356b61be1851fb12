#pragma once

#include "engine/base/Object.h"
#include "game/NotBuilt.h"

/// The way from the splash into the game. Stand-in: loads nothing.
class LoginService : public engine::Object {
public:
    static LoginService* getInstance() {
        static const engine::Ref<LoginService> instance = engine::make<LoginService>();
        return instance;
    }
    /// Asks for the dungeon progress again.
    void LoadBarria() { notBuilt("LoadBarria"); }
};
