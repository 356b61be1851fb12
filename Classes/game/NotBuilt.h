#pragma once

#include "engine/base/Log.h"
#include "net/Message.h"

/// Stands in for an operation that isn't written yet: it answers like a request that couldn't be
/// sent. To be deleted with its last use.
inline void notBuilt(const char* operation, const ReplyCallback& callback = {}) {
    engine::log("%s: not built yet", operation);
    callback(nullptr, {.status = 998});
}
