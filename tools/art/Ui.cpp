// Panels, buttons, bars and marks. Frames are even and their middles plain, so that they can be drawn at any size.
#include "Kinds.h"

namespace art {
namespace {

/// White, green, blue, purple, orange, gold: the steps of quality everywhere.
Colour qualityColour(int quality) {
    static const Colour steps[] = {rgb(0xb9ab92), rgb(0x5d9a4e), rgb(0x3a7cc0),
                                   rgb(0x9050c0), rgb(0xe08326), rgb(0xd8372b)};
    // Clamping keeps the index inside the six steps: a quality of -1 takes the first colour and 9
    // the last.
    return steps[std::clamp(quality, 0, 5)];
}

/// The row's colour, or that of its quality; a series shows the qualities in order.
Colour grade(const Row& row) {
    // A named colour wins. Otherwise the quality is cut to a whole number, so 2.9 picks step 2,
    // and a row without a quality uses its index, which is how a series runs through the steps.
    return row.colour("colour", qualityColour(static_cast<int>(row.number("quality", row.index))));
}

// The two flags are found separately, so a state with both "press" and "gray" in it sets both, and
// painters must cope with that.
struct Look {
    bool down, off;
};

/// A state may be written as its ending: "", "_d", "_x" or "normal", "press", "gray".
Look look(const Row& row) {
    std::string s = row.hint("state");
    // The short endings must match the whole state, while the words may stand anywhere in it, so
    // "_press" counts as down. Focus is shown as pressed too. An empty or unknown state leaves
    // both flags false.
    return {s == "_d" || s.find("press") != s.npos || s.find("focus") != s.npos, s == "_x" || s.find("gray") != s.npos};
}

Colour dulled(Colour c) {
    // The weights add up to 1, so grey stays within the range of the channels. The small offsets
    // and the lower factor for blue make it warm: white gives a target of 0.98, 0.97, 0.93 and
    // black one of 0.06, 0.05, 0.05. The alpha of c is carried over.
    double grey = 0.3 * c.r + 0.59 * c.g + 0.11 * c.b;
    return mix(c, {grey * 0.92 + 0.06, grey * 0.92 + 0.05, grey * 0.88 + 0.05, c.a}, 0.85);
}

/// A gold band: light above, dark below, with thin dark edges.
void goldBand(Canvas& c, double width, bool off = false) {
    auto shade = [&](Colour k) { return off ? dulled(k) : k; };
    // Works on the path the caller has just set, which every stroke here reuses. The widest goes
    // first, since each later one covers the middle of the last and leaves only its rims. A width
    // of 10 gives strokes of 12, 10, 6.2 and 2, so the dark edge shows 1 on either side.
    c.stroke(shade(kWoodDark), width + 2);
    c.stroke(shade(kGoldDark), width);
    c.stroke(shade(kGold), width * 0.62);
    c.stroke(shade(kGoldLight), width * 0.2);
}

/// The squared spiral that closes frame corners; drawn in the upper left corner, `s` wide.
void corners(Canvas& c, double x, double y, double w, double h, double s, Colour colour, double width) {
    // The low bit of i chooses right over left and the high bit bottom over top; a negative scale
    // mirrors the spiral so that it always turns inwards. For i = 3 both are mirrored, at the
    // lower right. The strokes come after `at` has returned, so their width is in canvas units and
    // not multiplied by s.
    for (int i = 0; i < 4; ++i)
        c.at(i % 2 ? x + w : x, i / 2 ? y + h : y, i % 2 ? -s : s, i / 2 ? -s : s, 0,
             [&] { c.poly({{0, 1}, {0, 0}, {1, 0}, {1, 0.62}, {0.36, 0.62}, {0.36, 0.34}, {0.68, 0.34}}, false); }),
            c.stroke(kWoodDark, width + 2).stroke(colour, width);
}

// Built from the outside in: shadow, wood, gold band, paper, corners. All insets are fixed
// distances and don't grow with the canvas. The corner spirals reach furthest, 6 + 24 plus half of
// a 5 wide stroke, about 32.5 from each edge, so any stretched part has to begin beyond that.
void panel(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    bool dark = row.hint("fill") == "dark";
    c.rect(5, 5, w - 10, h - 8, 9).halo(fade(kInk, 0.35), 4);
    c.rect(3, 3, w - 6, h - 6, 9).fill(kWoodLight, kWood).stroke(kWoodDark, 2);
    c.inside([&] {  // the grain runs round the frame and leaves the stretched middle even
        // Rings at 5, 7.6, 10.2, 12.8 and 15.4; the limit of 17 is where the paper begins.
        for (double d = 5; d < 17; d += 2.6) c.rect(d, d, w - 2 * d, h - 2 * d, 7).stroke(fade(kWoodDark, 0.28), 0.8);
    });
    // The grain has replaced the path, so the band needs its own before goldBand strokes it.
    c.rect(8, 8, w - 16, h - 16, 5);
    goldBand(c, 2.4);
    c.rect(17, 17, w - 34, h - 34, 3).fill(dark ? rgb(0x3a2418) : kPaper);
    c.inside([&] {
        // Eight strokes on the same edge, from 2.6 to 20.8 wide, of which the clip keeps the inner
        // half. They all overlap at the rim and thin out to nothing 10.4 further in, which makes a
        // soft shade without a gradient that would stretch badly.
        for (int i = 1; i < 9; ++i)
            c.rect(17, 17, w - 34, h - 34, 3).stroke(fade(dark ? kInk : kWoodLight, dark ? 0.16 : 0.09), i * 2.6);
    });
    // Drawn after the shading, which would otherwise dull this edge.
    c.rect(17, 17, w - 34, h - 34, 3).stroke(kWoodDark, 1.6);
    c.rect(21.5, 21.5, w - 43, h - 43, 2).stroke(fade(dark ? kGold : kWoodLight, 0.7), 1);
    corners(c, 6, 6, w - 12, h - 12, 24, kGold, 3);
}

void inner(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    Colour base = row.colour("colour", rgb(0xe2cb98));
    double alpha = row.number("alpha", 1);
    // Alpha thins only this fill. The shading and both outlines keep their own strength, so a low
    // alpha leaves a visible frame.
    c.rect(2, 2, w - 4, h - 4, 7).fill(fade(base, alpha));
    c.inside([&] {
        for (int i = 1; i < 5; ++i) c.rect(2, 2, w - 4, h - 4, 7).stroke(fade(kWoodDark, 0.09), i * 2.2);
    });
    c.rect(2, 2, w - 4, h - 4, 7).stroke(fade(darker(base, 0.45), 0.95), 1.8);
    c.rect(4.5, 4.5, w - 9, h - 9, 5).stroke(fade(lighter(base, 0.55), 0.6), 1);
}

void listRow(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    bool on = row.has("on");
    // A colour in the row replaces both defaults; the chosen row is then still told apart by its
    // thicker red edge below.
    Colour base = row.colour("colour", on ? rgb(0xf7dd95) : rgb(0xf1e1b8));
    // The shadow's shape ends at h - 3 and the face at h - 4, so it sits slightly low.
    c.rect(3, 4, w - 6, h - 7, 8).halo(fade(kWoodDark, 0.4), 3);
    c.rect(2, 2, w - 4, h - 6, 8)
        .fill(lighter(base, 0.35), darker(base, 0.1))
        .stroke(on ? kRed : kWoodLight, on ? 2.6 : 1.8);
    c.rect(5.5, 5.5, w - 11, h - 13, 5).stroke(fade(kGold, 0.65), 1);
}

void title(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    // Only a graded title falls back to the quality colours; any other falls back to red. A colour
    // given in the row wins in both cases.
    Colour base = row.has("graded") ? grade(row) : row.colour("colour", kRed);
    c.plaque(5, 6, w - 10, h - 10, h * 0.16).halo(fade(kInk, 0.5), 4);
    c.plaque(4, 4, w - 8, h - 10, h * 0.16).fill(lighter(base, 0.12), darker(base, 0.5));
    goldBand(c, 3.4);
    c.plaque(9, 9, w - 18, h - 20, h * 0.13).stroke(fade(kGold, 0.6), 1);
    for (int side : {0, 1})
        c.at(side ? w - 26 : 26, h / 2 - 1, side ? -1 : 1, 1, 0, [&] {
            c.poly({{-8, 0}, {0, -8}, {8, 0}, {0, 8}}).fill(kGoldLight, kGold).stroke(kGoldDark, 1.2);
            c.poly({{-3.4, 0}, {0, -3.4}, {3.4, 0}, {0, 3.4}}).fill(darker(base, 0.3));
        });
    // The diamonds reach 26 + 8 = 34 in from each end. Holding the label to w - 80 leaves 40 on
    // each side, so the two stay 6 apart.
    c.text(row.label, w / 2, h / 2 - 1, h * 0.46, kGoldLight, kRedDark, 2, w - 80);
}

void button(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    auto [down, off] = look(row);
    Colour base = row.colour("colour", kRed);
    // Dulled before darkened, and both may apply. Everything below, the choice of ink included,
    // works from the resulting base.
    if (off) base = dulled(base);
    if (down) base = darker(base, 0.22);
    // A pressed face keeps its height and only moves down by 1. The corner grows with the height
    // up to 9: a button 50 high gets 8.
    double r = std::min(9.0, h * 0.16), top = down ? 4 : 3, tall = h - 9;
    bool bright = 0.3 * base.r + 0.59 * base.g + 0.11 * base.b > 0.5;
    // This dark copy ends at h - 3 while the raised face ends at h - 6, which leaves a lip of 3
    // below it. A pressed button has none and so looks sunk.
    if (!down) c.plaque(4, 6, w - 8, tall, r).halo(fade(kInk, 0.55), 4).fill(fade(kInk, 0.6));
    Colour lit = down ? base : Colour{base.r * 1.14 + 0.03, base.g * 1.14 + 0.03, base.b * 1.14 + 0.02, 1};
    c.plaque(4, top, w - 8, tall, r).fill(lit, darker(base, down ? 0.2 : 0.32));
    c.inside([&] {
        if (down) {
            // Five strips start together at y = -2 and end between 6.2 and 15, so the shade is
            // deepest under the top edge and fades downwards.
            for (int i = 1; i < 6; ++i) c.rect(0, top - 6, w, 6 + i * 2.2).fill(fade(kInk, 0.12));
        } else {
            c.rect(8, top + 4, w - 16, tall * 0.4, 6).fill(fade(kCream, 0.26), fade(kCream, 0.03));
        }
    });
    // The drawing inside has changed the path; without setting the plaque again the gold would
    // follow the last strip or the gloss.
    c.plaque(4, top, w - 8, tall, r);
    goldBand(c, 3.2, off);
    c.plaque(8.5, top + 4.5, w - 17, tall - 9, r * 0.9).stroke(fade(off ? dulled(kGoldLight) : kGoldLight, 0.4), 0.9);
    // Brightness is asked first, so a light button keeps brown letters even when it is off. The
    // edge follows the same test, which keeps letters and edge in contrast.
    Colour ink = bright ? rgb(0x4a1d0c) : off ? rgb(0xe6e0d2) : kCream;
    Colour edge = bright ? fade(kCream, 0.55) : fade(darker(base, 0.65), 0.95);
    c.text(row.label, w / 2, top + tall / 2, tall * 0.52, ink, edge, bright ? 1.2 : 2, w - 26);
}

void roundButton(Canvas& c, const Row& row) {
    // The disc sits 1 above the middle to leave room for its shadow, and pressing moves it back
    // down: on a 100 by 100 canvas r is 45 and y goes from 49 to 50.
    double r = std::min(c.width, c.height) / 2.0 - 5, x = c.width / 2.0, y = c.height / 2.0 - 1;
    bool down = look(row).down;
    Colour base = row.colour("colour", kRed);
    if (down) base = darker(base, 0.3), y += 1;
    c.circle(x, y + 2, r).halo(fade(kInk, 0.5), 3);
    c.circle(x, y, r).glow(lighter(base, down ? 0.05 : 0.35), darker(base, 0.4), 0.4, 0.3, 0.8);
    goldBand(c, r * 0.14);
    // A sign that matches none of the names below leaves the disc bare.
    std::string sign = row.hint("sign");
    double s = r * 0.38;
    // Draws an open line twice, a dark one and a thinner cream one over it, so each call brings
    // its own dark edge.
    auto line = [&](std::vector<Point> p) {
        c.poly(p, false).stroke(darker(base, 0.6), r * 0.3).stroke(kCream, r * 0.17);
    };
    if (sign == "close") {
        line({{x - s, y - s}, {x + s, y + s}});
        line({{x + s, y - s}, {x - s, y + s}});
        // The second bar's dark edge has cut across the first, so the first one's cream is laid on
        // again to join the cross. The plus below does the same.
        c.poly({{x - s, y - s}, {x + s, y + s}}, false).stroke(kCream, r * 0.17);
    } else if (sign == "plus" || sign == "minus") {
        line({{x - s, y}, {x + s, y}});
        if (sign == "plus")
            line({{x, y - s}, {x, y + s}}), c.poly({{x - s, y}, {x + s, y}}, false).stroke(kCream, r * 0.17);
    } else if (sign == "back" || sign == "left") {
        line({{x + s * 0.6, y - s}, {x - s * 0.6, y}, {x + s * 0.6, y + s}});
    }
}

/// Tabs: lit parchment when chosen, dark wood when not. `turn` puts the label upright.
void tab(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    bool on = look(row).down || row.has("on");
    // A chosen tab is always parchment; the row's colour counts only for the others.
    Colour base = on ? rgb(0xf3dca0) : row.colour("colour", rgb(0x6b4026));
    c.rect(4, 5, w - 8, h - 9, 9).halo(fade(kInk, 0.4), 3);
    c.rect(4, 3, w - 8, h - 8, 9).fill(lighter(base, on ? 0.4 : 0.14), darker(base, on ? 0.08 : 0.38));
    goldBand(c, on ? 3 : 2, false);
    c.rect(8.5, 7.5, w - 17, h - 17, 6).stroke(fade(on ? kRed : kGold, 0.45), 1);
    Colour ink = on ? kRedDark : rgb(0xecd2a0), edge = on ? fade(kCream, 0.7) : kWoodDark;
    // The shape alone decides: a tab more than 1.2 times as high as wide gets its label in a
    // column.
    if (h > w * 1.2) {
        // The label's bytes are counted as three to a character, as for Chinese in UTF-8, and at
        // least one is assumed so that an empty label doesn't divide by zero. The size is the
        // smaller of what width and height allow: 40 by 132 with 6 bytes gives n = 2 and s =
        // min(20, 50) = 20.
        double n = std::max<double>(1, static_cast<double>(row.label.size()) / 3),
               s = std::min(w * 0.5, (h - 28) / n / 1.04);
        c.column(row.label, w / 2, (h - 4 - n * s * 1.04) / 2, s, ink, edge, 1.5);
    } else {
        c.text(row.label, w / 2, h / 2 - 1, h * 0.46, ink, edge, 1.5, w - 26);
    }
}

void field(Canvas& c, const Row&) {
    double w = c.width, h = c.height;
    c.rect(2, 2, w - 4, h - 4, 6).fill(rgb(0xfdf5df));
    c.inside([&] {
        // Overlapping strips that end no lower than y = 8.4 make an inner shadow, darkest at the
        // top edge.
        for (int i = 0; i < 5; ++i) c.rect(-4, -4, w + 8, 6 + i * 1.6).fill(fade(kWoodDark, 0.09));
    });
    c.rect(2, 2, w - 4, h - 4, 6).stroke(kWood, 2);
    c.rect(4, 4, w - 8, h - 8, 4).stroke(fade(kGold, 0.5), 1);
}

void track(Canvas& c, const Row& row) {
    // Half the inner height as radius makes the ends fully round: a height of 24 gives 10.
    double w = c.width, h = c.height, r = (h - 4) / 2;
    Colour k = row.colour("colour", rgb(0x3a2418));
    c.rect(2, 2, w - 4, h - 4, r).fill(darker(k, 0.55), k).stroke(kGoldDark, 2.4).stroke(kGold, 1);
}

void bar(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    Colour base = row.colour("colour", kRed);
    c.rect(0, 0, w, h, h / 2).fill(lighter(base, 0.28), darker(base, 0.25));
    // The gloss is inset by 0.3 of the height at each end to stay clear of the round caps. At a
    // height of 20 it starts at x = 6, y = 2.8 and is 5.6 tall.
    c.rect(h * 0.3, h * 0.14, w - h * 0.6, h * 0.28, h * 0.14).fill(fade(kCream, 0.5));
    c.rect(0.5, 0.5, w - 1, h - 1, h / 2).stroke(darker(base, 0.5), 1);
}

void check(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    c.rect(4, 4, w - 8, h - 8, 6).fill(rgb(0xfdf2d4), rgb(0xdcc393));
    goldBand(c, 2.6);
    if (row.has("on"))
        c.curve({{w * 0.26, h * 0.5}, {w * 0.43, h * 0.7}, {w * 0.82, h * 0.2}}, false)
            .stroke(kRedDark, w * 0.17)
            .stroke(kRed, w * 0.12);
}

void slot(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    Colour q = grade(row);
    // One path serves the glow and all four strokes, which narrow from 7 to 0.8 so that each
    // leaves a rim of the one before.
    c.rect(4, 4, w - 8, h - 8, 8);
    c.glow(mix(q, rgb(0x4a3524), 0.45), mix(darker(q, 0.6), rgb(0x251710), 0.5), 0.5, 0.45, 0.75);
    c.stroke(kWoodDark, 7).stroke(darker(q, 0.35), 5).stroke(lighter(q, 0.2), 2.6).stroke(lighter(q, 0.7), 0.8);
    for (int i = 0; i < 4; ++i) {
        double x = i % 2 ? w - 7 : 7, y = i / 2 ? h - 7 : 7;
        c.poly({{x - 5, y}, {x, y - 5}, {x + 5, y}, {x, y + 5}}).fill(kGoldLight, kGold).stroke(kGoldDark, 1);
    }
}

/// A ring or square round a portrait, open in the middle.
void frame(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    Colour q = grade(row);
    // The path lies t inside the canvas and the widest stroke is 1.5 t, so the ring covers 0.25 t
    // to 1.75 t from the edge and isn't cut off. A side of 200 gives t = 14; small frames stay at
    // 5.
    double t = std::max(5.0, std::min(w, h) * 0.07);
    // Only the path differs between round and square; the strokes below work on whichever was set.
    row.has("round") ? c.oval(w / 2, h / 2, w / 2 - t, h / 2 - t) : c.rect(t, t, w - 2 * t, h - 2 * t, t);
    c.stroke(kWoodDark, t * 1.5)
        .stroke(darker(q, 0.3), t * 1.2)
        .stroke(lighter(q, 0.25), t * 0.6)
        .stroke(lighter(q, 0.8), t * 0.16);
    if (row.has("round")) return;
    corners(c, t * 0.7, t * 0.7, w - t * 1.4, h - t * 1.4, t * 2.2, kGoldLight, t * 0.3);
}

void line(Canvas& c, const Row&) {
    double w = c.width, h = c.height;
    Colour k = kWoodLight;
    cairo_pattern_t* p = cairo_pattern_create_linear(0, 0, w, 0);
    // The colour is the same at all three stops and only alpha changes, so the line fades out at
    // both ends. Comparing with 0.5 is exact, as both are the same literal.
    for (double at : {0.0, 0.5, 1.0}) cairo_pattern_add_color_stop_rgba(p, at, k.r, k.g, k.b, at == 0.5 ? 1 : 0);
    c.rect(0, h / 2 - 1, w, 2);
    cairo_set_source(c.cr, p);
    cairo_fill(c.cr);
    // Cairo holds its own reference to a pattern set as source, so this gives up only ours.
    cairo_pattern_destroy(p);
    c.poly({{w / 2 - 5, h / 2}, {w / 2, h / 2 - 5}, {w / 2 + 5, h / 2}, {w / 2, h / 2 + 5}}).fill(kGold).stroke(k, 1);
}

void badge(Canvas& c, const Row& row) {
    double r = std::min(c.width, c.height) / 2.0 - 2, x = c.width / 2.0, y = c.height / 2.0;
    // Unlike grade, this doesn't fall back to the row's index: without a colour or a quality the
    // badge is red.
    Colour k = row.colour("colour",
                          row.has("quality") ? qualityColour(static_cast<int>(row.number("quality"))) : rgb(0xd8281c));
    c.circle(x, y, r).glow(lighter(k, 0.4), darker(k, 0.2), 0.4, 0.3, 0.8).stroke(kCream, 1.6);
    c.text(row.label, x, y, r * 1.25, kCream, darker(k, 0.5), 1, r * 1.6);
}

void arrow(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    Colour k = look(row).down ? kGoldDark : kGold;
    // The arrow is drawn in a box of 60 units about the middle, so an oblong canvas stretches it.
    // The right chevron comes first and the left one overlaps its tail.
    c.at(w / 2, h / 2, w / 60.0, h / 60.0, row.number("turn"), [&] {
        for (double x : {8.0, -10.0})
            c.poly({{x - 6, -20}, {x + 12, 0}, {x - 6, 20}, {x - 12, 14}, {x, 0}, {x - 12, -14}})
                .fill(lighter(k, 0.5), k)
                .stroke(kWoodDark, 2.4);
    });
}

void plain(Canvas& c, const Row& row) {
    c.rect(0, 0, c.width, c.height, row.number("radius"))
        .fill(fade(row.colour("colour", kInk), row.number("alpha", 1)));
}

/// A dark strip that fades out to both sides, for texts over a picture.
void strip(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    // The row's colour is taken as it is, while a cloth colour, or the near black that stands in
    // for it, is darkened first.
    Colour k = row.colour("colour", darker(row.colour("cloth", rgb(0x140c08)), 0.3));
    cairo_pattern_t* p = cairo_pattern_create_linear(0, 0, w, 0);
    // Pairs of position and alpha, the same from both ends, with the strongest part in the middle.
    const double steps[][2] = {{0, 0}, {0.18, 0.75}, {0.5, 0.85}, {0.82, 0.75}, {1, 0}};
    for (const auto& [at, alpha] : steps) cairo_pattern_add_color_stop_rgba(p, at, k.r, k.g, k.b, alpha);
    cairo_set_source(c.cr, p);
    cairo_paint(c.cr);
    cairo_pattern_destroy(p);
    c.text(row.label, w / 2, h / 2, h * 0.6, kGoldLight, kWoodDark, 2, w * 0.8);
}

void star(Canvas& c, const Row& row) {
    double r = std::min(c.width, c.height) / 2.0 - 2, x = c.width / 2.0, y = c.height / 2.0 + r * 0.06;
    // Lit unless told otherwise, the reverse of check and listRow, which need "on".
    bool on = !row.has("off");
    Colour k = on ? rgb(0xf6b52c) : rgb(0x59493c);
    // Stroked before filled, so the fill hides the inner half of the outline and the star keeps
    // its full shape.
    c.star(x, y, r, r * 0.46).stroke(kWoodDark, r * 0.22).fill(lighter(k, on ? 0.6 : 0.1), darker(k, 0.2));
    c.star(x, y - r * 0.05, r * 0.55, r * 0.28).fill(fade(kCream, on ? 0.4 : 0.06));
}

/// Writing alone: gold letters with a dark edge, or as the hints say.
void words(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    Colour k = row.colour("colour", kGoldLight), edge = row.colour("edge", kRedDark);
    if (row.has("lit")) {  // on a tab: dark on the lit one, pale on the other
        // Only exactly "_press" is lit here; look isn't used. Any other value gives the pale
        // letters, and both colours from the row are dropped.
        bool lit = row.hint("lit") == "_press";
        k = lit ? kRedDark : rgb(0xecd2a0);
        edge = lit ? rgb(0xfbe9c0) : kWoodDark;
    }
    if (h > w * 1.3) {
        // Sized as in tab, by three bytes to a character and at least one, but with narrower
        // margins as there is no frame to clear.
        double n = std::max<double>(1, static_cast<double>(row.label.size()) / 3),
               s = std::min(w * 0.8, (h - 6) / n / 1.04);
        c.column(row.label, w / 2, (h - n * s * 1.04) / 2, s, k, edge, s * 0.07);
        return;
    }
    double s = h * 0.74;
    c.text(row.label, w / 2, h / 2, s, k, edge, s * 0.08, w - 8);
}

/// A red seal with a carved character.
void seal(Canvas& c, const Row& row) {
    double w = c.width, h = c.height, s = std::min(w, h);
    Colour k = row.colour("colour", rgb(0xb62a1e));
    c.at(w / 2, h / 2, s / 100, s / 100, row.number("turn", -6), [&] {
        c.rect(-44, -44, 88, 88, 10).fill(k);
        c.rect(-37, -37, 74, 74, 6).stroke(kCream, 3);
        // Lengths are in bytes: more than 3 means more than one Chinese character. Exactly 12 are
        // taken as four characters and split after the second, with the first pair on the right,
        // in the old order of reading. Other lengths go on one line, held to 66.
        bool two = row.label.size() > 3;
        if (two && row.label.size() == 12) {
            c.column(row.label.substr(0, 6), 17, -35, 34, kCream);
            c.column(row.label.substr(6), -17, -35, 34, kCream);
        } else {
            two ? c.text(row.label, 0, 0, 40, kCream, kNone, 0, 66) : c.text(row.label, 0, 0, 62, kCream);
        }
    });
}

/// A dark band with a padlock, across something that isn't to be had yet.
void lock(Canvas& c, const Row& row) {
    // The scale comes from the height alone, so a wider band doesn't distort the padlock.
    double w = c.width, h = c.height, s = h / 60;
    c.rect(1, 1, w - 2, h - 2, 8 * s).fill(kInk).stroke(kGold, 3 * s);
    c.at(24 * s, h / 2, s, s, 0, [&] {
        c.rect(-6.5, -15, 13, 20, 6.5).stroke(kGoldLight, 4);
        c.rect(-11, -4, 22, 18, 3).fill(kGoldLight, kGold);
    });
    // Moving the middle by 16 s and holding the width to w - 52 s keeps the words between 42 s and
    // w - 10 s, clear of the padlock, which ends at 35 s.
    c.text(row.label, w / 2 + 16 * s, h / 2, h * 0.62, kCream, kNone, 0, w - 52 * s);
}

/// A round medal with a character.
void emblem(Canvas& c, const Row& row) {
    double s = std::min(c.width, c.height) / 100.0;
    Colour k = grade(row);
    // Drawn in a box of 100 units whose smaller side fits the canvas; the label's limit of 60
    // keeps it within the disc, 70 across.
    c.at(c.width / 2.0, c.height / 2.0, s, s, 0, [&] {
        c.star(0, 0, 47, 40, 12).fill(lighter(k, 0.3), darker(k, 0.4)).stroke(kWoodDark, 3);
        c.circle(0, 0, 35)
            .glow(lighter(k, 0.45), darker(k, 0.35), 0.4, 0.3, 0.8)
            .stroke(kGoldDark, 6)
            .stroke(kGoldLight, 2.4);
        c.text(row.label, 0, 0, 46, kCream, darker(k, 0.7), 3, 60);
    });
}

/// The back of a general's card, for a portrait to stand on.
void cardBack(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    Colour k = grade(row);
    c.rect(3, 3, w - 6, h - 6, 12).glow(lighter(mix(k, kPaper, 0.35), 0.35), darker(k, 0.5), 0.5, 0.4, 0.75);
    c.inside([&] {
        // 24 steps of 15 degrees make a full turn. Even ones have an alpha of 0, so twelve pale
        // rays show with equal gaps between them. Each is h long and the clip trims it to the
        // card.
        for (int i = 0; i < 24; ++i)
            c.at(w / 2, h * 0.42, 1, 1, i * 15, [&] {
                c.poly({{-3, 0}, {-w * 0.07, -h}, {w * 0.07, -h}, {3, 0}}).fill(fade(kCream, i % 2 ? 0.13 : 0));
            });
        c.rect(0, h * 0.75, w, h * 0.25).fill(fade(kInk, 0), fade(kInk, 0.5));
    });
    c.rect(6, 6, w - 12, h - 12, 10);
    goldBand(c, 8);
    c.rect(14, 14, w - 28, h - 28, 6).stroke(fade(lighter(k, 0.6), 0.8), 1.4);
    corners(c, 10, 10, w - 20, h - 20, 28, kGoldLight, 3);
}

/// A corner ribbon.
void ribbon(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    Colour k = row.colour("colour", rgb(0xc8281c));
    c.poly({{w * 0.02, h * 0.02}, {w * 0.62, h * 0.02}, {w * 0.02, h * 0.62}}).fill(fade(kInk, 0));
    c.poly({{w * 0.46, 2}, {w - 2, 2}, {2, h - 2}, {2, h * 0.46}})
        .fill(lighter(k, 0.25), darker(k, 0.3))
        .stroke(kGold, 2);
    // The text sits on the band's middle line. On a 100 by 100 canvas the band's edges are x + y =
    // 48 and x + y = 100, the middle is 74, and so both coordinates are 37.
    c.at(w * 0.37, h * 0.37, 1, 1, -45, [&] { c.text(row.label, 0, 0, h * 0.26, kCream, darker(k, 0.6), 1.6); });
}

/// Lamps round a frame, every other one lit.
void bulbs(Canvas& c, const Row& row) {
    double w = c.width, h = c.height, step = 26;
    int n = 0;
    auto lamp = [&](double x, double y) {
        // The count runs on through all four sides, so lit and unlit go on alternating round the
        // frame. Index 0 lights the even lamps and index 1 the odd ones, which gives two pictures
        // to switch between; a higher index lights none.
        bool on = n++ % 2 == row.index;
        if (on) c.circle(x, y, 12).glow(fade(rgb(0xffd25a), 0.8), fade(rgb(0xffd25a), 0), 0.5, 0.5, 0.5);
        c.circle(x, y, 5.5)
            .glow(on ? rgb(0xfffbe0) : rgb(0xb87a4a), on ? rgb(0xffb02e) : rgb(0x5e2a1a), 0.4, 0.35, 0.7)
            .stroke(kWoodDark, 1.4);
    };
    // The sides are walked clockwise from the upper left. The shared count depends on this order.
    for (double x = 13; x < w - 12; x += step) lamp(x, 13);
    for (double y = 13 + step; y < h - 12; y += step) lamp(w - 13, y);
    for (double x = w - 13; x > 12; x -= step) lamp(x, h - 13);
    for (double y = h - 13 - step; y > 12; y -= step) lamp(13, y);
}

/// A shield that marks a place on the map.
void mark(Canvas& c, const Row& row) {
    double w = c.width, h = c.height;
    Colour k = row.colour("colour", kRed);
    // The shadow on the ground comes first, so that the shield's point stands over it.
    c.oval(w / 2, h * 0.93, w * 0.3, h * 0.06).fill(fade(kInk, 0.45));
    c.curve({{w * 0.08, h * 0.1},
             {w * 0.5, h * 0.03},
             {w * 0.92, h * 0.1},
             {w * 0.88, h * 0.56},
             {w * 0.5, h * 0.94},
             {w * 0.12, h * 0.56}})
        .fill(lighter(k, 0.28), darker(k, 0.4));
    goldBand(c, w * 0.06);
    c.text(row.label, w / 2, h * 0.42, w * 0.52, kGoldLight, darker(k, 0.7), 2.4);
}

}  // namespace

// The painters are local to this file and reached only through these names, some of which differ
// from the function's: "row", "round" and "cardback". All share one signature, which is why field
// and line take a row they don't use. A new painter has to be entered here.
Painters uiPainters() {
    return {{"panel", panel},       {"inner", inner}, {"row", listRow},   {"title", title},       {"button", button},
            {"round", roundButton}, {"tab", tab},     {"field", field},   {"track", track},       {"bar", bar},
            {"check", check},       {"slot", slot},   {"frame", frame},   {"line", line},         {"badge", badge},
            {"arrow", arrow},       {"plain", plain}, {"strip", strip},   {"star", star},         {"words", words},
            {"seal", seal},         {"lock", lock},   {"emblem", emblem}, {"cardback", cardBack}, {"ribbon", ribbon},
            {"bulbs", bulbs},       {"mark", mark}};
}

}  // namespace art
