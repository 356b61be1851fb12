#pragma once

#include <functional>
#include <tuple>

#include "base/GlobalFunction.h"
#include "data/DataService.h"
#include "net/Message.h"

/// For a request that pays or gives: the callback keeps its screen, which so hears the reply and books it even when it
/// was closed meanwhile. What it opens, plays or points at then waits on `isEntered`: the player is elsewhere.
///     request(3501, booking(callback), getGameRoleID(), commodityId);
inline ReplyCallback booking(const ReplyCallback& callback) {
    const engine::Ref<engine::Object> screen = callback.target();
    if (!screen) return callback;
    return {screen.get(), [screen, callback](engine::Node* node, const FullMessage& reply) { callback(node, reply); }};
}

/// For a request that asks how much the player has. When he earns or spends something before the reply is there, that
/// is older than his own books: it is dropped, and `again` asks anew.
///     request(3505, upToDate({this, &GameService::revGetEstateSiliver}, [this] { getEstateSiliver(); }), roleId);
inline ReplyCallback upToDate(const ReplyCallback& take, const std::function<void()>& again) {
    const auto books = [] {
        const GameRoleModule& role = *DataService::getInstance()->getGameRole();
        return std::tuple(role.sliver, role.gold, role.mobility, role.military, role.exp, role.prestige);
    };
    return {take.target(), [=, before = books()](engine::Node* node, const FullMessage& reply) {
                const bool isOld = GlobalFunction::isMsgSuccess(reply.status) && books() != before;
                isOld ? again() : take(node, reply);
            }};
}
