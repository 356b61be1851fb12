/*
 * Resets the stored data and then fills one fixed role, so that tests can compare what a window
 * shows with known numbers, such as level 12 or 400 of 1000 experience.
 */
#pragma once

#include "engine/core/Director.h"
#include "engine/core/Notifications.h"
#include "game/GameService.h"
#include "support/Stage.h"

inline GameService* game() { return GameService::getInstance(); }
inline GameRoleModule* role() { return game()->getGameRole(); }

/// A player as the store holds him after the loads, without a server.
inline void fillRole(int guideStep) {
    DataService::reset();
    GameRoleModule& r = *role();
    r.role_id = 7;
    r.name = "赵子龙";
    r.sex = 1;
    r.level = 12;
    r.exp = 400;
    r.max_exp = 1000;
    r.sliver = 123456;
    r.gold = 888;
    r.mobility = 95;
    r.mobility_max = 120;
    r.military = 8;
    r.military_max = 10;
    r.guide_step = guideStep;
    r.day_time = 4000;
}
