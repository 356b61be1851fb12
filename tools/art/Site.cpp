/*
 * Paints the buildings, walls, ground, props and plants of a scene as flat vector shapes on one
 * canvas. A painter takes a Site, which supplies the canvas, the colours, the dice and the mapping
 * from ground x, y and height to canvas points, and a Piece, which says where and how big. There
 * is no depth test, so what is painted later covers what came before, and the order of calls
 * inside a painter matters. Halls paint their walls first, and the eaves height this returns
 * places the roof. Larger x and y lie nearer the viewer.
 */
#include "Site.h"

namespace art {

// The second argument of each call is the colour handed over as the default for that name.
Look::Look(const Row& row)
    : roof(row.colour("roof", rgb(0x56666a))),
      wall(row.colour("wall", rgb(0xe8d5a8))),
      post(row.colour("post", rgb(0x9c3422))),
      leaf(row.colour("leaf", rgb(0x6f8c48))),
      blossom(row.colour("blossom", rgb(0xe59a9c))),
      livery(row.colour("livery", kRed)) {}

// Traces a horizontal rectangle centred on x, y at height z and returns the canvas, so that
// callers can chain fill and stroke. A width of 1 reaches 0.5 to either side.
Canvas& Site::level(double x, double y, double wide, double deep, double z) const {
    const double w = wide / 2, d = deep / 2;
    return c.poly({at(x - w, y - d, z), at(x + w, y - d, z), at(x + w, y + d, z), at(x - w, y + d, z)});
}

namespace {

constexpr Colour kEdge = fade(kInk, 0.85), kShade = fade(kInk, 0.2), kGloom = rgb(0x33201a);
// Heights are in points while wide and deep are in ground units, so the two must not be mixed.
constexpr double kPlinth = 4;  // points

Canvas& line(Canvas& c, Point from, Point to) { return c.poly({from, to}, false); }

// The dark stroke goes first and is 1.4 wider, which leaves a 0.7 outline on either side of the
// coloured one. Heights are subtracted because canvas y grows downwards.
void pole(Canvas& c, Point foot, double high, Colour colour, double thick = 2) {
    line(c, foot, {foot.x, foot.y - high}).stroke(kEdge, thick + 1.4).stroke(colour, thick);
}

/// Runs `body(length, isFront)` on the two sides that can be seen.
template <class F>
void sides(const Site& s, const Piece& p, F&& body) {
    // This is the corner nearest the viewer. Both visible sides end there: the front runs along x
    // and the other along y, so in the body x goes from 0 at the far end to length at this corner,
    // with the foot of the side at y 0.
    const Point corner{p.x + p.wide / 2, p.y + p.deep / 2};
    s.upright({corner.x - p.wide, corner.y}, corner, p.up, [&](double length) { body(length, true); });
    s.upright({corner.x, corner.y - p.deep}, corner, p.up, [&](double length) { body(length, false); });
}

/// Runs `body` with the piece's foot as the origin and 100 as its height.
template <class F>
void standing(const Site& s, const Piece& p, double shadow, F&& body) {
    // The scale is high / 100, so shapes in the body, line widths included, grow with the piece.
    // For a height of 50, a stroke of 4 comes out 2 wide. The shadow is in the same units and is
    // left out at 0.
    const Point foot = s.at(p.x, p.y, p.up);
    s.c.at(foot.x, foot.y, p.high / 100, p.high / 100, 0, [&] {
        if (shadow > 0) s.c.oval(shadow * 0.2, 0, shadow, shadow * 0.42).fill(kShade);
        body();
    });
}

// Works on its own copy of the piece. The growth is the total, so 0.08 adds 0.04 to each side,
// while high and colour replace the old values instead of adding to them.
Piece grown(Piece p, double by, double high, Colour colour) {
    p.wide += by, p.deep += by, p.high = high, p.colour = colour;
    return p;
}

// --- Halls ---

void lampion(Canvas& c, Point at, double r, Colour colour) {
    // The halo comes first so that the cord and the lamp body lie on top of it.
    c.circle(at.x, at.y, r * 2.6).glow(rgb(0xffc56a, 0.36), rgb(0xffc56a, 0), 0.5, 0.5, 0.5);
    line(c, {at.x, at.y - r * 1.5}, {at.x, at.y + r * 1.8}).stroke(kGoldDark, r * 0.35);
    c.oval(at.x, at.y, r, r * 1.05).glow(rgb(0xffc060), colour, 0.45, 0.45, 0.5).stroke(kEdge, 0.8);
}

// Paints one section of a wall whose foot is at y 0. The letter picks the filling: w a window, d a
// double door, a dot bare wall, and any other letter a dark opening, to which c adds a counter and
// f a flame.
void bay(Canvas& c, char what, double left, double wide, double high) {
    const double middle = left + wide / 2;
    if (what == 'w') {
        // The width is capped at 15 but leaves 3 of wall on each side, so a bay must be wider than
        // 6 to have a window. The window spans from 0.7 of the wall height down to 0.32.
        const double w = std::min(wide - 6, 15.0), top = -high * 0.7, h = high * 0.38;
        c.rect(middle - w / 2, top, w, h).fill(rgb(0xffe29a), rgb(0xdc9f48)).stroke(kWoodDark, 1.2);
        for (double bar : {-w / 6, w / 6}) c.rect(middle + bar - 0.4, top, 0.8, h).fill(kWood);
        c.rect(middle - w / 2, top + h / 2 - 0.4, w, 0.8).fill(kWood);
    } else if (what == 'd') {
        const double w = std::min(wide - 4, 16.0), h = high * 0.74;
        c.rect(middle - w / 2, -h, w, h).fill(rgb(0x5c2416), rgb(0x8a3a22)).stroke(kWoodDark, 1.2);
        c.rect(middle - 0.5, -h, 1, h).fill(kWoodDark);
        for (double knob : {-2.4, 2.4}) c.circle(middle + knob, -h * 0.45, 1).fill(kGoldLight);
    } else if (what != '.') {
        // An opening fills its whole bay, since the posts that storey paints afterwards cover the
        // seams.
        c.rect(left, -high, wide, high).fill(kGloom, what == 'o' ? kWood : rgb(0xe8a04a));
        if (what == 'c') c.rect(left, -high * 0.32, wide, high * 0.32).fill(kWoodLight, kWood).stroke(kWoodDark, 1);
        if (what == 'f') c.at(middle, -high * 0.3, 0.2, 0.2, 0, [&] { drawThing(c, "flame", kNone); });
    }
}

/// The walls, on a plinth where they stand on the ground. Gives the height of the eaves.
double storey(const Site& s, Piece p) {
    // A hall on the ground gets a shadow and a plinth, and the walls then start on top of the
    // plinth. With a height of 30 the eaves are at 34; a storey that is already raised gets
    // neither and ends at up + 30.
    if (p.up == 0) {
        s.level(p.x + 0.06, p.y + 0.02, p.wide + 0.2, p.deep + 0.16).fill(kShade);
        piece::block(s, grown(p, 0.08, kPlinth, kStone));
        p.up = kPlinth;
    }
    sides(s, p, [&](double length, bool front) {
        // The front has one bay for each letter of text, so text must not be empty: the length is
        // divided by its size and a shallow side looks at its first letter. The other side gets
        // two windows when deeper than 0.62, otherwise an opening or a window to match the front.
        const std::string_view bays = front ? p.text : p.deep > 0.62 ? "ww" : p.text[0] == 'o' ? "o" : "w";
        const double each = length / static_cast<double>(bays.size());
        s.c.rect(0, -p.high, length, p.high).fill(s.lit(s.look.wall, front));
        s.c.rect(0, -p.high * 0.2, length, p.high * 0.2).fill(fade(kInk, 0.2));
        double left = 0;
        for (char what : bays) bay(s.c, what, left, each, p.high), left += each;
        // Posts go on after the bays to cover their joints. The extra 1 in the limit lets the last
        // post, at length, be painted even if the repeated addition ends slightly above it.
        for (double x = 0; x < length + 1; x += each) s.c.rect(x - 1.2, -p.high, 2.4, p.high).fill(s.look.post);
        // The shade cast by the eaves fades out over the upper 45 percent of the wall, and has to
        // lie over bays and posts alike.
        s.c.rect(0, -p.high, length, p.high * 0.45).fill(fade(kInk, 0.55), fade(kInk, 0));
        s.c.rect(-0.6, -p.high, length + 1.2, p.high).stroke(kEdge, 0.9);
    });
    return p.up + p.high;
}

/// A roof that sags between ridge and eaves, with lifted corners.
struct Roof {
    // Both are references, so the site and the piece must outlive the roof. The defaults below
    // read them, so they must stay declared first.
    const Site& s;
    const Piece& p;
    double eaves;  // their height
    double ridge;  // half its length
    // Half the length at the eaves, with an overhang of 0.11 beyond the wall, and how far the
    // corners turn up. The gabled and stepped halls pass their own values for both.
    double along = p.wide / 2 + 0.11, lift = 6;
    // Half the depth with the same overhang, and the height from eaves to ridge. Deeper halls get
    // higher roofs: a depth of 0.5 gives 11 + 13 = 24.
    double across = p.deep / 2 + 0.11, rise = 11 + p.deep * 26;
    Colour colour = p.colourOr(s.look.roof);

