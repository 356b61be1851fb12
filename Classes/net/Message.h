#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

#include "base/MemWR.h"
#include "engine/base/Callback.h"

namespace engine {
class Node;
}

enum SOCKET_SERVICE_TYPE {
    LOGIN_SERVICE = 0,  // accounts and zones
    MAIN_SERVICE = 1,   // the game server of the chosen zone
};

struct IP_INFO {
    std::string host;
    int port = 0;
};

/// What stands before every body, in both directions.
struct Header {
    static constexpr int kSize = 16;
    static constexpr std::uint32_t kCommandEnd = 6033;      // from here on it is no valid message
    static constexpr std::uint32_t kBodySizeEnd = 0x10000;  // a longer body arrives as a message without one

    std::uint32_t bodySize = 0;
    std::uint32_t command = 0;
    std::uint32_t signOrStatus = 0;  // signature of a request, status of a reply
    std::uint32_t sequence = 0;

    void write(MemWR& out) const { out.writeFields(bodySize, command, signOrStatus, sequence); }
    bool read(MemWR& in) { return in.readFields(bodySize, command, signOrStatus, sequence); }
};

/// A reply, a push, or a failure made here (status 998 or 999, no body).
struct FullMessage {
    std::int32_t sequence = -1;
    std::int32_t command = -1;
    std::int32_t status = 0;
    std::vector<std::uint8_t> body;

    bool hasBody() const { return !body.empty(); }
    int bodyLength() const { return static_cast<int>(body.size()); }
    /// A copy of the body to read from.
    MemWR reader() const { return MemWR(body.data(), bodyLength()); }
};

/// Milliseconds between two readings of `GlobalFunction::getCurrentTime`, whose values wrap.
inline int passedBetween(std::int32_t a, std::int32_t b) {
    const auto passed = static_cast<std::uint32_t>(b) - static_cast<std::uint32_t>(a);
    return static_cast<int>(std::min(passed, -passed));
}

/// So long a request waits for its reply, in milliseconds.
inline constexpr int kReplyTime = 30000;

/// Who hears a reply or a push. The node is always null; the message lives until the call returns.
///     void revBuyMobilt(engine::Node*, const FullMessage& reply);
using ReplyCallback = engine::Callback<engine::Node*, const FullMessage&>;

/// A request that waits for its reply, or the handler of a push.
struct CallBackContent {
    ReplyCallback callback;
    std::int32_t sendTime = 0;  // `GlobalFunction::getCurrentTime` at the send; 0 for a push handler
    std::int32_t command = 0;   // 0 for a push handler
    engine::WeakRef<engine::Object> overlay = nullptr;  // the busy one that stood at the send
};
