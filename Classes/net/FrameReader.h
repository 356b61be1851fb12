#pragma once

#include <cstddef>
#include <optional>

#include "net/Message.h"

/// Cuts a byte stream from the server into messages, however it was cut on the way.
class FrameReader {
public:
    void feed(const void* bytes, int count) { stream_.writeMem(bytes, count); }
    /// The next whole message, or none until more bytes are there.
    std::optional<FullMessage> next();

private:
    MemWR stream_;
    std::optional<Header> header_;  // of the message whose body is under way
    std::uint32_t skip_ = 0;        // bytes of a refused body that are still to come
};
