/*
 * Runs each reply through its parser on a freshly filled store: as a good one, as a refusal and
 * with its last byte missing, and compares the resulting texts. Still shorter bodies are parsed
 * too, but their texts are dropped, as they only have to do no harm.
 */
#include "support/Replies.h"

#include <gtest/gtest.h>

#include "support/Stage.h"

std::vector<std::uint8_t> bytes(const std::string& hex) {
    std::vector<std::uint8_t> result;
    std::string digits;
    for (const char digit : hex) {
        if (digit == ' ') continue;
        digits += digit;
        if (digits.size() < 2) continue;
        result.push_back(static_cast<std::uint8_t>(std::stoi(digits, nullptr, 16)));
        digits.clear();
    }
    EXPECT_EQ(digits, "") << "half a byte at the end of " << hex;
    return result;
}

void checkReplies(const std::function<void()>& prepare, const std::vector<ReplyCase>& cases) {
    Stage stage;
    for (const ReplyCase& row : cases) {
        SCOPED_TRACE(row.command);
        const auto body = bytes(row.body);
        const auto after = [&](int status, std::size_t length) {
            DataService::reset();
            DataService::getInstance()->initGeneralInfoList();
            GameService::reset();
            prepare();
            FullMessage reply{.command = row.command, .status = status, .body = body};
            reply.body.resize(length);
            reply.body.shrink_to_fit();  // so that the address checker sees each byte read behind the end
            const std::string result = row.parse(reply);
            // The parser has to run before look, which shows what it left in the store.
            return row.look ? result + " " + row.look() : result;
        };
        EXPECT_EQ(after(1000, body.size()), row.good);
        EXPECT_EQ(after(1009, body.size()), row.refused);
        // There is no last byte to cut, and size() - 1 would wrap round.
        if (body.empty()) continue;
        EXPECT_EQ(after(1000, body.size() - 1), row.cut);
        // At most 64 lengths: 200 bytes give steps of 4, from 0 to 196.
        for (std::size_t length = 0; length + 1 < body.size(); length += body.size() / 64 + 1) after(1000, length);
    }
}
