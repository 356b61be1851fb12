#pragma once

#include "game/GameService.h"

// Short names for what every screen asks.

inline GameService* game() { return GameService::getInstance(); }
inline DataService* store() { return DataService::getInstance(); }
inline GameRoleModule* role() { return store()->getGameRole(); }
