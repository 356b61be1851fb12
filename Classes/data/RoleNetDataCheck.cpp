/*
 * Asks the server for the role and reports where experience, gold, silver or orders differ from
 * the local role. addCheckUpdate delays a check, netUpdate sends the request, and checkRoleData
 * receives the reply and compares. It only shows and logs the differences; the local role stays as
 * it is.
 */
#include "data/RoleNetDataCheck.h"

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/ZOrder.h"
#include "engine/base/Log.h"
#include "engine/core/Director.h"
#include "game/GameService.h"

namespace {
engine::Ref<RoleNetDataCheck> instance;
}

RoleNetDataCheck* RoleNetDataCheck::getInstance() {
    if (!instance) {
        instance = engine::make<RoleNetDataCheck>();
        // Released at shutdown, because the order in which statics of different files are
        // destroyed at exit isn't fixed.
        engine::Director::instance().atShutdown([] { instance = nullptr; });
    }
    return instance;
}

void RoleNetDataCheck::addCheckUpdate(const engine::Scheduler::Tick& check) {
    engine::Scheduler& scheduler = engine::Scheduler::instance();
    // A waiting check starts over, so calls at 0 and 3 seconds lead to one check at 8 seconds,
    // when the last change has had its 5 seconds.
    if (scheduler.isScheduled(check)) {
        scheduler.stop(check);
        GameService::getInstance()->removeMainServiceEvent({this, &RoleNetDataCheck::checkRoleData});
    }
    scheduler.once(check, 5);
}

void RoleNetDataCheck::netUpdate(float) { loadGameRole({this, &RoleNetDataCheck::checkRoleData}); }

void RoleNetDataCheck::loadGameRole(const ReplyCallback& callback) {
    MemWR body;
    body.writeType(GameService::getInstance()->getGameRole()->role_id);
    NetService::getInstance()->sendMsg(MAIN_SERVICE, 3003, body, callback);
}

bool RoleNetDataCheck::revGameRole(LOAD_GAME_ROLE::DOWN_DATA* record, const FullMessage& reply) {
    MemWR body = reply.reader();
    return record->read(body);
}

void RoleNetDataCheck::checkRoleData(engine::Node*, const FullMessage& reply) {
    LOAD_GAME_ROLE::DOWN_DATA server;
    if (!revGameRole(&server, reply)) return;
    const GameRoleModule* role = GameService::getInstance()->getGameRole();
    // All values are widened to long long, which the comparison and the %lld formats below rely
    // on.
    const struct {
        const char* name;
        long long server;
        long long local;
    } values[] = {{"经验", server.exp, role->getExp()},
                  {"元宝", server.gold, role->getGold()},
                  {"银币", server.silver, role->getSliver()},
                  {"军令", server.military, role->getMilitary()}};
    engine::log("---------------------------------------");
    for (const auto& value : values) {
        if (value.server == value.local) continue;
        const std::string text =
            strFormat("\"%s\"不一致！！ 服务器 %lld, 本地 %lld", value.name, value.server, value.local);
        GlobalFunction::showMsg(text, nullptr, 3, kMessageZ, 90);
        engine::log("%s", text.c_str());
        // Local minus server: 120 here against 100 there logs 20, and a negative number means the
        // server has more.
        engine::log("两者相差了 %lld ", value.local - value.server);
    }
}
