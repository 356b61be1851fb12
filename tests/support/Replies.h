#pragma once

#include <functional>
#include <sstream>
#include <string>
#include <vector>

#include "game/GameService.h"

/// One reply of the server and what the client makes of it. The bytes are written down as hex, spaces are free; they
/// come from the protocol, never from this client's own writer.
struct ReplyCase {
    int command;
    std::string body;
    /// Parses the reply and shows what the parser gave, most easily with `show`.
    std::function<std::string(const FullMessage&)> parse;
    /// Shows what the player has then.
    std::function<std::string()> look;
    std::string good;     // both texts, "1 600", after a good reply,
    std::string refused;  // after a refusal with the same body,
    std::string cut;      // and after a good one whose last byte is missing; without a body it doesn't count
};

/// Checks each case on a fresh store that `prepare` has filled. Bodies cut shorter still must do no harm either.
///
/// Where a parser looks for its request, `parse` sends one first (nobody is connected, it fails) and gives its number
/// to a copy of the reply.
void checkReplies(const std::function<void()>& prepare, const std::vector<ReplyCase>& cases);

/// The bytes of a hex text.
std::vector<std::uint8_t> bytes(const std::string& hex);
/// Zero bytes, as hex.
inline std::string zeros(int count) { return std::string(2 * count, '0'); }

/// All values in one text, with spaces between.
template <class First, class... Values>
std::string show(const First& first, const Values&... values) {
    std::ostringstream out;
    const auto print = [&out](const auto& value) {
        if constexpr (requires { +value; }) {
            out << +value;  // small numbers aren't letters
        } else {
            out << value;
        }
    };
    print(first);
    ((out << ' ', print(values)), ...);
    return out.str();
}
