#include "net/FrameReader.h"

#include <algorithm>

#include "engine/base/Log.h"

std::optional<FullMessage> FrameReader::next() {
    for (;;) {
        if (skip_ > 0) {
            std::uint8_t refused[4096];
            const int now = static_cast<int>(std::min<std::uint32_t>(
                {skip_, static_cast<std::uint32_t>(stream_.getUnreadLength()), sizeof refused}));
            if (now == 0) break;
            stream_.readMem(refused, now);
            skip_ -= now;
            continue;
        }
        if (!header_) {
            if (stream_.getUnreadLength() < Header::kSize) break;
            header_.emplace().read(stream_);
        }
        if (static_cast<std::int32_t>(header_->command) >= static_cast<std::int32_t>(Header::kCommandEnd)) {
            engine::log("消息头错误!\n");
            skip_ = header_->bodySize;
            header_.reset();
            continue;
        }
        const bool tooLong = header_->bodySize >= Header::kBodySizeEnd;
        const int length = tooLong ? 0 : static_cast<int>(header_->bodySize);
        if (stream_.getUnreadLength() < length) break;

        FullMessage message;
        message.sequence = static_cast<std::int32_t>(header_->sequence);
        message.command = static_cast<std::int32_t>(header_->command);
        message.status = static_cast<std::int32_t>(header_->signOrStatus);
        message.body.resize(length);
        if (length > 0) stream_.readMem(message.body.data(), length);
        if (tooLong) skip_ = header_->bodySize;
        header_.reset();
        return message;
    }
    stream_.resetMemory(true);
    return std::nullopt;
}
