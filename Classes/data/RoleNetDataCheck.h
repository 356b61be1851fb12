#pragma once

#include "engine/core/Scheduler.h"
#include "game/GameRecords.h"
#include "net/Message.h"

/// Compares the role here with the server's a few seconds after it was asked to, and shows what differs. A help for
/// development.
class RoleNetDataCheck : public engine::Object {
public:
    static RoleNetDataCheck* getInstance();

    /// Runs `check` once, 5 seconds from now; a check that waits already is forgotten.
    void addCheckUpdate(const engine::Scheduler::Tick& check);
    void netUpdate(float seconds);
    void loadGameRole(const ReplyCallback& callback);
    /// False, and nothing read, when the reply doesn't hold a whole role.
    static bool revGameRole(LOAD_GAME_ROLE::DOWN_DATA* record, const FullMessage& reply);
    void checkRoleData(engine::Node*, const FullMessage& reply);
};
