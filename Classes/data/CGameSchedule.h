#pragma once

#include <ctime>

#include "engine/base/Object.h"

/// What the notification `news::kEstateFlag` carries: an estate was occupied or became free.
struct BuildFlag : engine::Object {
    int buildingCode = 0;
    bool occupied = false;
};

/// The game clock: once a second it counts down all times of the role and the estates, and grants what has grown.
class CGameSchedule : public engine::Object {
public:
    static CGameSchedule* getInstance();
    /// The same; the home scene starts the clock with it.
    static void star() { getInstance(); }
    static void reset();

    /// The game goes to the background, and comes back: the time between is caught up in one tick.
    void endSchedule();
    void beginSchedule();

    void timer(float seconds);
    void checkGetEstateSliver(float seconds);
    /// Counts the shop's limited offers down. The clock itself doesn't call it.
    void updateStoreTime(float seconds);

private:
    friend engine::Ref<CGameSchedule> engine::make<CGameSchedule>();
    CGameSchedule();

    void updateHouse(float seconds);
    void updateMobility(float seconds);
    void updateProtectTime(float seconds);
    void updateMenSheng(float seconds);
    void updateJinnang(float seconds);
    void updateFuben(float seconds);
    void _refreshFuben();
    void levelUp() {}

    std::time_t backgroundTime_ = 0;
};
