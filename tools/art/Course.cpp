// The landscape of the runner game. Its pictures are shown in a row, so each one's right edge continues at its left.
#include "Kinds.h"

namespace art {
namespace {

/// Noise that repeats after the picture's width; `grain` is the size of its features.
double looped(const Canvas& c, double x, double y, Point grain, int octaves, unsigned seed) {
    // At the left edge only `here` counts and at the right edge only `before`, and both then
    // sample the same column of noise, so the seam vanishes.
    const double t = x / c.width;
    const double here = noise((x + c.width) / grain.x, y / grain.y, octaves, seed) - 0.5;
    const double before = noise(x / grain.x, y / grain.y, octaves, seed) - 0.5;
    // Averaging two noises flattens the contrast; the divisor (0.707 halfway across) restores it.
    // The result can therefore leave 0 to 1, by about 0.21 at most.
    return 0.5 + (here * (1 - t) + before * t) / std::hypot(t, 1 - t);
}

/// Draws something with its origin at a point, and again on the other side when it reaches over an edge.
template <class F>
void stand(Canvas& c, double x, double y, double scale, F&& body) {
    // The body runs three times and must draw the same each time, so callers roll their dice
    // outside it or hand over a copy.
    for (const int turn : {-1, 0, 1}) c.at(x + turn * c.width, y, scale, scale, 0, body);
}

Colour hills(const Canvas& c, int x, int y, double horizon) {
    constexpr Colour kMist = rgb(0xf4e8c6);
    constexpr int kRanges = 4;
    Colour k = mix(rgb(0xa9c6c8), kMist, std::min(1.0, y / (horizon * 0.7)));
    k = mix(k, kCream, std::clamp((looped(c, x, y, {170, 30}, 4, 5) - 0.52) * 3, 0.0, 0.8));
    // Far to near, each range painting over those behind. With a peak of 0.5 the ridge lies at
    // 0.42 of the horizon for the farthest range and 0.78 for the nearest.
    for (unsigned range = 0; range < kRanges; ++range) {
        const double near = range / (kRanges - 1.0);
        const double peak = looped(c, x, range * 40.0, {150 - 25 * near, 1}, 4, 11 + range);
        const double top = horizon * (0.42 + 0.36 * near - (0.75 - 0.45 * near) * (peak - 0.5));
        Colour rock = mix(rgb(0xa5b3ab), rgb(0x4f6e55), near);
        rock = lighter(rock, std::clamp(looped(c, x, y, {10, 50}, 3, 31 + range) - 0.45, 0.0, 0.3));
        rock = mix(rock, kMist, std::clamp((y - top) / 110, 0.0, 1.0) * (0.8 - 0.6 * near));
        // Softens the ridge over one pixel: with top at 50.3, row 50 takes 0.7 of the rock and row
        // 49 none.
        k = mix(k, rock, std::clamp(y + 1 - top, 0.0, 1.0));
    }
    return k;
}

// The dice come by value, so the copies made by stand() grow the same leaves. The origin is the
// foot of the trunk.
void tree(Canvas& c, Dice dice) {
    c.poly({{-4, 0}, {-2, -44}, {2, -44}, {5, 0}}).fill(kWoodDark);
    const Colour leaf = mix(rgb(0x3f6b3c), rgb(0x7f9446), dice.real());
    for (int i = 0; i < 16; ++i) {
        const double y = -36 - i * 2.6, reach = 26 - i;
        c.oval(dice.real(-reach, reach), y, dice.real(11, 17), dice.real(8, 12))
            .fill(lighter(leaf, i * 0.02), darker(leaf, 0.35));
    }
}

void pennant(Canvas& c) {
    c.rect(-2, -104, 4, 104).fill(kWood).stroke(kInk, 1);
    c.poly({{2, -100}, {36, -100}, {36, -48}, {19, -56}, {2, -48}}).fill(kRed, kRedDark).stroke(kGold, 1.5);
    c.text("驿", 19, -78, 24, kGoldLight);
}

/// Hills, a meadow with trees and a fence, and the road from the height "road" down to "verge".
void course(Canvas& c, const Row& row) {
    const double road = row.number("road"), verge = row.number("verge"), horizon = road - 44;
    c.pixels([&](int x, int y, Colour& k) {
        const double ragged = (looped(c, x, y, {14, 40}, 2, 3) - 0.5) * 12;
        const Colour grass = mix(rgb(0x5d7f3e), rgb(0x93a858), looped(c, x, y, {40, 9}, 3, 7));
        Colour dust = mix(rgb(0xb8935e), rgb(0xdcc08a), looped(c, x, y, {120, 7}, 4, 9));
        // Darkest at both road edges: 0.2 there, about 0.07 fourteen pixels further in.
        dust = darker(dust, 0.2 * std::exp(-std::max(0.0, std::min(y - road, verge - y)) / 14));
        // Hills are computed only where they can show: the ragged grass edge is fully opaque
        // within six pixels below the horizon.
        k = y < horizon + 8 ? hills(c, x, y, horizon) : grass;
        k = mix(k, grass, std::clamp(y - horizon - ragged / 2, 0.0, 1.0));
        k = mix(k, dust, std::clamp(std::min(y - road, verge - y) + 6 + ragged, 0.0, 1.0));
        k.a = 1;
    });

    Dice dice(row.name);
    for (int i = 0; i < 90; ++i) {
        const double size = dice.real(1.5, 4);
        stand(c, dice.real(0, c.width), dice.real(road + 10, verge - 10), size,
              [&] { c.oval(0, 0, 1.4, 0.7).fill(fade(kCream, 0.5), fade(kWood, 0.5)); });
    }
    constexpr int kTrees = 11, kPosts = 18;
    for (int i = 0; i < kTrees; ++i) {
        const Dice leaves(row.name + std::to_string(i));
        // One tree per slot, shifted by up to 0.7 of it, spreads them without an even rhythm.
        stand(c, (i + dice.real(0, 0.7)) * c.width / kTrees, horizon + dice.real(6, 20), dice.real(0.6, 1),
              [&] { tree(c, leaves); });
    }
    for (const double above : {32, 20}) c.rect(-4, road - above, c.width + 8, 4).fill(kWoodLight, kWood);
    for (int i = 0; i < kPosts; ++i) {
        // Half a slot in from each side, so the gap across the seam equals the others.
        stand(c, (i + 0.5) * c.width / kPosts, road - 8, 1,
              [&] { c.rect(-3, -32, 6, 32, 2).fill(kWoodLight, kWood).stroke(kWoodDark, 1); });
    }
    for (const double share : {0.5, 0.95}) stand(c, c.width * share, road - 8, 1, [&] { pennant(c); });
}

/// The two dashed lines between three lanes.
void lanes(Canvas& c, const Row&) {
    constexpr int kDashes = 13;
    // Ten pixels on top belong to no lane: height 310 gives lanes of 100 and lines at 110 and 210.
    const double step = static_cast<double>(c.width) / kDashes, lane = (c.height - 10) / 3.0;
    for (const double y : {10 + lane, 10 + 2 * lane}) {
        // A dash fills the middle 0.6 of its step, leaving 0.2 at each end, so the pattern
        // continues over the seam.
        for (int i = 0; i < kDashes; ++i) c.rect((i + 0.2) * step, y - 2.5, step * 0.6, 5, 2.5).fill(fade(kCream, 0.7));
    }
}

/// Bushes in front of the road.
void hedge(Canvas& c, const Row& row) {
    Dice dice(row.name);
    constexpr int kRows = 5, kBushes = 34;
    for (int line = 0; line < kRows; ++line) {
        for (int i = 0; i < kBushes; ++i) {
            // Later rows stand lower, cover the earlier ones and are darker by 0.1 each.
            const Colour leaf = darker(mix(rgb(0x4c7a3c), rgb(0x759447), dice.real()), 0.1 * line);
            const double size = dice.real(0.85, 1.2);
            stand(c, (i + dice.real(0, 0.8)) * c.width / kBushes, 44 + line * 26 + dice.real(-4, 4), size,
                  [&] { c.oval(0, 0, 32, 22).fill(lighter(leaf, 0.12), darker(leaf, 0.35)); });
        }
    }
}

}  // namespace

Painters coursePainters() { return {{"course", course}, {"lanes", lanes}, {"hedge", hedge}}; }

}  // namespace art
