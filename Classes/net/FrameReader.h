#pragma once

#include <cstddef>
#include <optional>
#include <vector>

#include "net/Message.h"

/// Cuts a byte stream from the server into messages, however it was cut on the way.
class FrameReader {
public:
    void feed(const std::uint8_t* bytes, std::size_t count) { stream_.insert(stream_.end(), bytes, bytes + count); }
    /// The next whole message, or none until more bytes are there.
    std::optional<FullMessage> next();

private:
    std::size_t unread() const { return stream_.size() - taken_; }

    std::vector<std::uint8_t> stream_;
    std::size_t taken_ = 0;         // bytes of the stream that are dealt with
    std::optional<Header> header_;  // of the message whose body is under way
    std::uint32_t skip_ = 0;        // bytes of a refused body that are still to come
};