    // The order matters: half() and on() test for the two long slopes with slope <= kBack. Near
    // and far refer to the ends at larger and smaller x.
    enum Slope { kFront, kBack, kNearEnd, kFarEnd };

    /// Half the width of a slope; t goes from the eaves (0) to the ridge (1).
    double half(Slope slope, double t) const { return slope <= kBack ? std::lerp(along, ridge, t) : across * (1 - t); }
    /// u goes from -1 to 1 across the slope.
    Point on(Slope slope, double u, double t) const {
        // The squared part of the climb makes the sag: halfway up, t = 0.5 gives 0.375 of the rise
        // instead of 0.5. The fourth power keeps the lift near the corners, as u = 0.5 gets a
        // sixteenth of it, and it dies away towards the ridge.
        const double z = eaves - 1 + rise * t * (0.5 + 0.5 * t) + lift * std::pow(u, 4) * (1 - t) * (1 - t);
        const double side = slope == kFront || slope == kNearEnd ? 1 : -1;
        // A long slope takes its y from the half width of an end, and an end takes its x from that
        // of a long slope. Neighbouring slopes therefore have the same points along their common
        // edge and leave no gap.
        return slope <= kBack ? s.at(p.x + u * half(slope, t), p.y + side * half(kNearEnd, t), z)
                              : s.at(p.x + side * half(kFront, t), p.y + u * half(slope, t), z);
    }
    /// Adds the line between two (u, t).
    void trace(std::vector<Point>& path, Slope slope, Point from, Point to) const {
        // The Points hold u in x and t in y. A step of 0.125 is exact in binary, so i reaches
        // exactly 1 and both ends are included, nine points in all.
        for (double i = 0; i <= 1; i += 0.125)
            path.push_back(on(slope, std::lerp(from.x, to.x, i), std::lerp(from.y, to.y, i)));
    }
    void beam(Slope slope, Point from, Point to, double thick) const {
        std::vector<Point> path;
        trace(path, slope, from, to);
        s.c.poly(path, false).stroke(kEdge, thick + 1.6).stroke(lighter(colour, 0.34), thick);
    }
    void cover(Slope slope) const {
        std::vector<Point> path;
        // The outline goes down the left edge, along the eaves and up the right edge; filling it
        // closes it along the ridge.
        trace(path, slope, {-1, 1}, {-1, 0});
        trace(path, slope, {-1, 0}, {1, 0});
        trace(path, slope, {1, 0}, {1, 1});
        const Colour tiles = s.lit(colour, slope == kFront);
        s.c.poly(path).fill(lighter(tiles, 0.22), darker(tiles, 0.12)).stroke(kEdge, 1);
        const double width = half(slope, 0);
        // Lines between the tiles keep a constant distance from the middle of the slope, so they
        // run straight up instead of converging with the edges.
        for (double at = 0.04 - width; at < width; at += 0.075) {
            path.clear();
            // A line stops where the narrowing slope no longer reaches it. On an end with a half
            // width of 0.4, the line at 0.22 has its last point at t = 0.375, where the half width
            // is 0.25. The test also prevents a division by zero at the tip of an end.
            for (double t = 0; t <= 1 && std::abs(at) < half(slope, t); t += 0.125)
                path.push_back(on(slope, at / half(slope, t), t));
            s.c.poly(path, false).stroke(fade(kInk, 0.3), 1.1);
        }
        // The eaves beam is painted for the two slopes that face the viewer.
        if (slope == kFront || slope == kNearEnd) beam(slope, {-1, 0}, {1, 0}, 1.1);
    }
    void crown(Colour ornament) const {
        beam(kFront, {-1, 1}, {1, 1}, 2.6);
        for (double u : {-1, 1}) {
            const Point end = on(kFront, u, 1);
            s.c.oval(end.x, end.y - 2.5, 1.9, 3.2).fill(ornament).stroke(kEdge, 0.9);
        }
    }
};

void hipRoof(const Roof& roof) {
    // Slopes turned away come first so that the facing ones cover them. The beams follow, hiding
    // the joints, and the crown sits over their upper ends. The hip between the back and the far
    // end gets no beam.
    for (auto slope : {Roof::kBack, Roof::kFarEnd, Roof::kNearEnd, Roof::kFront}) roof.cover(slope);
    roof.beam(Roof::kBack, {1, 0}, {1, 1}, 1.6);
    for (double u : {-1, 1}) roof.beam(Roof::kFront, {u, 0}, {u, 1}, 1.6);
    roof.crown(kGold);
}

// --- Trees ---

/// Balls of leaves in an oval, lighter towards the sun.
void foliage(const Site& s, Point middle, double rx, double ry, Colour colour) {
    // Positions are kept in a unit circle and stretched by rx and ry when painted, because both
    // passes below need the same places.
    std::vector<Point> balls;
    for (int i = 0; i < 26; ++i) {
        // The first ball lies on the rim and later ones move inwards, to about 0.2 at the end, so
        // the inner balls overlap the outer. The square root spreads them evenly over the area
        // instead of crowding the middle.
        const double turn = i * 2.4 + s.dice.real(0, 0.7), far = std::sqrt(1 - i / 26.0);
        balls.push_back({far * std::cos(turn), far * std::sin(turn)});
    }
    const double r = (rx + ry) * 0.2;
    // The dark, larger discs must all be down before the first coloured ball. Done ball by ball,
    // the outlines would cut across the crown instead of showing round its edge.
    for (Point b : balls) s.c.circle(middle.x + b.x * rx, middle.y + b.y * ry, r + 1.8).fill(darker(colour, 0.62));
    for (Point b : balls) {
        // Balls higher up and to the left are lighter. Before the dice, the top of the crown gets
        // 0.5 + 0.4 = 0.9 and the bottom 0.1.
        const double sun = std::clamp(0.5 - b.y * 0.4 - b.x * 0.2 + s.dice.real(-0.12, 0.12), 0.0, 1.0);
        s.c.circle(middle.x + b.x * rx, middle.y + b.y * ry, r)
            .fill(mix(darker(colour, 0.3), lighter(colour, 0.36), sun));
        s.c.circle(middle.x + b.x * rx - r * 0.3, middle.y + b.y * ry - r * 0.4, r * 0.3).fill(fade(kCream, sun * 0.4));
    }
}

// For trees, wide and deep give the patch in which they may stand, not their size, which comes
// from high. A width of 0.4 moves the tree up to 0.2 either way and shortens it by up to a fifth.
Piece strayed(const Site& s, Piece p) {
    p.x += p.wide * s.dice.real(-0.5, 0.5);
    p.y += p.deep * s.dice.real(-0.5, 0.5);
    p.high *= 1 - p.wide * s.dice.real(0, 0.5);
    return p;
}

void trunk(Canvas& c) {
    c.poly({{-6, 1}, {-3, -24}, {-14, -52}, {-9, -54}, {0, -36}, {9, -56}, {14, -53}, {4, -24}, {6, 1}})
        .fill(kWoodLight, kWood)
        .stroke(kEdge, 1.6);
}

}  // namespace

// --- Halls ---

void piece::hipped(const Site& s, const Piece& p) {
    // The ridge is shorter than the hall, which makes the ends slope: a width of 1 and a depth of
    // 0.8 give half a ridge of 0.5 - 0.24 = 0.26. The minimum of 0.05 keeps a ridge on square
    // halls. The walls are painted while the arguments are worked out, so before the roof.
    hipRoof({s, p, storey(s, p), std::max(p.wide / 2 - p.deep * 0.3, 0.05)});
}

// A ridge of almost no length brings the four slopes together in a point.
void piece::spired(const Site& s, const Piece& p) { hipRoof({s, p, storey(s, p), 0.001}); }

void piece::gabled(const Site& s, const Piece& p) {
    const double along = p.wide / 2 + 0.05;
    // With ridge and along equal, the long slopes do not narrow and the ends stay upright. The 2
    // is a small lift at the corners.
    const Roof roof{s, p, storey(s, p), along, along, 2};
    roof.cover(Roof::kBack);
    const double end = p.x + p.wide / 2;
    // The triangle of wall under the roof at the near end. It goes between the two slopes, so that
    // it covers the inside of the back one and the front one overlaps it.
    s.c.poly({s.at(end, p.y - p.deep / 2, roof.eaves - 1), s.at(end, p.y - p.deep / 2, roof.eaves + 3),
              s.at(end, p.y, roof.eaves + roof.rise - 2), s.at(end, p.y + p.deep / 2, roof.eaves - 1)})
        .fill(darker(s.lit(s.look.wall, false), 0.3), s.lit(s.look.wall, false));
    roof.cover(Roof::kFront);
    roof.beam(Roof::kBack, {1, 0}, {1, 1}, 1.8);
    for (double u : {-1, 1}) roof.beam(Roof::kFront, {u, 0}, {u, 1}, 1.8);
    roof.crown(lighter(roof.colour, 0.34));
}

void piece::stepped(const Site& s, const Piece& p) {
    // The roof ends flush with the walls and has no lift, so the stepped gables can close it off.
    const Roof roof{s, p, storey(s, p), p.wide / 2, p.wide / 2, 0};
    const auto gable = [&](double x) {
        s.upright({x, p.y - p.deep / 2}, {x, p.y + p.deep / 2}, roof.eaves, [&](double length) {
            const double step = length / 5;
            for (int i = 0; i < 5; ++i) {
                // The middle step is the tallest, 4 above the rise, and each step outwards loses
                // 29 percent of that height, giving factors of 0.42, 0.71, 1, 0.71 and 0.42.
                const double top = -(roof.rise + 4) * (1 - std::abs(i - 2) * 0.29);
                s.c.rect(i * step - 0.3, top, step + 0.6, 1 - top).fill(s.lit(s.look.wall, false));
                s.c.rect(i * step - 1.5, top - 2, step + 3, 3.2, 1).fill(roof.colour).stroke(kEdge, 0.9);
            }
            for (double edge : {0.0, length}) line(s.c, {edge, 0}, {edge, -roof.rise * 0.42}).stroke(kEdge, 0.9);
        });
    };
    // The far gable must be painted before the slopes that partly hide it, and the near one after
    // them.
    gable(p.x - p.wide / 2);
    roof.cover(Roof::kBack), roof.cover(Roof::kFront);
    roof.beam(Roof::kFront, {-1, 1}, {1, 1}, 2.4);
    gable(p.x + p.wide / 2);
}

// --- Walls ---

void piece::block(const Site& s, const Piece& p) {
    const Colour colour = p.colourOr(kStone);
    sides(s, p, [&](double length, bool front) {
        s.c.rect(0, -p.high, length, p.high).fill(darker(s.lit(colour, front), 0.1)).stroke(fade(kInk, 0.6), 0.9);
    });
    // The top is painted at up + high, so blocks can be stacked by giving the upper one the height
    // where the lower one ends.
    s.level(p.x, p.y, p.wide, p.deep, p.up + p.high).fill(lighter(colour, 0.2)).stroke(fade(kInk, 0.6), 0.9);
}

void piece::rampart(const Site& s, const Piece& p) {
    const Colour brick = p.colourOr(rgb(0xa39782));
    sides(s, p, [&](double length, bool front) {
        const Colour side = s.lit(brick, front);
        s.c.rect(0, -p.high, length + 0.5, p.high).fill(side, darker(side, 0.22));
        s.c.inside([&] {
            // Courses are 7 high with bricks 16 long, and odd courses start at -8 to stagger the
            // joints. Bricks run past the edges of the side and rely on inside to hold them to it.
            for (int course = 0; course * 7 < p.high; ++course)
                for (double x = course % 2 * -8; x < length; x += 16)
                    s.c.rect(x, -7 * (course + 1), 16, 7)
                        .fill(fade(kCream, s.dice.real(0, 0.12)))
                        .stroke(fade(kInk, 0.18), 0.8);
        });
        line(s.c, {0, 0}, {length, 0}).stroke(kEdge, 1);
        // A gateway is painted on the front alone, and when there is text. The text "water" turns
        // the lower colour of the passage to water.
        if (!front || p.text.empty()) return;
        const double wide = p.high * 0.8;
        s.c.rect(0, -p.high, length, p.high).inside([&] {
            // The rounded rectangle is twice as high as the wall, so its lower corners fall below
            // the foot, outside the shape set just before, and what remains is an arch.
            s.c.rect((length - wide) / 2, -p.high * 0.76, wide, p.high * 2, wide / 2)
                .stroke(kEdge, 8)
                .stroke(lighter(kStone, 0.3), 6)
                .fill(kInk, p.text == "water" ? kWater : rgb(0xffd98c));
        });
    });
    s.level(p.x, p.y, p.wide + 0.01, p.deep, p.high).fill(lighter(brick, 0.3));
    // Battlements stand in two rows, the back one first so that the front one covers it. They are
    // 0.25 apart and 0.15 wide, so a width of 1 gets four in a row.
    for (double y : {p.y - p.deep / 2 + 0.03, p.y + p.deep / 2 - 0.03})
        for (double x = 0.125 - p.wide / 2; x < p.wide / 2; x += 0.25)
            block(s, {block, p.x + x, y, 0.15, 0.06, 6, "", brick, p.high});
}

void piece::wall(const Site& s, const Piece& p) {
    block(s, grown(p, 0.04, p.high, s.look.wall));
    // The coping is wider than the wall beneath and 2 high, and starts where a wall on the ground
    // ends.
    Piece coping = grown(p, 0.08, 2, s.look.roof);
    coping.up = p.high;
    block(s, coping);
}

void piece::fence(const Site& s, const Piece& p) {
    const Colour wood = p.colourOr(rgb(0xa9763f));
    // The fence runs from the smallest corner to the largest, so a piece with no depth gives a
    // fence along x, and one with both sizes a slanting one.
    const Point from{p.x - p.wide / 2, p.y - p.deep / 2}, to{p.x + p.wide / 2, p.y + p.deep / 2};
    s.upright(from, to, p.up, [&](double length) {
        for (double rail : {0.35, 0.75})
            line(s.c, {0, -p.high * rail}, {length, -p.high * rail}).stroke(kEdge, 2.4).stroke(wood, 1.2);
        // Rounding the number of gaps up keeps them at 11 or less and puts a post at both ends: a
        // length of 50 gives 5 gaps of 10.
        const double each = length / std::ceil(length / 11);
        for (double x = 0; x < length + 1; x += each) pole(s.c, {x, 0}, p.high, wood, 1.8);
    });
}

// --- On the ground ---

void piece::soil(const Site& s, const Piece& p) {
    const Colour earth = p.colourOr(rgb(0xc2a672));
    s.flat(p.x, p.y, [&] {
        // On the flat canvas one ground unit is 100, so half the width is wide * 50.
        s.c.rect(-p.wide * 50, -p.deep * 50, p.wide * 100, p.deep * 100, 6).fill(earth).stroke(darker(earth, 0.2), 2);
    });
}

void piece::paving(const Site& s, const Piece& p) {
    const Colour slab = p.colourOr(rgb(0xa59c84));
    // About six slabs go to a ground unit, rounded so that whole ones fill the area. The loops
    // start at 0.5 to reach the centres: three slabs lie at -1/3, 0 and 1/3 of the width.
    const double across = std::round(p.wide * 6), down = std::round(p.deep * 6);
    s.level(p.x, p.y, p.wide, p.deep).fill(slab);
    for (double i = 0.5; i < across; ++i)
        for (double j = 0.5; j < down; ++j)
            s.level(p.x + p.wide * (i / across - 0.5), p.y + p.deep * (j / down - 0.5), p.wide / across, p.deep / down)
                .fill(fade(kCream, s.dice.real(0, 0.14)))
                .stroke(fade(kInk, 0.12), 0.8);
}

void piece::mat(const Site& s, const Piece&) {
    // The place and size are fixed in the site's own coordinates; the piece is not used.
    s.level(0, 0.25, 0.26, 0.54).fill(lighter(s.look.livery, 0.1)).stroke(kGoldLight, 1.2);
}

void piece::crops(const Site& s, const Piece& p) {
    const Colour plant = p.colourOr(lighter(s.look.leaf, 0.12));
    soil(s, grown(p, 0, 0, rgb(0x977448)));
    // Rows go from the back forwards, so nearer plants overlap those behind.
    for (double y = 0.1 - p.deep / 2; y < p.deep / 2 - 0.05; y += 0.16)
        for (double x = 0.08 - p.wide / 2; x < p.wide / 2 - 0.04; x += 0.1) {
            const Point at = s.at(p.x + x, p.y + y, 2);
            s.c.oval(at.x, at.y, 3.6, 3).fill(lighter(plant, s.dice.real(0, 0.25))).stroke(darker(plant, 0.5), 0.7);
        }
}

void piece::flowers(const Site& s, const Piece& p) {
    for (int i = 0; i < 22; ++i) {
        const Point at = s.at(p.x + p.wide * s.dice.real(-0.5, 0.5), p.y + p.deep * s.dice.real(-0.5, 0.5));
        s.c.oval(at.x, at.y, 4.2, 2.6).fill(darker(s.look.leaf, s.dice.real(0.05, 0.3)));
        // Two leaves out of three carry a flower.
        if (i % 3) s.c.circle(at.x, at.y - 2, 1.7).fill(lighter(p.colourOr(s.look.blossom), s.dice.real(0, 0.6)));
    }
}

void piece::pond(const Site& s, const Piece& p) {
    s.flat(p.x, p.y, [&] {
        s.c.oval(0, 0, p.wide * 50, p.deep * 50).stroke(kEdge, 10).stroke(kStone, 7).glow(lighter(kWater, 0.2), kWater);
    });
    // The patch is small enough that leaf centres stay on the water: the farthest corner is 0.275
    // of the width and 0.25 of the depth from the middle, inside the oval.
    flowers(s, {flowers, p.x + p.wide * 0.1, p.y, p.wide * 0.35, p.deep * 0.5});
}

// --- What stands about ---

void piece::awning(const Site& s, const Piece& p) {
    const double left = p.x - p.wide / 2, back = p.y - p.deep / 2, front = back + p.deep, low = p.high - p.deep * 14;
    for (double x : {left, left + p.wide})
        pole(s.c, s.at(x, back), p.high, kWoodLight, 1.2), pole(s.c, s.at(x, front), low, kWoodLight, 1.2);
    // The count is odd, so both outer stripes have the coloured cloth: a width of 0.5 gives 2 * 2
    // + 1 = 5.
    const int stripes = static_cast<int>(p.wide * 5) * 2 + 1;
    for (int i = 0; i < stripes; ++i) {
        const double a = left + p.wide * i / stripes, b = a + p.wide / stripes;
        const Colour cloth = i % 2 ? kCream : p.colourOr(kRed);
        s.c.poly({s.at(a, back, p.high), s.at(b, back, p.high), s.at(b, front, low), s.at(b, front, low - 3),
                  s.at((a + b) / 2, front, low - 5), s.at(a, front, low - 3), s.at(a, front, low)})
            .fill(lighter(cloth, 0.15), darker(cloth, 0.1))
            .stroke(fade(kInk, 0.55), 0.8);
    }
}

void piece::tent(const Site& s, const Piece& p) {
    const Colour cloth = p.colourOr(kPaper);
    // Dividing by high cancels the scale that standing applies, so the radius on the canvas is
    // wide * 45 points however high the tent is. High must not be 0.
    const double r = p.wide * 45 * 100 / p.high;
    standing(s, p, r * 1.15, [&] {
        // Goes round the tent from the left at 0, past the front at a quarter turn, to the right
        // at half a turn. Halving the sine flattens the circle for the view from above.
        const auto rim = [&](double turn, double wider, double y) {
            return Point{-r * wider * std::cos(turn), y + r * wider * std::sin(turn) / 2};
        };
        constexpr double kPanel = M_PI / 7;
        for (int i = 0; i < 7; ++i) {
            const double a = i * kPanel, b = a + kPanel;
            s.c.poly({rim(a, 1, 0), rim(b, 1, 0), rim(b, 0.95, -46), rim(a, 0.95, -46)})
                .fill(i == 2 ? kGloom : darker(cloth, 0.2 + i * 0.05), i == 2 ? rgb(0xffb347) : darker(cloth, i * 0.05))
                .stroke(kEdge, 1.4);
        }
        // The roof has one more panel on each side than the wall, to close its overhang round the
        // back. The first panel gives i % 2 = -1, which still counts as light.
        for (int i = -1; i < 8; ++i) {
            const double a = i * kPanel, b = a + kPanel;
            s.c.poly({{0, -100},
                      rim(a, 0.45, -70),
                      rim(a, 1.1, -48),
                      rim(a, 1.1, -42),
                      rim(b, 1.1, -42),
                      rim(b, 1.1, -48),
                      rim(b, 0.45, -70)})
                .fill(darker(lighter(cloth, i % 2 ? 0.42 : 0.08), i * 0.03))
                .stroke(kEdge, 1.4);
        }
        s.c.circle(0, -101, 4.5).fill(kGold).stroke(kEdge, 1.6);
    });
}

void piece::table(const Site& s, const Piece& p) {
    const auto stool = [&](double x, double y) { block(s, {block, p.x + x, p.y + y, 0.07, 0.07, 5, "", kWoodLight}); };
    // The two far stools come before the table and the two near ones after it. The legs reach 9,
    // where the top begins, and the bottle stands on its upper face at 9 + 2 = 11.
    stool(-0.2, 0), stool(0, -0.2);
    for (Point leg : {Point{-0.08, 0.08}, {0.08, 0.08}, {0.08, -0.08}})
        pole(s.c, s.at(p.x + leg.x, p.y + leg.y), 9, kWood, 1);
    block(s, {block, p.x, p.y, 0.22, 0.22, 2, "", rgb(0xb0733c), 9});
    goods(s, {goods, p.x, p.y, 0, 0, 9, "bottle", kCream, 11});
    stool(0.2, 0), stool(0, 0.2);
}

void piece::well(const Site& s, const Piece& p) {
    standing(s, p, 44, [&] {
        s.c.rect(-36, -42, 72, 58, 18).fill(kStone, darker(kStone, 0.35)).stroke(kEdge, 3);
        s.c.oval(0, -28, 36, 17).fill(lighter(kStone, 0.3)).stroke(kEdge, 3);
        s.c.oval(0, -28, 24, 10).fill(kInk, kWater);
        // The posts end at -84, behind the roof painted last, which hides their tops.
        for (double x : {-34, 34}) pole(s.c, {x, -26}, 58, kWoodLight, 6);
        line(s.c, {0, -80}, {0, -50}).stroke(kPaper, 2.4);
        s.c.rect(-7, -56, 14, 14, 2).fill(kWoodLight).stroke(kEdge, 2.4);
        s.c.poly({{-50, -76}, {-32, -102}, {32, -102}, {50, -76}})
            .fill(lighter(s.look.roof, 0.2), s.look.roof)
            .stroke(kEdge, 3);
    });
}

void piece::boat(const Site& s, const Piece& p) {
    const auto outline = [&](double size, double z, double sheer) {
        std::vector<Point> path;
        for (double turn = 0; turn < 2 * M_PI; turn += M_PI / 12) {
            // The fourth power acts mainly near bow and stern, where it narrows the hull and lifts
            // it by sheer, leaving the middle almost unchanged.
            const double along = std::cos(turn), across = std::sin(turn) * (1 - 0.4 * std::pow(along, 4));
            path.push_back(s.at(p.x + along * p.wide / 2 * size, p.y + across * p.deep / 2 * size,
                                p.up + z + sheer * std::pow(along, 4)));
        }
        return path;
    };
    s.c.poly(outline(1, -1, 0)).fill(kShade).stroke(fade(kCream, 0.4), 1.2);
    // The hull is a stack of outlines one point apart that widen from 0.86 to full size and get
    // lighter upwards. High must be above 0, as it is a divisor.
    for (double z = 0; z <= p.high; ++z)
        s.c.poly(outline(0.86 + 0.14 * z / p.high, z, z)).fill(darker(p.colourOr(kWoodLight), 0.5 - 0.5 * z / p.high));
    // Paints on the outline left by the last pass of the loop, so nothing may start a new path in
    // between.
    s.c.fill(rgb(0xc79a5c)).stroke(kEdge, 2.6).stroke(p.colourOr(kWoodLight), 1.2);
    if (p.text.empty()) return;
    for (double x = -0.16; x < 0.15; x += 0.04)  // the hoops of a mat roof
        s.upright({p.x + x, p.y - p.deep * 0.42}, {p.x + x, p.y + p.deep * 0.42}, p.up + p.high, [&](double length) {
            s.c.curve({{0, 0}, {length * 0.15, -8}, {length / 2, -11}, {length * 0.85, -8}, {length, 0}}, false)
                .fill(kGloom)
                .stroke(kEdge, 4.2)
                .stroke(darker(kStraw, 0.2), 3);
        });
}

void piece::haystack(const Site& s, const Piece& p) {
    standing(s, p, 58, [&] {
        s.c.curve({{-50, 0}, {-40, -52}, {0, -100}, {40, -52}, {50, 0}, {0, 18}})
            .glow(lighter(kStraw, 0.4), darker(kStraw, 0.25), 0.35, 0.3, 0.8)
            .stroke(kEdge, 4);
        for (double x = -36; x < 40; x += 18) line(s.c, {x * 0.4, -66}, {x, 0}).stroke(fade(kWood, 0.45), 3);
    });
}

void piece::target(const Site& s, const Piece& p) {
    standing(s, p, 26, [&] {
        for (double x : {-24, 24}) line(s.c, {x, 0}, {0, -60}).stroke(kWood, 8);
        s.c.oval(0, -64, 31, 36).fill(kCream).stroke(kEdge, 4);
        s.c.oval(0, -64, 19, 22).stroke(kRed, 7);
        s.c.oval(0, -64, 7, 8).fill(kRed);
    });
}

void piece::horse(const Site& s, const Piece& p) {
    const Colour coat = p.colourOr(rgb(0x9a4a26));
    standing(s, p, 48, [&] {
        // The feet follow the slant of the ground: the leg at -26 ends at about -3 and the one at
        // 34 at about 4.
        for (double x : {-26, -16, 24, 34})
            line(s.c, {x, -40}, {x + 1, x / 8}).stroke(kEdge, 11).stroke(darker(coat, 0.2), 6);
        s.c.curve({{38, -58}, {52, -50}, {52, -22}}, false).stroke(kInk, 9);
        s.c.curve({{40, -56},
                   {8, -62},
                   {-16, -66},
                   {-30, -92},
                   {-42, -96},
                   {-62, -72},
                   {-54, -66},
                   {-40, -72},
                   {-32, -40},
                   {0, -31},
                   {36, -36}})
            .fill(lighter(coat, 0.2), darker(coat, 0.15))
            .stroke(kEdge, 3);
        s.c.curve({{-37, -100}, {-24, -88}, {-14, -68}}, false).stroke(kInk, 8);
        s.c.circle(-44, -85, 2.4).fill(kInk);
        s.c.rect(-6, -64, 24, 22, 5).fill(kRed).stroke(kGold, 2.6);
    });
}

void piece::smoke(const Site& s, const Piece& p) {
    standing(s, p, 0, [&] {
        // Eight puffs drift sideways faster the higher they are, while growing and fading out.
        for (double t = 0; t < 1; t += 0.14)
            s.c.circle(40 * t * t + 8 * std::sin(t * 9), -100 * t, 10 + 16 * t).fill(fade(kCream, 0.36 - 0.28 * t));
    });
}

void piece::pennant(const Site& s, const Piece& p) {
    const Point foot = s.at(p.x, p.y, p.up);
    const Colour cloth = p.colourOr(kRed);
    // The cloth is at least 13 wide, to leave room for the writing; a width of 0.25 gives 16 by
    // 24.
    const double w = std::max(p.wide * 64, 13.0), h = w * 1.5, x = foot.x + 2, y = foot.y - p.high + 3;
    pole(s.c, foot, p.high, kWoodLight, 1.4);
    line(s.c, {foot.x, y}, {x + w + 1, y}).stroke(kWoodDark, 1.6);
    s.c.poly({{x, y}, {x + w, y}, {x + w + 1, y + h}, {x + w / 2 + 1, y + h * 0.82}, {x + 1, y + h}})
        .fill(lighter(cloth, 0.18), darker(cloth, 0.12))
        .stroke(kEdge, 1);
    // Cloth with much green, such as a pale one, gets dark writing so that it stays legible.
    const Colour writing = cloth.g > 0.7 ? kRedDark : kCream;
    s.c.text(std::string(p.text), x + w / 2, y + h * 0.42, w * 0.84, writing, writing, 0.2);
}

void piece::lantern(const Site& s, const Piece& p) {
    const Point foot = s.at(p.x, p.y, p.up), top{foot.x, foot.y - p.high + 3};
    s.c.oval(foot.x, foot.y, 3.6, 2).fill(kStone).stroke(kEdge, 0.8);
    pole(s.c, foot, p.high, kWood, 1.4);
    line(s.c, {top.x - 7, top.y}, {top.x + 7, top.y}).stroke(kWoodDark, 1.6);
    for (double x : {-6.5, 6.5}) lampion(s.c, {top.x + x, top.y + 7}, 4, p.colourOr(rgb(0xd2321e)));
}

void piece::goods(const Site& s, const Piece& p) {
    standing(s, p, 36, [&] { s.c.at(0, -38, 1, 1, 0, [&] { drawThing(s.c, std::string(p.text), p.colour); }); });
}

// --- Trees ---

void piece::tree(const Site& s, const Piece& p) {
    // The piece is moved before standing sees it, so shadow, trunk and leaves stay together.
    standing(s, strayed(s, p), 36, [&] {
        trunk(s.c);
        foliage(s, {0, -66}, 30, 22, p.colourOr(darker(s.look.leaf, s.dice.real(0, 0.2))));
    });
}

// Replaces any colour the piece has, since tree would otherwise prefer that one.
void piece::blossom(const Site& s, const Piece& p) { tree(s, grown(p, 0, p.high, s.look.blossom)); }

void piece::willow(const Site& s, const Piece& p) {
    const Colour leaf = mix(s.look.leaf, rgb(0xc4d070), 0.45);
    standing(s, strayed(s, p), 36, [&] {
        trunk(s.c);
        foliage(s, {0, -76}, 22, 13, leaf);
        for (int i = 0; i < 30; ++i) {
            // Hanging twigs start close to the middle, at 0.3 of their final distance, and begin
            // lower the farther out they hang, which rounds the outline.
            const double x = s.dice.real(-40, 40), top = -96 + std::abs(x) * 0.2 + s.dice.real(0, 18);
            s.c.curve({{x * 0.3, top}, {x * 0.85, top + 12}, {x, top + s.dice.real(44, 66)}}, false)
                .stroke(fade(darker(leaf, 0.55), 0.7), 4.6)
                .stroke(lighter(leaf, s.dice.real(0, 0.3)), 2.8);
        }
    });
}

void piece::pine(const Site& s, const Piece& p) {
    const Colour needles = mix(s.look.leaf, rgb(0x24483c), 0.6);
    standing(s, strayed(s, p), 28, [&] {
        s.c.curve({{0, 0}, {4, -30}, {-3, -58}, {1, -86}}, false).stroke(kEdge, 9).stroke(kWood, 6);
        // The pads go from the lowest to the highest, so upper ones overlap those below.
        for (Point pad : {Point{15, -44}, {-15, -58}, {10, -72}, {-2, -89}}) foliage(s, pad, 17, 5, needles);
    });
}

void piece::bush(const Site& s, const Piece& p) {
    standing(s, p, 70, [&] { foliage(s, {0, -42}, 52, 30, p.colourOr(s.look.leaf)); });
}

void piece::rock(const Site& s, const Piece& p) { goods(s, {goods, p.x, p.y, 0, 0, p.high, "ore", rgb(0x9a968a)}); }

}  // namespace art
