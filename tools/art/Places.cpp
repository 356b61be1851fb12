// Backgrounds and buildings.
#include "Kinds.h"

namespace art {
namespace {

/// Ridges of mountains, paler the farther they are, with mist in the valleys.
void mountains(Canvas& c, const Row& row) {
    Dice dice(row.name);
    unsigned seed = dice.next() % 10000;
    double w = c.width, h = c.height;
    Colour sky = row.colour("sky", rgb(0xf0dfb8)), far = row.colour("far", rgb(0xb9b49c)),
           near = row.colour("near", rgb(0x2f3a38));
    Colour mist = mix(sky, kCream, 0.35);
    int layers = static_cast<int>(row.number("layers", 6));
    std::vector<std::vector<double>> ridge(static_cast<std::size_t>(layers),
                                           std::vector<double>(static_cast<std::size_t>(c.width)));
    for (int i = 0; i < layers; ++i)
        for (int x = 0; x < c.width; ++x) {
            double t = static_cast<double>(i) / std::max(1, layers - 1), scale = 1.7 + t * 1.6;
            double n = noise(x / w * scale * 3 + i * 17, i * 3.7, 6, seed);
            double peak = 1 - std::abs(2 * noise(x / w * scale * 2.2 + i * 9, i * 1.3, 2, seed + 7) - 1);
            ridge[static_cast<std::size_t>(i)][static_cast<std::size_t>(x)] =
                h * (0.36 + 0.47 * t - (0.34 - 0.12 * t) * (n * 0.62 + peak * peak * 0.62 - 0.25));
        }
    double sunX = w * row.number("sunx", 0.74), sunY = h * 0.21, sunR = h * 0.078;
    Colour sun = row.colour("sun", rgb(0xc64a2c));
    c.pixels([&](int x, int y, Colour& out) {
        double v = y / h;
        Colour k = mix(darker(sky, 0.12), lighter(sky, 0.35), std::min(1.0, v * 2.2));
        double cloud = noise(x / 170.0, y / 46.0, 4, seed + 50);
        k = mix(k, mist, std::clamp((cloud - 0.5) * 2.2, 0.0, 0.7));
        double d = std::hypot(x - sunX, y - sunY);
        k = mix(k, sun, std::clamp(sunR - d + 0.5, 0.0, 1.0) * (0.88 - 0.5 * std::clamp((cloud - 0.45) * 3, 0.0, 1.0)));
        if (d > sunR) k = mix(k, sun, 0.2 * std::exp(-(d - sunR) / 60));
        for (int i = 0; i < layers; ++i) {
            double top = ridge[static_cast<std::size_t>(i)][static_cast<std::size_t>(x)];
            if (y + 1 < top) continue;
            double t = static_cast<double>(i) / std::max(1, layers - 1), deep = (y - top) / (h * (0.2 + 0.12 * t));
            Colour rock = mix(far, near, std::pow(t, 1.25));
            // Brush strokes run down both sides of a peak and fade out below.
            const auto& line = ridge[static_cast<std::size_t>(i)];
            double slope = line[static_cast<std::size_t>(std::min(x + 9, c.width - 1))] -
                           line[static_cast<std::size_t>(std::max(x - 9, 0))];
            double lean = std::clamp(slope / 14, -1.0, 1.0), depth = y - top;
            double wash = noise((x - lean * depth * 0.55) / 8, depth / 70, 4, seed + 90 + static_cast<unsigned>(i));
            double lit = std::clamp((wash - 0.47) * 2.6 - lean * 0.35, 0.0, 1.0) * std::exp(-depth / (h * 0.13));
            rock = mix(rock, lighter(rock, 0.42), lit * 0.7);
            double fog =
                std::clamp(deep * 0.95 + (noise(x / 120.0, y / 28.0 + i * 5, 3, seed + 33) - 0.5) * 0.8, 0.0, 1.0);
            rock = mix(rock, mist, i == layers - 1 ? fog * 0.22 : fog * 0.94);
            k = mix(k, rock, std::clamp(y + 1 - top, 0.0, 1.0));
        }
        out = {k.r, k.g, k.b, 1};
    });
}

void birds(Canvas& c, Dice& dice, double x, double y) {
    for (int i = 0; i < 7; ++i) {
        double s = dice.real(5, 11), bx = x + i * 21 + dice.real(-9, 9),
               by = y + std::abs(i - 3) * 8 + dice.real(-5, 5);
        c.curve({{bx - s, by - s * 0.4},
                 {bx - s * 0.4, by - s * 0.55},
                 {bx, by},
                 {bx + s * 0.4, by - s * 0.55},
                 {bx + s, by - s * 0.4}},
                false)
            .stroke(fade(kInk, 0.7), 1.5);
    }
}

/// A leaning pine at the edge of the picture.
void pine(Canvas& c, Dice& dice, double x, double y, double s, int side) {
    c.at(x, y, s * side, s, 0, [&] {
        c.curve({{-12, 10},
                 {-2, -50},
                 {12, -105},
                 {8, -150},
                 {30, -205},
                 {26, -206},
                 {-2, -152},
                 {2, -104},
                 {-16, -50},
                 {-34, 10}})
            .fill(rgb(0x2b201a));
        auto trunk = [](double v) { return -9 + 30 * std::pow(std::clamp(-v / 205, 0.0, 1.0), 1.6); };
        const Point pads[] = {{30, -212}, {62, -176}, {-14, -180}, {48, -130}, {92, -140}, {-30, -122}, {76, -84}};
        for (Point p : pads) {
            double from = std::min(p.y + 30, -10.0), root = trunk(from);
            c.curve({{root, from}, {(p.x + root) / 2, p.y + 14}, {p.x, p.y + 4}}, false).stroke(rgb(0x2b201a), 3.4);
            for (int i = 0; i < 60; ++i) {
                double a = dice.real(M_PI * 1.02, M_PI * 1.98), r = dice.real(6, 22), px = p.x + dice.real(-24, 24),
                       py = p.y + dice.real(-2, 7);
                c.poly({{px, py}, {px + r * std::cos(a), py + r * 0.7 * std::sin(a)}}, false)
                    .stroke(fade(mix(rgb(0x1d2b26), rgb(0x4c6a55), dice.real()), 0.85), 1.5);
            }
        }
    });
}

/// A hall with curved roof: `floors` above each other, the foot in the middle of the lower edge at (0, 0).
void hall(Canvas& c, double w, double h, int floors, Colour roof, Colour wall, Colour post) {
    double floor = h / floors;
    for (int i = 0; i < floors; ++i) {
        double s = std::pow(0.76, i), half = w / 2 * 0.72 * s, y = -i * floor, top = y - floor * 0.58;
        c.rect(-half, top, half * 2, y - top).fill(darker(wall, 0.35), wall).stroke(kInk, 1.5);
        int posts = 5 - i;
        for (int p = 0; p <= posts; ++p) {
            double x = -half + 2 * half * p / posts, t = w * 0.014;
            if (p < posts) {
                double span = 2 * half / posts, wx = x + span * 0.2, ww = span * 0.64;
                bool door = i == 0 && p == posts / 2;
                c.rect(wx, top + floor * 0.16, ww, door ? floor * 0.42 : floor * 0.26)
                    .fill(door ? rgb(0x2a1710) : rgb(0xffdd8c), door ? rgb(0x4a2417) : rgb(0xd59a45))
                    .stroke(kWoodDark, 1.4);
                if (!door)
                    for (double g = 0.25; g < 1; g += 0.25)
                        c.rect(wx + ww * g - 0.5, top + floor * 0.16, 1, floor * 0.26).fill(kWoodDark);
            }
            c.rect(x - t, top, 2 * t, y - top).fill(lighter(post, 0.15), darker(post, 0.25)).stroke(kInk, 1);
        }
        double eave = w / 2 * s, ridge = top - floor * 0.42;
        c.curve({{-eave * 1.03, top - floor * 0.1},
                 {-eave * 0.88, top + floor * 0.03},
                 {0, top + floor * 0.06},
                 {eave * 0.88, top + floor * 0.03},
                 {eave * 1.03, top - floor * 0.1},
                 {eave * 0.66, top - floor * 0.16},
                 {eave * 0.5, ridge},
                 {-eave * 0.5, ridge},
                 {-eave * 0.66, top - floor * 0.16}})
            .fill(lighter(roof, 0.2), darker(roof, 0.35))
            .stroke(kInk, 1.8);
        c.inside([&] {
            for (double x = -1; x <= 1.01; x += 0.083)
                c.poly({{eave * x * 0.5, ridge}, {eave * x * 1.05, top + floor * 0.08}}, false)
                    .stroke(fade(kInk, 0.3), 1.3);
        });
        c.rect(-eave * 0.53, ridge - floor * 0.035, eave * 1.06, floor * 0.06, 2)
            .fill(lighter(roof, 0.3), roof)
            .stroke(kInk, 1.3);
        for (int side : {-1, 1})
            c.curve({{side * eave * 0.53, ridge},
                     {side * eave * 0.6, ridge - floor * 0.1},
                     {side * eave * 0.5, ridge - floor * 0.03}})
                .fill(kGold)
                .stroke(kInk, 1);
    }
}

/// A lake from the given height down, with the picture above it upside down in the water.
void lake(Canvas& c, double shore) {
    cairo_surface_flush(cairo_get_target(c.cr));
    c.pixels([&](int x, int y, Colour& k) {
        double deep = (y - shore) / (c.height - shore);
        if (deep < 0) return;
        double wave = noise(x / 60.0, y / 2.6, 3, 77) - 0.5;
        int from =
            std::clamp(static_cast<int>(shore - (y - shore) * 1.9 + wave * 16 * deep), 0, static_cast<int>(shore));
        std::uint32_t p = c.data()[static_cast<std::size_t>(from) * c.stride() + static_cast<std::size_t>(x)];
        Colour water = mix(rgb(p & 0xffffff), rgb(0x53685f), 0.3 + 0.3 * deep);
        water = mix(water, rgb(0xf2e4c0), std::clamp(wave * 1.3 - 0.16, 0.0, 0.5) + 0.25 * std::exp(-deep * 16));
        k = {water.r, water.g, water.b, 1};
    });
}

void landscape(Canvas& c, const Row& row) {
    mountains(c, row);
    Dice dice(row.name + "front");
    double w = c.width, h = c.height;
    birds(c, dice, w * 0.42, h * 0.2);
    if (row.has("town")) {
        c.at(w * 0.3, h * 0.76, 1, 1, 0,
             [&] { hall(c, h * 0.34, h * 0.3, 3, rgb(0x3d4b4c), rgb(0x9a3b28), rgb(0x7c2418)); });
        c.at(w * 0.18, h * 0.79, 1, 1, 0,
             [&] { hall(c, h * 0.26, h * 0.15, 1, rgb(0x4a5757), rgb(0xc9b08a), rgb(0x6f2a1c)); });
        c.at(w * 0.43, h * 0.785, 1, 1, 0,
             [&] { hall(c, h * 0.24, h * 0.14, 1, rgb(0x4a5757), rgb(0xc9b08a), rgb(0x6f2a1c)); });
        lake(c, h * 0.785);
    }
    if (!row.has("open")) {
        pine(c, dice, w * 0.035, h * 1.02, h / 420, 1);
        pine(c, dice, w * 0.975, h * 1.05, h / 560, -1);
    }
    if (!row.label.empty()) c.text(row.label, w / 2, h * 0.3, h * 0.2, kInk, fade(kCream, 0.8), 5, w * 0.7);
}

void parchment(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    Colour base = row.colour("colour", rgb(0xe9d5a6));
    c.pixels([&](int x, int y, Colour& k) {
        double fibre = noise(x / 3.0, y / 34.0, 3, 3) * 0.5 + noise(x / 190.0, y / 150.0, 4, 9);
        double edge = std::min({x / w, y / h, 1 - x / w, 1 - y / h});
        Colour p = mix(darker(base, 0.17), lighter(base, 0.4), std::clamp(fibre * 0.9 - 0.15, 0.0, 1.0));
        p = mix(mix(p, kWoodLight, 0.55), p,
                std::clamp(edge * 7 + (noise(x / 60.0, y / 60.0, 4, 21) - 0.5) * 0.9 + 0.25, 0.0, 1.0));
        k = {p.r, p.g, p.b, 1};
    });
}

/// A wooden hall: beams, lattice windows with evening light, red columns, a polished floor.
void interior(Canvas& c, const Row& row) {
    double w = c.width, h = c.height, floor = h * 0.7;
    Colour wall = row.colour("colour", rgb(0x5d3722)), post = row.colour("post", rgb(0x8c2419));
    c.rect(0, 0, w, floor).fill(darker(wall, 0.55), wall);
    for (int i = 0; i < 7; ++i) {  // windows
        double x = w * (0.035 + i * 0.1375), ww = w * 0.105, y = h * 0.2, wh = h * 0.36;
        if (i == 3) continue;
        c.rect(x, y, ww, wh, 3).fill(rgb(0xffe2a0), rgb(0xd98f43)).stroke(kWoodDark, 6).stroke(kWoodLight, 2);
        for (int g = 1; g < 6; ++g)
            c.rect(x + ww * g / 6 - 1, y, 2.4, wh).fill(kWoodDark),
                c.rect(x, y + wh * g / 6 - 1, ww, 2.4).fill(kWoodDark);
        for (int g = 0; g < 9; ++g)
            c.rect(x + ww * (1 + g % 3 * 2 - 0.5) / 6, y + wh * (1 + g / 3 * 2 - 0.5) / 6, ww / 6, wh / 6)
                .stroke(kWoodDark, 2);
    }
    c.rect(w * 0.4, h * 0.13, w * 0.2, h * 0.52, 4)
        .fill(rgb(0xb98f50), rgb(0x7d4a22))
        .stroke(kWoodDark, 8)
        .stroke(kGold, 3);  // the screen behind the seat
    c.inside([&] {
        c.at(w * 0.4, h * 0.13, 1, 1, 0, [&] {
            Canvas picture(static_cast<int>(w * 0.2), static_cast<int>(h * 0.52));
            Row view = row;
            view.hints = {{"layers", "5"}, {"sky", "e6c98c"}, {"far", "b59a6c"}, {"near", "4a3a26"}};
            mountains(picture, view);
            c.paint(picture, 0, 0, 0.92);
        });
    });
    c.rect(w * 0.4, h * 0.13, w * 0.2, h * 0.52, 4).stroke(kWoodDark, 8).stroke(kGold, 3);
    c.rect(0, floor, w, h - floor).fill(rgb(0x6f4327), rgb(0x2d1a10));
    c.inside([&] {  // boards run to the vanishing point
        for (int i = -26; i <= 26; ++i)
            c.poly({{w / 2 + i * w * 0.035, floor}, {w / 2 + i * w * 0.09, h}}, false).stroke(fade(kInk, 0.45), 1.6);
        for (int i = 0; i < 7; ++i)
            if (i != 3)
                c.poly({{w * (0.035 + i * 0.1375), floor},
                        {w * (0.14 + i * 0.1375), floor},
                        {w * (0.14 + i * 0.1375) + (i - 3) * w * 0.05, h},
                        {w * (0.035 + i * 0.1375) + (i - 3) * w * 0.05, h}})
                    .fill(fade(rgb(0xffc56a), 0.25), fade(rgb(0xffc56a), 0));
        c.poly({{w * 0.41, floor}, {w * 0.59, floor}, {w * 0.74, h}, {w * 0.26, h}})
            .fill(rgb(0x8f2318), rgb(0xa83022))
            .stroke(kGold, 4);
    });
    c.rect(0, floor - 8, w, 12).fill(kWoodLight, kWoodDark);
    for (double x : {0.0, 0.18, 0.345, 0.655, 0.82, 1.0}) {
        double t = w * (x == 0 || x == 1 ? 0.026 : 0.0145), foot = floor + (x == 0 || x == 1 ? h * 0.14 : h * 0.012);
        c.rect(w * x - t, 0, 2 * t, foot).fill(post);
        c.inside([&] {
            for (int i = 0; i < 12; ++i)
                c.rect(w * x - t + i * t / 6, 0, t / 6 + 1, foot)
                    .fill(fade(i < 4 ? kCream : kInk, i < 4 ? 0.05 * i : 0.06 * (i - 3)));
        });
        c.rect(w * x - t * 1.35, foot - t * 0.4, t * 2.7, t * 0.9, 3)
            .fill(rgb(0xa59a88), rgb(0x544b40))
            .stroke(kInk, 1.5);
        c.rect(w * x - t * 1.1, h * 0.12, t * 2.2, h * 0.018).fill(kGoldLight, kGoldDark);
    }
    c.rect(0, 0, w, h * 0.095).fill(rgb(0x2c170e), rgb(0x6a3c20)).stroke(kInk, 2);
    for (int i = 0; i < 16; ++i) {
        double x = w * (i + 0.5) / 16;
        c.poly({{x - 22, h * 0.05}, {x, h * 0.018}, {x + 22, h * 0.05}, {x, h * 0.082}})
            .fill(rgb(0x2f6d62), rgb(0x1b403c))
            .stroke(kGold, 2);
    }
    for (double x : {0.26, 0.74}) {
        c.circle(w * x, h * 0.2, h * 0.2).glow(fade(rgb(0xffb84d), 0.42), fade(rgb(0xffb84d), 0), 0.5, 0.5, 0.5);
        c.poly({{w * x, h * 0.09}, {w * x, h * 0.15}}, false).stroke(kInk, 2);
        c.at(w * x, h * 0.2, h / 900, h / 900, 0, [&] { drawThing(c, "lamp", rgb(0xc63524)); });
    }
    c.pixels([&](int x, int y, Colour& k) {
        double dim = 1.08 - 0.5 * std::pow(std::hypot(x / w - 0.5, (y / h - 0.5) * 0.8) * 1.5, 2),
               g = 0.94 + 0.12 * noise(x / 2.5, y / 40.0, 2, 4);
        k = {k.r * dim * g, k.g * dim * g, k.b * dim * g, 1};
    });
    if (!row.label.empty()) c.text(row.label, w / 2, h * 0.05, h * 0.06, kGoldLight, kWoodDark, 2);
}

void building(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    int floors = static_cast<int>(row.number("floors", 1));
    Colour roof = row.colour("roof", rgb(0x47585c)), wall = row.colour("wall", rgb(0xd8bf92)),
           post = row.colour("post", rgb(0x8c2a1c));
    c.oval(w / 2, h * 0.93, w * 0.47, h * 0.065).fill(fade(kInk, 0.3));
    c.poly({{w * 0.08, h * 0.94}, {w * 0.15, h * 0.87}, {w * 0.85, h * 0.87}, {w * 0.92, h * 0.94}})
        .fill(rgb(0xb5a88f), rgb(0x73685a))
        .stroke(kInk, 1.6);
    c.at(w / 2, h * 0.885, 1, 1, 0, [&] { hall(c, w * 0.94, h * 0.82, floors, roof, wall, post); });
    if (row.has("thing"))
        c.at(w * 0.8, h * 0.8, w / 480, w / 480, 0,
             [&] { drawThing(c, row.hint("thing"), row.colour("colour", kNone)); });
    if (row.label.empty()) return;
    double s = std::clamp(w * 0.11, 13.0, 26.0), n = static_cast<double>(row.label.size()) / 3, bw = s * (n + 1),
           y = h * 0.885 - h * 0.82 / floors * 0.6;
    c.rect(w / 2 - bw / 2, y - s * 0.75, bw, s * 1.5, 3)
        .fill(rgb(0x3a1a10), rgb(0x6a2a18))
        .stroke(kInk, 4)
        .stroke(kGold, 2);
    c.text(row.label, w / 2, y, s, kGoldLight, kInk, 1, w * 0.8);
}

}  // namespace

Painters placePainters() {
    return {{"landscape", landscape}, {"parchment", parchment}, {"interior", interior}, {"building", building}};
}

}  // namespace art
