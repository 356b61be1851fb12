#pragma once

#include <gtest/gtest.h>

#include <ostream>

#include "cipher/ResourceCipher.h"
#include "engine/Engine.h"
#include "support/Stage.h"

namespace engine {

inline void PrintTo(const Color& c, std::ostream* out) { *out << +c.r << ' ' << +c.g << ' ' << +c.b << ' ' << +c.a; }
inline void PrintTo(const Vec2& p, std::ostream* out) { *out << p.x << ", " << p.y; }
inline void PrintTo(const Size& s, std::ostream* out) { *out << s.width << " x " << s.height; }

}  // namespace engine

/// A stage that is drawn for real, and looks at pixels. It reads pictures as they are, not enciphered.
class Canvas : public Stage {
public:
    Canvas() : Stage(engine::Window::Mode::OffScreen) { resourceCipherOn = false; }
    ~Canvas() { resourceCipherOn = true; }

    /// Draws a frame and keeps its picture.
    void look() {
        frames(2);
        seen = engine::Window::instance().screenshot();
    }
    /// The colour of the pixel right and above of a window point.
    engine::Color at(float x, float y) const {
        const std::size_t i = (static_cast<std::size_t>(639 - y) * 1136 + static_cast<std::size_t>(x)) * 4;
        return {seen.rgba[i], seen.rgba[i + 1], seen.rgba[i + 2], seen.rgba[i + 3]};
    }
    /// The rectangle of everything that isn't black, in window points.
    engine::Rect inked() const {
        int left = 1136, right = -1, top = 640, bottom = -1;
        for (int y = 0; y < 640; ++y) {
            for (int x = 0; x < 1136; ++x) {
                const std::uint8_t* p = &seen.rgba[static_cast<std::size_t>(y * 1136 + x) * 4];
                if (p[0] + p[1] + p[2] == 0) continue;
                left = std::min(left, x), right = std::max(right, x), top = std::min(top, y),
                bottom = std::max(bottom, y);
            }
        }
        if (right < 0) return {};
        return {float(left), float(639 - bottom), float(right - left + 1), float(bottom - top + 1)};
    }
    /// Writes a file into the stage's folder and gives its path.
    std::string file(const std::string& name, const std::string& content) const {
        engine::Files::instance().writeSafely(folder() + name, content.data(), content.size());
        return folder() + name;
    }

    engine::Bitmap seen;
};

inline constexpr engine::Color kRed{255, 0, 0}, kGreen{0, 255, 0}, kBlue{0, 0, 255}, kBlack{0, 0, 0}, kWhite;

/// A picture of one-colour cells, top row first.
inline engine::Bitmap cells(int columns, std::vector<engine::Color> colors, int side) {
    const int rows = static_cast<int>(colors.size()) / columns;
    engine::Bitmap bitmap{columns * side, rows * side, {}};
    for (int y = 0; y < bitmap.height; ++y) {
        for (int x = 0; x < bitmap.width; ++x) {
            const engine::Color c = colors[static_cast<std::size_t>(y / side * columns + x / side)];
            bitmap.rgba.insert(bitmap.rgba.end(), {c.r, c.g, c.b, c.a});
        }
    }
    return bitmap;
}
