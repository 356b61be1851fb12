/*
 * Small value types for positions, extents, boxes and colours, compared member by member and
 * exactly. A box stores its lower left corner and its extent; centres and far edges are worked out
 * on each call, so changing x or y moves the whole box. Widths and heights are taken as they come:
 * with a negative width maxX() lies below minX() and contains() is true for no point.
 */
#pragma once

#include <cmath>
#include <cstdint>

namespace engine {

/// A point or an offset, in points: x to the right, y up.
struct Vec2 {
    float x = 0;
    float y = 0;
    bool operator==(const Vec2&) const = default;
    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator-() const { return {-x, -y}; }
    Vec2 operator*(float f) const { return {x * f, y * f}; }
    Vec2 operator/(float f) const { return {x / f, y / f}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    float length() const { return std::sqrt(x * x + y * y); }
    float distance(Vec2 o) const { return (*this - o).length(); }
};

struct Size {
    float width = 0;
    float height = 0;
    bool operator==(const Size&) const = default;
    Size operator*(float f) const { return {width * f, height * f}; }
};

/// Lower left corner and size.
struct Rect {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;
    bool operator==(const Rect&) const = default;
    Vec2 origin() const { return {x, y}; }
    Size size() const { return {width, height}; }
    float minX() const { return x; }
    float minY() const { return y; }
    float midX() const { return x + width / 2; }
    float midY() const { return y + height / 2; }
    float maxX() const { return x + width; }
    float maxY() const { return y + height; }
    /// Edges belong to the rectangle.
    bool contains(Vec2 p) const { return p.x >= x && p.x <= maxX() && p.y >= y && p.y <= maxY(); }
    // Touching counts, in line with contains(): boxes spanning x 0 to 10 and x 10 to 20 intersect
    // if their heights meet too.
    bool intersects(const Rect& o) const { return !(maxX() < o.x || o.maxX() < x || maxY() < o.y || o.maxY() < y); }
};

struct Color {
    std::uint8_t r = 255;
    std::uint8_t g = 255;
    std::uint8_t b = 255;
    std::uint8_t a = 255;
    bool operator==(const Color&) const = default;
    /// 0xRRGGBB
    static constexpr Color hex(std::uint32_t rgb, std::uint8_t alpha = 255) {
        // The casts keep the low eight bits, so no mask is needed: 0x336699 >> 8 is 0x3366, which
        // leaves g = 0x66.
        return {static_cast<std::uint8_t>(rgb >> 16), static_cast<std::uint8_t>(rgb >> 8),
                static_cast<std::uint8_t>(rgb), alpha};
    }
};

}  // namespace engine
