// What skills show on those they hit and over the field, and what lasting buffs show on a fighter. Each is drawn in a
// square of side 100 around the origin; t runs from 0 to 1. Hits are not mirrored for the right side, so they have no
// direction.
#include "Kinds.h"

namespace art {
namespace {

double appearing(double t) { return std::min(1.0, t * 3); }
double lasting(double t) { return 1 - std::max(0.0, t - 0.65) / 0.45; }
/// In a loop: how far the i-th of n things has come, and how well it is seen there.
double lap(double t, int i, int n) { return std::fmod(t + static_cast<double>(i) / n, 1.0); }
double seen(double lap) { return std::min(1.0, 2.2 * std::sin(M_PI * lap)); }

/// Fills the path as light of that colour.
void bright(Canvas& c, Colour k, double a) {
    c.halo(fade(k, 0.7 * a), 4)
        .fill(fade(lighter(k, 0.85), a), fade(lighter(k, 0.25), a))
        .stroke(fade(darker(k, 0.2), a), 0.8);
}
/// A streak along the x axis, pointed at both ends, its middle bent aside.
Canvas& streak(Canvas& c, double half, double width, double bend = 0) {
    std::vector<Point> edge;
    for (int i = 0; i < 24; ++i) {
        double u = i < 12 ? i / 6.0 - 1 : 3 - i / 6.0, belly = 1 - u * u;
        edge.push_back({u * half, belly * (bend + (i < 12 ? -width : width)) - bend / 2});
    }
    return c.poly(edge);
}
void heart(Canvas& c, double x, double y, double size, Colour k, double a) {
    c.at(x, y, size, size, 0, [&] {
        c.poly({{0, 10}, {-9, 1}, {-10, -5}, {-7, -9}, {-3, -9}, {0, -5}, {3, -9}, {7, -9}, {10, -5}, {9, 1}})
            .fill(fade(lighter(k, 0.5), a), fade(k, a))
            .stroke(fade(darker(k, 0.4), a), 1.2);
    });
}
void charm(Canvas& c, Colour k, double a) {  // a paper with a spell on it
    c.rect(-8, -19, 16, 38, 1).halo(fade(k, 0.6 * a), 4).fill(fade(rgb(0xffe98a), a)).stroke(fade(kRed, a), 1.2);
    c.text("敕", 0, -8, 14, fade(kRed, a)), c.text("令", 0, 8, 14, fade(kRed, a));
}
void bolt(Canvas& c, Dice& dice, Point from, Point to, Colour k, double width) {
    std::vector<Point> line = {from};
    for (int i = 1; i < 7; ++i)
        line.push_back(
            {from.x + (to.x - from.x) * i / 7 + dice.real(-2.4, 2.4) * width, from.y + (to.y - from.y) * i / 7});
    line.push_back(to);
    c.poly(line, false).stroke(fade(k, 0.4), width * 3).stroke(k, width * 1.6).stroke(fade(kCream, k.a), width * 0.7);
}

// --- Hits ---

void crescent(Canvas& c, Dice& dice, Colour k, double t) {
    c.at(0, 0, 1, 1, 62, [&] { bright(streak(c, 52 * appearing(t + 0.12), 10 * lasting(t), -24), k, lasting(t)); });
    sparks(c, dice, k, t, 46, 12);
}
void swipe(Canvas& c, Dice& dice, Colour k, double t) {
    for (int i = -1; i < 2; ++i)
        c.at(0, 6 + i * 11, 1, 1, 0,
             [&] { bright(streak(c, (46 - 14 * std::abs(i)) * appearing(t + 0.1), i ? 1.6 : 5, 10), k, lasting(t)); });
    sparks(c, dice, k, t, 40, 8);
}
void whirl(Canvas& c, Dice& dice, Colour k, double t) {
    for (int i = 0; i < 3; ++i)
        c.at(0, 0, 1, 1, i * 120 + t * 260,
             [&] { c.at(6, -16 - 12 * t, 1, 1, 18, [&] { bright(streak(c, 28, 5, -14), k, lasting(t)); }); });
    sparks(c, dice, k, t, 48, 10);
}
void claws(Canvas& c, Dice& dice, Colour k, double t) {
    for (int i = -1; i < 2; ++i)
        c.at(i * 15, i * 3, 1, 1, -64,
             [&] { bright(streak(c, (42 - 6 * std::abs(i)) * appearing(t + 0.1), 3.6, 8), k, lasting(t)); });
    sparks(c, dice, k, t, 42, 8);
}
void flash(Canvas& c, Dice&, Colour k, double t) {
    c.at(0, 0, 1, 1, -24, [&] { bright(streak(c, 50, 4 * lasting(t)), k, 1); });
    bright(c.star(0, 0, 42 * std::sin(M_PI * t), 4, 4), k, 1);
}
void stabs(Canvas& c, Dice& dice, Colour k, double t) {
    for (int i = 0; i < 7; ++i) {
        double x = dice.real(-20, 20), y = dice.real(-24, 28), turn = dice.real(-16, 16), age = t * 1.5 - i * 0.12;
        if (age < 0 || age > 0.8) continue;
        c.at(x, y, 1, 1, turn, [&] {
            bright(streak(c, 28, 2.2), k, 1 - age);
            c.oval(0, 0, 3 + 6 * age, 7 + 14 * age).stroke(fade(lighter(k, 0.6), 1 - age), 2);
        });
    }
}
void roar(Canvas& c, Dice&, Colour k, double t) {
    for (int i = 0; i < 3; ++i)
        if (double r = 52 * (t + 0.3 - i * 0.22); r > 4 && r < 49)
            c.star(0, 0, r, r * 0.8, 14).stroke(fade(k, 1.2 - r / 52), 5).stroke(fade(kCream, 1.2 - r / 52), 1.6);
}
void quake(Canvas& c, Dice& dice, Colour k, double t) {
    spot(c, 0, 30, 19, fade(k, lasting(t)));
    for (int i = -3; i < 4; ++i)
        c.at(i * 5, 38, 1, 1, -90 + i * 17, [&] {
            c.at(22, 0, 1, 1, 0, [&] { bright(streak(c, (30 - 3 * std::abs(i)) * appearing(t), 2.6), k, lasting(t)); });
        });
    for (int i = 0; i < 9; ++i) {
        double x = dice.real(-44, 44) * t, y = 36 - dice.real(90, 190) * t * (1 - t * 0.75);
        c.star(x, y, 5, 4, 3).fill(rgb(0xb09a78), rgb(0x5a4a38)).stroke(kInk, 0.8);
    }
}
void trample(Canvas& c, Dice& dice, Colour k, double t) {
    c.at(0, 18, 1.1, 0.7, 0, [&] { drawEffect(c, "smoke", rgb(0xc8a878), t * 0.7); });
    for (int i = 0; i < 4; ++i) {  // horseshoes
        if (t * 5 < i) break;
        c.at(-30 + i * 20, i % 2 ? -12 : 10, 1, 1, dice.real(-25, 25), [&] {
            c.curve({{-6, 9}, {-9, -2}, {0, -10}, {9, -2}, {6, 9}}, false)
                .stroke(fade(darker(k, 0.4), lasting(t)), 6.4)
                .stroke(fade(lighter(k, 0.6), lasting(t)), 4);
        });
    }
    sparks(c, dice, k, t, 46, 10);
}
void hearts(Canvas& c, Dice& dice, Colour k, double t) {
    spot(c, 0, 0, 44, fade(k, 0.5 * lasting(t)));
    for (int i = 0; i < 8; ++i) {
        double a = i * M_PI / 4 + t, far = 10 + 30 * t;
        heart(c, far * std::cos(a), far * std::sin(a), dice.real(0.5, 0.9), k, lasting(t));
    }
    heart(c, 0, 8, 2 * std::sin(M_PI * t), k, 0.9);
}
void waves(Canvas& c, Dice& dice, Colour k, double t) {
    for (int side : {-1, 1})
        c.at(0, 42, side, appearing(t + 0.1) * (0.7 + 0.3 * t), 0, [&] {
            bright(c.curve({{0, 0}, {8, -34}, {22, -68}, {40, -66}, {42, -50}, {31, -54}, {26, -30}, {36, 0}}), k,
                   0.85 * lasting(t));
        });
    for (int i = 0; i < 12; ++i) {
        double x = dice.real(-44, 44), y = 10 - dice.real(20, 56) * std::sin(M_PI * t * 0.8);
        c.circle(x, y, dice.real(1.5, 3.2)).fill(fade(lighter(k, 0.7), lasting(t)));
    }
}
void charms(Canvas& c, Dice&, Colour k, double t) {
    for (int i = 0; i < 5; ++i)
        c.at(0, 0, 0.8, 0.8, i * 72 + t * 80,
             [&] { c.at(0, -40 + 24 * t, 1, 1, 0, [&] { charm(c, k, lasting(t)); }); });
    spot(c, 0, 0, 34 * t, fade(lighter(k, 0.6), lasting(t)));
}
void blessing(Canvas& c, Dice&, Colour k, double t) {  // one large paper comes down
    spot(c, 0, 0, 46, fade(k, 0.6 * lasting(t)));
    c.at(0, -22 + 26 * appearing(t), 1.4, 1.4, 0, [&] { charm(c, k, lasting(t)); });
}
void stars(Canvas& c, Dice&, Colour k, double t) {  // the Dipper
    const std::vector<Point> all = {{-38, -26}, {-20, -30}, {-8, -16}, {4, -2}, {0, 24}, {28, 32}, {36, 4}};
    std::vector<Point> lit(all.begin(), all.begin() + std::min(7, 2 + static_cast<int>(t * 10)));
    spot(c, 0, 0, 48, fade(darker(k, 0.4), 0.7 * lasting(t)));
    c.poly(lit, false).stroke(fade(lighter(k, 0.5), lasting(t)), 1.8);
    for (Point p : lit) bright(c.star(p.x, p.y, 9, 2.6, 4), k, lasting(t));
}
void counsel(Canvas& c, Dice&, Colour k, double t) {  // good words rise
    const char* words[] = {"仁", "义", "礼", "智"};
    c.oval(0, 42, 20 + 20 * t, 6).stroke(fade(k, lasting(t)), 3);
    for (int i = 0; i < 4; ++i)
        c.text(words[i], -36 + i * 24, 30 - 52 * t + i % 2 * 12, 19, fade(kCream, lasting(t)),
               fade(darker(k, 0.3), lasting(t)), 2);
}
void bulwark(Canvas& c, Dice& dice, Colour k, double t) {
    double s = 0.8 + 0.25 * t;
    c.at(0, 4, s, s, 0, [&] {
        c.poly({{-32, -32}, {0, -42}, {32, -32}, {30, 16}, {0, 42}, {-30, 16}})
            .fill(fade(k, 0.35 * lasting(t)))
            .stroke(fade(k, lasting(t)), 5)
            .stroke(fade(kCream, lasting(t)), 1.8);
    });
    sparks(c, dice, k, t, 48, 10);
}
void ward(Canvas& c, Dice&, Colour k, double t) {  // a honeycomb lights up
    for (int i = 0; i < 7; ++i) {
        double far = i ? 27 : 0, a = (i + 0.5) * M_PI / 3 + M_PI / 6, lit = lasting(t) * appearing(i ? t : 1);
        c.star(far * std::cos(a), far * std::sin(a), 15, 15, 3)
            .fill(fade(k, 0.35 * lit))
            .stroke(fade(lighter(k, 0.6), lit), 1.8);
    }
}
void knives(Canvas& c, Dice& dice, Colour k, double t) {
    for (int i = 0; i < 5; ++i)
        c.at(0, 0, 1, 1, i * 72 + 20, [&] {
            c.at(36 - 16 * appearing(t), 0, 1, 1, 0, [&] {
                c.poly({{-14, 0}, {-4, -3.4}, {7, -2.6}, {7, 2.6}, {-4, 3.4}})
                    .fill(fade(kCream, lasting(t)))
                    .stroke(fade(kInk, lasting(t)), 1);
                c.rect(7, -2, 8, 4, 1).fill(fade(kRed, lasting(t)));
            });
        });
    sparks(c, dice, k, t, 44, 14);
}
void shaft(Canvas& c, Dice&, Colour k, double t) {  // one arrow in the middle of the mark
    for (double r : {14.0, 28.0})
        c.circle(0, 0, r * (0.7 + t * 0.8)).stroke(fade(k, lasting(t)), 4).stroke(fade(kCream, lasting(t)), 1.2);
    c.at(0, -8 * (1 - appearing(t)), 1, 1, 12, [&] {
        c.rect(-1.5, -40, 3, 38).fill(fade(kWoodLight, lasting(t))).stroke(fade(kInk, lasting(t)), 0.8);
        c.poly({{-6, -42}, {0, -28}, {6, -42}}).fill(fade(k, lasting(t)));
        bright(c.poly({{-6, -6}, {0, 9}, {6, -6}}), k, lasting(t));
    });
}
void chains(Canvas& c, Dice&, Colour k, double t) {
    for (int turn : {-28, 28})
        c.at(0, 8, 1, 1, turn, [&] {
            for (int i = -4; i < 5; ++i)
                if (std::abs(i) <= 1 + t * 9)
                    c.oval(i * 10, 0, 7, i % 2 ? 1.5 : 4.5)
                        .stroke(fade(kInk, lasting(t)), 4)
                        .stroke(fade(k, lasting(t)), 2.2);
        });
}
void spill(Canvas& c, Dice& dice, Colour k, double t) {  // a sheaf is cut in two
    for (int side : {-1, 1})
        c.at(side * 16 * t, 6, 0.6, 0.6, side * 30 * t,
             [&] { c.rect(side < 0 ? -50 : 0, -50, 50, 100).inside([&] { drawThing(c, "grain", kNone); }); });
    c.at(0, 0, 1, 1, 90, [&] { bright(streak(c, 46, 3), k, lasting(t)); });
    sparks(c, dice, k, t, 46, 16);
}

// --- Over the field ---

/// A dome over one side. It rises in the first four tenths of the run; the rest is a loop.
void barrier(Canvas& c, Dice&, Colour k, double t) {
    double height = 45 * std::min(1.0, t / 0.4), turn = std::max(0.0, t - 0.4) / 0.6;
    auto meridian = [&](double a) {
        std::vector<Point> line;
        for (int i = 0; i <= 8; ++i) {
            double up = i * M_PI / 16;
            line.push_back(
                {48 * std::cos(a) * std::cos(up), 4 + 19 * std::sin(a) * std::cos(up) - height * std::sin(up)});
        }
        return line;
    };
    std::vector<Point> edge;
    for (int i = 0; i < 48; ++i)
        edge.push_back({48 * std::cos(i * M_PI / 24), 4 + (i < 24 ? 19 : height) * std::sin(i * M_PI / 24)});
    c.poly(edge).glow(fade(k, 0.04), fade(k, 0.4), 0.5, 0.55, 0.55).stroke(fade(lighter(k, 0.6), 0.85), 0.9);
    for (int i = 0; i < 6; ++i) {
        double a = lap(turn / 6, i, 6) * M_PI;
        c.curve(meridian(a), false).stroke(fade(lighter(k, 0.6), 0.22), 0.5);
        spot(c, 48 * std::cos(a), 4 + 19 * std::sin(a), 2, lighter(k, 0.8));
    }
}
/// Clouds over half the field, from which lightning and ice come down.
void storm(Canvas& c, Dice& dice, Colour k, double t) {
    double strength = appearing(t + 0.08) * lasting(t);
    c.oval(0, 1, 49, 20).glow(fade(k, 0.5 * strength), fade(k, 0), 0.5, 0.5, 0.5);
    for (int i = 0; i < 12; ++i) {
        Point ground = {-36 + i % 4 * 24 + dice.real(-6, 6), -12 + i / 4 * 14.0};
        double age = t * 1.3 - dice.real(0.05, 0.8);
        if (age < 0 || age > 0.4) continue;
        Dice shape(std::to_string(i));
        bolt(c, shape, {ground.x * 0.85, -40}, ground, fade(k, 1.2 - age * 2), 0.7);
        c.oval(ground.x, ground.y, 4 + 14 * age, 1.4 + 4 * age).stroke(fade(kCream, 1 - age * 2), 0.7);
    }
    for (int i = 0; i < 50; ++i) {
        double x = dice.real(-44, 44), y = -40 + 56 * lap(t * 2, i * 7, 50);
        c.poly({{x, y - 2.4}, {x + 0.6, y}, {x, y + 1}, {x - 0.6, y}}).fill(fade(rgb(0xe4f6ff), strength));
    }
    for (int i = 0; i < 46; ++i)
        spot(c, dice.real(-40, 40), dice.real(-42, -37), dice.real(5, 8),
             fade(darker(k, dice.real(0.4, 0.8)), 0.9 * strength));
}
/// A blade of light as high as three cells, on its way to the right.
void sweep(Canvas& c, Dice&, Colour k, double t) {
    for (int i = 2; i >= 0; --i)
        c.at(-24 + 58 * t - i * 8, -12, 1, 1, 90, [&] {
            streak(c, 37 - i * 5, i ? 1.2 : 3.6, -15)
                .fill(fade(lighter(k, i ? 0.2 : 0.8), lasting(t) / (1 + i * 0.5)))
                .stroke(fade(k, 0.6 * lasting(t)), 1);
        });
}

// --- Lasting buffs, all loops. The feet are at y 44; the face, from -18 to 8 and 14 to each side, stays free. ---

constexpr double kFeet = 44;

void footRing(Canvas& c, Colour k) { c.oval(0, kFeet, 26, 5).stroke(fade(k, 0.6), 3).stroke(lighter(k, 0.7), 1); }
void chevrons(Canvas& c, Dice& dice, Colour k, double t, int way) {
    footRing(c, k);
    double aside = dice.real(17, 30);  // two buffs rise side by side
    for (int i = 0; i < 4; ++i) {
        double u = lap(t, i, 4), x = i % 2 ? aside : -aside, y = 26 + way * (16 - 32 * u);
        c.poly({{x - 4, y + way * 3}, {x, y - way}, {x + 4, y + way * 3}}, false)
            .stroke(fade(darker(k, 0.4), seen(u)), 3.2)
            .stroke(fade(lighter(k, 0.4), seen(u)), 1.8);
    }
}
void rising(Canvas& c, Dice& dice, Colour k, double t) { chevrons(c, dice, k, t, 1); }
void sinking(Canvas& c, Dice& dice, Colour k, double t) { chevrons(c, dice, k, t, -1); }
void venom(Canvas& c, Dice& dice, Colour k, double t) {
    c.oval(0, kFeet, 24, 5).fill(fade(k, 0.55));
    for (int i = 0; i < 8; ++i) {
        double u = lap(t, i, 8), x = (i % 2 ? 1 : -1) * dice.real(14, 26);
        c.circle(x, kFeet - 52 * u, 2 + 2.6 * u)
            .fill(fade(lighter(k, 0.4), seen(u)), fade(k, seen(u)))
            .stroke(fade(darker(k, 0.5), seen(u)), 0.7);
    }
}
void smitten(Canvas& c, Dice&, Colour k, double t) {
    for (int i = 0; i < 4; ++i) {
        double u = lap(t, i, 4);
        heart(c, (i % 2 ? 1 : -1) * (20 + 6 * u), 14 - 38 * u, 0.35 + 0.3 * u, k, seen(u));
    }
}
void talisman(Canvas& c, Dice&, Colour k, double t) {
    footRing(c, k);
    c.at(-28, 2 + 2.5 * std::sin(2 * M_PI * t), 0.7, 0.7, -8, [&] { charm(c, k, 1); });
}
void blaze(Canvas& c, Dice& dice, Colour k, double t) {  // tongues of flame at both sides
    for (int i = 0; i < 10; ++i) {
        double x = (i % 2 ? 1 : -1) * (32 - i * 1.7),
               high = (62 - i * 4.4) * (0.75 + 0.25 * std::sin(2 * M_PI * (t + dice.real())));
        c.curve({{x * 0.6 - 4, kFeet},
                 {x - 4, kFeet - high * 0.45},
                 {x * 1.05, kFeet - high},
                 {x + 4, kFeet - high * 0.4},
                 {x * 0.6 + 4, kFeet}})
            .fill(fade(k, 0.75), fade(lighter(k, 0.8), 0.6));
    }
}
void crackle(Canvas& c, Dice&, Colour k, double t) {
    Dice dice(std::to_string(t));
    c.at(0, kFeet, 1, 0.2, 0, [&] { c.star(0, 0, 30, 20, 10).stroke(k, 3); });
    for (double side : {-1, 1}) bolt(c, dice, {side * dice.real(22, 30), -8}, {side * 20, kFeet}, k, 1.3);
}
void thorns(Canvas& c, Dice&, Colour k, double t) {  // a bramble winds round him
    for (double y : {22.0, 36.0})
        for (int i = 0; i < 8; ++i) {
            double a = lap(t / 8, i, 8) * M_PI, x = 26 * std::cos(a),
                   low = y + 5 * std::sin(a) + x * (y < 30 ? 0.15 : -0.15);
            c.star(x, low, 6, 2, 3).fill(lighter(k, 0.3), k).stroke(darker(k, 0.6), 0.8);
        }
    footRing(c, k);
}
void grudge(Canvas& c, Dice&, Colour k, double t) {  // blades stand round him
    footRing(c, k);
    for (int i = 0; i < 4; ++i) {
        double x = (i % 2 ? 1 : -1) * (i < 2 ? 22 : 33), y = (i < 2 ? 18 : 8) + 3 * std::sin(2 * M_PI * lap(t, i, 4));
        c.at(x, y, 1, 1, 0, [&] {
            c.poly({{-2.4, -10}, {-2.4, 12}, {0, 18}, {2.4, 12}, {2.4, -10}})
                .fill(lighter(k, 0.6), k)
                .stroke(darker(k, 0.6), 0.8);
            c.poly({{-5, -10}, {5, -10}, {0, -10}, {0, -17}}, false).stroke(darker(k, 0.4), 2);
        });
    }
}
void arrayed(Canvas& c, Dice&, Colour k, double t) {
    c.at(0, kFeet, 0.7, 0.14, 0, [&] { drawEffect(c, "bagua", k, t); });
}

}  // namespace

Effects battleEffects() {
    return {{"crescent", {crescent, rgb(0xffd25a)}}, {"swipe", {swipe, rgb(0xff9a3a)}},
            {"whirl", {whirl, rgb(0xff4a8a)}},       {"claws", {claws, rgb(0xe0304a)}},
            {"flash", {flash, rgb(0xffd25a)}},       {"stabs", {stabs, rgb(0x6fb8ff)}},
            {"roar", {roar, rgb(0xff6a2e)}},         {"quake", {quake, rgb(0xff8a2e)}},
            {"trample", {trample, rgb(0xffc23a)}},   {"hearts", {hearts, rgb(0xf0508a)}},
            {"waves", {waves, rgb(0x3a9ae8)}},       {"charms", {charms, rgb(0xffb02e)}},
            {"blessing", {blessing, rgb(0xc88aff)}}, {"stars", {stars, rgb(0x6f8aff)}},
            {"counsel", {counsel, rgb(0x4fc0a0)}},   {"bulwark", {bulwark, rgb(0x6fa8ff)}},
            {"ward", {ward, rgb(0x9a7cff)}},         {"knives", {knives, rgb(0xff8a3a)}},
            {"shaft", {shaft, rgb(0xff6a2e)}},       {"chains", {chains, kSilver}},
            {"spill", {spill, rgb(0xffd25a)}},       {"barrier", {barrier, rgb(0x8a7cff)}},
            {"storm", {storm, rgb(0x9a8cff)}},       {"sweep", {sweep, rgb(0xff8a2e)}},
            {"rising", {rising, rgb(0x7fe89a)}},     {"sinking", {sinking, rgb(0xb07ae8)}},
            {"venom", {venom, rgb(0x7fc02a)}},       {"smitten", {smitten, rgb(0xf0508a)}},
            {"talisman", {talisman, rgb(0xc88aff)}}, {"blaze", {blaze, rgb(0xff4a1e)}},
            {"crackle", {crackle, rgb(0xffc23a)}},   {"thorns", {thorns, rgb(0xc8502a)}},
            {"grudge", {grudge, rgb(0xe0304a)}},     {"arrayed", {arrayed, rgb(0x46a8c8)}}};
}

}  // namespace art
