// Goods and money. Everything is drawn in a square of side 100 around the origin.
#include <stdexcept>

#include "Kinds.h"

namespace art {
namespace {

// Paints small pictures of goods, money and emblems, each built up from layers laid over one
// another from back to front. A row comes in through the painter that thingPainters hands out; it
// fits plate, picture and label to the canvas and asks drawThing for the picture by name.
// drawThing finds the name in one table, which pairs each picture with its usual colour, and calls
// it. The pictures place nothing themselves: the caller must have moved the origin to the middle
// of the picture and set the scale. Apart from the table, which is built at its first use, they
// keep no state between calls.
const Colour kEdge = rgb(0x2b1810);

// The pattern of most pictures here: a closed outline shaded from a lighter to a darker tone of
// `k`, a dark edge, then details on top. Tones are derived from `k`, so one picture serves for
// several metals or cloths.
void ingot(Canvas& c, Colour k) {
    c.curve({{-42, -6}, {-34, -24}, {-22, -10}, {0, -26}, {22, -10}, {34, -24}, {42, -6}, {26, 24}, {0, 30}, {-26, 24}})
        .fill(lighter(k, 0.45), darker(k, 0.25))
        .stroke(kEdge, 4);
    // The oval reaches from y = -23 to 3 (middle -10, half height 13), so it has to come after the
    // body or it would be hidden.
    c.oval(0, -10, 24, 13).glow(lighter(k, 0.85), k, 0.4, 0.3, 0.7).stroke(darker(k, 0.5), 2);
    c.curve({{-30, 6}, {-16, 18}, {8, 20}}, false).stroke(fade(kCream, 0.7), 4);
}
void coin(Canvas& c, Colour k) {
    // The dark disc lies 3 lower than the face and is 1 larger. It reaches down to y = 40 and the
    // face to 36, and the strip between them looks like the thickness of the coin.
    c.circle(0, 2, 38).fill(darker(k, 0.5)).stroke(kEdge, 4);
    c.circle(0, -1, 37).glow(lighter(k, 0.6), darker(k, 0.15), 0.35, 0.25, 0.9).stroke(kEdge, 2);
    c.circle(0, -1, 30).stroke(darker(k, 0.45), 2.4);
    // The hole is centred on (0, -1), as the face is: -11 + 20 / 2 = -1. Move the two together.
    c.rect(-10, -11, 20, 20, 2).fill(rgb(0x3a2416)).stroke(lighter(k, 0.6), 3).stroke(darker(k, 0.5), 1);
    // One mark is drawn above the hole and repeated in quarter turns around the face's middle. It
    // lies 16 to 25 from there, between the hole's side at 10 and the ring at 30.
    for (int i = 0; i < 4; ++i) c.at(0, -1, 1, 1, i * 90, [&] { c.rect(-4, -25, 8, 9, 2).fill(darker(k, 0.45)); });
}
// The colour has no name because it is not used; it stays in the signature so that the function
// fits the table. A row's "colour" therefore changes nothing here.
void meat(Canvas& c, Colour) {  // a leg of meat: strength for marching
    c.at(0, 0, 1, 1, -40, [&] {
        // The bone comes before the flesh, which reaches to x = 24 and so covers the bone's inner
        // end at 16.
        c.rect(16, -5, 26, 10, 4).fill(kCream).stroke(kEdge, 3.5);
        c.circle(42, -5, 6.5).fill(kCream).stroke(kEdge, 3), c.circle(42, 6, 6.5).fill(kCream).stroke(kEdge, 3);
        c.curve({{24, -8}, {4, -26}, {-26, -24}, {-42, 0}, {-26, 24}, {4, 24}, {24, 8}})
            .glow(rgb(0xe08a4c), rgb(0x8a3818), 0.35, 0.3, 0.8)
            .stroke(kEdge, 4);
        c.curve({{-28, -10}, {-14, -16}, {2, -14}}, false).stroke(fade(kCream, 0.6), 5);
    });
}
void order(Canvas& c, Colour k) {  // the tiger tally that moves armies
    c.poly({{-24, -40}, {24, -40}, {30, -30}, {26, 34}, {0, 44}, {-26, 34}, {-30, -30}})
        .fill(lighter(k, 0.3), darker(k, 0.4))
        .stroke(kEdge, 4);
    // The gold line repeats the outline above, point for point and drawn inwards. A change to one
    // shape needs the same change in the other.
    c.poly({{-18, -33}, {18, -33}, {22, -27}, {19, 29}, {0, 36}, {-19, 29}, {-22, -27}}).stroke(kGoldLight, 2.4);
    c.text("令", 0, 1, 40, kGoldLight, darker(k, 0.6), 2);
}
void scroll(Canvas& c, Colour k) {
    c.at(0, 0, 1, 1, -28, [&] {
        // The rods go under the paper. The numbers are left edges: -40 to -33 and 34 to 41, just
        // at the ends of the paper, which runs from -34 to 34.
        for (double x : {-40.0, 34.0}) c.rect(x, -30, 7, 60, 3).fill(kWoodLight, kWoodDark).stroke(kEdge, 3);
        c.rect(-34, -24, 68, 48).fill(rgb(0xf6e6bd), rgb(0xcfae74)).stroke(kEdge, 3.5);
        // Only this band around the middle takes `k`; the paper, the rods and the lines of writing
        // at its sides keep their colours.
        c.rect(-10, -24, 20, 48).fill(lighter(k, 0.15), darker(k, 0.25)).stroke(kEdge, 2);
        for (double x : {-26.0, -19.0, 18.0, 25.0}) c.rect(x, -15, 2.6, 30).fill(fade(kInk, 0.6));
    });
}
// The book that `book` and `manual` share; they differ in the title alone, and in the usual colour
// that the table gives them.
void titledBook(Canvas& c, Colour k, const char* title) {
    c.at(0, 0, 1, 1, 8, [&] {
        // The pages are a rectangle of the cover's size, moved 6 to the right and 4 down. Drawn
        // first, they show as an edge along the right and the foot.
        c.rect(-26, -36, 58, 76, 3).fill(rgb(0xefe0ba), rgb(0xc5a36b)).stroke(kEdge, 3.5);
        c.rect(-32, -40, 58, 76, 3).fill(lighter(k, 0.18), darker(k, 0.35)).stroke(kEdge, 4);
        c.rect(-6, -32, 22, 46, 1).fill(kCream).stroke(kEdge, 2);
        // The title runs downwards along x = 5, the middle of the label, which spans -6 to 16.
        c.column(title, 5, -30, 20, kInk);
        // The stitches start at the spine, x = -32, and end at -23, on the thread that runs down
        // from -24 to -22.
        for (double y : {-32.0, -16.0, 0.0, 16.0, 30.0}) c.rect(-32, y, 9, 2).fill(kCream);
        c.rect(-24, -40, 2, 76).fill(kCream);
    });
}
void book(Canvas& c, Colour k) { titledBook(c, k, "兵法"); }
void manual(Canvas& c, Colour k) { titledBook(c, k, "武技"); }
void jar(Canvas& c, Colour k) {
    c.curve({{-16, -22}, {-34, 0}, {-30, 30}, {-14, 40}, {14, 40}, {30, 30}, {34, 0}, {16, -22}})
        .glow(lighter(k, 0.45), darker(k, 0.45), 0.35, 0.3, 0.8)
        .stroke(kEdge, 4);
    // Lid and band come after the body and hide its straight upper edge at y = -22: the lid covers
    // -36 to -20, the band -24 to -19.
    c.rect(-18, -36, 36, 16, 5).fill(rgb(0xc2402e), rgb(0x7d1c14)).stroke(kEdge, 3.5);
    c.rect(-20, -24, 40, 5, 2).fill(kGold).stroke(kEdge, 2);
    // The diamond is centred on (0, 12), which is also where the sign below is written.
    c.poly({{0, -6}, {18, 12}, {0, 30}, {-18, 12}}).fill(rgb(0xc63524)).stroke(kGoldLight, 2);
    c.text("酒", 0, 12, 20, kCream);
}
void bottle(Canvas& c, Colour k) {
    c.curve({{-8, -18}, {-8, -6}, {-26, 12}, {-24, 34}, {0, 41}, {24, 34}, {26, 12}, {8, -6}, {8, -18}})
        .glow(lighter(k, 0.55), darker(k, 0.35), 0.35, 0.4, 0.75)
        .stroke(kEdge, 4);
    c.rect(-10, -24, 20, 7, 2).fill(kGold).stroke(kEdge, 2.4);
    // The stopper's foot at y = -26 stands just above the gold band, which in turn hides the open
    // end of the neck at -18.
    c.curve({{-6, -26}, {-12, -38}, {0, -43}, {12, -38}, {6, -26}}).fill(rgb(0xcb3a2b), rgb(0x7d1c14)).stroke(kEdge, 3);
    c.curve({{-16, 14}, {-15, 26}, {-8, 32}}, false).stroke(fade(kCream, 0.8), 4.5);
}
void box(Canvas& c, Colour k) {
    c.rect(-40, -6, 80, 42, 4).fill(lighter(k, 0.12), darker(k, 0.4)).stroke(kEdge, 4);
    c.curve({{-42, -6}, {-36, -30}, {0, -35}, {36, -30}, {42, -6}, {0, -5}})
        .fill(lighter(k, 0.4), darker(k, 0.1))
        .stroke(kEdge, 4);
    // The straps run from y = -30 to 35, over lid and body, so they must follow both. As the
    // numbers are left edges, -29 and 21 make a mirrored pair: -29 to -21 and 21 to 29.
    for (double x : {-29.0, 21.0}) c.rect(x, -30, 8, 65).fill(kGoldLight, kGoldDark).stroke(kEdge, 2);
    c.circle(0, 0, 12).glow(kGoldLight, kGoldDark, 0.4, 0.3, 0.8).stroke(kEdge, 3);
    c.rect(-2, -5, 4, 11, 2).fill(kInk);
}
// The raised lid stands behind, so it is drawn first; then come the dark opening and the front.
// The front begins at y = 4 and overlaps the opening, which ends at 6, so that no gap shows. The
// straps keep the places they have on the closed box.
void openBox(Canvas& c, Colour k) {
    c.poly({{-38, -4}, {-44, -44}, {44, -44}, {38, -4}}).fill(darker(k, 0.15), darker(k, 0.55)).stroke(kEdge, 4);
    c.rect(-40, -8, 80, 14, 3).fill(kInk).stroke(kEdge, 3);
    c.rect(-40, 4, 80, 34, 4).fill(lighter(k, 0.12), darker(k, 0.4)).stroke(kEdge, 4);
    for (double x : {-29.0, 21.0}) c.rect(x, 4, 8, 34).fill(kGoldLight, kGoldDark).stroke(kEdge, 2);
    c.circle(0, -42, 8).glow(kGoldLight, kGoldDark, 0.4, 0.3, 0.8).stroke(kEdge, 3);
}
void sword(Canvas& c, Colour k) {
    // Drawn upright and then turned by 45 degrees to point to the upper right. Upright, the tip at
    // y = -56 would leave the square of 100; turned, it lies at about (40, -40). The shape must
    // stay centred for this to hold.
    c.at(0, 0, 1, 1, 45, [&] {
        c.poly({{-6, -46}, {0, -56}, {6, -46}, {6, 18}, {-6, 18}}).fill(kCream, rgb(0x8fa3ac)).stroke(kEdge, 3.5);
        c.rect(-0.8, -48, 1.6, 64).fill(rgb(0x6a7c86));
        c.curve({{-20, 16}, {0, 22}, {20, 16}, {16, 26}, {-16, 26}}).fill(kGoldLight, kGoldDark).stroke(kEdge, 3);
        c.rect(-4.5, 26, 9, 18, 2).fill(lighter(k, 0.1), darker(k, 0.3)).stroke(kEdge, 3);
        c.circle(0, 48, 6).fill(kGold).stroke(kEdge, 3);
    });
}
// Draws the whole sword twice, each time clipped to one side of a jagged line: first the lower
// left with the hilt, then the upper right with the tip, which is moved away and turned further.
void brokenSword(Canvas& c, Colour k) {
    // The points (4, 2), (-2, -12) and (60, 50) occur in both clipping shapes and form the break.
    // They must stay the same in both, or the halves would no longer match.
    c.at(-8, 6, 1, 1, 0,
         [&] { c.poly({{-60, -50}, {4, 2}, {-2, -12}, {60, 50}, {-60, 60}}).inside([&] { sword(c, k); }); });
    c.at(4, -4, 1, 1, 48,
         [&] { c.poly({{-50, -60}, {4, 2}, {-2, -12}, {60, 50}, {60, -60}}).inside([&] { sword(c, k); }); });
}
void spear(Canvas& c, Colour k) {
    c.at(0, 0, 1, 1, 45, [&] {
        // The shaft begins at y = -24, a little inside the blade, whose foot is at -22. The tassel
        // comes last and hangs over the joint.
        c.rect(-3, -24, 6, 82, 2).fill(kWoodLight, kWoodDark).stroke(kEdge, 3);
        c.curve({{0, -60}, {10, -38}, {4, -22}, {-4, -22}, {-10, -38}}).fill(kCream, rgb(0x8fa3ac)).stroke(kEdge, 3.5);
        c.curve({{-6, -22}, {-13, 0}, {-4, -6}, {0, 4}, {4, -6}, {13, 0}, {6, -22}})
            .fill(lighter(k, 0.2), darker(k, 0.2))
            .stroke(kEdge, 2.4);
    });
}
void armour(Canvas& c, Colour k) {
    c.curve({{-16, -38}, {-40, -26}, {-34, -4}, {-28, 38}, {0, 43}, {28, 38}, {34, -4}, {40, -26}, {16, -38}, {0, -26}})
        .fill(lighter(k, 0.3), darker(k, 0.4))
        .stroke(kEdge, 4);
    // Clips to the outline drawn just above: the canvas still holds that path after filling and
    // stroking. Nothing that begins a new path may come between them.
    c.inside([&] {
        // Rows of rings 9 apart, from y = -8 to 37. Every second row is shifted by 5, half the
        // distance between the rings, which makes them lie like scales.
        for (int y = 0; y < 6; ++y)
            for (int x = -4; x < 5; ++x)
                c.oval(x * 10 + (y % 2) * 5, -8 + y * 9, 6, 6).stroke(fade(kGoldLight, 0.55), 1.6);
    });
    c.circle(0, -8, 12).glow(kGoldLight, kGoldDark, 0.4, 0.3, 0.8).stroke(kEdge, 3);
    c.rect(-28, 22, 56, 7).fill(kRed).stroke(kEdge, 2);
}
void horse(Canvas& c, Colour k) {
    c.curve({{-20, 42},
             {-20, 6},
             {-6, -18},
             {2, -36},
             {8, -28},
             {24, -14},
             {38, 8},
             {30, 16},
             {12, 4},
             {10, 18},
             {22, 42}})
        .fill(lighter(k, 0.25), darker(k, 0.3))
        .stroke(kEdge, 4);
    // The mane overlaps the back edge of the neck, so it follows the body. Eye and bridle come
    // after it.
    c.curve({{2, -38}, {-16, -28}, {-32, 0}, {-30, 34}, {-20, 14}, {-8, -14}}).fill(kInk).stroke(kEdge, 2);
    c.circle(14, -12, 3.4).fill(kInk), c.circle(15, -13, 1.2).fill(kCream);
    c.poly({{24, -10}, {16, 6}}, false).stroke(kRed, 4);
    // The rein starts at (16, 6), where the strap over the muzzle ends; move that point in both
    // lines.
    c.poly({{16, 6}, {-4, 26}}, false).stroke(kRed, 4);
}
void gem(Canvas& c, Colour k) {
    c.poly({{-22, -30}, {22, -30}, {40, -8}, {0, 40}, {-40, -8}})
        .fill(lighter(k, 0.4), darker(k, 0.4))
        .stroke(kEdge, 4);
    // The facets are see-through cream or ink, so they shade any colour `k`. Their outer corners
    // are those of the outline, and the triangle between (-14, -8), (14, -8) and (0, 40) is left
    // as it is.
    c.poly({{-40, -8}, {-14, -8}, {0, 40}}).fill(fade(kCream, 0.22));
    c.poly({{-22, -30}, {-14, -8}, {14, -8}, {22, -30}}).fill(fade(kCream, 0.5)).stroke(fade(kCream, 0.7), 1.6);
    c.poly({{14, -8}, {40, -8}, {0, 40}}).fill(fade(kInk, 0.2));
}
void jade(Canvas& c, Colour k) {  // a ring of jade on a red cord
    // The cord ends at y = -24, beneath the ring's upper part, and therefore has to be drawn
    // before it.
    c.poly({{0, -46}, {0, -24}}, false).stroke(kEdge, 6).stroke(kRed, 3.4);
    // The ring is a circle of radius 25 stroked with ever narrower lines. The widest, 21, covers
    // the radii from 14.5 to 35.5. Since nothing is filled, the background shows through the hole.
    c.circle(0, 2, 25).stroke(kEdge, 21).stroke(k, 15).stroke(lighter(k, 0.35), 8).stroke(lighter(k, 0.75), 1.6);
    for (double x : {-5.0, 0.0, 5.0}) c.poly({{0, 31}, {x * 1.6, 48}}, false).stroke(kRed, 2.6);
}
void herb(Canvas& c, Colour k) {
    // Five leaves grow from one root at (0, 34), turned by -54, -27, 0, 27 and 54 degrees. The
    // later ones lie over the earlier ones.
    for (int i = -2; i < 3; ++i)
        c.at(0, 34, 1, 1, i * 27, [&] {
            // The outer leaves are shorter: the tips are at -68, -62 and -56 from the middle
            // outwards. The 68.0 makes the sum a double; a braced list does not accept a running
            // int where a double is wanted.
            c.curve({{0, 0}, {-11, -34}, {0, -68.0 + std::abs(i) * 6}, {11, -34}})
                .fill(lighter(k, 0.4), darker(k, 0.3))
                .stroke(kEdge, 3);
            c.poly({{0, -6}, {0, -52}}, false).stroke(fade(kCream, 0.5), 2);
        });
    c.rect(-15, 26, 30, 9, 3).fill(kRed).stroke(kEdge, 3);
}
void pill(Canvas& c, Colour k) {
    c.curve({{-38, 6}, {-26, 34}, {26, 34}, {38, 6}}).fill(rgb(0xf5f0e2), rgb(0x9fb0ac)).stroke(kEdge, 4);
    // Only the first point needs its type spelled out, which is enough to settle the type of the
    // whole list. The last one, at (0, 4), lies in front.
    for (Point p : {Point{-16, -4}, {16, -4}, {0, -20}, {0, 4}})
        c.circle(p.x, p.y, 14).glow(lighter(k, 0.7), darker(k, 0.3), 0.35, 0.3, 0.8).stroke(kEdge, 3);
    // The front rim of the bowl is drawn again over the pills, which makes them seem to lie inside
    // it.
    c.curve({{-38, 6}, {0, 15}, {38, 6}}, false).stroke(kEdge, 4).stroke(kCream, 1.6);
}
void ore(Canvas& c, Colour k) {
    c.poly({{-40, 22}, {-32, -10}, {-10, -30}, {12, -22}, {30, -32}, {40, 4}, {34, 30}, {-10, 36}})
        .fill(lighter(k, 0.22), darker(k, 0.4))
        .stroke(kEdge, 4);
    // The three facets meet in the inner corners (-4, -4), (-20, 10) and (18, 4). Each of these is
    // written in every facet that touches it.
    c.poly({{-32, -10}, {-10, -30}, {-4, -4}, {-20, 10}}).fill(fade(kCream, 0.4));
    c.poly({{12, -22}, {30, -32}, {40, 4}, {18, 4}}).fill(fade(kCream, 0.22));
    c.poly({{-4, -4}, {18, 4}, {8, 34}, {-20, 10}}).fill(fade(kInk, 0.22));
}
void cloth(Canvas& c, Colour k) {
    // Three bolts from the bottom up, their tops at y = 14, -7 and -28. Each is 22 high with steps
    // of 21, so neighbours overlap by 1 and no gap is left.
    for (int i = 0; i < 3; ++i) {
        // The lowest bolt is mixed with gold, the middle one is lighter and the top one a little
        // darker, so that they stand apart in any colour.
        Colour tone = i == 1 ? lighter(k, 0.45) : i ? darker(k, 0.1) : mix(k, kGold, 0.5);
        c.rect(-38, 14 - i * 21, 76, 22, 9).fill(lighter(tone, 0.3), darker(tone, 0.3)).stroke(kEdge, 3.5);
        c.circle(28, 25 - i * 21, 5.5).stroke(kEdge, 2);
    }
    // The band covers the whole pile: from -28, the top of the highest bolt, to 36, the foot of
    // the lowest (14 + 22).
    c.rect(-7, -28, 14, 64).fill(kGoldLight, kGoldDark).stroke(kEdge, 2);
}
void grain(Canvas& c, Colour k) {
    c.curve({{-14, -20}, {-36, 10}, {-34, 36}, {0, 42}, {34, 36}, {36, 10}, {14, -20}})
        .fill(lighter(k, 0.35), darker(k, 0.3))
        .stroke(kEdge, 4);
    c.curve({{-14, -20}, {-22, -36}, {0, -31}, {22, -36}, {14, -20}}).fill(lighter(k, 0.45), k).stroke(kEdge, 3.5);
    // The tie hides the seam at y = -20, where the sack and its gathered top meet; both shapes
    // have to be there first.
    c.rect(-17, -23, 34, 7, 3).fill(kRed).stroke(kEdge, 2.4);
    c.circle(0, 12, 15).fill(kCream).stroke(kRed, 2.4);
    c.text("粮", 0, 12, 21, kRedDark);
}
void flag(Canvas& c, Colour k) {
    // The pole's right side is at -30 + 6 = -24, exactly where the cloth begins.
    c.rect(-30, -44, 6, 90, 2).fill(kWoodLight, kWoodDark).stroke(kEdge, 3);
    c.curve({{-24, -38}, {0, -42}, {20, -34}, {42, -38}, {34, -16}, {42, 6}, {18, 10}, {0, 2}, {-24, 8}})
        .fill(lighter(k, 0.2), darker(k, 0.3))
        .stroke(kEdge, 4);
    c.text("战", 6, -16, 30, kGoldLight, darker(k, 0.6), 1.5);
}
void drum(Canvas& c, Colour k) {
    c.curve({{-34, -16}, {-42, 6}, {-34, 28}, {0, 38}, {34, 28}, {42, 6}, {34, -16}})
        .fill(lighter(k, 0.12), darker(k, 0.35))
        .stroke(kEdge, 4);
    // Seven studs in a sagging row: y is 5 in the middle and falls by 2 with each step outwards to
    // -1. So they follow the curve of the drumhead's front edge.
    for (int i = -3; i < 4; ++i) c.circle(i * 10.5, -4 + 9 - std::abs(i) * 2, 2.6).fill(kGoldLight);
    c.oval(0, -16, 34, 13).fill(kCream, rgb(0xdac08c)).stroke(kEdge, 4);
    c.circle(0, -16, 5).fill(fade(kRed, 0.6));
}
void fan(Canvas& c, Colour k) {
    // Nine feathers spread from -60 to 60 degrees around (0, 34), each over the one to its left.
    // Handle and knob come afterwards to cover the place where they meet.
    for (int i = -4; i < 5; ++i)
        c.at(0, 34, 1, 1, i * 15, [&] {
            c.curve({{0, 0}, {-8, -42}, {0, -72}, {8, -42}}).fill(kCream, mix(k, kSilver, 0.6)).stroke(kEdge, 2.4);
        });
    c.rect(-4, 26, 8, 22, 3).fill(k, darker(k, 0.4)).stroke(kEdge, 3);
    c.circle(0, 28, 8).fill(kGold).stroke(kEdge, 2.4);
}
void charm(Canvas& c, Colour k) {  // a strip of paper with a spell
    c.at(0, 0, 1, 1, 10, [&] {
        c.poly({{-21, -43}, {21, -43}, {21, 43}, {0, 34}, {-21, 43}}).fill(lighter(k, 0.45), k).stroke(kEdge, 4);
        c.curve({{-13, -30}, {-5, -36}, {3, -28}, {13, -35}}, false).stroke(kRed, 3);
        c.text("停", 0, -6, 32, kRed);
        for (double x : {-9.0, 0.0, 9.0}) c.poly({{x, 14}, {x, 28}}, false).stroke(kRed, 2.6);
    });
}
// The middle stays bare; `thing` writes a row's "sign" there, if one is given.
void card(Canvas& c, Colour k) {
    c.at(0, 0, 1, 1, -12, [&] {
        c.rect(-43, -29, 86, 58, 8).fill(lighter(k, 0.2), darker(k, 0.45)).stroke(kEdge, 4);
        c.rect(-37, -23, 74, 46, 4).stroke(kGold, 2.6);
    });
}
void ticket(Canvas& c, Colour k) {
    c.at(0, 0, 1, 1, -18, [&] {
        c.plaque(-44, -24, 88, 48, 9).fill(lighter(k, 0.5), k).stroke(kEdge, 4);
        // Five dashes, at y = -18, -9, 0, 9 and 18, each 5 long with gaps of 4. The last ends at
        // 23, just within the ticket's lower edge at 24.
        for (double y = -18; y < 20; y += 9) c.rect(23, y, 2.6, 5).fill(kEdge);
        c.text("扫荡", -9, 0, 26, kCream, darker(k, 0.7), 2.4);
    });
}
void tornPage(Canvas& c, Colour k) {
    c.poly({{-32, -40}, {14, -40}, {10, -26}, {26, -20}, {20, -4}, {34, 8}, {28, 38}, {8, 30}, {-6, 41}, {-32, 32}})
        .fill(rgb(0xf0dcae), rgb(0xc9a566))
        .stroke(kEdge, 4);
    // The lines of writing begin lower to the right, because the page is torn there: at y = -30
    // for the first two, then at 3 - 22 = -19 and 15 - 22 = -7. Only this writing takes `k`.
    for (double x : {-21.0, -9.0, 3.0, 15.0}) c.poly({{x, x > 0 ? x - 22 : -30}, {x, 24}}, false).stroke(k, 3.4);
}
void wall(Canvas& c, Colour k) {
    c.poly({{-42, 36},
            {-42, -32},
            {-24, -32},
            {-24, -18},
            {-9, -18},
            {-9, -32},
            {9, -32},
            {9, -18},
            {24, -18},
            {24, -32},
            {42, -32},
            {42, 36}})
        .fill(lighter(k, 0.4), darker(k, 0.3))
        .stroke(kEdge, 4);
    // Three courses of 14, from y = -6 down to the wall's foot at 36.
    for (int course = 0; course < 3; ++course) {
        const double y = -6 + 14 * course;
        c.poly({{-42, y}, {42, y}}, false).stroke(darker(k, 0.6), 2);
        // The joints are 21 apart and start at -32 or, in the second course, at -21. That offset
        // of 11, about half a stone, keeps them from standing above one another.
        for (double x = course % 2 ? -21 : -32; x < 40; x += 21)
            c.poly({{x, y}, {x, y + 14}}, false).stroke(darker(k, 0.6), 2);
    }
    // The gateway is filled last, so it wipes out the joints behind it. The path stays open at the
    // foot, which leaves no line along the ground.
    c.curve({{-12, 36}, {-11, 16}, {0, 8}, {11, 16}, {12, 36}}, false).fill(kInk).stroke(kEdge, 3);
}
void lamp(Canvas& c, Colour k) {
    c.rect(-14, -40, 28, 7, 2).fill(kGold).stroke(kEdge, 3);
    // The glow goes from a fixed warm light to `k` at the rim, so the lamp looks lit whatever its
    // colour.
    c.oval(0, -4, 36, 30).glow(lighter(rgb(0xffb347), 0.5), k, 0.5, 0.5, 0.6).stroke(kEdge, 4);
    // Here `x` is half a width, not a place: ovals as high as the lamp but narrower look like the
    // ribs of a round body.
    for (double x : {12.0, 25.0}) c.oval(0, -4, x, 30).stroke(fade(darker(k, 0.4), 0.7), 1.8);
    c.rect(-14, 25, 28, 7, 2).fill(kGold).stroke(kEdge, 3);
    for (double x : {-6.0, 0.0, 6.0}) c.poly({{x, 32}, {x, 46}}, false).stroke(kRed, 2.6);
}
// As with the meat, the colour is taken only to fit the table and is not used.
void dice(Canvas& c, Colour) {
    c.at(0, 0, 1, 1, 12, [&] {
        c.rect(-32, -32, 64, 64, 12).fill(kCream, rgb(0xd9c6a0)).stroke(kEdge, 4);
        c.circle(0, 0, 10).fill(rgb(0xc62d20));
        for (Point p : {Point{-18, -18}, {18, 18}, {18, -18}, {-18, 18}}) c.circle(p.x, p.y, 6).fill(kInk);
    });
}
void seal(Canvas& c, Colour k) {  // an official's seal
    c.rect(-32, 6, 64, 32, 4).fill(lighter(k, 0.4), darker(k, 0.3)).stroke(kEdge, 4);
    // Paints the lowest 8 points of the base red. It ends at y = 38, as the base does, and must
    // follow it.
    c.rect(-32, 30, 64, 8, 2).fill(rgb(0xc43122));
    c.curve({{-20, 6}, {-26, -18}, {-10, -36}, {8, -30}, {22, -38}, {24, -12}, {20, 6}})
        .glow(lighter(k, 0.6), darker(k, 0.3), 0.4, 0.3, 0.8)
        .stroke(kEdge, 4);
    c.curve({{-10, -14}, {2, -20}, {12, -10}}, false).stroke(darker(k, 0.5), 3);
}
void shard(Canvas& c, Colour k) {  // a piece of something greater
    c.poly({{-32, -20}, {-6, -38}, {4, -18}, {22, -30}, {38, 8}, {14, 16}, {18, 36}, {-22, 34}, {-16, 10}})
        .fill(lighter(k, 0.5), darker(k, 0.25))
        .stroke(kEdge, 4);
    c.poly({{-32, -20}, {-6, -38}, {4, -18}, {-16, 10}}).fill(fade(kCream, 0.35));
}
void helmet(Canvas& c, Colour k) {
    // The plume comes first, so that the helmet covers its root at (0, -34).
    c.curve({{0, -34}, {-4, -46}, {12, -50}, {26, -40}, {8, -40}}).fill(kRed).stroke(kEdge, 3);
    c.curve({{0, -34},
             {-28, -16},
             {-34, 20},
             {-38, 36},
             {-18, 30},
             {-16, 12},
             {16, 12},
             {18, 30},
             {38, 36},
             {34, 20},
             {28, -16}})
        .fill(lighter(k, 0.4), darker(k, 0.35))
        .stroke(kEdge, 4);
    c.curve({{-32, 6}, {0, -6}, {32, 6}, {30, 14}, {0, 3}, {-30, 14}}).fill(kGoldLight, kGoldDark).stroke(kEdge, 2.6);
    c.circle(0, -9, 7).fill(rgb(0xd13a2a)).stroke(kGold, 2.6);
}
void shoe(Canvas& c, Colour k) {
    c.curve({{-24, -38}, {6, -38}, {6, 0}, {34, 12}, {40, 30}, {-28, 30}, {-26, 0}})
        .fill(lighter(k, 0.25), darker(k, 0.35))
        .stroke(kEdge, 4);
    // The sole lies over the shoe's lower edge at y = 30 and stands out by 1 at either end: -29 to
    // 41 against -28 to 40.
    c.rect(-29, 28, 70, 9, 4).fill(kCream).stroke(kEdge, 3);
    c.rect(-25, -38, 32, 9, 3).fill(kGold).stroke(kEdge, 2.6);
}
void heart(Canvas& c, Colour k) {
    c.curve({{0, 38}, {-34, 4}, {-34, -22}, {-16, -32}, {0, -18}, {16, -32}, {34, -22}, {34, 4}})
        .glow(lighter(k, 0.5), darker(k, 0.2), 0.35, 0.3, 0.8)
        .stroke(kEdge, 4);
}
void flame(Canvas& c, Colour k) {
    c.curve({{0, -46}, {8, -20}, {26, -10}, {30, 18}, {0, 42}, {-30, 18}, {-24, -8}, {-10, -16}})
        .fill(lighter(k, 0.2), k)
        .stroke(kEdge, 4);
    // The core has fixed colours and no edge, so it stays bright when `k` is dark.
    c.curve({{2, -18}, {14, 8}, {10, 28}, {-6, 34}, {-14, 14}}).fill(kCream, rgb(0xffc23a));
}
void experience(Canvas& c, Colour k) {
    c.star(0, 2, 44, 22, 6).fill(lighter(k, 0.5), darker(k, 0.25)).stroke(kEdge, 4);
    c.text("经", 0, 1, 34, kCream, darker(k, 0.65), 2.4);
}
void crown(Canvas& c, Colour k) {
    c.poly({{-38, 28}, {-44, -20}, {-20, 2}, {0, -36}, {20, 2}, {44, -20}, {38, 28}})
        .fill(lighter(k, 0.5), darker(k, 0.2))
        .stroke(kEdge, 4);
    c.text("V", 0, 13, 30, kRed, kCream, 1.5);
}
void lock(Canvas& c, Colour k) {
    // The shackle is an open line stroked twice, dark and wide, then silver and narrower. Its ends
    // at y = 0 vanish beneath the body, which begins at -6.
    c.curve({{-20, 0}, {-20, -26}, {0, -40}, {20, -26}, {20, 0}}, false).stroke(kEdge, 15).stroke(kSilver, 9);
    c.rect(-32, -6, 64, 46, 8).fill(lighter(k, 0.4), darker(k, 0.3)).stroke(kEdge, 4);
    c.circle(0, 12, 7).fill(kInk), c.rect(-3, 12, 6, 16, 2).fill(kInk);
}
void letter(Canvas& c, Colour k) {
    c.rect(-42, -26, 84, 56, 4).fill(rgb(0xfaeecb), rgb(0xd9bd84)).stroke(kEdge, 4);
    c.poly({{-42, -24}, {0, 10}, {42, -24}}, false).stroke(kEdge, 4);
    // The seal sits on the tip of the flap at (0, 10) and is the one part that takes `k`.
    c.circle(0, 8, 12).fill(k).stroke(darker(k, 0.4), 2);
}
void people(Canvas& c, Colour k) {
    // The order matters: the two at the sides first, the middle one last, so that it stands in
    // front of them.
    for (int i : {-1, 1, 0}) {
        // Zero is the middle figure. The others are drawn at 0.8 of its size, 25 to the side and 8
        // higher, and darker, which sets them back.
        double s = i ? 0.8 : 1;
        c.at(i * 25, i ? -2 : 6, s, s, 0, [&] {
            c.curve({{-26, 36}, {-20, 6}, {0, 0}, {20, 6}, {26, 36}})
                .fill(i ? darker(k, 0.2) : lighter(k, 0.1), darker(k, 0.4))
                .stroke(kEdge, 4);
            c.circle(0, -14, 16).fill(rgb(0xf0cda0)).stroke(kEdge, 4);
            c.curve({{-17, -14}, {-12, -30}, {0, -33}, {12, -30}, {17, -14}, {0, -21}}).fill(kInk);
            c.circle(0, -35, 6).fill(kInk);
        });
    }
}
// Street.cpp has a `house` too. Both lie in unnamed namespaces, so each file sees its own.
void house(Canvas& c, Colour k) {
    c.rect(-28, -4, 56, 40, 2).fill(kPaper, kPaperDeep).stroke(kEdge, 4);
    c.rect(-9, 10, 18, 26, 1).fill(kWood).stroke(kEdge, 3);
    c.curve({{-48, 0}, {-26, -12}, {-16, -34}, {16, -34}, {26, -12}, {48, 0}, {0, -6}})
        .fill(lighter(k, 0.2), darker(k, 0.3))
        .stroke(kEdge, 4);
}
void map(Canvas& c, Colour k) {
    c.poly({{-42, -26}, {-14, -34}, {14, -26}, {42, -34}, {42, 26}, {14, 34}, {-14, 26}, {-42, 34}})
        .fill(rgb(0xf6e5b9), rgb(0xcfa868))
        .stroke(kEdge, 4);
    // The route ends at (26, -16), which is also where the two strokes of the red cross below
    // meet. Move all three lines together.
    c.curve({{-32, 16}, {-16, -4}, {2, 6}, {26, -16}}, false).stroke(k, 4);
    c.poly({{20, -22}, {32, -10}}, false).stroke(kRed, 5), c.poly({{32, -22}, {20, -10}}, false).stroke(kRed, 5);
}
void trophy(Canvas& c, Colour k) {
    // The handles come before the cup, which covers their inner ends; `s` mirrors them. The
    // factors are doubles, since a braced point would refuse a running int.
    for (int s : {-1, 1})
        c.curve({{s * 24.0, -28}, {s * 44.0, -26}, {s * 36.0, -2}, {s * 16.0, 4}}, false)
            .stroke(kEdge, 10)
            .stroke(k, 5);
    c.curve({{-28, -38}, {28, -38}, {24, -6}, {0, 14}, {-24, -6}})
        .fill(lighter(k, 0.6), darker(k, 0.15))
        .stroke(kEdge, 4);
    // The stem starts at y = 10, above the cup's foot at 14, and ends at 28, beneath the base that
    // begins at 26; the overlaps leave no gaps.
    c.rect(-6, 10, 12, 18).fill(k).stroke(kEdge, 3),
        c.rect(-22, 26, 44, 13, 3).fill(kWoodLight, kWoodDark).stroke(kEdge, 4);
}
void gear(Canvas& c, Colour k) {
    // Eight teeth, one every 45 degrees, reach from 24 to 44 from the middle. The disc of radius
    // 30 drawn next covers their inner ends and joins them up.
    for (int i = 0; i < 8; ++i) c.at(0, 0, 1, 1, i * 45, [&] { c.rect(-9, -44, 18, 20, 3).fill(k).stroke(kEdge, 4); });
    c.circle(0, 0, 30).glow(lighter(k, 0.5), darker(k, 0.2), 0.4, 0.3, 0.8).stroke(kEdge, 3);
    c.circle(0, 0, 12).fill(kWoodDark).stroke(kEdge, 3);
}
void bag(Canvas& c, Colour k) {
    c.curve({{-12, -18}, {-38, 12}, {-28, 38}, {0, 42}, {28, 38}, {38, 12}, {12, -18}})
        .glow(lighter(k, 0.35), darker(k, 0.4), 0.4, 0.35, 0.75)
        .stroke(kEdge, 4);
    c.curve({{-12, -18}, {-20, -38}, {0, -32}, {20, -38}, {12, -18}}).fill(lighter(k, 0.3), k).stroke(kEdge, 3.5);
    // The tie hides the seam at y = -18 between the bag and its gathered top.
    c.rect(-16, -22, 32, 7, 3).fill(kGold).stroke(kEdge, 2.6);
    c.text("宝", 0, 14, 30, kGoldLight, darker(k, 0.6), 2);
}

/// Points to the upper left.
void hand(Canvas& c, Colour k) {
    // The finger is drawn straight up and turned to the left. Its tip at (0, -52) becomes 43.7
    // long after scaling and ends up near (-35, -35).
    c.at(-4, -4, 0.84, 0.84, -45, [&] {
        const Colour skin = rgb(0xf6d3a6), shade = rgb(0xd99f68);
        // The sleeve is the only part that takes `k`. The hand covers its upper edge, and the gold
        // cuff then covers the place where they meet.
        c.curve({{-22, 28}, {-26, 52}, {26, 52}, {22, 28}}).fill(lighter(k, 0.1), darker(k, 0.3)).stroke(kEdge, 4);
        c.curve({{-7, 6},
                 {-8, -44},
                 {0, -52},
                 {8, -44},
                 {8, -6},
                 {24, -6},
                 {27, 12},
                 {20, 32},
                 {-18, 32},
                 {-28, 8},
                 {-22, -2}})
            .fill(lighter(skin, 0.3), shade)
            .stroke(kEdge, 4);
        for (double x : {9.0, 17.0}) c.poly({{x, -4}, {x + 1, 12}}, false).stroke(fade(kEdge, 0.6), 2.4);
        c.rect(-22, 27, 44, 8, 3).fill(kGold).stroke(kEdge, 2.6);
    });
}

void hound(Canvas& c, Colour k) {
    c.curve({{-30, 42}, {-28, 10}, {-16, -10}, {0, -14}, {16, -10}, {28, 10}, {30, 42}})
        .fill(lighter(k, 0.1), darker(k, 0.4))
        .stroke(kEdge, 4);
    // The ears go on before the head, which covers their inner ends; `s` mirrors the left one from
    // the right one.
    for (int s : {-1, 1})
        c.curve({{s * 14.0, -34}, {s * 34.0, -40}, {s * 36.0, -10}, {s * 24.0, -14}})
            .fill(darker(k, 0.35))
            .stroke(kEdge, 3);
    c.curve({{-24, -20}, {-16, -38}, {16, -38}, {24, -20}, {14, 8}, {0, 14}, {-14, 8}})
        .fill(lighter(k, 0.3), k)
        .stroke(kEdge, 4);
    c.oval(0, 0, 12, 9).fill(kCream), c.oval(0, -6, 6, 4.4).fill(kInk);
    for (int s : {-1, 1}) c.circle(s * 10, -18, 4).fill(kInk), c.circle(s * 10 + 1.4, -19.4, 1.4).fill(kCream);
    // The comma joins collar and bell into one statement. The collar hangs below the head, which
    // ends at y = 14.
    c.curve({{-20, 16}, {0, 24}, {20, 16}}, false).stroke(kEdge, 9).stroke(kRed, 5),
        c.circle(0, 25, 5).fill(kGold).stroke(kEdge, 2);
}

void censer(Canvas& c, Colour k) {
    // Feet and handles come before the bowl, so that it hides the ends where they are fixed to it.
    for (int s : {-1, 1})
        c.curve({{s * 20.0, 26}, {s * 28.0, 44}, {s * 18.0, 44}, {s * 12.0, 28}})
            .fill(k, darker(k, 0.4))
            .stroke(kEdge, 3);
    for (int s : {-1, 1})
        c.curve({{s * 28.0, 2}, {s * 44.0, -4}, {s * 44.0, -24}, {s * 34.0, -20}}, false)
            .stroke(kEdge, 9)
            .stroke(k, 4.5);
    c.curve({{-34, -6}, {-32, 24}, {0, 34}, {32, 24}, {34, -6}})
        .fill(lighter(k, 0.4), darker(k, 0.35))
        .stroke(kEdge, 4);
    c.rect(-37, -12, 74, 9, 3).fill(lighter(k, 0.5), k).stroke(kEdge, 3);
    // The comma keeps stick and glowing tip in the loop, which has no braces; with a semicolon the
    // tip would fall outside it, where `i` is unknown. The sticks end at y = -11, on the rim drawn
    // before them.
    for (int i = -1; i < 2; ++i)
        c.rect(i * 10 - 1.5, -44, 3, 33).fill(kRed, kWood), c.circle(i * 10, -45, 2.6).fill(rgb(0xffb02e));
    c.rect(-17, 4, 34, 14, 2).stroke(darker(k, 0.5), 2.4);
}
void question(Canvas& c, Colour) { c.text("?", 0, 0, 86, kGoldLight, kRedDark, 5); }
void stake(Canvas& c, Colour k) {  // sharpened posts bound with rope
    // The outer posts lean 9 degrees away from the middle one, and the ropes are drawn last,
    // across all three.
    for (int i = -1; i < 2; ++i)
        c.at(i * 20, 0, 1, 1, i * 9, [&] {
            c.poly({{-9, 44}, {-9, -24}, {0, -46}, {9, -24}, {9, 44}})
                .fill(lighter(k, 0.25), darker(k, 0.35))
                .stroke(kEdge, 4);
        });
    for (double y : {-4.0, 20.0}) c.rect(-38, y, 76, 9, 4).fill(kPaper, kPaperDeep).stroke(kEdge, 3);
}

using Thing = void (*)(Canvas&, Colour);
// The map is made on the first call and kept, and callers get a reference to that one. The keys
// are the words that rows use, not the names of functions: "page" is `tornPage`, "exp" is
// `experience`. A new picture needs a function with the signature of `Thing` and an entry here. A
// key entered twice gives no error; one of the two is dropped.
const std::map<std::string, std::pair<Thing, Colour>>& things() {
    // The second half of each pair is the colour used when the caller gives none. For "meat",
    // "dice" and "question" it has no effect, as these ignore their colour.
    static const std::map<std::string, std::pair<Thing, Colour>> all = {{"ingot", {ingot, rgb(0xe9a928)}},
                                                                        {"coin", {coin, rgb(0xbfc6cc)}},
                                                                        {"meat", {meat, kRed}},
                                                                        {"order", {order, rgb(0x7a3a1e)}},
                                                                        {"scroll", {scroll, kRed}},
                                                                        {"book", {book, kBlue}},
                                                                        {"manual", {manual, kJade}},
                                                                        {"jar", {jar, rgb(0x8c5a34)}},
                                                                        {"bottle", {bottle, kJade}},
                                                                        {"box", {box, rgb(0x9a4a24)}},
                                                                        {"openbox", {openBox, rgb(0x9a4a24)}},
                                                                        {"sword", {sword, kRed}},
                                                                        {"broken", {brokenSword, kRed}},
                                                                        {"spear", {spear, kRed}},
                                                                        {"armour", {armour, rgb(0x7d6b5a)}},
                                                                        {"horse", {horse, rgb(0x9a3d22)}},
                                                                        {"gem", {gem, kPurple}},
                                                                        {"jade", {jade, kJade}},
                                                                        {"herb", {herb, kJade}},
                                                                        {"pill", {pill, kRed}},
                                                                        {"ore", {ore, rgb(0x707a84)}},
                                                                        {"cloth", {cloth, kRed}},
                                                                        {"grain", {grain, rgb(0xcaa066)}},
                                                                        {"flag", {flag, kRed}},
                                                                        {"drum", {drum, kRed}},
                                                                        {"fan", {fan, rgb(0x8fb0b8)}},
                                                                        {"charm", {charm, rgb(0xe8b62e)}},
                                                                        {"card", {card, rgb(0x2a2630)}},
                                                                        {"ticket", {ticket, kJade}},
                                                                        {"page", {tornPage, kWoodLight}},
                                                                        {"wall", {wall, rgb(0xb0733c)}},
                                                                        {"lamp", {lamp, kRed}},
                                                                        {"dice", {dice, kRed}},
                                                                        {"seal", {seal, kJade}},
                                                                        {"shard", {shard, kGold}},
                                                                        {"helmet", {helmet, rgb(0x8a8f96)}},
                                                                        {"shoe", {shoe, rgb(0x6a4630)}},
                                                                        {"heart", {heart, rgb(0xcf3a30)}},
                                                                        {"flame", {flame, rgb(0xe2581e)}},
                                                                        {"exp", {experience, rgb(0x4a9a58)}},
                                                                        {"crown", {crown, kGold}},
                                                                        {"lock", {lock, kGold}},
                                                                        {"letter", {letter, kRed}},
                                                                        {"people", {people, kBlue}},
                                                                        {"house", {house, kRed}},
                                                                        {"map", {map, kWoodLight}},
                                                                        {"trophy", {trophy, kGold}},
                                                                        {"gear", {gear, kGold}},
                                                                        {"bag", {bag, kRed}},
                                                                        {"censer", {censer, rgb(0xb08a3c)}},
                                                                        {"question", {question, kGold}},
                                                                        {"stake", {stake, kWoodLight}},
                                                                        {"hound", {hound, rgb(0xa8733c)}},
                                                                        {"hand", {hand, kRed}}};
    return all;
}

/// A thing (or an effect, when only "do" is given) alone or on a plate of the row's "plate" colour; the label stands at
/// the lower edge. "sign" is written on the thing itself, "low" hundredths below its middle.
void thing(Canvas& c, const Row& row) {
    double w = c.width, h = c.height, s = std::min(w, h);
    if (row.has("plate")) {
        Colour k = row.colour("plate", kRed);
        // This only lays the path, round or with rounded corners; the next line fills and strokes
        // whichever was chosen.
        row.has("round") ? c.circle(w / 2, h / 2, s / 2 - 3) : c.rect(3, 3, w - 6, h - 6, s * 0.1);
        // The gold line is half as wide as the wooden one and on the same path, so wood shows on
        // both sides of it. Both widths need the full `s`, before it shrinks.
        c.glow(lighter(k, 0.25), darker(k, 0.55), 0.5, 0.45, 0.75).stroke(kWoodDark, s * 0.06).stroke(kGold, s * 0.03);
        // From here on `s` is the room within the border, no longer the shorter side of the
        // canvas.
        s *= 0.84;
    }
    // "text" is a share of the height here, and the size is capped at 26: a height of 80 gives
    // 21.6, one of 120 would give 32.4 and gets 26. A picture is 100 wide, hence the division. On
    // a bare canvas of 120 by 120 the scale is (120 - 28.6) / 100 = 0.914 with a label and 1.18
    // without. "zoom" comes on top and is not limited by the room left.
    double text = row.label.empty() ? 0 : std::min(h * row.number("text", 0.27), 26.0),
           scale = (s - (text ? text * 1.1 : 2)) / 100 * row.number("zoom", 1);  // clear of the label
    // In degrees: a fixed turn and a swing that goes through one full wave in `count` pictures, so
    // the last leads back into the first. With a swing of 10 and a count of 4, the indices 0 to 3
    // give 0, 10, 0 and -10. Multiplying by pi before dividing keeps whole numbers from being cut
    // off.
    double turn = row.number("turn") + row.number("swing") * std::sin(2 * M_PI * row.index / row.count);
    // The middle moves up by 0.45 of the label's size, 11.7 points at size 26; without a label it
    // stays in the centre.
    c.at(w / 2, h / 2 - text * 0.45, scale, scale, turn, [&] {
        // With both hints the thing wins and "do" is not drawn; with neither, a box appears.
        if (row.has("do") && !row.has("thing"))
            drawEffect(c, row.hint("do"), row.colour("colour", kNone), 0.42, row.name);
        else
            drawThing(c, row.hint("thing", "box"), row.colour("colour", kNone));
        // Written inside the transformation, so the sign turns, swings and grows with the picture,
        // and after it, so it lies on top.
        c.text(row.hint("sign"), 0, row.number("low"), 30, kGoldLight, kWoodDark, 2.6, 64);
    });
    // The label is outside the transformation and stays upright at its own size. On a plate it
    // sits higher, to keep off the border: 22.1 points above the lower edge instead of 16.1 at
    // size 26.
    c.text(row.label, w / 2, h - text * (row.has("plate") ? 0.85 : 0.62), text, kCream, kWoodDark, 2.4, w - 12);
}

}  // namespace

// Draws around the present origin at the present scale, which are up to the caller. A colour with
// an alpha of zero, such as the kNone that callers pass by default, stands for the usual one of
// the table. An unknown name throws before anything is painted, so a misspelt hint stops the run
// instead of leaving a gap.
void drawThing(Canvas& c, const std::string& name, Colour colour) {
    auto found = things().find(name);
    if (found == things().end()) throw std::runtime_error("no such thing: " + name);
    found->second.first(c, colour.a > 0 ? colour : found->second.second);
}

// Hands out the one painter here that takes a row. The single pictures are reached through
// drawThing, which the signs and incidents of the street also use.
Painters thingPainters() { return {{"thing", thing}}; }

}  // namespace art
