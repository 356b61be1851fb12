#pragma once

#include <cstdint>
#include <ostream>
#include <string>
#include <vector>

#include "base/MemWR.h"

/// The bytes of a body, put down by offset as the protocol's tables list them. What isn't put is zero.
///     Image(12).i8(0, 2).i32(4, 3003)
class Image {
public:
    explicit Image(int size) : bytes_(size) {}
    /// From hex digits; blanks don't matter.
    explicit Image(const std::string& hex) {
        std::string digits;
        for (char c : hex) {
            if (c != ' ') digits += c;
        }
        for (std::size_t i = 0; i < digits.size(); i += 2)
            bytes_.push_back(std::stoi(digits.substr(i, 2), nullptr, 16));
    }
    explicit Image(const MemWR& buffer) : bytes_(buffer.getMemData(), buffer.getMemData() + buffer.getWriteLength()) {}

    Image& i8(int at, int value) { return number(at, value, 1); }
    Image& i16(int at, int value) { return number(at, value, 2); }
    Image& i32(int at, std::int64_t value) { return number(at, value, 4); }
    Image& i64(int at, std::uint64_t value) { return number(at, value, 8); }
    Image& text(int at, const std::string& text) {
        for (std::size_t i = 0; i < text.size(); ++i) bytes_.at(at + i) = text[i];
        return *this;
    }

    const std::uint8_t* data() const { return bytes_.data(); }
    int size() const { return static_cast<int>(bytes_.size()); }
    bool operator==(const Image&) const = default;
    friend std::ostream& operator<<(std::ostream& out, const Image& image) {
        for (int i = 0; i < image.size(); ++i) {
            char text[4];
            std::snprintf(text, sizeof(text), "%02x%s", image.bytes_[i], i % 4 == 3 ? " " : "");
            out << text;
        }
        return out << "(" << image.size() << " bytes)";
    }

private:
    Image& number(int at, std::uint64_t value, int width) {
        for (int i = 0; i < width; ++i) bytes_.at(at + i) = static_cast<std::uint8_t>(value >> (8 * i));
        return *this;
    }
    std::vector<std::uint8_t> bytes_;
};
