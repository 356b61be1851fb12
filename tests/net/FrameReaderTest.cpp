/*
 * Feeds FrameReader byte streams built by Peer::frame and compares what it hands out with a short
 * text per message. A full frame is followed by another in every case, so a reader that loses its
 * place fails on the second.
 */
#include "net/FrameReader.h"

#include <gtest/gtest.h>

#include "net/Peer.h"

namespace {

/// What comes out, one line a message.
std::string read(FrameReader& frames, const std::string& bytes) {
    std::string messages;
    frames.feed(reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size());
    while (const auto message = frames.next()) {
        messages += std::to_string(message->command) + "/" + std::to_string(message->status) + "/" +
                    std::to_string(message->sequence) + ":" + std::to_string(message->bodyLength()) + " ";
    }
    return messages;
}

}  // namespace

TEST(FrameReader, FindsTheNextMessageBehindAnything) {
    const std::string reply = Peer::frame(3008, 1000, 7, "body");
    // An unknown command vanishes together with its body. A body of 65535 bytes comes whole, while
    // one of 65536 is skipped and its message arrives with length 0.
    const struct {
        const char* what;
        std::string bytes, messages;
    } cases[] = {
        {"two at once", reply + reply, "3008/1000/7:4 3008/1000/7:4 "},
        {"no body", Peer::frame(6032, 1000, 1) + reply, "6032/1000/1:0 3008/1000/7:4 "},
        {"a command that doesn't exist", Peer::frame(6033, 1000, 1, "12345") + reply, "3008/1000/7:4 "},
        {"the longest body", Peer::frame(3008, 1000, 1, std::string(65535, 'x')) + reply,
         "3008/1000/1:65535 3008/1000/7:4 "},
        {"a body too long", Peer::frame(3008, 1000, 1, std::string(65536, 'x')) + reply,
         "3008/1000/1:0 3008/1000/7:4 "},
    };
    for (const auto& c : cases) {
        FrameReader whole;
        EXPECT_EQ(read(whole, c.bytes), c.messages) << c.what;
        FrameReader pieces;
        std::string messages;
        // Seven bytes are less than the 16-byte header, so headers are cut too.
        for (std::size_t at = 0; at < c.bytes.size(); at += 7) messages += read(pieces, c.bytes.substr(at, 7));
        EXPECT_EQ(messages, c.messages) << c.what << " in pieces";
    }
}
