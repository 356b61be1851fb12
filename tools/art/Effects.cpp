// Light, fire, smoke and numbers: mostly runs of pictures, where the place in the run is the moment shown.
#include <stdexcept>

#include "Kinds.h"

namespace art {
namespace {

// Two blends that meet at 0.4 in the same amber: pale yellow before it, red at the end.
Colour ember(double t) {
    return t < 0.4 ? mix(rgb(0xfff6c8), rgb(0xffc23a), t / 0.4) : mix(rgb(0xffc23a), rgb(0xd8321c), (t - 0.4) / 0.6);
}

// Each effect is drawn in a square of side 100 around the origin; t runs from 0 to 1.
void slash(Canvas& c, Dice& dice, Colour k, double t) {
    // The cut has its full length from t = 0.42 on and starts to fade at 0.45; at t = 0.725 half
    // the opacity is left.
    double turn = dice.real(-30, 30), grow = std::min(1.0, t * 2.4), out = 1 - std::max(0.0, t - 0.45) / 0.55;
    for (int i = 0; i < 2; ++i)
        c.at(0, 0, i ? -1 : 1, 1, turn + i * 12, [&] {
            // The second cut is the mirrored one and follows the first after a pause.
            if (i && t < 0.3) return;
            double e = 46 * grow;
            c.curve({{-e, e * 0.8}, {-4, -2}, {e, -e * 0.85}, {7, 8}})
                .halo(fade(k, 0.5 * out), 5)
                .fill(fade(lighter(k, 0.85), out));
        });
    sparks(c, dice, k, t, 46, 14);
}
void impact(Canvas& c, Dice& dice, Colour k, double t) {
    spot(c, 0, 0, 20 + 30 * t, fade(lighter(k, 0.4), 0.9 * (1 - t)));
    // The square root makes the burst fast at first: at a quarter of the time the outer radius has
    // done half its growth, 31 of 14 to 48. The inner radius ends smaller than it began, so the
    // rays get thinner.
    c.star(0, 0, 14 + 34 * std::sqrt(t), (9 + 10 * t) * (1 - t * 0.6), 8).fill(fade(rgb(0xfffbe6), 1 - t * t));
    c.circle(0, 0, 12 + 32 * t).stroke(fade(k, 1 - t), 5 * (1 - t) + 1);
    sparks(c, dice, k, t, 48, 16);
}
void fire(Canvas& c, Dice& dice, Colour, double t) {
    // Starts at about 0.31, peaks near t = 0.44 and sinks to 0 at the end, so one run shows the
    // fire flare up and die.
    double rise = std::sin(M_PI * std::min(1.0, t * 0.9 + 0.1));
    for (int i = 0; i < 46; ++i) {
        // One number u places a blob along the flame: the higher it is, the nearer to the middle,
        // the smaller and the redder.
        double u = dice.real(), x = dice.real(-26, 26) * (1 - u * 0.7), y = 34 - u * 72 * rise,
               r = (14 - u * 9) * (0.5 + 0.5 * rise);
        spot(c, x + 4 * std::sin(u * 9 + t * 12), y, r, fade(ember(u), 0.75));
    }
    for (int i = 0; i < 8; ++i)
        spot(c, dice.real(-12, 12), 32 - dice.real(0, 18) * rise, 9 * rise + 2, fade(rgb(0xfffbe0), 0.8));
}
void ice(Canvas& c, Dice& dice, Colour k, double t) {
    // Used as the vertical scale with the origin on the ground, so the crystals shoot up from
    // their feet and stand at full height from t = 0.45.
    double up = std::min(1.0, t * 2.2), out = 1 - std::max(0.0, t - 0.6) / 0.4;
    spot(c, 0, 24, 44, fade(k, 0.5 * out));
    for (int i = -3; i < 4; ++i)
        c.at(i * 10, 40, 1, up, i * 11 + dice.real(-4, 4), [&] {
            // The middle crystal is 72 high and its neighbours 59, 46 and 33, spread out like a
            // fan by the turn of 11 degrees per step.
            double h = 72 - std::abs(i) * 13;
            c.poly({{-6, 0}, {-7, -h * 0.6}, {0, -h}, {7, -h * 0.55}, {6, 0}})
                .fill(fade(rgb(0xf4fdff), out), fade(k, out))
                .stroke(fade(darker(k, 0.35), out), 1.4);
            // A pale layer over the right part only, which gives the crystal a lit side.
            c.poly({{-1, -2}, {0, -h}, {6, -h * 0.55}, {5, -2}}).fill(fade(rgb(0xffffff), 0.35 * out));
        });
}
void thunder(Canvas& c, Dice& dice, Colour k, double t) {
    double out = 1 - std::max(0.0, t - 0.5) / 0.5;
    for (int b = 0; b < 3; ++b) {
        std::vector<Point> p = {{dice.real(-14, 14), -50}};
        // Sideways jumps shrink on the way down, from about 14 at the first joint to 3.6 at the
        // last, so the three bolts end close to x = -7, 0 and 7.
        for (int i = 1; i < 8; ++i) p.push_back({dice.real(-16, 16) * (1 - i / 9.0) + (b - 1) * 7, -50 + i * 12.0});
        // The path stays open and is stroked from wide and faint to thin and white, which looks
        // like a glowing core.
        c.poly(p, false)
            .stroke(fade(k, 0.25 * out), 10)
            .stroke(fade(k, 0.6 * out), 5)
            .stroke(fade(rgb(0xffffff), out), b == 1 ? 2.6 : 1.3);
    }
    spot(c, 0, 36, 22 + 12 * t, fade(lighter(k, 0.6), out));
    sparks(c, dice, k, t, 38, 10);
}
void heal(Canvas& c, Dice& dice, Colour k, double t) {
    // The vertical scale of 0.3 is still active while stroking, so ring and pen are flattened
    // together and the ring seems to lie on the ground.
    c.at(0, 38, 1, 0.3, 0,
         [&] { c.circle(0, 0, 20 + 24 * t).stroke(fade(k, 1 - t * 0.8), 7).stroke(fade(kCream, 1 - t), 2); });
    for (int i = 0; i < 9; ++i) {
        // The random phase spreads the crosses over the climb. Their opacity is zero at both ends
        // of u, so the jump from top to bottom is not seen.
        double u = std::fmod(t + dice.real(), 1.0), x = dice.real(-32, 32), s = dice.real(4, 8), a = std::sin(M_PI * u);
        double y = 36 - 80 * u;
        spot(c, x, y, s * 2, fade(k, 0.5 * a));
        c.rect(x - s, y - s * 0.3, 2 * s, s * 0.6, 1).fill(fade(lighter(k, 0.7), a)),
            c.rect(x - s * 0.3, y - s, s * 0.6, 2 * s, 1).fill(fade(lighter(k, 0.7), a));
    }
}
void wind(Canvas& c, Dice&, Colour k, double t) {
    for (int i = 0; i < 5; ++i) {
        // Higher rings are wider, which gives a funnel. The angle makes one whole turn over the
        // run, so the end meets the start.
        double y = 36 - i * 18, r = 14 + i * 7, a = t * 2 * M_PI + i * 1.1;
        std::vector<Point> p;
        // Fourteen points 0.33 radians apart cover about 246 degrees, leaving the ring open so
        // that its turning can be seen.
        for (int s = 0; s < 14; ++s) p.push_back({r * std::cos(a + s * 0.33), y + r * 0.3 * std::sin(a + s * 0.33)});
        c.curve(p, false).stroke(fade(k, 0.45), 6).stroke(fade(kCream, 0.9), 2.2);
    }
}
void smoke(Canvas& c, Dice& dice, Colour k, double t) {
    for (int i = 0; i < 16; ++i) {
        // Puffs leave the middle quickly and then slow down, because the distance grows with the
        // square root of t.
        double a = dice.real(0, 2 * M_PI), far = 34 * std::sqrt(t) * dice.real(0.4, 1);
        spot(c, far * std::cos(a), 12 + far * 0.6 * std::sin(a) - 18 * t, 12 + 14 * t,
             fade(mix(k, kCream, dice.real(0, 0.5)), 0.6 * (1 - t)));
    }
}
/// A circle of the eight trigrams round yin and yang, turned by `turn` degrees.
void trigrams(Canvas& c, Colour k, double a, double turn) {
    spot(c, 0, 0, 48, fade(k, 0.35 * a));
    c.circle(0, 0, 44).stroke(fade(k, a), 3.4).stroke(fade(kCream, a), 1.1);
    c.circle(0, 0, 27).stroke(fade(k, a), 2.6).stroke(fade(kCream, a), 0.9);
    for (int i = 0; i < 8; ++i)
        c.at(0, 0, 1, 1, i * 45 + turn, [&] {
            for (int l = 0; l < 3; ++l) {
                double y = -40 + l * 4.4;
                // The three bits of i choose whole or broken lines, bit 0 being the outermost,
                // which gives eight different signs: i = 5 is whole, broken, whole.
                if (i >> l & 1)
                    c.rect(-8, y, 16, 2.4).fill(fade(kCream, a));
                else
                    c.rect(-8, y, 6.4, 2.4).fill(fade(kCream, a)), c.rect(1.6, y, 6.4, 2.4).fill(fade(kCream, a));
            }
        });
    // The inner disc turns against the outer signs.
    c.at(0, 0, 1, 1, -turn, [&] {
        c.circle(0, 0, 18).fill(fade(kCream, 0.9 * a));
        cairo_new_path(c.cr);
        cairo_arc(c.cr, 0, 0, 18, -M_PI / 2, M_PI / 2);
        // From the bottom of the disc back to its centre by the left side, which adds a bulge to
        // the dark half.
        cairo_arc(c.cr, 0, 9, 9, M_PI / 2, -M_PI / 2);
        // Runs backwards to pass on the right, cutting a bulge out of the dark half, and ends
        // where the first arc began.
        cairo_arc_negative(c.cr, 0, -9, 9, M_PI / 2, -M_PI / 2);
        c.fill(fade(darker(k, 0.7), 0.95 * a));
        // The dark dot lies in the light bulge above, the light one in the dark bulge below.
        c.circle(0, -9, 3).fill(fade(darker(k, 0.7), a)), c.circle(0, 9, 3).fill(fade(kCream, a));
    });
}
void rune(Canvas& c, Dice&, Colour k, double t) {
    // Fades in over the first quarter and out from 0.85 on, but still has half its strength at t =
    // 1.
    trigrams(c, k, std::min(1.0, t * 4) * (1 - std::max(0.0, t - 0.85) / 0.3), t * 90);
}
void bagua(Canvas& c, Dice&, Colour k, double t) { trigrams(c, k, 1, t * 360); }  // a loop
void torch(Canvas& c, Dice& dice, Colour, double t) {                             // a loop
    for (int i = 0; i < 60; ++i) {
        // Blobs circulate: u wraps from 1 to 0 while the opacity falls to 0 at the tip, so none is
        // seen to jump back.
        double u = std::fmod(t + dice.real(), 1.0), x = dice.real(-22, 22) * (1 - u * 0.8);
        spot(c, x + 3 * std::sin((u + t) * 2 * M_PI), 36 - u * 74, 13 - u * 9, fade(ember(u), 0.7 * (1 - u * u)));
    }
}
void ring(Canvas& c, Dice&, Colour k, double) {
    c.circle(0, 0, 42).halo(fade(k, 0.5), 6).stroke(kWoodDark, 8).stroke(k, 5.5).stroke(lighter(k, 0.7), 1.8);
    for (int i = 0; i < 4; ++i)
        c.at(0, 0, 1, 1, i * 90,
             [&] { c.poly({{-7, -33}, {0, -22}, {7, -33}}).fill(lighter(k, 0.5), k).stroke(kWoodDark, 1.6); });
}
void soft(Canvas& c, Dice&, Colour k, double) { spot(c, 0, 0, 49, k); }
void twinkle(Canvas& c, Dice&, Colour k, double) {
    spot(c, 0, 0, 30, fade(k, 0.7));
    c.star(0, 0, 48, 6, 4).fill(k);
    c.at(0, 0, 0.5, 0.5, 45, [&] { c.star(0, 0, 48, 6, 4).fill(fade(k, 0.8)); });
}
void glints(Canvas& c, Dice& dice, Colour k, double t) {  // a loop: small stars that come and go
    for (int i = 0; i < 7; ++i) {
        // Rolled before the size test, so that a star not shown still uses up its two numbers and
        // the others keep their places.
        const double x = dice.real(-38, 38), y = dice.real(-38, 38);
        // The sine is negative for half of the loop, when the star is hidden; the offset of a
        // seventh lets them appear in turn.
        const double size = 0.2 * std::sin(2 * M_PI * (t + i / 7.0));
        if (size > 0.02) c.at(x, y, size, size, 0, [&] { twinkle(c, dice, k, t); });
    }
}
void coins(Canvas& c, Dice& dice, Colour k, double t) {  // thrown up and falling
    spot(c, 0, 20, 34 * (1 - t) + 4, fade(k, 0.7 * (1 - t)));
    for (int i = 0; i < 22; ++i) {
        double vx = dice.real(-46, 46), vy = dice.real(70, 128), start = dice.real(0, 0.2),
               u = std::max(0.0, t - start);
        if (u <= 0) continue;
        double size = dice.real(0.1, 0.17), spin = std::cos(u * 20 + i);
        // A throw with gravity: with vy = 104 the top is reached at u = 0.4, at y = 9.2. The width
        // follows the spin but keeps a quarter, so a coin on edge stays visible. Each fourth piece
        // is an ingot.
        c.at(vx * u, 30 - vy * u + 130 * u * u, size * std::max(0.25, std::abs(spin)), size, 0,
             [&] { drawThing(c, i % 4 ? "coin" : "ingot", kNone); });
    }
}
void aura(Canvas& c, Dice& dice, Colour k, double t) {  // a loop: flames licking round the feet
    c.at(0, 36, 1, 0.32, 0,
         [&] { c.circle(0, 0, 40).stroke(fade(k, 0.7), 9).stroke(fade(lighter(k, 0.8), 0.9), 2.4); });
    for (int i = 0; i < 26; ++i) {
        // The feet of the flames are spaced evenly on an ellipse, while their heights are
        // staggered at random; opacity is zero at both ends of the climb.
        double a = i / 26.0 * 2 * M_PI, u = std::fmod(t + dice.real(), 1.0), s = std::sin(M_PI * u);
        spot(c, 40 * std::cos(a), 36 + 12 * std::sin(a) - 46 * u, 4 + 7 * (1 - u),
             fade(mix(lighter(k, 0.6), k, u), 0.7 * s));
    }
}
void rays(Canvas& c, Dice&, Colour k, double t) {
    spot(c, 0, 0, 49, fade(k, 0.75));
    // Long and short rays alternate 30 degrees apart, so the total turn of 60 brings long onto
    // long and the end matches the start.
    for (int i = 0; i < 12; ++i)
        c.at(0, 0, 1, 1, i * 30 + t * 60, [&] {
            double far = i % 2 ? 36 : 49;
            c.poly({{-1.5, 0}, {-6, -far}, {6, -far}, {1.5, 0}})
                .fill(fade(lighter(k, 0.5), 0), fade(lighter(k, 0.5), 0.6));
        });
    spot(c, 0, 0, 22, fade(rgb(0xfffdf0), 0.9));
}
void shine(Canvas& c, Dice&, Colour k, double t) {  // a loop: lights running round a frame
    c.rect(-44, -44, 88, 88, 8).stroke(fade(k, 0.35), 7).stroke(fade(lighter(k, 0.6), 0.8), 2);
    for (int i = 0; i < 32; ++i) {
        // Two trains of 16 lights run half a lap apart. The whole part of u is the side, the rest
        // the place on it: u = 1.25 gives side 1 and v = -22, a point on the right edge.
        double u = std::fmod(t + (i % 16) * 0.013 + (i / 16) * 0.5, 1.0) * 4, side = std::floor(u),
               v = (u - side) * 88 - 44;
        const Point at[] = {{v, -44}, {44, v}, {-v, 44}, {-44, -v}};
        Point p = at[static_cast<int>(side) % 4];
        spot(c, p.x, p.y, 2 + (i % 16) * 0.55, fade(lighter(k, 0.75), 0.55));
    }
}
void poison(Canvas& c, Dice& dice, Colour k, double t) {
    for (int i = 0; i < 13; ++i) {
        double u = std::fmod(t + dice.real(), 1.0), r = dice.real(4, 10), x = dice.real(-30, 30), y = 36 - 72 * u;
        c.circle(x, y, r)
            .glow(fade(lighter(k, 0.6), 0.6), fade(k, 0.85), 0.35, 0.3, 0.7)
            .stroke(fade(darker(k, 0.4), 0.8), 1.2);
        c.circle(x - r * 0.3, y - r * 0.35, r * 0.22).fill(kCream);
    }
}
void arrows(Canvas& c, Dice& dice, Colour k, double t) {
    for (int i = 0; i < 9; ++i) {
        // Falls from -70 and stops at 30, where the arrow stays stuck. The random lead staggers
        // them, and the last has landed by t = 0.67.
        double x = dice.real(-38, 38), d = -70 + 100 * std::min(1.0, t * 1.5 + dice.real(0, 0.25));
        c.at(x, d, 1, 1, 14, [&] {
            c.rect(-1, -24, 2, 34).fill(kWood).stroke(fade(kInk, 0.7), 0.8);
            c.poly({{-4, 8}, {0, 19}, {4, 8}}).fill(kSilver).stroke(kInk, 1);
            c.poly({{-4, -28}, {0, -18}, {4, -28}}).fill(k);
        });
    }
}
void petals(Canvas& c, Dice& dice, Colour k, double t) {  // a loop: drifting down
    for (int i = 0; i < 26; ++i) {
        double u = std::fmod(t + dice.real(), 1.0), x = dice.real(-44, 44) + 6 * std::sin(2 * M_PI * u),
               turn = dice.real(0, 360);
        c.at(x, -46 + 92 * u, 1, 1, turn + 360 * u, [&] {
            // Fades over the first and last fifth of the fall, giving 0.5 at u = 0.1, so the wrap
            // from bottom to top is hidden.
            double a = std::min(1.0, 5 * std::min(u, 1 - u));
            c.curve({{-7, 0}, {0, -4}, {7, 0}, {0, 4}})
                .fill(fade(lighter(k, 0.5), a), fade(k, a))
                .stroke(fade(darker(k, 0.3), 0.6 * a), 0.7);
        });
    }
}
void incense(Canvas& c, Dice&, Colour, double t) {  // a loop: smoke over a censer
    c.at(0, 22, 0.56, 0.56, 0, [&] { drawThing(c, "censer", kNone); });
    for (int line = -1; line < 2; ++line)
        for (int i = 0; i < 26; ++i) {
            // Puffs are spaced evenly along the thread, so as one fades out at the top the next
            // starts at the bottom.
            double u = std::fmod(t + i / 26.0, 1.0), far = u * 52;
            // The threads lean apart and swing wider with height. The time term makes one whole
            // turn per loop, so the waves climb without a break.
            double x = line * (6 + 5 * u) + (2 + 9 * u) * std::sin(u * 7 - 2 * M_PI * t + line * 2);
            spot(c, x, -4 - far, 2 + 7 * u, fade(rgb(0xe9e2d2), 0.34 * (1 - u)));
        }
}

// The name used in a row, then the function and the colour taken when none is given. Fire, torch
// and incense ignore the colour.
const Effects kEffects = {{"slash", {slash, rgb(0xffd25a)}},
                          {"impact", {impact, rgb(0xffb02e)}},
                          {"fire", {fire, kRed}},
                          {"ice", {ice, rgb(0x7cc8f0)}},
                          {"thunder", {thunder, rgb(0x8a7cff)}},
                          {"heal", {heal, rgb(0x5fd07a)}},
                          {"wind", {wind, rgb(0x9fd8c8)}},
                          {"smoke", {smoke, rgb(0x8a7d6c)}},
                          {"rune", {rune, rgb(0x46a8c8)}},
                          {"aura", {aura, rgb(0xffb02e)}},
                          {"rays", {rays, rgb(0xffcf5a)}},
                          {"shine", {shine, rgb(0xffc23a)}},
                          {"poison", {poison, rgb(0x8fbf3a)}},
                          {"arrows", {arrows, kRed}},
                          {"petals", {petals, rgb(0xf28aa8)}},
                          {"incense", {incense, kCream}},
                          {"soft", {soft, kCream}},
                          {"twinkle", {twinkle, rgb(0xffffff)}},
                          {"glints", {glints, rgb(0xfff6c8)}},
                          {"bagua", {bagua, rgb(0x46a8c8)}},
                          {"torch", {torch, kRed}},
                          {"ring", {ring, kGold}},
                          {"coins", {coins, rgb(0xffcf5a)}}};

/// "fill" stretches it over the picture; "flat" lays it on the ground, "down" pixels below the middle.
void effect(Canvas& c, const Row& row) {
    // Pixels per unit, chosen so that the square of 100 fits the shorter side: 1.5 for a picture
    // of 200 by 150.
    double w = c.width, h = c.height, s = std::min(w, h) / 100;
    bool wide = row.has("fill");
    // The scale is applied before the turn, so a flattened effect is turned as a flat shape, not
    // flattened after turning.
    c.at(w / 2, h / 2 + row.number("down"), wide ? w / 100 : s, (wide ? h / 100 : s) * row.number("flat", 1),
         row.number("turn"), [&] {
             drawEffect(c, row.hint("do", "impact"), row.colour("colour", kNone), moment(row),
                        row.hint("seed", "effect"));
         });
    // Outside the transformed part, so the label is neither turned nor squashed; an empty one
    // draws nothing.
    c.text(row.label, w / 2, h / 2, s * 40, kCream, kRedDark, s * 3, w * 0.9);
}

/// What flies at the enemy, to the right.
void missile(Canvas& c, const Row& row) {
    std::string shot = row.hint("shot", "arrow");
    Colour k = row.colour("colour", row.has("lit") ? rgb(0xff7a2e) : rgb(0x9fd8e8));
    // Odd pictures have the full tail and even ones 0.8 of it, which makes it flicker in a run.
    double w = c.width, h = c.height, flutter = row.index % 2 ? 1 : 0.8;
    // A plain arrow that is not lit has no trail of light.
    if (row.has("lit") || shot != "arrow") {
        c.oval(w * 0.42, h / 2, w * 0.42, h * 0.42 * flutter).glow(fade(k, 0.75), fade(k, 0), 0.7, 0.5, 0.55);
    }
    // Turned by -90 degrees the flame points left, behind the flight, and its foot with the bright
    // spot leads. The effect's x axis then lies along the height, which is why h scales x and w
    // scales y.
    if (shot == "fire")
        c.at(w * 0.5, h / 2, h / 70, w / 95, -90, [&] { drawEffect(c, "torch", k, 0.3), spot(c, 0, 28, 18, kCream); });
    else if (shot == "orb")
        spot(c, w * 0.66, h / 2, h * 0.34 * flutter, lighter(k, 0.7)), c.circle(w * 0.66, h / 2, h * 0.15).fill(kCream);
    else if (shot == "blade")
        c.curve(
             {{w * 0.4, h * 0.08}, {w * 0.84, h * 0.3}, {w * 0.84, h * 0.7}, {w * 0.4, h * 0.92}, {w * 0.66, h * 0.5}})
            .fill(kCream, lighter(k, 0.5))
            .stroke(k, 2);
    else {
        c.rect(w * 0.12, h / 2 - 1.6, w * 0.68, 3.2).fill(kWoodLight, kWoodDark).stroke(kInk, 1);
        c.poly({{w * 0.78, h * 0.34}, {w * 0.97, h * 0.5}, {w * 0.78, h * 0.66}})
            .fill(kCream, rgb(0x8fa0aa))
            .stroke(kInk, 1.3);
        c.poly({{w * 0.06, h * 0.32}, {w * 0.22, h * 0.5}, {w * 0.06, h * 0.68}}).fill(kRed).stroke(kInk, 1);
    }
}

/// Figures and signs for damage numbers.
void glyph(Canvas& c, const Row& row) {
    double w = c.width, h = c.height, s = h * 0.98;
    Colour k = row.colour("colour", kCream);
    // Fill and edge both derive from one colour, so a figure keeps its contrast whatever colour is
    // asked for.
    c.text(row.hint("text", row.label), w / 2, h / 2, s, lighter(k, 0.25), darker(k, 0.75), h * 0.07, w - 2);
}

/// The figures 0 to 9 side by side in equal cells.
void figures(Canvas& c, const Row& row) {
    // Equal cells let one figure be cut out by its number alone; the room of cell - 3 keeps the
    // glyphs apart.
    double cell = c.width / 10.0;
    for (int i = 0; i < 10; ++i)
        c.text(std::to_string(i), cell * (i + 0.5), c.height / 2.0, c.height * 0.86, row.colour("colour", kGoldLight),
               kRedDark, 1.6, cell - 3);
}

/// What a fighter feels or says.
void bubble(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    // The sixth point is the tip of the tail. Contents are centred at 0.4 of the height because
    // the tail takes up the bottom.
    c.curve({{w * 0.5, 3},
             {w * 0.92, h * 0.12},
             {w - 3, h * 0.42},
             {w * 0.86, h * 0.72},
             {w * 0.5, h * 0.78},
             {w * 0.3, h * 0.97},
             {w * 0.3, h * 0.75},
             {w * 0.08, h * 0.66},
             {3, h * 0.4},
             {w * 0.1, h * 0.12}})
        .fill(kCream, rgb(0xe9d3a0))
        .stroke(kInk, w * 0.03);
    if (row.has("thing"))
        c.at(w / 2, h * 0.4, w / 180, w / 180, 0,
             [&] { drawThing(c, row.hint("thing"), row.colour("colour", kNone)); });
    else
        c.text(row.label, w / 2, h * 0.4, h * 0.5, kRed, kCream, 1, w * 0.8);
}

/// A soft shadow on the ground; "left" points of the picture stay empty.
void shadow(Canvas& c, const Row& row) {
    const double left = row.number("left");
    // Spans from `left` to the right edge: width 100 and left 20 give centre 60 and radius 40.
    c.oval((c.width + left) / 2, c.height / 2.0, (c.width - left) / 2, c.height / 2.0)
        .glow(fade(kInk, row.number("alpha", 0.6)), fade(kInk, 0), 0.5, 0.5, 0.5);
}

/// A coin turning round its upright axis.
void spin(Canvas& c, const Row& row) {
    // The run covers half a turn, enough because the other half looks the same. With 8 pictures,
    // number 4 is edge on and keeps 0.12 of its width.
    double s = std::min(c.width, c.height) / 96.0, turn = std::cos(M_PI * row.index / row.count);
    c.at(c.width / 2.0, c.height / 2.0, s * std::max(0.12, std::abs(turn)), s, 0,
         [&] { drawThing(c, row.hint("thing", "coin"), row.colour("colour", kNone)); });
}

void die(Canvas& c, const Row& row) {
    double s = std::min(c.width, c.height) / 100.0;
    // Without "face" a run counts up from 1, so six pictures show the six faces.
    int n = static_cast<int>(row.number("face", row.index + 1));
    c.at(c.width / 2.0, c.height / 2.0, s, s, 0, [&] {
        c.rect(-43, -40, 86, 86, 17).fill(fade(kInk, 0.4));
        c.rect(-44, -45, 88, 88, 17).fill(rgb(0xfffaec), rgb(0xd9c39a)).stroke(rgb(0x6b4a2c), 3);
        c.rect(-38, -40, 76, 77, 13).stroke(fade(kCream, 0.9), 2);
        const std::vector<Point> spots[] = {{{0, 0}},
                                            {{-19, -19}, {19, 19}},
                                            {{-21, -21}, {0, 0}, {21, 21}},
                                            {{-19, -19}, {19, -19}, {-19, 19}, {19, 19}},
                                            {{-21, -21}, {21, -21}, {0, 0}, {-21, 21}, {21, 21}},
                                            {{-18, -24}, {18, -24}, {-18, 0}, {18, 0}, {-18, 24}, {18, 24}}};
        // Faces outside 1 to 6 show the nearest one, which keeps the index within the table.
        for (Point p : spots[std::clamp(n, 1, 6) - 1]) {
            double r = n == 1 ? 16 : 9.5;
            // The faces 1 and 4 have red spots, the single one being larger.
            Colour k = n == 1 || n == 4 ? rgb(0xc8281c) : rgb(0x2b1d18);
            c.circle(p.x, p.y - 1, r).glow(lighter(k, 0.3), k, 0.4, 0.6, 0.7);
        }
    });
}

}  // namespace

// Reach 0.5 makes the light end exactly at the circle; with the default 0.6 a sixth of the opacity
// would be left there as a visible rim.
void spot(Canvas& c, double x, double y, double r, Colour k) { c.circle(x, y, r).glow(k, fade(k, 0), 0.5, 0.5, 0.5); }

void sparks(Canvas& c, Dice& dice, Colour k, double t, double reach, int n) {
    for (int i = 0; i < n; ++i) {
        // Takes three numbers per spark whatever t is, so a spark keeps its direction through a
        // run and later rolls are not shifted.
        double a = dice.real(0, 2 * M_PI), far = reach * dice.real(0.45, 1) * std::sqrt(t),
               size = dice.real(2, 5) * (1 - t * 0.8), len = size * 3.4;
        // Turned by its own angle, so the long axis of the spark points away from the middle.
        c.at(far * std::cos(a), far * std::sin(a), 1, 1, a * 180 / M_PI, [&] {
            c.poly({{-len, 0}, {0, -size * 0.5}, {len * 0.6, 0}, {0, size * 0.5}})
                .fill(fade(lighter(k, 0.6), 1 - t * t));
        });
    }
}

// A run shows the middle of each time slot: ten pictures go from 0.05 to 0.95. A single picture
// shows 0.4, and "at" overrides both.
double moment(const Row& row) { return row.number("at", row.count > 1 ? (row.index + 0.5) / row.count : 0.4); }

void drawEffect(Canvas& c, const std::string& name, Colour colour, double t, const std::string& seed) {
    // Joins both tables once, on the first call; the language makes other threads wait until that
    // is done.
    static const Effects all = [] {
        Effects map = battleEffects();
        map.insert(kEffects.begin(), kEffects.end());
        return map;
    }();
    auto found = all.find(name);
    // A misspelt name stops the work here instead of leaving an empty picture.
    if (found == all.end()) throw std::runtime_error("no such effect: " + name);
    Dice dice(seed);  // every picture of a run starts the same
    // An opacity of zero, as in kNone, asks for the effect's own colour.
    found->second.first(c, dice, colour.a > 0 ? colour : found->second.second, t);
}

Painters effectPainters() {
    return {{"effect", effect}, {"glyph", glyph},   {"missile", missile}, {"figures", figures},
            {"bubble", bubble}, {"shadow", shadow}, {"spin", spin},       {"die", die}};
}

}  // namespace art
