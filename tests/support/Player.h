#pragma once

#include "engine/core/Director.h"
#include "engine/core/Notifications.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "support/Session.h"
#include "uiLogin/sceneHome/street/UnLock.h"

/// A player as the store holds him after the loads, without a server.
inline void fillRole(int guideStep = kGuideFinished) {
    DataService::reset();
    NewGuideLayer::clearGuideInfoMap();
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
    r.formation_loaded = true;
    r.day_time = 4000;
    r.free_jinnang_time = r.second_jinnang_time = 100;
}

/// Opens street, store, defence and all other features for the role that the store holds, whatever its level and its
/// stages are, and with no notices to come. It lasts over log-ins and restarts.
inline void openFeatures() {
    for (const auto& feature : *UnLockCfgUtils::shareInstance()->getAllFunction()) UnLock::setAnnounced(feature.no);
}

/// Shows a scene as the running one.
inline void run(Stage& stage, engine::Scene* scene) {
    engine::Director::instance().replace(scene);
    stage.frames(3);
}
