/*
 * Builds the bytes that a record or buffer is expected to hold and prints them legibly when a
 * comparison fails. The small functions each make a Piece, which the constructor lays over a
 * zeroed body; other constructors take hex digits or the written part of a MemWR, so that both
 * sides of a check can be compared as images.
 */
#pragma once

#include <cstdint>
#include <cstdio>
#include <initializer_list>
#include <ostream>
#include <string>
#include <vector>

#include "base/MemWR.h"

/// Some bytes at an offset of a body.
struct Piece {
    int at;
    std::string bytes;
};
inline Piece number(int at, std::uint64_t value, int width) {
    Piece piece{at, {}};
    // Lowest byte first: 3003 in four bytes becomes bb 0b 00 00. Negative values arrive
    // sign-extended, so -2 becomes fe ff ff ff. The width may be 8 at most, or the shift would be
    // undefined.
    for (int i = 0; i < width; ++i) piece.bytes += static_cast<char>(value >> (8 * i));
    return piece;
}
inline Piece i8(int at, int value) { return number(at, value, 1); }
inline Piece i16(int at, int value) { return number(at, value, 2); }
inline Piece i32(int at, std::int64_t value) { return number(at, value, 4); }
inline Piece i64(int at, std::uint64_t value) { return number(at, value, 8); }
inline Piece text(int at, const std::string& value) { return {at, value}; }

/// The bytes of a body, put down by offset as the protocol's tables list them. What isn't put is zero.
///     Image(12, {i8(0, 2), i32(4, 3003)})
class Image {
public:
    Image(int size, std::initializer_list<Piece> pieces) : bytes_(size) {
        for (const Piece& piece : pieces) {
            // at() throws when a piece reaches beyond the body. Where pieces overlap, the later
            // one wins.
            for (std::size_t i = 0; i < piece.bytes.size(); ++i) bytes_.at(piece.at + i) = piece.bytes[i];
        }
    }
    explicit Image(int size) : Image(size, {}) {}
    /// From hex digits; blanks don't matter.
    explicit Image(const std::string& hex) {
        std::string digits;
        for (char c : hex) {
            if (c != ' ') digits += c;
        }
        // An odd last digit makes a byte of its own: "0a1" gives 0a 01.
        for (std::size_t i = 0; i < digits.size(); i += 2)
            bytes_.push_back(std::stoi(digits.substr(i, 2), nullptr, 16));
    }
    explicit Image(const MemWR& buffer) : bytes_(buffer.getMemData(), buffer.getMemData() + buffer.getWriteLength()) {}

    const std::uint8_t* data() const { return bytes_.data(); }
    int size() const { return static_cast<int>(bytes_.size()); }
    bool operator==(const Image&) const = default;
    friend std::ostream& operator<<(std::ostream& out, const Image& image) {
        for (int i = 0; i < image.size(); ++i) {
            // Room for two digits, the blank after every fourth byte and the closing zero.
            char text[4];
            std::snprintf(text, sizeof(text), "%02x%s", image.bytes_[i], i % 4 == 3 ? " " : "");
            out << text;
        }
        return out << "(" << image.size() << " bytes)";
    }

private:
    std::vector<std::uint8_t> bytes_;
};
