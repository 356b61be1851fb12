// Drawing on a picture: shapes, fills, text and noise on top of Cairo.
#pragma once

#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string>
#include <vector>

namespace art {

struct Colour {
    double r = 0, g = 0, b = 0, a = 1;
};

constexpr Colour rgb(unsigned v, double a = 1) {
    return {((v >> 16) & 255) / 255.0, ((v >> 8) & 255) / 255.0, (v & 255) / 255.0, a};
}
inline Colour mix(Colour p, Colour q, double t) {
    return {p.r + (q.r - p.r) * t, p.g + (q.g - p.g) * t, p.b + (q.b - p.b) * t, p.a + (q.a - p.a) * t};
}
constexpr Colour fade(Colour c, double a) { return {c.r, c.g, c.b, c.a * a}; }
inline Colour lighter(Colour c, double t) { return mix(c, {1, 0.97, 0.9, c.a}, t); }
inline Colour darker(Colour c, double t) { return mix(c, {0.09, 0.05, 0.04, c.a}, t); }

// The palette of the whole game.
inline constexpr Colour kInk = rgb(0x2a201b), kPaper = rgb(0xeedfba), kPaperDeep = rgb(0xcfb27c), kWood = rgb(0x56331f),
                        kWoodDark = rgb(0x2c180f), kWoodLight = rgb(0x86562f), kGold = rgb(0xd8a441),
                        kGoldLight = rgb(0xffe7a8), kGoldDark = rgb(0x7d4f17), kRed = rgb(0xa92a1f),
                        kRedDark = rgb(0x5e140e), kJade = rgb(0x3e7f5e), kCream = rgb(0xfff4d8), kBlue = rgb(0x2f5f8f),
                        kPurple = rgb(0x74409a), kSilver = rgb(0xc9ced2), kNone = rgb(0, 0);

/// Repeatable random numbers: the same name always gives the same picture.
class Dice {
public:
    explicit Dice(const std::string& seed);
    std::uint32_t next();
    double real(double lo = 0, double hi = 1) { return lo + (hi - lo) * (next() / 4294967296.0); }
    int below(int n) { return n > 0 ? static_cast<int>(next() % static_cast<unsigned>(n)) : 0; }

private:
    std::uint64_t state_;
};

/// Smooth noise from 0 to 1; `octaves` adds finer detail.
double noise(double x, double y, int octaves = 1, unsigned seed = 0);

struct Point {
    double x, y;
};

/// A picture being drawn, y down. A shape starts a new path; `fill` and `stroke` keep it, so they can follow each
/// other: `c.circle(...).fill(a).stroke(b, 2)`.
class Canvas {
    cairo_surface_t* const surface_;

public:
    Canvas(int width, int height);
    ~Canvas();
    Canvas(const Canvas&) = delete;
    Canvas& operator=(const Canvas&) = delete;

    const int width, height;
    cairo_t* const cr;

    Canvas& rect(double x, double y, double w, double h, double radius = 0);
    /// A plaque: the corners are cut inwards by quarter circles.
    Canvas& plaque(double x, double y, double w, double h, double radius);
    Canvas& circle(double x, double y, double r) { return oval(x, y, r, r); }
    Canvas& oval(double x, double y, double rx, double ry);
    Canvas& poly(const std::vector<Point>& points, bool close = true);
    /// A smooth line through the points.
    Canvas& curve(const std::vector<Point>& points, bool close = true);
    Canvas& star(double x, double y, double outer, double inner, int points = 5);

    Canvas& fill(Colour c);
    /// From top to bottom of the path.
    Canvas& fill(Colour top, Colour bottom);
    /// From the light spot (fractions of the path's box) outwards.
    Canvas& glow(Colour inner, Colour outer, double fx = 0.5, double fy = 0.5, double reach = 0.6);
    Canvas& stroke(Colour c, double width);
    /// A soft edge around the path.
    Canvas& halo(Colour c, double reach);

    /// Runs `body` with the path as clip; the path is gone afterwards.
    template <class F>
    void inside(F&& body) {
        cairo_save(cr);
        cairo_clip(cr);
        body();
        cairo_restore(cr);
    }
    /// Runs `body` moved, scaled and turned (degrees, clockwise).
    template <class F>
    void at(double x, double y, double sx, double sy, double turn, F&& body) {
        cairo_save(cr);
        cairo_translate(cr, x, y);
        cairo_rotate(cr, turn * M_PI / 180);
        cairo_scale(cr, sx, sy);
        body();
        cairo_restore(cr);
    }

    /// Text centred on a point, made smaller until it is at most `room` wide.
    void text(const std::string& s, double x, double y, double size, Colour c, Colour edge = kNone,
              double edgeWidth = 0, double room = 0);
    /// The same from top to bottom, one character below the other.
    void column(const std::string& s, double x, double top, double size, Colour c, Colour edge = kNone,
                double edgeWidth = 0);

    void paint(const Canvas& other, double x = 0, double y = 0, double alpha = 1);
    /// Calls `shade(x, y, colour)` for every pixel; it may change the colour (premultiplied).
    template <class F>
    void pixels(F&& shade) {
        cairo_surface_flush(surface_);
        for (int y = 0; y < height; ++y) {
            std::uint32_t* row = data() + static_cast<std::size_t>(y) * stride();
            for (int x = 0; x < width; ++x) {
                Colour c = unpack(row[x]);
                shade(x, y, c);
                row[x] = pack(c);
            }
        }
        cairo_surface_mark_dirty(surface_);
    }

    std::uint32_t* data() const { return reinterpret_cast<std::uint32_t*>(cairo_image_surface_get_data(surface_)); }
    std::size_t stride() const { return static_cast<std::size_t>(cairo_image_surface_get_stride(surface_)) / 4; }

    static void useFont(const std::string& file);

private:
    static Colour unpack(std::uint32_t p) { return rgb(p & 0xffffff, (p >> 24) / 255.0); }
    static std::uint32_t pack(const Colour& c) {
        auto byte = [](double v) { return static_cast<std::uint32_t>(std::clamp(v, 0.0, 1.0) * 255 + 0.5); };
        std::uint32_t a = byte(c.a);
        return a << 24 | std::min(a, byte(c.r)) << 16 | std::min(a, byte(c.g)) << 8 | std::min(a, byte(c.b));
    }
};

}  // namespace art
