#pragma once

#include "net/Message.h"

/// For a request that pays or gives: the callback keeps its screen, which so hears the reply and books it even when it
/// was closed meanwhile.
///     request(3501, booking(callback), getGameRoleID(), commodityId);
inline ReplyCallback booking(const ReplyCallback& callback) {
    const engine::Ref<engine::Object> screen = callback.target();
    if (!screen) return callback;
    return {screen.get(), [screen, callback](engine::Node* node, const FullMessage& reply) { callback(node, reply); }};
}
