// Backgrounds and buildings.
#include "Kinds.h"

namespace art {
namespace {

/// Ridges of mountains, paler the farther they are, with mist in the valleys.
void mountains(Canvas& c, const Row& row) {
    // The noise seed comes from the row's name and stays below 10000. Nothing here depends on
    // time, so the land changes when the name does.
    Dice dice(row.name);
    unsigned seed = dice.next() % 10000;
    double w = c.width, h = c.height;
    Colour sky = row.colour("sky", rgb(0xf0dfb8)), far = row.colour("far", rgb(0xb9b49c)),
           near = row.colour("near", rgb(0x2f3a38));
    Colour mist = mix(sky, kCream, 0.35);
    int layers = static_cast<int>(row.number("layers", 6));
    // ridge[i][x] is the y of ridge i's upper edge in column x. It is worked out once per column
    // because the pixel loop below needs it for every row of the picture, and also for
    // neighbouring columns.
    std::vector<std::vector<double>> ridge(static_cast<std::size_t>(layers),
                                           std::vector<double>(static_cast<std::size_t>(c.width)));
    for (int i = 0; i < layers; ++i)
        for (int x = 0; x < c.width; ++x) {
            // t runs from 0 for the farthest ridge to 1 for the nearest. The max keeps a single
            // layer from dividing by zero; it then gets t = 0 and so the far colour.
            double t = static_cast<double>(i) / std::max(1, layers - 1), scale = 1.7 + t * 1.6;
            // The offsets that grow with i take each ridge from another part of the noise, so that
            // the ridges do not repeat one another.
            double n = noise(x / w * scale * 3 + i * 17, i * 3.7, 6, seed);
            // Folding the noise around 0.5 makes sharp crests: 0.5 gives 1, while 0 and 1 both
            // give 0.
            double peak = 1 - std::abs(2 * noise(x / w * scale * 2.2 + i * 9, i * 1.3, 2, seed + 7) - 1);
            // y grows downwards, so more noise means a smaller y and a higher peak. With n = 0.5
            // and peak = 1 the bracket is 0.68: the farthest ridge lies at 0.36 - 0.34 * 0.68 =
            // 0.13 of the height, the nearest at 0.83 - 0.22 * 0.68 = 0.68.
            ridge[static_cast<std::size_t>(i)][static_cast<std::size_t>(x)] =
                h * (0.36 + 0.47 * t - (0.34 - 0.12 * t) * (n * 0.62 + peak * peak * 0.62 - 0.25));
        }
    double sunX = w * row.number("sunx", 0.74), sunY = h * 0.21, sunR = h * 0.078;
    Colour sun = row.colour("sun", rgb(0xc64a2c));
    c.pixels([&](int x, int y, Colour& out) {
        double v = y / h;
        // The sky grows lighter from the top and reaches its palest tone at v = 1 / 2.2, a little
        // above the middle.
        Colour k = mix(darker(sky, 0.12), lighter(sky, 0.35), std::min(1.0, v * 2.2));
        double cloud = noise(x / 170.0, y / 46.0, 4, seed + 50);
        k = mix(k, mist, std::clamp((cloud - 0.5) * 2.2, 0.0, 0.7));
        double d = std::hypot(x - sunX, y - sunY);
        // The first clamp falls from 1 to 0 within one pixel around sunR, which smooths the rim of
        // the disc. Cloud in front takes its strength from 0.88 down to 0.38.
        k = mix(k, sun, std::clamp(sunR - d + 0.5, 0.0, 1.0) * (0.88 - 0.5 * std::clamp((cloud - 0.45) * 3, 0.0, 1.0)));
        // Outside the disc a glow starts at 0.2 and drops to about a third of that over every 60
        // pixels.
        if (d > sunR) k = mix(k, sun, 0.2 * std::exp(-(d - sunR) / 60));
        // Ridges go from far to near, so a nearer one covers those behind it. The order of the
        // layers is what gives the depth.
        for (int i = 0; i < layers; ++i) {
            double top = ridge[static_cast<std::size_t>(i)][static_cast<std::size_t>(x)];
            // Pixels wholly above the crest are skipped. Together with the last mix of this loop
            // it smooths the edge: for top = 100.3, row 99 is skipped, row 100 is covered by 0.7
            // and row 101 fully.
            if (y + 1 < top) continue;
            double t = static_cast<double>(i) / std::max(1, layers - 1), deep = (y - top) / (h * (0.2 + 0.12 * t));
            Colour rock = mix(far, near, std::pow(t, 1.25));
            // Brush strokes run down both sides of a peak and fade out below.
            const auto& line = ridge[static_cast<std::size_t>(i)];
            // The height difference is taken over 18 columns, fewer at the picture's sides where
            // the index is held inside the ridge. Positive means that the crest falls towards the
            // right.
            double slope = line[static_cast<std::size_t>(std::min(x + 9, c.width - 1))] -
                           line[static_cast<std::size_t>(std::max(x - 9, 0))];
            double lean = std::clamp(slope / 14, -1.0, 1.0), depth = y - top;
            // Shifting x by lean * depth makes the strokes drift down the slope, to the right
            // where the crest falls to the right. Dividing by 8 across but by 70 downwards draws
            // them long and thin.
            double wash = noise((x - lean * depth * 0.55) / 8, depth / 70, 4, seed + 90 + static_cast<unsigned>(i));
            // Slopes that fall to the left have a negative lean and so catch more light. The
            // exponential lets the strokes die away below the crest.
            double lit = std::clamp((wash - 0.47) * 2.6 - lean * 0.35, 0.0, 1.0) * std::exp(-depth / (h * 0.13));
            rock = mix(rock, lighter(rock, 0.42), lit * 0.7);
            double fog =
                std::clamp(deep * 0.95 + (noise(x / 120.0, y / 28.0 + i * 5, 3, seed + 33) - 0.5) * 0.8, 0.0, 1.0);
            // The farther ridges sink almost completely into the mist at their feet, which sets
            // them off from the next one. The nearest keeps most of its own colour, or the
            // foreground would vanish too.
            rock = mix(rock, mist, i == layers - 1 ? fog * 0.22 : fog * 0.94);
            k = mix(k, rock, std::clamp(y + 1 - top, 0.0, 1.0));
        }
        // Each pixel is replaced with full opacity and its old value is never read. Whatever was
        // on the canvas before is lost, so callers paint the mountains first.
        out = {k.r, k.g, k.b, 1};
    });
}

// Seven strokes in a loose wedge: abs(i - 3) * 8 leaves the middle bird highest and sets the outer
// two about 24 lower. x is where the first bird flies, not the middle of the flock. The numbers
// come from the caller's dice, so another bird or another draw changes everything the caller rolls
// afterwards.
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
    // side is 1 or -1 and goes into the horizontal scale, so -1 mirrors the tree and makes it lean
    // to the left. The tree is drawn about 212 units high with its foot near (0, 0); s turns these
    // units into pixels.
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
        // Gives the x of the trunk's middle at height v, from -9 at the foot to 21 at v = -205, so
        // that branches start on the bent trunk. The clamp matters: pow of a negative base with
        // the exponent 1.6 is not a number.
        auto trunk = [](double v) { return -9 + 30 * std::pow(std::clamp(-v / 205, 0.0, 1.0), 1.6); };
        const Point pads[] = {{30, -212}, {62, -176}, {-14, -180}, {48, -130}, {92, -140}, {-30, -122}, {76, -84}};
        for (Point p : pads) {
            // A branch leaves the trunk 30 units below its clump of needles, but never lower than
            // 10 units above the foot.
            double from = std::min(p.y + 30, -10.0), root = trunk(from);
            c.curve({{root, from}, {(p.x + root) / 2, p.y + 14}, {p.x, p.y + 4}}, false).stroke(rgb(0x2b201a), 3.4);
            for (int i = 0; i < 60; ++i) {
                // Between 1.02 and 1.98 pi the sine is negative, which is upwards here, so the
                // needles fan out over the top of the clump and none hang down.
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
    // Each storey takes an equal share of h: 0.58 of it is wall and 0.42 is roof. A roof's ridge
    // therefore lies exactly at the foot of the storey above, and changing one share opens a gap
    // or an overlap.
    double floor = h / floors;
    for (int i = 0; i < floors; ++i) {
        // Every storey is 0.76 as wide as the one below. With w = 100, h = 90 and 3 floors, the
        // second has s = 0.76, half = 27.36, its foot at -30 and the top of its wall at -47.4.
        double s = std::pow(0.76, i), half = w / 2 * 0.72 * s, y = -i * floor, top = y - floor * 0.58;
        c.rect(-half, top, half * 2, y - top).fill(darker(wall, 0.35), wall).stroke(kInk, 1.5);
        // This counts the bays between columns, so there is one column more. It goes from 5 on the
        // ground to 1 on the fifth storey and is divided by below, so floors must not exceed 5.
        int posts = 5 - i;
        for (int p = 0; p <= posts; ++p) {
            double x = -half + 2 * half * p / posts, t = w * 0.014;
            if (p < posts) {
                double span = 2 * half / posts, wx = x + span * 0.2, ww = span * 0.64;
                // Integer division picks the third of the five bays on the ground floor, which is
                // the middle one.
                bool door = i == 0 && p == posts / 2;
                // The door is 0.42 of a storey high and starts 0.16 below the wall's top. Together
                // that is the wall's 0.58, so it stands on the floor, while windows end higher up.
                c.rect(wx, top + floor * 0.16, ww, door ? floor * 0.42 : floor * 0.26)
                    .fill(door ? rgb(0x2a1710) : rgb(0xffdd8c), door ? rgb(0x4a2417) : rgb(0xd59a45))
                    .stroke(kWoodDark, 1.4);
                if (!door)
                    for (double g = 0.25; g < 1; g += 0.25)
                        c.rect(wx + ww * g - 0.5, top + floor * 0.16, 1, floor * 0.26).fill(kWoodDark);
            }
            // The column comes after the window of its bay and stands on the bay's left border.
            // The last round of the loop has no bay and only closes the row on the right.
            c.rect(x - t, top, 2 * t, y - top).fill(lighter(post, 0.15), darker(post, 0.25)).stroke(kInk, 1);
        }
        double eave = w / 2 * s, ridge = top - floor * 0.42;
        // The outer corners of the eaves lie at top - 0.1 of a storey and their middle at top +
        // 0.06, which gives the upturned roof. The eaves are wider than the wall and cover its
        // upper edge.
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
        // The tile lines fan out from half the eaves' width at the ridge to 1.05 of it below, past
        // the roof's outline, so they have to be cut off at its shape.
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
    // Cairo may hold back drawing. Without the flush, the pixels read directly below could miss
    // what was just painted.
    cairo_surface_flush(cairo_get_target(c.cr));
    c.pixels([&](int x, int y, Colour& k) {
        double deep = (y - shore) / (c.height - shore);
        if (deep < 0) return;
        double wave = noise(x / 60.0, y / 2.6, 3, 77) - 0.5;
        // The mirrored row climbs 1.9 rows for each row down, so the reflection is squeezed. With
        // shore = 400 and no wave, row 500 shows row 210. The waves shift it more the nearer the
        // viewer, and the clamp holds the row between the top of the picture and the shore.
        int from =
            std::clamp(static_cast<int>(shore - (y - shore) * 1.9 + wave * 16 * deep), 0, static_cast<int>(shore));
        // The stride counts whole pixels here, not bytes. The mask on the next line drops the top
        // byte, which holds the opacity.
        std::uint32_t p = c.data()[static_cast<std::size_t>(from) * c.stride() + static_cast<std::size_t>(x)];
        Colour water = mix(rgb(p & 0xffffff), rgb(0x53685f), 0.3 + 0.3 * deep);
        // Only wave values above about 0.12 give glints. The exponential adds a bright band along
        // the shore that soon fades.
        water = mix(water, rgb(0xf2e4c0), std::clamp(wave * 1.3 - 0.16, 0.0, 0.5) + 0.25 * std::exp(-deep * 16));
        k = {water.r, water.g, water.b, 1};
    });
}

// The order decides what is mirrored. The mountains replace the whole canvas and come first; birds
// and houses follow, so that the lake reflects them; the pines come after the water and stand
// before it without a reflection.
void landscape(Canvas& c, const Row& row) {
    mountains(c, row);
    // The suffix gives the foreground a dice of its own, apart from the one mountains() starts
    // from the plain name.
    Dice dice(row.name + "front");
    double w = c.width, h = c.height;
    birds(c, dice, w * 0.42, h * 0.2);
    if (row.has("town")) {
        c.at(w * 0.3, h * 0.76, 1, 1, 0,
             [&] { hall(c, h * 0.34, h * 0.3, 3, rgb(0x3d4b4c), rgb(0x9a3b28), rgb(0x7c2418)); });
        // Its foot at 0.79 lies slightly below the shore at 0.785, so the lake covers the lowest
        // strip and the house seems to stand at the water's edge.
        c.at(w * 0.18, h * 0.79, 1, 1, 0,
             [&] { hall(c, h * 0.26, h * 0.15, 1, rgb(0x4a5757), rgb(0xc9b08a), rgb(0x6f2a1c)); });
        c.at(w * 0.43, h * 0.785, 1, 1, 0,
             [&] { hall(c, h * 0.24, h * 0.14, 1, rgb(0x4a5757), rgb(0xc9b08a), rgb(0x6f2a1c)); });
        lake(c, h * 0.785);
    }
    // Both feet lie below the lower edge of the picture, so the trunks rise out of the frame
    // instead of ending in the open.
    pine(c, dice, w * 0.035, h * 1.02, h / 420, 1);
    pine(c, dice, w * 0.975, h * 1.05, h / 560, -1);
    if (!row.label.empty()) c.text(row.label, w / 2, h * 0.3, h * 0.2, kInk, fade(kCream, 0.8), 5, w * 0.7);
}

void parchment(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    Colour base = row.colour("colour", rgb(0xe9d5a6));
    c.pixels([&](int x, int y, Colour& k) {
        // Two noises are added: thin upright streaks at half weight for the fibres, and wide
        // patches for the stains.
        double fibre = noise(x / 3.0, y / 34.0, 3, 3) * 0.5 + noise(x / 190.0, y / 150.0, 4, 9);
        // This is the distance to the nearest border as a share of the size, 0 at the rim and at
        // most 0.5 in the middle.
        double edge = std::min({x / w, y / h, 1 - x / w, 1 - y / h});
        Colour p = mix(darker(base, 0.17), lighter(base, 0.4), std::clamp(fibre * 0.9 - 0.15, 0.0, 1.0));
        // The second colour is the plain paper, the first its browned form. With middling noise
        // the factor is 0.25 at the rim and reaches 1 at edge = 0.107, so the browning stays a
        // narrow, ragged frame.
        p = mix(mix(p, kWoodLight, 0.55), p,
                std::clamp(edge * 7 + (noise(x / 60.0, y / 60.0, 4, 21) - 0.5) * 0.9 + 0.25, 0.0, 1.0));
        k = {p.r, p.g, p.b, 1};
    });
    if (row.label.empty()) return;
    c.text(row.label, w / 2, h * 0.47, h * 0.3, kInk, fade(kCream, 0.5), 4, w * 0.6);
    // The seal's square runs from 0.7 to 0.8 of the height, and the sign is centred at 0.75. Move
    // both together.
    c.rect(w / 2 - h * 0.05, h * 0.7, h * 0.1, h * 0.1, 6).fill(rgb(0xb62a1e));
    c.text("令", w / 2, h * 0.75, h * 0.07, kCream);
}

/// A wooden hall: beams, lattice windows with evening light, red columns, a polished floor.
void interior(Canvas& c, const Row& row) {
    // floor is the y where the back wall meets the ground. The room is painted from back to front:
    // wall, windows, screen, boards, columns, beam, lamps. The shading goes over all of it, and
    // the title comes last so that it stays bright.
    double w = c.width, h = c.height, floor = h * 0.7;
    Colour wall = row.colour("colour", rgb(0x5d3722)), post = row.colour("post", rgb(0x8c2419));
    c.rect(0, 0, w, floor).fill(darker(wall, 0.55), wall);
    for (int i = 0; i < 7; ++i) {  // windows
        // Seven places at a pitch of 0.1375 run from 0.035 to 0.965 of the width, which leaves
        // equal margins. The middle one stays free for the screen.
        double x = w * (0.035 + i * 0.1375), ww = w * 0.105, y = h * 0.2, wh = h * 0.36;
        if (i == 3) continue;
        c.rect(x, y, ww, wh, 3).fill(rgb(0xffe2a0), rgb(0xd98f43)).stroke(kWoodDark, 6).stroke(kWoodLight, 2);
        for (int g = 1; g < 6; ++g)
            c.rect(x + ww * g / 6 - 1, y, 2.4, wh).fill(kWoodDark),
                c.rect(x, y + wh * g / 6 - 1, ww, 2.4).fill(kWoodDark);
        // These nine small squares sit on the crossings of the lattice: their centres lie at 1, 3
        // and 5 sixths of the window both ways.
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
            // The copy keeps the name, and with it the seed of the ridges, but replaces all hints.
            // So the room's own hints, such as "sunx" or "sun", do not reach the picture on the
            // screen.
            Row view = row;
            view.hints = {{"layers", "5"}, {"sky", "e6c98c"}, {"far", "b59a6c"}, {"near", "4a3a26"}};
            mountains(picture, view);
            c.paint(picture, 0, 0, 0.92);
        });
    });
    // The picture has covered the inner half of the frame, so the frame is stroked a second time.
    c.rect(w * 0.4, h * 0.13, w * 0.2, h * 0.52, 4).stroke(kWoodDark, 8).stroke(kGold, 3);
    c.rect(0, floor, w, h - floor).fill(rgb(0x6f4327), rgb(0x2d1a10));
    c.inside([&] {  // boards run to the vanishing point
        // The lines lie 0.035 of the width apart at the wall and 0.09 at the lower edge. Extended
        // upwards, they meet in the middle at about 0.51 of the height.
        for (int i = -26; i <= 26; ++i)
            c.poly({{w / 2 + i * w * 0.035, floor}, {w / 2 + i * w * 0.09, h}}, false).stroke(fade(kInk, 0.45), 1.6);
        // Each patch of light begins under its window with the same width and slides outwards by
        // 0.05 of the width per place from the middle. The middle place has no window and so no
        // light.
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
    // The two columns at the sides stand nearer the viewer: they are thicker and their feet reach
    // down to 0.84 of the height, the others to about 0.71. Comparing with 0 and 1 is exact
    // because the list holds those very values.
    for (double x : {0.0, 0.18, 0.345, 0.655, 0.82, 1.0}) {
        double t = w * (x == 0 || x == 1 ? 0.026 : 0.0145), foot = floor + (x == 0 || x == 1 ? h * 0.14 : h * 0.012);
        c.rect(w * x - t, 0, 2 * t, foot).fill(post);
        c.inside([&] {
            // Twelve strips round the column off: the cream ones grow to 0.15 on the left, then
            // ink rises from 0.06 to 0.48 on the right. Each strip is one unit wider than its step
            // so that no seams show.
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
    // The light falls off from 1.08 in the middle to about 0.62 in the corners, and a faint grain
    // varies it by up to 6 percent. It multiplies what is already there, so anything that should
    // keep its colour must be painted afterwards.
    c.pixels([&](int x, int y, Colour& k) {
        double dim = 1.08 - 0.5 * std::pow(std::hypot(x / w - 0.5, (y / h - 0.5) * 0.8) * 1.5, 2),
               g = 0.94 + 0.12 * noise(x / 2.5, y / 40.0, 2, 4);
        k = {k.r * dim * g, k.g * dim * g, k.b * dim * g, 1};
    });
    if (!row.label.empty()) c.text(row.label, w / 2, h * 0.05, h * 0.06, kGoldLight, kWoodDark, 2);
}

void building(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    // The number is cut to a whole one. hall() needs it between 1 and 5.
    int floors = static_cast<int>(row.number("floors", 1));
    Colour roof = row.colour("roof", rgb(0x47585c)), wall = row.colour("wall", rgb(0xd8bf92)),
           post = row.colour("post", rgb(0x8c2a1c));
    c.oval(w / 2, h * 0.93, w * 0.47, h * 0.065).fill(fade(kInk, 0.3));
    c.poly({{w * 0.08, h * 0.94}, {w * 0.15, h * 0.87}, {w * 0.85, h * 0.87}, {w * 0.92, h * 0.94}})
        .fill(rgb(0xb5a88f), rgb(0x73685a))
        .stroke(kInk, 1.6);
    // The foot at 0.885 lies on the stone base, whose top edge is at 0.87, so the house does not
    // seem to float.
    c.at(w / 2, h * 0.885, 1, 1, 0, [&] { hall(c, w * 0.94, h * 0.82, floors, roof, wall, post); });
    if (row.has("thing"))
        c.at(w * 0.8, h * 0.8, w / 480, w / 480, 0,
             [&] { drawThing(c, row.hint("thing"), row.colour("colour", kNone)); });
    if (row.label.empty()) return;
    // size() counts bytes, and a Chinese character takes three in UTF-8, so n is the number of
    // characters. For four of them and w = 200, s is 22 and the board 22 * 5 = 110 wide. The
    // height repeats the foot, height and floors given to hall() above and lands near the top of
    // the ground floor's wall; change them together.
    double s = std::clamp(w * 0.11, 13.0, 26.0), n = static_cast<double>(row.label.size()) / 3, bw = s * (n + 1),
           y = h * 0.885 - h * 0.82 / floors * 0.6;
    c.rect(w / 2 - bw / 2, y - s * 0.75, bw, s * 1.5, 3)
        .fill(rgb(0x3a1a10), rgb(0x6a2a18))
        .stroke(kInk, 4)
        .stroke(kGold, 2);
    c.text(row.label, w / 2, y, s, kGoldLight, kInk, 1, w * 0.8);
}

/// A field before mountains, seen from a low hill; two camps face each other.
/// A city wall with its gate, in front of the mountains' feet.
void cityWall(Canvas& c) {
    double w = c.width, h = c.height;
    c.rect(0, h * 0.24, w, h * 0.2).fill(rgb(0x8d8271), rgb(0x5d5447)).stroke(kInk, 2);
    // Odd rows start half a stone further right, so the joints are staggered.
    for (int r = 0; r < 8; ++r)
        for (double x = r % 2 * 16; x < w; x += 32)
            c.rect(x, h * 0.24 + r * h * 0.025, 32, h * 0.025).stroke(fade(kInk, 0.22), 1);
    for (double x = 0; x < w; x += 40)
        c.rect(x, h * 0.205, 24, h * 0.04).fill(rgb(0x9a8f7d), rgb(0x6a6153)).stroke(kInk, 1.6);
    c.curve(
         {{w * 0.46, h * 0.44}, {w * 0.46, h * 0.33}, {w * 0.5, h * 0.285}, {w * 0.54, h * 0.33}, {w * 0.54, h * 0.44}})
        .fill(rgb(0x3a2015), rgb(0x1d100b))
        .stroke(rgb(0x4e463b), 8);
    c.at(w * 0.5, h * 0.245, 1, 1, 0,
         [&] { hall(c, w * 0.22, h * 0.19, 1, rgb(0x3f4c4f), rgb(0xa34028), rgb(0x6f2418)); });
}

/// The ground begins above the feet of the back row of fighters.
void battlefield(Canvas& c, const Row& row) {
    // The background gets its own canvas of seven tenths of the height, which squeezes the
    // mountains into the upper part. The ground covers its lower part later.
    Canvas distance(c.width, c.height * 7 / 10);
    mountains(distance, row);
    if (row.has("wall")) cityWall(distance);
    c.paint(distance);
    Dice dice(row.name);
    // The ground begins at 0.4 of the background canvas, while the city wall ends at 0.44 of it.
    // The soil therefore hides the wall's lower edge and the wall seems to stand in it.
    double w = c.width, h = c.height, ground = distance.height * 0.4;
    Colour soil = row.colour("colour", rgb(0x9a8355)), grass = row.colour("grass", rgb(0x6f7a45));
    unsigned seed = dice.next() % 1000;
    c.pixels([&](int x, int y, Colour& k) {
        double edge = ground + 8 * noise(x / 60.0, 3, 3, seed);
        if (y < edge) return;
        // z is about 6.3 at the far edge and 0.86 at the lower one. The noise is read at
        // coordinates multiplied by it, so a patch 110 / z wide measures about 18 pixels at the
        // back and 128 in front.
        double depth = (y - edge) / (h - edge), z = 1 / (0.16 + depth);  // far rows lie closer together
        double n = noise((x - w / 2) * z / 110, z * 9, 5, seed + 5),
               fine = noise((x - w / 2) * z / 14, z * 50, 2, seed + 9);
        Colour g = mix(soil, grass, std::clamp((n - 0.42) * 3.4, 0.0, 1.0));
        g = mix(darker(g, 0.22), lighter(g, 0.16), fine);
        // Haze lies over the far edge at 0.55 and thins quickly, which joins the field to the
        // mountains.
        g = mix(g, rgb(0xe6d8b0), 0.55 * std::exp(-depth * 7));
        double dim = 1 - 0.3 * std::pow(std::abs(x / w - 0.5) * 2, 3) - 0.22 * depth * depth;
        k = {g.r * dim, g.g * dim, g.b * dim, 1};
    });
    for (int i = 0; i < 130; ++i) {  // tufts and stones
        // The power of 1.5 pushes more of the tufts towards the back. v also sets their size, from
        // 0.5 there to 2.2 at the lower edge.
        double v = std::pow(dice.real(), 1.5), y = ground + 14 + v * (h - ground), x = dice.real(0, w),
               s = 0.5 + 1.7 * v;
        if (dice.below(4) == 0)
            c.oval(x, y, 4 * s, 2.3 * s).fill(rgb(0xa39a86), rgb(0x5f584b));
        else
            for (int b = -2; b < 3; ++b)
                c.curve({{x, y}, {x + b * 1.3 * s, y - 4 * s}, {x + b * 2.8 * s, y - 7 * s}}, false)
                    .stroke(fade(darker(grass, 0.25), 0.75), 0.9 * s);
    }
    for (int side : {0, 1})  // camps
        for (int i = 0; i < 3; ++i) {
            // The right camp counts from the right edge, the left from 0. Tents stand 24, 86 and
            // 148 in from the side; each further one is 6 higher and 0.14 smaller, so the row
            // recedes.
            double x = (side ? w : 0) + (side ? -1 : 1) * (24 + i * 62), y = ground + 26 - i * 6, s = 1 - i * 0.14;
            Colour k = side ? rgb(0x8c2f22) : rgb(0x34567a);
            c.at(x, y, s, s, 0, [&] {
                c.poly({{-38, 4}, {0, -42}, {38, 4}}).fill(rgb(0xe4d3a8), rgb(0x9c875c)).stroke(kInk, 1.8);
                c.poly({{-10, 4}, {0, -18}, {10, 4}}).fill(rgb(0x3a291c));
                c.rect(24, -72, 3, 76).fill(kWoodDark);
                c.curve({{27, -72}, {44, -74}, {58, -66}, {46, -56}, {27, -52}})
                    .fill(lighter(k, 0.15), k)
                    .stroke(kInk, 1.4);
            });
        }
}

/// A tree in blossom, its foot at (0, 0).
void blossom(Canvas& c, Dice& dice, double x, double y, double s, Colour petal) {
    c.at(x, y, s, s, 0, [&] {
        c.oval(0, 2, 40, 7).fill(fade(kInk, 0.25));
        c.curve({{-7, 2}, {-4, -30}, {-14, -62}, {-9, -64}, {0, -42}, {10, -66}, {15, -63}, {5, -32}, {8, 2}})
            .fill(rgb(0x5a3b28), rgb(0x2f1d14));
        for (int i = 0; i < 150; ++i) {
            // The square root spreads the petals evenly over the crown; a plain random radius
            // would crowd them in the middle.
            double a = dice.real(0, 2 * M_PI), r = std::sqrt(dice.real()), px = 46 * r * std::cos(a),
                   py = -82 + 32 * r * std::sin(a);
            // Petals at the top of the crown (y = -114) take the light tone and those at its
            // bottom (y = -50) the dark one, as if lit from above.
            Colour k = mix(darker(petal, 0.3), lighter(petal, 0.45), std::clamp(0.5 - (py + 82) / 60, 0.0, 1.0));
            c.circle(px, py, dice.real(4, 8)).fill(fade(mix(k, lighter(k, 0.5), dice.real(0, 0.5)), 0.9));
        }
    });
}

/// The land of a dungeon chapter, with the road on which the flags of "fuben_road.csb" stand. The last one's ends at a
/// palace.
void chapter(Canvas& c, const Row& row) {
    const double w = c.width, h = c.height, horizon = h * 0.33;
    // The hills reach 40 below the horizon. The ground's wavy edge lies at most 20 below it and is
    // solid 6 pixels further on, so no empty strip can show between them.
    Canvas hills(c.width, static_cast<int>(horizon + 40));
    mountains(hills, row);
    c.paint(hills);
    const Colour ground = row.colour("ground", kPaperDeep), mist = mix(row.colour("sky", kPaper), ground, 0.5);
    c.pixels([&](int x, int y, Colour& k) {
        if (y < horizon - 30) return;
        const double edge = horizon + 40 * (noise(x / 150.0, 0, 2, 5) - 0.5);
        const double patches = noise(x / 90.0, y / 26.0, 3, 9) - 0.5;
        const Colour land = darker(mix(mist, ground, std::clamp((y - horizon) / 130, 0.0, 1.0)), 0.12 + patches * 0.35);
        // Unlike mountains(), this mixes with the pixel already there, so the hills must be
        // painted before it. The edge blends over 6 pixels.
        k = mix(k, land, std::clamp((y - edge) / 6, 0.0, 1.0));
    });
    // The road's middle swings by 115 around h - 235. The stroke, the check for free ground and
    // the place of the palace all use this one curve, so a change moves them together.
    const auto roadAt = [h](double x) { return h - 235 - 115 * std::sin((x - 175) / 130 * 0.95 - 1.2); };
    // With "last" the road stops 78 before the right edge, where the palace goes. Otherwise it
    // runs 20 past the edge, as it does on the left, so that no rounded or cut end shows.
    const double end = row.has("last") ? w - 78 : w + 20;
    std::vector<Point> road;
    for (double x = -20; x < end; x += 10) road.push_back({x, roadAt(x)});
    // Three strokes on the same path make the road: a dark border, the sand on top, and a faint
    // worn track in the middle. The widest has to come first.
    c.poly(road, false).stroke(fade(kWood, 0.45), 36).stroke(rgb(0xe6d2a0), 30).stroke(fade(kWoodLight, 0.18), 8);

    Dice dice(row.name);
    for (double y = horizon + 36; y < h + 30; y += 3) {  // from the back to the front
        const double x = dice.real(0, w), s = 0.45 + 0.6 * (y - horizon) / (h - horizon);
        // y is the foot of a thing that rises upwards. Behind the road 70 of distance is enough,
        // but in front of it the thing could hide the road, so it must keep 60 plus 100 * s, or
        // 160 at full size. Testing 50 to both sides allows for its width where the road slopes.
        const auto isClear = [&](double dx) { return y < roadAt(x + dx) - 70 || y > roadAt(x + dx) + 60 + 100 * s; };
        if (!isClear(-50) || !isClear(0) || !isClear(50)) continue;
        c.oval(x, y, 52 * s, 10 * s).fill(fade(kInk, 0.16));
        // A quarter of the free places get a house, a quarter a blossoming tree, and the remaining
        // half a pine.
        if (const int what = dice.below(4); what == 0) {
            c.at(x, y, s, s, 0,
                 [&] { hall(c, 130, 96, 1 + dice.below(2), row.colour("roof", kRed), kPaperDeep, kRedDark); });
        } else if (what == 1) {
            blossom(c, dice, x, y, s * 0.7, row.colour("blossom", kCream));
        } else {
            pine(c, dice, x, y, s * 0.42, dice.below(2) * 2 - 1);
        }
    }
    // The palace is painted after the scenery, so nothing covers the end of the road.
    if (row.has("last"))
        c.at(end, roadAt(end) + 18, 1, 1, 0, [&] { hall(c, 136, 130, 2, kRed, kPaperDeep, kRedDark); });
}

/// The lord's town from a tower: mountains, the wall with its gate, roofs, a moat with a bridge, the court in front.
void town(Canvas& c, const Row& row) {
    mountains(c, row);
    Dice dice(row.name);
    double w = c.width, h = c.height, wall = h * 0.36, moat = h * 0.435, court = h * 0.5;
    const Colour haze = rgb(0xe9d8ae);
    birds(c, dice, w * 0.3, h * 0.15);
    c.rect(0, wall - h * 0.06, w, h * 0.14).fill(rgb(0xa39782), rgb(0x837863)).stroke(fade(kInk, 0.5), 1.5);
    for (int r = 0; r < 6; ++r)
        for (double x = r % 2 * 12; x < w; x += 24)
            c.rect(x, wall - h * 0.06 + r * h * 0.018, 24, h * 0.018).stroke(fade(kInk, 0.13), 1);
    for (double x = 0; x < w; x += 26)
        c.rect(x, wall - h * 0.08, 16, h * 0.025).fill(rgb(0xb0a48e), rgb(0x8a7f6a)).stroke(fade(kInk, 0.5), 1.2);
    for (double x : {0.13, 0.87})
        c.at(w * x, wall - h * 0.058, 1, 1, 0,
             [&] { hall(c, w * 0.1, h * 0.09, 1, rgb(0x66736f), rgb(0xb98a68), rgb(0x8c5038)); });
    c.at(w / 2, wall - h * 0.055, 1, 1, 0,
         [&] { hall(c, w * 0.18, h * 0.18, 2, rgb(0x55625f), rgb(0xb3573c), rgb(0x84382a)); });
    c.curve({{w * 0.474, moat}, {w * 0.474, h * 0.37}, {w * 0.5, h * 0.338}, {w * 0.526, h * 0.37}, {w * 0.526, moat}})
        .fill(rgb(0x4a3324), rgb(0x2a1a12))
        .stroke(rgb(0x6e6455), 5);
    for (int layer : {0, 1})  // the houses before the wall
        for (int i = 0; i < 16; ++i) {
            // The second row is shifted by half a house so that its roofs fill the gaps of the
            // first, and it is larger because it is nearer. The random numbers are drawn before
            // the check for the gate, so widening that gap does not move the other houses.
            double x = (i + 0.5 * layer + dice.real(-0.16, 0.16)) * w / 15.5, y = h * (0.405 + 0.028 * layer),
                   s = (0.75 + 0.3 * layer) * dice.real(0.9, 1.1);
            // No houses in the middle, which keeps the gate and the way to the bridge in sight.
            if (std::abs(x - w / 2) < w * 0.085) continue;
            Colour roof = mix(dice.below(3) ? rgb(0x56625f) : rgb(0x8a4a36), haze, 0.26 - 0.16 * layer);
            c.at(x, y, s, s, 0, [&] { hall(c, 84, 42, 1, roof, rgb(0xe0cba0), rgb(0x93513a)); });
            if (dice.below(3) == 0)
                blossom(c, dice, x + 42 * s, y + 3, 0.34 * s, dice.below(2) ? rgb(0x7d9458) : rgb(0xe2a0a0));
        }
    // The water is painted down to the lower edge of the picture, and the court then covers all
    // but a strip of it. It must come after the wall and houses, which it mirrors, and before
    // court, bridge and trees.
    lake(c, moat + h * 0.004);
    unsigned seed = dice.next() % 1000;
    c.pixels([&](int x, int y, Colour& k) {
        double side = std::abs(x / w - 0.5) * 2,
               edge = court + 5 * noise(x / 70.0, 3, 3, seed) + h * 0.018 * side * side;
        if (y < edge) return;
        // u and v are coordinates on the ground. z falls from 5 at the far edge to 0.83 at the
        // lower one, so equal steps on the ground grow on the picture towards the viewer. The
        // court reaches to about 760 in u: 152 pixels to each side at the back, 912 in front.
        double depth = (y - edge) / (h - edge), z = 1 / (0.2 + depth), u = (x - w / 2) * z, v = z * 5.6;
        double grain = noise(u / 15, z * 50, 3, seed + 9), patch = noise(u / 150, z * 6, 4, seed + 5);
        // Grass at the sides; the court of stone slabs widens towards the viewer.
        double stone = std::clamp((760 + 130 * (patch - 0.5) - std::abs(u)) / 26, 0.0, 1.0);
        Colour grass = mix(rgb(0x7c8a4c), rgb(0xa9a462), patch);
        grass = mix(darker(grass, 0.2), lighter(grass, 0.18), grain);
        // Odd rows of slabs shift by half a slab. v is positive here, so the remainder is 0 or 1.
        double shift = static_cast<int>(std::floor(v)) % 2 * 0.5, column = u / 112 + shift;
        // Distance to the nearest joint in pixels. A step in u shrinks with z, but v changes with
        // the square of z along the picture, hence the two divisions. Without them the joints
        // would grow thick in the distance.
        double joint =
            std::min(std::abs(column - std::round(column)) * 112 / z, std::abs(v - std::round(v)) * 62 / z / z);
        // Both rounded numbers stay the same across a slab, so each slab gets a single tone of its
        // own.
        Colour slab = mix(rgb(0xbfa984), rgb(0xdccaa4),
                          noise(std::round(column - 0.5) * 7.3, std::round(v - 0.5) * 3.1, 1, seed));
        slab = mix(darker(slab, 0.32), mix(slab, darker(slab, 0.1), grain), std::clamp(joint * 0.8 + 0.15, 0.0, 1.0));
        Colour g = mix(grass, slab, stone);
        g = mix(g, haze, 0.4 * std::exp(-depth * 6));
        double dim = 1 - 0.25 * side * side * side - 0.18 * depth * depth;
        if (y < edge + 3) dim *= 0.6;  // the bank
        k = {g.r * dim, g.g * dim, g.b * dim, 1};
    });
    double bridge = w * 0.042;
    // The bridge overlaps the wall's side by 2 and the court by 12, so no water shows at its ends.
    c.poly({{w / 2 - bridge * 0.8, moat - 2},
            {w / 2 + bridge * 0.8, moat - 2},
            {w / 2 + bridge * 1.5, court + 12},
            {w / 2 - bridge * 1.5, court + 12}})
        .fill(rgb(0xd6c6a2), rgb(0xc4b08a))
        .stroke(fade(kInk, 0.6), 1.5);
    for (int side : {-1, 1})
        for (int i = 0; i < 6; ++i) {
            double t = i / 5.0, x = w / 2 + side * bridge * (0.8 + 0.7 * t), y = moat - 2 + (court + 14 - moat) * t,
                   s = 0.6 + 0.5 * t;
            // Six posts carry five rails. A rail ends at the next post: the width grows by 0.7 / 5
            // = 0.14 of the bridge and the height by a fifth of its length.
            if (i < 5)
                c.poly({{x, y - 9 * s}, {x + side * bridge * 0.14, y - 9 * s + (court + 14 - moat) / 5}}, false)
                    .stroke(rgb(0xa9321f), 3 * s);
            c.rect(x - 2.5 * s, y - 14 * s, 5 * s, 15 * s, 1).fill(rgb(0xc8432c), rgb(0x7c2418)).stroke(kInk, 1);
        }
    for (int i = 0; i < 14; ++i) {  // trees along the court, the near ones larger
        int side = i % 2 ? 1 : -1;
        // i / 2 is a whole division, so two trees share one t, one on either side. Squaring t
        // widens the distances between the pairs towards the viewer.
        double t = i / 2 / 6.0, y = court + 16 + (h * 0.4) * t * t;
        double x = w / 2 + side * w * (0.36 + 0.16 * t) + dice.real(-14, 14);
        blossom(c, dice, x, y, 0.42 + 0.75 * t, i % 4 < 2 ? rgb(0xe59a9c) : rgb(0x86a05c));
    }
}

// ---- the street, seen from above at an angle: two steps right are one step down ----

void diamond(Canvas& c, double x, double y, double w, double h) {
    // This only lays the path; the caller fills or strokes it afterwards.
    c.poly({{x, y - h / 2}, {x + w / 2, y}, {x, y + h / 2}, {x - w / 2, y}});
}

/// A place in a formation: a ring on the ground with its name; "glow" makes the light run.
void cell(Canvas& c, const Row& row) {
    // "left" and "below" keep room free at those sides of the picture, and the ring is centred in
    // what remains. The pulse runs through one whole sine wave as moment() goes from 0 to 1, so
    // the series closes without a jump.
    double left = row.number("left"), w = c.width - left, h = c.height - row.number("below"), x = left + w / 2,
           pulse = row.has("glow")  ? 0.5 + 0.5 * std::sin(2 * M_PI * moment(row))
                   : row.has("lit") ? 1
                                    : 0.25;
    Colour k = row.colour("colour", kBlue);
    c.oval(x, h / 2, w / 2 - 6, h / 2 - 5)
        .glow(fade(k, 0.25 + 0.35 * pulse), fade(darker(k, 0.2), 0.55), 0.5, 0.5, 0.55);
    c.halo(fade(lighter(k, 0.4), 0.45 * pulse), 5)
        .stroke(fade(kWoodDark, 0.8), 5)
        .stroke(lighter(k, 0.3 + 0.4 * pulse), 3);
    c.oval(x, h / 2, w / 2 - 16, h / 2 - 11).stroke(fade(lighter(k, 0.6), 0.7), 1.3);
    // Squeezing the text to 0.62 of its height makes the name lie flat on the ground like the
    // ring.
    c.at(x, h / 2, 1, 0.62, 0,
         [&] { c.text(row.label, 0, 0, h * 0.62, fade(kCream, 0.95), fade(darker(k, 0.6), 0.9), 2.4); });
}

/// A heap of gold ingots, higher the later it stands in its series.
void heap(Canvas& c, const Row& row) {
    // The lowest row has as many ingots as there are layers and each row above one fewer, so index
    // 2 gives 3 + 2 + 1 = 6. For a width of 341 the scale s is then 1 and the lowest ingots stand
    // 66 apart. A longer series shrinks them to fit.
    int layers = row.index + 1;
    double s = c.width / (layers + 2.5) / 62;
    for (int y = 0; y < layers; ++y)
        for (int x = 0; x <= layers - y - 1; ++x)
            c.at(c.width / 2.0 + (x - (layers - y - 1) / 2.0) * 66 * s,
                 c.height / 2.0 + ((layers - 1) / 2.0 - y) * 38 * s, s * 0.8, s * 0.8, 0,
                 [&] { drawThing(c, "ingot", kNone); });
}

/// The chequered line across a course.
void finish(Canvas& c, const Row&) {
    double s = c.width / 2.0;
    // Two squares fill the width. The last row may run over the lower edge, so the height need not
    // be a multiple of s.
    for (int y = 0; y * s < c.height; ++y)
        for (int x = 0; x < 2; ++x) c.rect(x * s, y * s, s, s).fill((x + y) % 2 ? kCream : kRed);
}

/// An arrow lying on the street; dir is upRight, downLeft, upLeft or downRight.
void pointer(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    std::string dir = row.hint("dir");
    // "up" must stand at the beginning and "Right" may stand anywhere. A text with neither points
    // down and to the left.
    double right = dir.find("Right") != dir.npos ? 1 : -1, up = dir.find("up") == 0 ? 1 : -1;
    Colour k = row.colour("colour", kGold);
    if (row.has("plate")) {
        diamond(c, w / 2, h / 2 + 3, w - 6, h - 10);
        c.fill(fade(kInk, 0.4));
        diamond(c, w / 2, h / 2, w - 6, h - 10);
        c.fill(rgb(0x9a2f20), rgb(0x5e1a12)).stroke(kGold, 2.6);
    }
    cairo_matrix_t iso;  // x runs along the arrow, y across it
    // The x axis goes half the picture right or left and half up or down, and the y axis goes
    // across it. For upRight the tip at (0.36, 0) lands 0.18 of the width right of the middle and
    // 0.18 of the height above it.
    cairo_matrix_init(&iso, right * w / 2, -up * h / 2, right * w / 2, up * h / 2, w / 2, h / 2);
    cairo_save(c.cr);
    cairo_transform(c.cr, &iso);
    c.poly({{-0.3, -0.1}, {0.02, -0.1}, {0.02, -0.25}, {0.36, 0}, {0.02, 0.25}, {0.02, 0.1}, {-0.3, 0.1}});
    // Cairo keeps the path when the state is restored. Going back before stroking gives the
    // outline an even width; under the slanted matrix it would be distorted.
    cairo_restore(c.cr);
    if (row.has("lit")) c.halo(fade(kGoldLight, 0.8), 7);
    // The fill comes after the stroke and covers its inner half, which leaves a thinner border
    // outside the arrow.
    c.stroke(kWoodDark, 5).fill(lighter(k, 0.5), k);
}

/// A banner on its pole. They take the upper "tall" of the picture, the cloth alone "cloth", and of its width "wide"
/// points on the side to which the cloth flies.
void banner(Canvas& c, const Row& row) {
    const double w = row.number("wide", c.width), lean = row.has("east") ? 1 : -1;
    // The cloth's part is pushed to the side it flies to. In a picture 100 wide with "wide" 60,
    // the middle is 70 with "east" and 30 without, so it takes 40 to 100 or 0 to 60.
    const double middle = (c.width + lean * (c.width - w)) / 2;
    // The cloth is drawn in the upper half or so of h, hence the doubling: "cloth" then gives
    // roughly its lower end as a share of the picture.
    const double foot = c.height * row.number("tall", 1), h = c.height * row.number("cloth", 0.5) * 2;
    Colour k = row.colour("colour", kRed);
    // A negative lean mirrors pole and cloth. The label is written outside this block, or its
    // signs would be mirrored too.
    c.at(middle, 0, lean, 1, 0, [&] {
        c.rect(-w * 0.38, h * 0.04, w * 0.07, foot * 0.98 - h * 0.04, 2).fill(kWoodLight, kWoodDark).stroke(kInk, 1.3);
        c.circle(-w * 0.345, h * 0.045, w * 0.06).fill(kGoldLight, kGold).stroke(kInk, 1.2);
        c.curve({{-w * 0.31, h * 0.1},
                 {0, h * 0.06},
                 {w * 0.42, h * 0.14},
                 {w * 0.34, h * 0.32},
                 {w * 0.44, h * 0.5},
                 {w * 0.05, h * 0.5},
                 {-w * 0.31, h * 0.56}})
            .fill(lighter(k, 0.22), darker(k, 0.28))
            .stroke(kInk, 1.6);
    });
    c.text(row.label, middle + lean * w * 0.05, h * 0.31, h * 0.28, kGoldLight, darker(k, 0.6), 1.6);
}

}  // namespace

// The painters are local to this source, so this table is the way to reach them. Helpers such as
// hall() or lake() are left out because they take other arguments; a new kind of picture needs a
// function of a canvas and a row, and an entry here.
Painters placePainters() {
    return {{"landscape", landscape},     {"parchment", parchment}, {"interior", interior}, {"building", building},
            {"battlefield", battlefield}, {"town", town},           {"chapter", chapter},   {"pointer", pointer},
            {"banner", banner},           {"cell", cell},           {"heap", heap},         {"finish", finish}};
}

}  // namespace art
