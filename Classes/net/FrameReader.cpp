/*
 * Works through the buffered bytes in a fixed order: the rest of a refused body, then a header,
 * then that header's body. The header and the skip count outlive a call, so a message may arrive
 * in any number of pieces.
 */
#include "net/FrameReader.h"

#include <algorithm>

#include "engine/base/Log.h"

std::optional<FullMessage> FrameReader::next() {
    for (;;) {
        const std::size_t skipped = std::min<std::size_t>(skip_, unread());
        taken_ += skipped;
        skip_ -= static_cast<std::uint32_t>(skipped);
        if (!header_) {
            if (skip_ > 0 || unread() < Header::kSize) break;
            MemWR head(stream_.data() + taken_, Header::kSize);
            header_.emplace().read(head);
            taken_ += Header::kSize;
        }
        if (static_cast<std::int32_t>(header_->command) >= static_cast<std::int32_t>(Header::kCommandEnd)) {
            engine::log("消息头错误!\n");
            skip_ = header_->bodySize;
            header_.reset();
            continue;
        }
        const bool tooLong = header_->bodySize >= Header::kBodySizeEnd;
        const std::size_t length = tooLong ? 0 : header_->bodySize;
        if (unread() < length) break;

        FullMessage message;
        message.sequence = static_cast<std::int32_t>(header_->sequence);
        message.command = static_cast<std::int32_t>(header_->command);
        message.status = static_cast<std::int32_t>(header_->signOrStatus);
        const auto body = stream_.begin() + static_cast<std::ptrdiff_t>(taken_);
        message.body.assign(body, body + static_cast<std::ptrdiff_t>(length));
        taken_ += length;
        // A body of 70000 bytes has just yielded an empty message; its bytes are dropped on the
        // next passes, or they would be read as headers.
        if (tooLong) skip_ = header_->bodySize;
        header_.reset();
        return message;
    }
    // Consumed bytes leave the buffer only once no whole message is left, so several messages cost
    // one move.
    stream_.erase(stream_.begin(), stream_.begin() + static_cast<std::ptrdiff_t>(taken_));
    taken_ = 0;
    return std::nullopt;
}
