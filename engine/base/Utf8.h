#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace engine {

/// The character at `at`, which moves behind it. Bytes that are no UTF-8 give U+FFFD, one each.
inline char32_t nextCharacter(std::string_view text, std::size_t& at) {
    const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
    const unsigned char first = byte(at++);
    if (first < 0x80) return first;
    const int more = first >= 0xF0 && first < 0xF5   ? 3
                     : first >= 0xE0 && first < 0xF0 ? 2
                     : first >= 0xC2 && first < 0xE0 ? 1
                                                     : 0;
    if (more == 0 || at + more > text.size()) return 0xFFFD;
    char32_t c = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        if ((byte(at + i) & 0xC0) != 0x80) return 0xFFFD;
        c = c << 6 | (byte(at + i) & 0x3F);
    }
    static constexpr char32_t kLeast[] = {0, 0x80, 0x800, 0x10000};
    if (c < kLeast[more] || c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) return 0xFFFD;
    at += more;
    return c;
}

inline int countCharacters(std::string_view text) {
    int count = 0;
    for (std::size_t at = 0; at < text.size(); ++count) nextCharacter(text, at);
    return count;
}

/// The first `characters` of a text.
inline std::string_view firstCharacters(std::string_view text, int characters) {
    std::size_t at = 0;
    while (characters-- > 0 && at < text.size()) nextCharacter(text, at);
    return text.substr(0, at);
}

/// The whole characters among the first `bytes` of a text.
inline std::string_view firstBytes(std::string_view text, std::size_t bytes) {
    std::size_t end = 0;
    for (std::size_t at = 0; at < text.size() && (nextCharacter(text, at), at <= bytes);) end = at;
    return text.substr(0, end);
}

}  // namespace engine
