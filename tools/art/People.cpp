// Portraits, cards and fighters. What makes a person is written once in the lists ("person guan_yu beard=long ...");
// every picture of that person takes it from there, and what is not written is drawn by lot from the name.
#include <array>

#include "Kinds.h"

namespace art {
namespace {

const Colour kLine = rgb(0x2a1812);

// A person's looks, settled once in the constructor and then handed to the drawing functions. A
// hint of the row wins, and what is missing is drawn by lot from a Dice seeded with the person, or
// with the picture's name if there is none. So a portrait, a card and a fighter of one person
// agree.
struct Person {
    bool woman, iron, back, shield;  // wears armour; is seen from behind; has one to raise
    Colour skin, hair, cloth, trim;
    std::string hat, beard, brow, weapon, mark;
    double jaw;  // 0 narrow, 1 broad

    explicit Person(const Row& row) {
        Dice dice(row.hint("person", row.name));
        // The lot is drawn before the hint is looked up, so a hint uses up the dice just as its
        // absence does: writing hat=crown for somebody leaves the later lots for beard, brow and
        // weapon as they were. Entries that stand twice are twice as likely; armour has two
        // chances in three.
        auto pick = [&](const char* key, std::vector<std::string> some) {
            std::string lot = some[static_cast<std::size_t>(dice.below(static_cast<int>(some.size())))];
            return row.hint(key, lot);
        };
        back = row.has("back");
        shield = row.has("shield");
        woman = row.hint("sex") == "f";
        iron = pick("body", {"armour", "armour", "robe"}) == "armour";
        const Colour skins[] = {rgb(0xf3cfa4), rgb(0xe8bb8c), rgb(0xdba877)};
        // The argument is evaluated even if a skin hint exists, so a man uses up one lot here in
        // any case. The lots depend on the order of these lines: a further draw put in between
        // would change the later features of people already drawn.
        skin = row.colour("skin", woman ? rgb(0xfbe0c4) : skins[dice.below(3)]);
        hair = row.colour("hair", rgb(0x231a18));
        cloth = row.colour("cloth", kRed);
        trim = row.colour("trim", kGold);
        hat = woman ? pick("hat", {"bun", "flowers", "phoenix"})
                    : pick("hat", {"helmet", "cap", "topknot", "band", "helmet"});
        beard = woman ? "none" : pick("beard", {"none", "moustache", "goatee", "full", "three"});
        brow = pick("brow", {"thick", "sharp", "thin"});
        weapon = pick("weapon", {"spear", "blade", "sword"});
        mark = row.hint("mark");
        jaw = row.number("jaw", woman ? 0.05 : dice.real(0.25, 0.9));
    }
};

/// Hair and cloth behind the head.
void behind(Canvas& c, const Person& p) {
    // The head drawn afterwards covers the middle of these shapes and leaves the rim in view. Sex
    // is asked before the hat: a woman in a helmet shows her long hair and not the neck cloth.
    // Other hats have nothing back here.
    if (p.woman) {
        c.curve({{-22, -22}, {-31, 4}, {-30, 44}, {-16, 58}, {16, 58}, {30, 44}, {31, 4}, {22, -22}})
            .fill(lighter(p.hair, 0.12), p.hair)
            .stroke(kLine, 2);
    } else if (p.hat == "loose") {
        c.curve({{-22, -26}, {-34, 0}, {-38, 32}, {-22, 44}, {22, 44}, {38, 32}, {34, 0}, {22, -26}})
            .fill(lighter(p.hair, 0.1), p.hair)
            .stroke(kLine, 2);
    } else if (p.hat == "helmet" || p.hat == "plume" || p.hat == "horns") {
        c.curve({{-26, -10}, {-33, 20}, {-22, 30}, {22, 30}, {33, 20}, {26, -10}})
            .fill(darker(p.cloth, 0.35), darker(p.cloth, 0.6))
            .stroke(kLine, 2);
    }
}

// Shoulders and chest of a bust, in the coordinates of the head: its middle is (0, 0) and y grows
// downwards. The outline runs on to y = 130 so that the picture's clip ends it and not its own
// lower edge; a square portrait shows about 49 units below the head's middle, 0.44 * 112.
void body(Canvas& c, const Person& p) {
    double wide = p.woman ? 40 : 52;
    c.curve({{-13, 26},
             {-wide * 0.72, 34},
             {-wide, 52},
             {-wide - 2, 130},
             {wide + 2, 130},
             {wide, 52},
             {wide * 0.72, 34},
             {13, 26}})
        .fill(lighter(p.cloth, 0.16), darker(p.cloth, 0.42))
        .stroke(kLine, 2.4);
    if (p.iron) {
        c.curve({{-20, 36}, {-30, 60}, {-27, 130}, {27, 130}, {30, 60}, {20, 36}, {0, 46}})
            .fill(mix(p.trim, rgb(0x9aa0a4), 0.62), rgb(0x4d5055))
            .stroke(kLine, 2);
        // inside() clips to the outline laid last, here the breastplate, so the scales may run
        // past its edge. Odd rows are shifted by 4.5, half the spacing of 9, and with a half width
        // of 5.2 neighbours overlap.
        c.inside([&] {
            for (int y = 0; y < 9; ++y)
                for (int x = -4; x < 5; ++x)
                    c.oval(x * 9 + (y % 2) * 4.5, 50 + y * 8.5, 5.2, 6).stroke(fade(kLine, 0.55), 1.3);
        });
        c.circle(0, 62, 8.5).glow(lighter(p.trim, 0.7), darker(p.trim, 0.3), 0.4, 0.3, 0.8).stroke(kLine, 1.8);
        for (int s : {-1, 1}) {  // shoulder pieces
            c.curve({{s * 20.0, 32}, {s * 44.0, 32}, {s * 58.0, 50}, {s * 55.0, 68}, {s * 34.0, 58}})
                .fill(lighter(p.trim, 0.35), darker(p.trim, 0.45))
                .stroke(kLine, 2.2);
            c.curve({{s * 26.0, 39}, {s * 42.0, 42}, {s * 51.0, 56}}, false).stroke(fade(kCream, 0.6), 1.8);
        }
        c.curve({{-20, 27}, {0, 40}, {20, 27}, {22, 36}, {0, 50}, {-22, 36}})
            .fill(lighter(p.cloth, 0.32), darker(p.cloth, 0.1))
            .stroke(kLine, 2);
    } else {
        c.poly({{-11, 24}, {0, 54}, {11, 24}}).fill(p.woman ? p.skin : kCream).stroke(kLine, 1.4);
        for (int s : {1, -1})
            c.poly({{s * 11.0, 23}, {s * 19.0, 28}, {s * -5.0, 72}, {s * -13.0, 66}})
                .fill(lighter(p.trim, 0.35), p.trim)
                .stroke(kLine, 1.8);
        c.rect(-34, 92, 68, 11).fill(darker(p.trim, 0.15), darker(p.trim, 0.5)).stroke(kLine, 2);
        for (int s : {-1, 1})
            c.curve({{s * 36.0, 54}, {s * 32.0, 78}, {s * 38.0, 110}}, false).stroke(fade(kLine, 0.4), 2);
    }
}

// turn is how far the face looks to the right: features in its middle move by it, while the edge
// of the head stays, which gives the half-turned view. An unknown kind of beard still gets the
// small moustache at the end; "none" leaves the face bare.
void beard(Canvas& c, const Person& p, double turn) {
    Colour top = lighter(p.hair, 0.16), low = p.hair;
    auto moustache = [&](double w, double droop) {
        for (int s : {-1, 1})
            c.curve({{turn + s * 1.0, 11.5},
                     {turn + s * w * 0.6, 12},
                     {turn + s * w, 13 + droop},
                     {turn + s * w * 0.55, 15 + droop * 0.3},
                     {turn + s * 1.0, 14}})
                .fill(low);
    };
    if (p.beard == "full" || p.beard == "bushy") {
        double far = p.beard == "bushy" ? 46 : 35, wide = p.beard == "bushy" ? 31 : 25;
        std::vector<Point> edge = {{-22, -2}};
        // Eleven points run along the lower half of an ellipse from the left cheek to the right
        // one, their radius switching between 0.94 and 1.08. For a full beard the first lies at
        // (-23.5, 8) and the lowest, at i = 5, at (0, 37.2).
        for (int i = 0; i <= 10; ++i) {  // a ragged edge
            double a = M_PI * (1 - i / 10.0), r = i % 2 ? 1.08 : 0.94;
            edge.push_back({std::cos(a) * wide * r, 8 + std::sin(a) * (far - 8) * r});
        }
        // The way back runs under the nose, so the shape leaves the face above free. It covers the
        // mouth that face() drew, which is why a new one follows.
        edge.insert(edge.end(), {{22, -2}, {17, 9}, {turn + 9, 10}, {turn, 9}, {turn - 9, 10}, {-17, 9}});
        c.poly(edge).fill(top, low).stroke(kLine, 1.6);
        c.oval(turn, 17, 6, 2.4).fill(rgb(0xa85a48)).stroke(kLine, 0.8);
    } else if (p.beard == "long") {
        c.curve({{-17, 10},
                 {-15, 34},
                 {-7, 62},
                 {turn * 0.6, 84},
                 {8, 62},
                 {15, 34},
                 {17, 10},
                 {turn + 6, 16},
                 {turn - 6, 16}})
            .fill(top, low)
            .stroke(kLine, 1.8);
        for (int i = -2; i < 3; ++i)
            c.curve({{i * 5.5, 22}, {i * 4.6, 48}, {i * 1.6 + turn * 0.4, 72}}, false)
                .stroke(fade(lighter(p.hair, 0.4), 0.55), 1);
    } else if (p.beard == "goatee" || p.beard == "three") {
        c.curve({{turn - 6, 20},
                 {turn - 4, 32},
                 {turn, p.beard == "three" ? 50.0 : 38.0},
                 {turn + 4, 32},
                 {turn + 6, 20},
                 {turn, 22}})
            .fill(top, low)
            .stroke(kLine, 1.2);
        if (p.beard == "three")
            for (int s : {-1, 1}) c.curve({{s * 20.0, 2}, {s * 21.0, 22}, {s * 16.0, 40}, {s * 17.0, 20}}).fill(low);
    }
    if (p.beard != "none")
        moustache(p.beard == "moustache" ? 15 : 12, p.beard == "moustache" ? 5 : p.beard == "three" ? 9 : 3);
}

void face(Canvas& c, const Person& p, double turn) {
    // The jaw widens the lower points: at y = 24.5 the half width is 7 for a jaw of 0 and 11 for
    // 1, and the chin rises by one unit. The ears, drawn first, shift against the turn and are
    // partly covered by the face.
    double j = p.jaw;
    for (int s : {-1, 1}) c.oval(s * 22.5 - turn * 0.4, 0, 4.4, 7).fill(darker(p.skin, 0.12)).stroke(kLine, 1.8);
    c.curve({{-21, -20},
             {-22.5, 0},
             {-17 - 3 * j, 14},
             {-7 - 4 * j, 24.5},
             {0, 27 - j},
             {7 + 4 * j, 24.5},
             {17 + 3 * j, 14},
             {22.5, 0},
             {21, -20},
             {0, -32}})
        .glow(lighter(p.skin, 0.28), darker(p.skin, 0.13), 0.42, 0.4, 0.75)
        .stroke(kLine, 2.2);
    if (p.woman)
        for (int s : {-1, 1})
            c.circle(turn + s * 13, 9, 5).glow(fade(rgb(0xf07a6a), 0.5), fade(rgb(0xf07a6a), 0), 0.5, 0.5, 0.5);
    for (int s : {-1, 1}) {
        double x = turn + s * 10.2, y = -1.5;
        // The patch sits on the eye at the right of the picture, with its strap across the
        // forehead. The continue leaves out that eye and its brow; the other side is drawn as
        // usual.
        if (s == 1 && p.mark == "patch") {
            c.poly({{-22, -14}, {22, -1}}, false).stroke(kInk, 2.4);
            c.oval(x, y, 7.5, 6.5).fill(kInk);
            continue;
        }
        double tall = p.woman ? 4.6 : 3.3;
        c.curve({{x - s * 6.4, y + 1.2}, {x - s * 1, y - tall}, {x + s * 6.8, y - 1.4}, {x + s * 1, y + tall * 0.62}})
            .fill(rgb(0xfffaf0));
        // The iris is clipped to the white: for a man it reaches 2.5 below y, while the lower lid
        // lies at about 2. The highlight is moved to the right in both eyes and not mirrored, as
        // light from one side would fall.
        c.inside([&] {
            c.circle(x + turn * 0.25, y - 0.4, p.woman ? 3.5 : 2.9).fill(rgb(0x4a2a1a), rgb(0x1b0f0b));
            c.circle(x + turn * 0.25 + 1.1, y - 1.7, 1).fill(rgb(0xffffff));
        });
        c.curve({{x - s * 6.8, y + 1.4}, {x - s * 1, y - tall - 0.3}, {x + s * 8, y - 2.6}}, false)
            .stroke(kLine, p.woman ? 2.3 : 1.9);
        // b is the thickness of the brow and rise lifts its outer end. Sharp brows climb from y -
        // 7.2 to y - 12.6. A woman's brow is thin and flat whatever was picked.
        double b = p.brow == "thick"   ? 4.6
                   : p.brow == "sharp" ? 3.4
                                       : 2,
               rise = p.brow == "sharp"   ? 4.6
                      : p.brow == "thick" ? 2.8
                                          : 1;
        if (p.woman) b = 1.7, rise = 1;
        c.curve({{x - s * 7, y - 7.2},
                 {x + s * 1, y - 8.4 - rise},
                 {x + s * 9.5, y - 8 - rise},
                 {x + s * 1, y - 8.4 - rise + b * 0.9},
                 {x - s * 6.6, y - 7.2 + b * 0.85}})
            .fill(p.hair);
    }
    c.curve({{turn + 1.4, 0}, {turn + 3.4, 6.6}, {turn - 0.8, 8}}, false).stroke(fade(darker(p.skin, 0.55), 0.85), 1.5);
    if (p.woman) {
        c.curve(
             {{turn - 4.6, 14.4}, {turn - 1.4, 13}, {turn, 13.7}, {turn + 1.4, 13}, {turn + 4.6, 14.4}, {turn, 17.4}})
            .fill(rgb(0xd23a3a))
            .stroke(rgb(0x8a1c20), 0.7);
        c.poly({{turn, -17}, {turn + 1.8, -14}, {turn, -11}, {turn - 1.8, -14}}).fill(rgb(0xd8322c));
    } else {
        c.curve({{turn - 5.4, 16}, {turn, 17}, {turn + 5.4, 15.6}}, false).stroke(darker(p.skin, 0.6), 1.7);
    }
    if (p.mark == "scar") c.curve({{turn + 14, -12}, {turn + 9, 2}, {turn + 13, 12}}, false).stroke(rgb(0xa8423a), 1.6);
    if (p.mark == "paint")
        for (int s : {-1, 1}) c.poly({{turn + s * 17, 4}, {turn + s * 9, 8}, {turn + s * 16, 10}}).fill(rgb(0xc8322a));
}

// Each family of hats draws itself and returns; what falls through to the end is bare hair, tied
// up unless it is loose. An unknown hat name therefore looks like a topknot. The turn moves some
// ornaments and the middle of the fringe, not the outline of the hat.
void headgear(Canvas& c, const Person& p, double turn) {
    auto fringe = [&](double low) {  // hair over the forehead
        c.curve({{-23, -2},
                 {-24, -22},
                 {-12, -34},
                 {12, -34},
                 {24, -22},
                 {23, -2},
                 {19, -14},
                 {turn + 8, low},
                 {turn, low - 3},
                 {turn - 8, low},
                 {-19, -14}})
            .fill(lighter(p.hair, 0.14), p.hair)
            .stroke(kLine, 1.8);
    };
    Colour metal = mix(p.trim, rgb(0x8d9499), 0.5);
    if (p.hat == "helmet" || p.hat == "plume" || p.hat == "horns") {
        if (p.hat == "plume")
            for (int s : {-1, 1})
                c.curve({{s * 7.0, -44},
                         {s * 20.0, -74},
                         {s * 46.0, -84},
                         {s * 58.0, -70},
                         {s * 42.0, -74},
                         {s * 24.0, -62},
                         {s * 12.0, -40}})
                    .fill(rgb(0xe8b45a), rgb(0xa8392a))
                    .stroke(kLine, 1.8);
        if (p.hat == "horns")
            for (int s : {-1, 1})
                c.curve({{s * 17.0, -38}, {s * 36.0, -46}, {s * 38.0, -66}, {s * 28.0, -52}, {s * 12.0, -46}})
                    .fill(kCream, rgb(0xb99a68))
                    .stroke(kLine, 2);
        if (p.hat == "helmet")
            c.curve({{-2, -50}, {-8, -66}, {2, -76}, {22, -70}, {12, -64}, {4, -50}})
                .fill(rgb(0xd8402e), rgb(0x8a1d16))
                .stroke(kLine, 1.8);
        c.curve({{-24, -12}, {-26, -30}, {-14, -46}, {0, -52}, {14, -46}, {26, -30}, {24, -12}, {0, -19}})
            .fill(lighter(metal, 0.55), darker(metal, 0.35))
            .stroke(kLine, 2.2);
        c.curve({{0, -52}, {-2.4, -38}, {0, -18}, {2.4, -38}}).fill(lighter(p.trim, 0.5)).stroke(kLine, 1);
        c.curve({{-26, -14}, {0, -24}, {26, -14}, {25, -7}, {0, -16}, {-25, -7}})
            .fill(lighter(p.trim, 0.45), darker(p.trim, 0.2))
            .stroke(kLine, 1.8);
        c.curve({{turn * 0.5 - 5, -25}, {turn * 0.5, -32}, {turn * 0.5 + 5, -25}, {turn * 0.5, -16}})
            .fill(rgb(0xe04a38), rgb(0x8f1f18))
            .stroke(kLine, 1.3);
        for (int s : {-1, 1})
            c.curve({{s * 25.0, -10}, {s * 28.0, 8}, {s * 22.0, 19}, {s * 19.5, 4}, {s * 21.0, -9}})
                .fill(lighter(metal, 0.3), darker(metal, 0.4))
                .stroke(kLine, 1.7);
        return;
    }
    if (p.hat == "bun" || p.hat == "flowers" || p.hat == "phoenix") {
        c.oval(0, -40, 14, 11).fill(lighter(p.hair, 0.16), p.hair).stroke(kLine, 2);
        for (int s : {-1, 1})
            if (p.hat != "bun") c.oval(s * 17, -36, 9, 8).fill(lighter(p.hair, 0.16), p.hair).stroke(kLine, 1.8);
        c.curve({{-23, 4},
                 {-25, -18},
                 {-14, -34},
                 {14, -34},
                 {25, -18},
                 {23, 4},
                 {19, -9},
                 {4, -23},
                 {0, -26},
                 {-4, -23},
                 {-19, -9}})
            .fill(lighter(p.hair, 0.2), p.hair)
            .stroke(kLine, 1.8);
        if (p.hat == "flowers") {
            for (Point f : {Point{-16, -31}, {-9, -38}})
                for (int i = 0; i < 5; ++i)
                    c.circle(f.x + 3.6 * std::cos(i * 1.257), f.y + 3.6 * std::sin(i * 1.257), 3)
                        .fill(rgb(0xf58a9a))
                        .stroke(rgb(0x9a2a3c), 0.8);
            c.circle(-16, -31, 2).fill(kGoldLight), c.circle(-9, -38, 2).fill(kGoldLight);
        } else if (p.hat == "phoenix") {
            // Five feathers fan out from one point at -52, -26, 0, 26 and 52 degrees; the middle
            // one is 24 long, its neighbours 21, the outer ones 18.
            for (int i = -2; i < 3; ++i)
                c.at(0, -36, 1, 1, i * 26, [&] {
                    c.curve({{-3, 0}, {0, -24 + std::abs(i) * 3.0}, {3, 0}})
                        .fill(kGoldLight, kGold)
                        .stroke(kGoldDark, 1.2);
                });
            c.circle(0, -37, 4).fill(rgb(0xe04a38)).stroke(kGoldDark, 1.2);
        } else {
            c.poly({{-24, -48}, {22, -36}}, false).stroke(kLine, 4).stroke(kGold, 2.4);
            c.circle(24, -35, 3.6).fill(kJade).stroke(kLine, 1.2);
        }
        for (int s : {-1, 1})
            c.poly({{s * 23.0, 7}, {s * 23.5, 16}}, false).stroke(kGold, 1.6),
                c.circle(s * 23.5, 18, 2.6).fill(lighter(p.trim, 0.3)).stroke(kLine, 0.8);
        return;
    }
    if (p.hat == "bald") {
        c.oval(-7, -24, 8, 4).fill(fade(kCream, 0.4));
        return;
    }
    if (p.hat == "scholar" || p.hat == "cap") {  // the tall folded cap of advisers; the cloth cap of warriors
        bool tall = p.hat == "scholar";
        fringe(-21);
        Colour k = tall ? mix(p.cloth, kCream, 0.4) : p.cloth;
        if (!tall)
            for (int s : {-1, 1})
                c.curve({{s * 18.0, -26}, {s * 34.0, -16}, {s * 36.0, 16}, {s * 28.0, 8}, {s * 24.0, -12}})
                    .fill(k, darker(k, 0.4))
                    .stroke(kLine, 1.8);
        c.curve({{-24, -20},
                 {-23, tall ? -52.0 : -42.0},
                 {-10, tall ? -62.0 : -51.0},
                 {10, tall ? -62.0 : -51.0},
                 {23, tall ? -52.0 : -42.0},
                 {24, -20},
                 {0, -27}})
            .fill(lighter(k, 0.25), darker(k, 0.25))
            .stroke(kLine, 2.2);
        if (tall)
            for (int i = -1; i < 2; ++i)
                c.curve({{i * 9.0, -60}, {i * 10.0, -28}}, false).stroke(fade(kLine, 0.5), 1.6);
        c.curve({{-24.5, -19}, {0, -27}, {24.5, -19}, {24, -26}, {0, -34}, {-24, -26}})
            .fill(lighter(p.trim, 0.4), darker(p.trim, 0.1))
            .stroke(kLine, 1.6);
        c.rect(-4, -35, 8, 8, 2).fill(kJade).stroke(kLine, 1.3);
        return;
    }
    if (p.hat == "crown") {  // a ruler's flat crown with strings of beads
        fringe(-21);
        c.rect(-17, -48, 34, 22, 3).fill(rgb(0x3b2723), rgb(0x1b1110)).stroke(kLine, 2);
        c.rect(-20, -31, 40, 6, 2).fill(kGoldLight, kGold).stroke(kLine, 1.5);
        c.poly({{-32, -50}, {32, -50}, {36, -44}, {-36, -44}}).fill(kGoldLight, kGoldDark).stroke(kLine, 1.8);
        // Eight strings: i = 0 is left out, so the middle of the forehead stays free. Five beads
        // hang 4.4 apart from y = -41 to -23.4, cream and red by turns.
        for (int i = -4; i < 5; ++i)
            if (i)
                for (int b = 0; b < 5; ++b) c.circle(i * 7.6, -41 + b * 4.4, 1.5).fill(b % 2 ? kCream : rgb(0xe0503c));
        return;
    }
    if (p.hat == "turban") {
        c.curve({{-25, -14}, {-28, -34}, {-10, -48}, {12, -47}, {28, -33}, {25, -14}, {0, -22}})
            .fill(lighter(p.trim, 0.3), darker(p.trim, 0.25))
            .stroke(kLine, 2.2);
        for (double y : {-24.0, -32.0, -40.0})
            c.curve({{-26, y + 6}, {0, y - 2}, {26, y + 5}}, false).stroke(fade(kLine, 0.45), 1.5);
        return;
    }
    // bare hair: tied up, under a band, or loose
    if (p.hat != "loose") {
        c.curve({{-7, -33}, {-9, -46}, {0, -54}, {9, -46}, {7, -33}})
            .fill(lighter(p.hair, 0.16), p.hair)
            .stroke(kLine, 2);
        c.rect(-9, -38, 18, 7, 2).fill(lighter(p.trim, 0.4), p.trim).stroke(kLine, 1.5);
        c.poly({{-15, -36}, {15, -33}}, false).stroke(kLine, 3.4).stroke(kGoldLight, 1.8);
    }
    fringe(p.hat == "loose" ? -16 : -22);
    if (p.hat == "band" || p.hat == "loose") {
        c.curve({{-24.5, -16}, {0, -25}, {24.5, -16}, {24, -22}, {0, -31}, {-24, -22}})
            .fill(lighter(p.cloth, 0.2), darker(p.cloth, 0.2))
            .stroke(kLine, 1.6);
        c.circle(turn * 0.5, -27, 3.4).fill(kGoldLight).stroke(kLine, 1.2);
    }
}

/// Head with neck, its middle at (0, 0), about 60 high without hat.
void head(Canvas& c, const Person& p, double turn) {
    // From behind, a cap of hair takes the place of face and beard, and the hat is drawn without
    // turn.
    if (p.back) {
        c.curve({{-21, -20}, {-22, 4}, {-12, 22}, {12, 22}, {22, 4}, {21, -20}, {0, -32}})
            .fill(lighter(p.hair, 0.12), p.hair)
            .stroke(kLine, 2.2);
        return headgear(c, p, 0);
    }
    // The order matters: headgear covers the hairline, and the beard comes last so that a wide one
    // lies over the cheek pieces of a helmet.
    face(c, p, turn);
    headgear(c, p, turn);
    beard(c, p, turn);
}

void bust(Canvas& c, const Person& p, double turn = 2.5) {
    // From back to front: hair or neck cloth, neck, body, head. The neck is drawn before the body
    // so that the collar covers its lower end.
    behind(c, p);
    c.rect(-9, 16, 18, 22, 4).fill(darker(p.skin, 0.22));
    body(c, p);
    head(c, p, turn);
}

/// Ink wash in the person's colour behind a portrait.
void backdrop(Canvas& c, const Row& row, double x, double y, double w, double h, double radius) {
    Colour k = row.colour("cloth", kRed);
    // A Dice of its own, seeded like the one in Person, so the wash has the same pattern for a
    // person in portrait and card and takes no lots from the figure.
    unsigned seed = Dice(row.hint("person", row.name)).next() % 1000;
    Canvas wash(static_cast<int>(w), static_cast<int>(h));
    wash.pixels([&](int px, int py, Colour& out) {
        // Both coordinates are divided by w, which keeps the grain unstretched in tall pictures;
        // rim instead uses each side's own length. The light spot lies a little above the middle.
        // With noise at 0.5, the mix is 0 there and about 0.88 in a lower corner (1.15 * 0.766),
        // close to the dark tone.
        double n = noise(px / w * 4, py / w * 4, 4, seed), rim = std::hypot(px / w - 0.5, py / h - 0.42);
        Colour p = mix(lighter(mix(k, kPaper, 0.55), 0.35), darker(mix(k, kPaperDeep, 0.25), 0.35),
                       std::clamp(rim * 1.15 + (n - 0.5) * 0.9, 0.0, 1.0));
        out = {p.r, p.g, p.b, 1};
    });
    c.rect(x, y, w, h, radius).inside([&] { c.paint(wash, x, y); });
}

void portrait(Canvas& c, const Row& row) {
    double w = c.width, h = c.height, s = std::min(w, h), r = row.number("radius", s * 0.08);
    bool round = row.has("round");
    if (!row.has("bare")) backdrop(c, row, 1, 1, w - 2, h - 2, round ? s / 2 : r);
    // Lays just the outline, which inside() then uses as clip. The figure is scaled by the shorter
    // side: 224 pixels give a factor of 2, with the head's middle at 56% of the height. In a
    // square that leaves about 63 units above it, so a plume reaching y = -84 is cut.
    round ? c.circle(w / 2, h / 2, s / 2 - 1) : c.rect(1, 1, w - 2, h - 2, r);
    c.inside([&] { c.at(w / 2, h * 0.56, s / 112, s / 112, 0, [&] { bust(c, Person(row)); }); });
    if (!row.has("bare"))
        (round ? c.circle(w / 2, h / 2, s / 2 - 1.5) : c.rect(1.5, 1.5, w - 3, h - 3, r))
            .stroke(kLine, std::max(1.5, s * 0.02));
}

/// A general's card: picture, name on a ribbon at the side.
void card(Canvas& c, const Row& row) {
    double w = c.width, h = c.height, e = w * 0.03;
    backdrop(c, row, e, e, w - 2 * e, h - 2 * e, w * 0.03);
    c.rect(e, e, w - 2 * e, h - 2 * e, w * 0.03).inside([&] {
        c.at(w * 0.54, h * 0.47, w / 128, w / 128, 0, [&] { bust(c, Person(row)); });
        c.rect(0, h * 0.78, w, h * 0.22).fill(fade(kInk, 0), fade(kInk, 0.65));
    });
    // Each stroke is narrower than the one before and lies on the same line, so the wider ones
    // remain as borders on both sides: wood, dark gold, gold and a light gleam in the middle.
    c.rect(e, e, w - 2 * e, h - 2 * e, w * 0.03)
        .stroke(kWoodDark, e * 1.5)
        .stroke(kGoldDark, e)
        .stroke(kGold, e * 0.55)
        .stroke(kGoldLight, e * 0.16);
    if (row.label.empty()) return;
    // Counts characters as three bytes each, which is what Chinese ones usually take in UTF-8, to
    // size the ribbon. A card 400 wide with a label of 9 bytes has s = 50 and n = 3, hence a
    // ribbon 191 high: 156 for the text and 35 of margin.
    double s = w * 0.125, n = static_cast<double>(row.label.size()) / 3;
    c.plaque(e * 2.2, e * 2.6, s * 1.5, s * 1.04 * n + s * 0.7, s * 0.16)
        .fill(darker(row.colour("cloth", kRed), 0.35), darker(row.colour("cloth", kRed), 0.65))
        .stroke(kGold, w * 0.009);
    c.column(row.label, e * 2.2 + s * 0.75, e * 2.6 + s * 0.35, s, kGoldLight, kInk, s * 0.05);
}

/// How a fighter stands at one moment: angles in degrees, lengths in units of the figure (about 130 high).
struct Pose {
    // These defaults are the stance on guard, and a pose states just what differs from it.
    // Positive lean tips the figure to the right, towards the enemy; positive step spreads the
    // legs and negative step crosses them over, which is how walking swaps them. squash takes a
    // share off the height, 0.08 being 8%.
    double lean = 2, rise = 0, lunge = 0, step = 2, squash = 0;
    Point hand = {27, -14}, other = {-22, -9};  // from the hips
    double angle = 12;                          // of the weapon, from upright towards the enemy
    double pull = -1;                           // of a bowstring, up to 1; below 0 without an arrow
    bool swungBack = false;                     // the weapon is behind him
    bool thrown = false;                        // his hand is empty
    bool covered = false;                       // behind his shield
};

// Works on the outline laid last; poly() hands back the canvas, so this can stand around the call
// that lays the blade.
void steel(Canvas& c) { c.fill(kCream, rgb(0x8fa0aa)).stroke(kLine, 1.9); }

/// Weapons lie along the y axis, the grip at (0, 0), the point up, the edge to the right.
void weapon(Canvas& c, const std::string& name, Colour cloth, double pull = -1) {
    // from and to are y values along the weapon, so the blade's -30 to 34 reaches past the grip on
    // both sides. A name that no branch knows draws nothing.
    auto haft = [&](double from, double to, double width) {
        c.rect(-width / 2, from, width, to - from, 2).fill(rgb(0x8b3a24), rgb(0x54200f)).stroke(kLine, 1.6);
    };
    if (name == "fan") {
        c.at(0, -22, 0.55, 0.55, 0, [&] { drawThing(c, "fan", cloth); });
    } else if (name == "bow") {
        // The string is drawn back from x = -12 to -42 at full pull; a negative pull counts as 0
        // here and leaves out the arrow below. The bow lies with its arrow to the right, not up
        // like the points of the other weapons.
        double nock = -12 - 30 * std::max(0.0, pull);
        c.poly({{-12, -40}, {nock, 0}, {-12, 40}}, false).stroke(kCream, 1.6);
        c.curve({{-12, -40}, {3, -22}, {0, 0}, {3, 22}, {-12, 40}}, false).stroke(kLine, 7).stroke(rgb(0xc08a3e), 4.2);
        if (pull < 0) return;
        c.poly({{nock, 0}, {nock + 56, 0}}, false).stroke(kLine, 4).stroke(kCream, 2);
        steel(c.poly({{nock + 54, -5}, {nock + 68, 0}, {nock + 54, 5}}));
    } else if (name == "sword" || name == "knife") {
        double tip = name == "sword" ? -66 : -40;
        steel(c.poly({{-4.5, -6}, {-4, tip + 9}, {0, tip}, {4, tip + 9}, {4.5, -6}}));
        c.rect(-9, -8, 18, 5, 2).fill(kGold).stroke(kLine, 1.5);
        c.rect(-2.6, -4, 5.2, 15, 2).fill(kRed).stroke(kLine, 1.5);
    } else if (name == "blade") {
        haft(-30, 34, 4.6);
        steel(c.poly(
            {{-4, -28}, {-5, -52}, {-11, -58}, {-6, -63}, {-12, -92}, {6, -80}, {16, -60}, {14, -40}, {7, -28}}));
        c.rect(-8, -31, 17, 6, 3).fill(kGold).stroke(kLine, 1.4);
    } else if (name == "axe") {
        haft(-66, 18, 6.4);
        for (double side : {1.0, -0.62})
            steel(c.poly({{side * 3, -58},
                          {side * 22, -73},
                          {side * 30, -60},
                          {side * 30, -42},
                          {side * 22, -29},
                          {side * 3, -44}}));
    } else if (name == "spear" || name == "halberd") {
        haft(-68, 40, 3.8);
        steel(c.poly({{-2, -66}, {-5.5, -75}, {0, -102}, {5.5, -75}, {2, -66}}));
        if (name == "halberd")
            steel(c.poly({{2, -68}, {11, -68}, {19, -85}, {15, -64}, {19, -43}, {11, -60}, {2, -60}}));
        else
            c.curve({{-4, -66}, {-9, -50}, {0, -56}, {9, -50}, {4, -66}}).fill(rgb(0xd8402e)).stroke(kLine, 1.2);
    }
}

/// The five moments of a blow: two to wind up, the strike, its end, and back on guard. Who fights from afar shows the
/// first three.
Pose blow(const std::string& style, int moment) {
    // Rows are ways of striking, columns the moments 0 to 4. In cut, chop and throw swungBack is
    // set while winding up and gone at the strike, which moves the weapon arm from behind the
    // trunk to the front. For a shot, other has to lie on the bowstring: with the hand at x = 40
    // and a pull of 0.3 the nock is 21 behind it, so the other hand is at 18.
    static const std::map<std::string, std::array<Pose, 5>> blows = {
        {"thrust",
         {{{.lean = -8, .step = 8, .hand = {2, -14}, .other = {-18, -12}, .angle = 86},
           {.lean = -14, .lunge = -8, .step = 14, .hand = {-12, -14}, .other = {-28, -12}, .angle = 90},
           {.lean = 12, .lunge = 14, .step = 26, .hand = {36, -24}, .other = {8, -16}, .angle = 90},
           {.lean = 18, .lunge = 24, .step = 32, .hand = {40, -27}, .other = {14, -18}, .angle = 90},
           {.lean = 6, .lunge = 8, .step = 12, .hand = {28, -14}, .angle = 56}}}},
        {"cut",
         {{{.lean = -8, .step = 8, .hand = {-20, -24}, .angle = -62, .swungBack = true},
           {.lean = -14, .step = 14, .hand = {-28, -26}, .angle = -98, .swungBack = true},
           {.lean = 12, .lunge = 20, .step = 24, .hand = {38, -28}, .angle = 72},
           {.lean = 18, .lunge = 32, .step = 28, .hand = {38, -22}, .angle = 100},
           {.lean = 6, .lunge = 10, .step = 12, .hand = {29, -14}, .angle = 52}}}},
        {"chop",
         {{{.lean = -6, .rise = 4, .hand = {-22, -54}, .angle = -24, .swungBack = true},
           {.lean = -16, .rise = 20, .step = 20, .hand = {-22, -60}, .angle = -58, .swungBack = true},
           {.lean = 14, .rise = 10, .lunge = 26, .step = 22, .hand = {38, -38}, .angle = 58},
           {.lean = 26, .lunge = 38, .step = 28, .squash = 0.08, .hand = {36, -24}, .angle = 104},
           {.lean = 8, .lunge = 12, .step = 12, .hand = {29, -14}, .angle = 56}}}},
        {"shot",
         {{{.lean = -2, .step = 10, .hand = {40, -26}, .other = {18, -26}, .angle = 0, .pull = 0.3},
           {.lean = -8, .step = 16, .hand = {44, -24}, .other = {2, -28}, .angle = 0, .pull = 1},
           {.lean = 4, .step = 16, .hand = {44, -28}, .other = {-26, -30}, .angle = 0},
           {.step = 12, .hand = {42, -26}, .angle = 0},
           {}}}},
        {"spell",
         {{{.lean = -4, .rise = 3, .hand = {32, -40}, .other = {-28, -26}, .angle = 16},
           {.lean = -8, .rise = 8, .hand = {36, -50}, .other = {-32, -36}, .angle = 20},
           {.lean = 10, .rise = 4, .step = 16, .hand = {40, -32}, .other = {-30, -20}, .angle = 70},
           {.lean = 12, .step = 16, .hand = {42, -32}, .other = {-30, -20}, .angle = 76},
           {.lean = 4, .hand = {30, -18}, .angle = 36}}}},
        {"throw",
         {{{.lean = -8, .step = 8, .hand = {-24, -48}, .angle = -36, .swungBack = true},
           {.lean = -16, .rise = 4, .step = 16, .hand = {-28, -54}, .angle = -70, .swungBack = true},
           {.lean = 18, .lunge = 10, .step = 26, .hand = {42, -38}, .thrown = true},
           {.lean = 20, .lunge = 12, .step = 26, .hand = {38, -22}, .thrown = true},
           {.lean = 6, .step = 10, .angle = 36}}}},
    };
    // Both at() calls throw, on an unknown style and on a moment outside 0 to 4, so a series of
    // blows may have at most five pictures.
    return blows.at(style).at(static_cast<std::size_t>(moment));
}

/// What is done with a weapon; empty for bare hands.
std::string styleOf(const std::string& weapon) {
    // An empty result sends fighter() to pose(), where "attack" matches no branch and ends in the
    // standing figure.
    static const std::map<std::string, std::string> styles = {
        {"spear", "thrust"}, {"halberd", "thrust"}, {"blade", "cut"}, {"sword", "cut"},
        {"knife", "cut"},    {"axe", "chop"},       {"bow", "shot"},  {"fan", "spell"}};
    auto found = styles.find(weapon);
    return found == styles.end() ? "" : found->second;
}

Pose pose(const std::string& action, double t) {
    // One full wave over t from 0 to 1 ends where it began, so move, cheer, stance and standing
    // can loop. The poses that use t itself run one way.
    double wave = std::sin(2 * M_PI * t);
    // The body bounces twice per cycle because of abs(), while the legs change sides: at t = 0.25
    // rise is 5 and step 22, at t = 0.75 rise is 5 again and step -22.
    if (action == "move")
        return {.lean = 9,
                .rise = std::abs(wave) * 5,
                .step = 22 * wave,
                .hand = {25 + 5 * wave, -14},
                .other = {-20 - 6 * wave, -11},
                .angle = 36 + 6 * wave};
    if (action == "hit")
        return {.lean = -20 + 8 * t, .step = -8, .squash = 0.04, .hand = {32, -20}, .other = {-32, -24}, .angle = 24};
    if (action == "cheer")
        return {.lean = -3, .rise = 5 + 5 * wave, .step = 4, .hand = {33, -42 - 5 * wave}, .angle = 16};
    if (action == "charge")
        return {.lean = -5, .rise = 6 * t, .step = 16, .hand = {32, -22 - 18 * t}, .other = {-30, -14 - 14 * t}};
    if (action == "guard")  // sinks behind his shield
        return {.lean = 8 * t,
                .step = 22 * t,
                .squash = 0.1 * t,
                .hand = {-14, -12},
                .angle = -22 - 20 * t,
                .swungBack = true,
                .covered = true};
    if (action == "stance")
        return {.lean = 8, .step = 22, .squash = 0.09 + 0.015 * wave, .hand = {6, -14}, .angle = 80, .covered = true};
    if (action == "brace")
        return {.lean = -10 + 10 * t,
                .lunge = -10 + 8 * t,
                .step = 24,
                .squash = 0.08,
                .hand = {34, -12},
                .other = {26, -2},
                .angle = 4,
                .covered = true};
    return {.squash = 0.018 * (1 + wave), .angle = 12 + 2 * wave};  // standing, breathing
}

void arm(Canvas& c, const Person& p, Point shoulder, Point hand, Colour sleeve) {
    // The elbow is halfway between shoulder and hand and hangs 4 lower. The dark stroke of 13.5
    // under the sleeve of 9.8 leaves an outline of 1.85 on either side.
    Point elbow = {(shoulder.x + hand.x) / 2, (shoulder.y + hand.y) / 2 + 4};
    c.curve({shoulder, elbow, hand}, false).stroke(kLine, 13.5).stroke(sleeve, 9.8);
    // Armour shows on the near shoulder, the one with positive x; the far arm starts at -13 or -10
    // and gets none.
    if (p.iron && shoulder.x > 0)
        c.oval(shoulder.x, shoulder.y, 9.5, 8).fill(lighter(p.trim, 0.4), darker(p.trim, 0.3)).stroke(kLine, 1.7);
}

void fist(Canvas& c, const Person& p, Point at) { c.circle(at.x, at.y, 5).fill(p.skin).stroke(kLine, 1.7); }

void weaponArm(Canvas& c, const Person& p, const Pose& q) {
    arm(c, p, {q.swungBack ? -10.0 : 12.0, -29}, q.hand, lighter(p.cloth, 0.08));
    // figure() has already turned the whole upper body by the lean, so it is taken off again and
    // angle stays measured against the page: at the strike of a thrust 90 - 12 = 78 is turned
    // here, and the point ends up level. A bow follows a third of the angle, to stay nearly
    // upright.
    double angle = p.weapon == "bow" ? q.angle / 3 : q.angle;
    if (!q.thrown) c.at(q.hand.x, q.hand.y, 1, 1, angle - q.lean, [&] { weapon(c, p.weapon, p.cloth, q.pull); });
    fist(c, p, q.hand);
}

void shield(Canvas& c, const Person& p) {
    c.at(41, -16, 1, 1, 0, [&] {
        c.poly({{-17, -40}, {0, -47}, {17, -40}, {17, 26}, {0, 44}, {-17, 26}})
            .fill(lighter(p.cloth, 0.25), darker(p.cloth, 0.35))
            .stroke(kLine, 7)
            .stroke(kGold, 3.6);
        c.star(0, -5, 13, 7, 8).fill(kGoldLight, kGoldDark).stroke(kLine, 1.5);
    });
}

void trunk(Canvas& c, const Person& p) {
    c.curve({{-15, -36}, {-18, -14}, {-24, 8}, {24, 8}, {18, -14}, {15, -36}})
        .fill(lighter(p.cloth, 0.2), darker(p.cloth, 0.32))
        .stroke(kLine, 2);
    if (p.iron) {
        c.curve({{-12, -35}, {-14, -14}, {14, -14}, {12, -35}})
            .fill(mix(p.trim, kSilver, 0.55), rgb(0x5a5c60))
            .stroke(kLine, 1.6);
        for (int i = -2; i < 3; ++i)
            c.rect(i * 8.6 - 4, -9, 8, 15, 2).fill(rgb(0x90969a), rgb(0x4d5055)).stroke(kLine, 1.2);
        c.circle(1, -25, 4.5).fill(lighter(p.trim, 0.4)).stroke(kLine, 1.2);
    } else {
        c.poly({{-8, -37}, {2, -20}, {10, -37}}).fill(kCream).stroke(kLine, 1.2);
        c.poly({{2, -20}, {3, 7}}, false).stroke(lighter(p.trim, 0.3), 3);
    }
    c.rect(-18, -14, 36, 6, 2).fill(lighter(p.trim, 0.3), darker(p.trim, 0.3)).stroke(kLine, 1.5);
}

/// A whole figure facing right, the feet in the middle of the lower edge.
void figure(Canvas& c, const Person& p, const Pose& q) {
    // The origin is at the feet, so squash shortens the figure downwards and the feet stay on the
    // ground unless rise lifts them.
    c.at(q.lunge, -q.rise, 1, 1 - q.squash, 0, [&] {
        // The legs turn about the hips by step in opposite directions. They lie outside the lean
        // below, so the feet hold while the trunk tips.
        for (int s : {-1, 1})  // legs
            c.at(s * 8, -28, 1, 1, -s * q.step, [&] {
                c.curve({{-7, -6}, {-7, 14}, {7, 14}, {7, -6}})
                    .fill(darker(p.cloth, 0.35), darker(p.cloth, 0.55))
                    .stroke(kLine, 1.9);
                c.curve({{-7.5, 13}, {-7, 26}, {13, 26}, {11, 19}, {7, 13}})
                    .fill(rgb(0x4a3126), rgb(0x241611))
                    .stroke(kLine, 1.9);
            });
        c.at(0, -30, 1, 1, q.lean, [&] {
            double flying = std::max(0.0, q.lean) * 0.8;
            if (p.iron)
                c.curve({{-10, -34}, {-30, -6 - flying}, {-38, 18 - flying * 0.6}, {-22, 18}, {-4, -6}})
                    .fill(rgb(0xc23a2a), rgb(0x741a14))
                    .stroke(kLine, 1.9);  // cape
            // Drawing order makes the depth. A weapon swung back goes behind the trunk, and the
            // free arm comes in front afterwards; otherwise it is the other way round. The free
            // arm in front has a fixed place, q.other is not used then.
            if (q.swungBack)
                weaponArm(c, p, q);
            else
                arm(c, p, {-13, -29}, q.other, darker(p.cloth, 0.2)), fist(c, p, q.other);
            trunk(c, p);
            // Takes back 35% of the lean so that the head stays more upright than the trunk: of a
            // lean of 20 degrees 13 remain.
            c.at(2, -62, 0.86, 0.86, -q.lean * 0.35, [&] {
                behind(c, p);
                head(c, p, 5);
            });
            if (q.swungBack)
                arm(c, p, {12, -29}, {28, -16}, p.cloth), fist(c, p, {28, -16});
            else
                weaponArm(c, p, q);
            // The hand on the bowstring is drawn a second time, because the bow and its string
            // have since been drawn over it.
            if (q.pull >= 0) fist(c, p, q.other);
            if (q.covered && p.shield) shield(c, p);
        });
    });
}

/// The light that a blow leaves in the air, or that a spell gathers.
void trail(Canvas& c, const std::string& style, int moment, Colour k, double size) {
    auto light = [&](const std::vector<Point>& edge) {
        c.curve(edge).halo(fade(k, 0.5), 5 * size).fill(fade(kCream, 0.95), fade(lighter(k, 0.4), 0.7));
    };
    if (style == "spell" && moment < 4) {
        // The rune grows overhead while winding up, 0.3 and then 0.5 of size, and stands ahead of
        // him at 0.7 for the moments 2 and 3.
        double r = (moment < 2 ? 0.3 + 0.2 * moment : 0.7) * size;
        c.at(moment < 2 ? 56 : 100, moment < 2 ? -126 : -68, r, r, 0,
             [&] { drawEffect(c, "rune", k, 0.3 + 0.1 * moment); });
    }
    if (moment != 2 && moment != 3) return;
    if (style == "thrust")
        for (int i = -1; i < 2; ++i) {
            // Three streaks, the middle one furthest ahead: its tip is at x = 174 at the strike
            // and 196 one moment later, those of the outer ones at 140 and 162.
            double y = -44 + i * 13 * size, tip = 196 - std::abs(i) * 34 - (3 - moment) * 22;
            light({{tip - 130, y}, {tip - 24, y - 3.5 * size}, {tip, y}, {tip - 24, y + 3.5 * size}});
        }
    if (style == "cut")
        c.at(40, -52, size, size, 0,
             [&] { light({{-66, -34}, {40, -50}, {122, -8}, {84, 28}, {10, 34}, {84, 0}, {34, -32}}); });
    if (style == "chop")
        c.at(40, -20, size, size, 0,
             [&] { light({{-20, -140}, {64, -118}, {108, -52}, {100, 14}, {80, -46}, {46, -104}}); });
    if (style == "shot" && moment == 2)
        c.at(66, -56, 0.3 * size, 0.6 * size, 0, [&] { drawEffect(c, "impact", k, 0.4); });
}

/// Poses "attack" and "skill" are the blow of his weapon; "throw" and "spell" can be asked for by name.
void fighter(Canvas& c, const Row& row) {
    Person person(row);
    std::string action = row.hint("pose", "await");
    std::string style = action == "attack" || action == "skill"  ? styleOf(person.weapon)
                        : action == "throw" || action == "spell" ? action
                                                                 : "";
    // By default the figure, about 130 units high, fills some 58% of the picture, which leaves
    // room for raised weapons and the light of a blow.
    double s = row.number("scale", c.height / 224.0), t = moment(row);
    Colour glow = lighter(person.cloth, 0.3);
    c.at(c.width / 2.0, c.height * row.number("feet", 0.87), s, s, 0, [&] {
        if (action == "charge") c.at(0, -62, 1.5, 1.7, 0, [&] { drawEffect(c, "blaze", glow, t); });
        // Blows pick their pose by the row's place in the series, other actions by the fraction t.
        const Pose q = style.empty() ? pose(action, t) : blow(style, row.index);
        if (!style.empty())
            trail(c, style, row.index, action == "attack" ? kCream : glow, action == "attack" ? 0.9 : 1.2);
        // The shadow follows the lunge but not the rise, so a jump shows as a gap above it.
        c.oval(q.lunge, -1, 34, 6).fill(fade(kInk, 0.28));
        figure(c, person, q);
    });
}

/// A weapon in flight, its point to the right.
void thrown(Canvas& c, const Row& row) {
    double s = row.number("scale", 1);
    Colour k = row.colour("colour", kGold);
    c.oval(c.width / 2.0, c.height / 2.0, c.width / 2.0, c.height / 2.0).glow(fade(k, 0.6), fade(k, 0), 0.5, 0.5, 0.5);
    // Turned by 90 degrees, since weapon() draws the point upwards. The grip sits left of the
    // middle, at 0.3 of the width, because the blade extends to the right from there.
    c.at(c.width * 0.3, c.height / 2.0, s, s, 90, [&] { weapon(c, row.hint("weapon"), k); });
}

/// A horse with its rider, running.
void rider(Canvas& c, const Row& row) {
    bool rest = row.has("rest"), fall = row.has("fall");
    double s = row.number("scale", c.height / 200.0);
    // Dividing by the count, not by count - 1, leaves out t = 1, which would repeat the first
    // picture of a run: four pictures are at 0, 0.25, 0.5 and 0.75 and can loop.
    double t = static_cast<double>(row.index) / row.count, wave = std::sin(2 * M_PI * t);
    Person p(row);
    Colour coat = row.colour("horse", rgb(0xa23c22));
    c.at(c.width / 2.0, c.height * 0.95, s, s, 0, [&] {
        c.oval(0, 0, 66, 6).fill(fade(kInk, 0.25));
        c.at(
            0, rest ? 0 : -6 * std::abs(wave), 1, 1,
            fall   ? 34 * t
            : rest ? 0.8 * wave
                   : 3 * wave,
            [&] {
                const double hips[] = {-34, -24, 24, 34};
                for (int i = 0; i < 4; ++i) {
                    // Hind legs, i below 2, run half a cycle apart from the forelegs, and the
                    // second of each pair 0.13 ahead of the first.
                    double swing = (rest ? 3 : 38) * std::sin(2 * M_PI * (t + (i < 2 ? 0.5 : 0) + (i % 2) * 0.13));
                    c.at(hips[i], -46, 1, 1, swing, [&] {
                        c.curve({{-7, -8}, {-5, 14}, {5, 14}, {7, -8}}).fill(coat, darker(coat, 0.25)).stroke(kLine, 2);
                        // A leg swung backwards is nearly straight, one reaching forward is bent
                        // by 44 degrees at the knee.
                        c.at(0, 14, 1, 1, swing > 0 ? 8 : 44, [&] {
                            c.rect(-3.6, -3, 7.2, 24, 3).fill(darker(coat, 0.2)).stroke(kLine, 1.8);
                            c.rect(-4.5, 19, 10, 7, 2).fill(kInk);
                        });
                    });
                }
                c.curve({{-46, -72}, {-74, -74 + 6 * wave}, {-88, -48 + 10 * wave}, {-70, -56}, {-46, -58}}).fill(kInk);
                c.curve({{-48, -70}, {-44, -44}, {-12, -38}, {22, -40}, {42, -50}, {44, -72}, {10, -76}, {-22, -78}})
                    .fill(lighter(coat, 0.2), darker(coat, 0.35))
                    .stroke(kLine, 2.4);
                c.curve({{28, -74},
                         {44, -98},
                         {58, -118},
                         {66, -114},
                         {86, -96},
                         {88, -86},
                         {74, -88},
                         {60, -88},
                         {50, -60},
                         {34, -52}})
                    .fill(lighter(coat, 0.25), darker(coat, 0.2))
                    .stroke(kLine, 2.4);
                c.curve({{26, -78}, {38, -100}, {56, -124}, {50, -100}, {40, -78}, {28, -66}}).fill(kInk);
                c.circle(66, -104, 2.6).fill(kInk);
                c.poly({{76, -99}, {70, -86}}, false).stroke(kGold, 2.6),
                    c.curve({{72, -90}, {44, -78}, {14, -84}}, false).stroke(kRedDark, 2.4);
                c.curve({{-20, -82}, {-22, -52}, {14, -52}, {14, -82}})
                    .fill(rgb(0xc83a28), rgb(0x7d1f16))
                    .stroke(kGold, 2.2);
                // In a fall the rider leaves the saddle in an arc of his own, on top of the
                // horse's tilt: at t = 0.5 he is 30 ahead, 26 up and turned by 37.5 degrees.
                c.at(-4 + (fall ? 60 * t : 0), -70 - (fall ? 26 * std::sin(M_PI * t) : 0), 0.94, 0.94,
                     fall ? 75 * t : 0, [&] {
                         c.at(0, 22, 1, 1, 0, [&] { figure(c, p, {.lean = 8, .step = 0, .angle = 38 + 8 * wave}); });
                         c.curve({{-8, -8}, {2, -8}, {17, 21}, {6, 26}}).fill(darker(p.cloth, 0.35)).stroke(kLine, 2);
                         c.rect(4, 21, 18, 8, 3).fill(rgb(0x2b1a14)).stroke(kLine, 1.7);
                     });
            });
    });
}

/// A reel of faces running past, for the search of an opponent.
void faces(Canvas& c, const Row& row) {
    Dice dice(row.name);
    const char* hats[] = {"helmet", "cap", "plume", "band", "scholar", "topknot", "crown"};
    const Colour cloths[] = {kBlue, kRed, kJade, kPurple, kGold};
    Row one = row;
    // Replaces the hints of the row altogether. With the picture's name as the person, pictures of
    // different names get lots of their own, and so the reel shows changing faces.
    one.hints = {{"person", row.name}, {"hat", hats[dice.below(7)]}, {"round", "1"}};
    double s = std::min(c.width, c.height);
    Person person(one);
    person.cloth = cloths[row.index % 5];
    c.circle(s / 2, s / 2, s / 2 - 6).glow(lighter(person.cloth, 0.5), darker(person.cloth, 0.4), 0.5, 0.4, 0.7);
    c.inside([&] { c.at(s / 2, s * 0.57 + (row.index % 2 ? 4 : -4), s / 118, s / 118, 0, [&] { bust(c, person); }); });
    c.circle(s / 2, s / 2, s / 2 - 6).stroke(kWoodDark, 9).stroke(kGold, 5).stroke(kGoldLight, 1.6);
}

}  // namespace

// The one way to the painters above: the keys are the kinds that rows name, and draw() throws for
// a kind that no table has.
Painters peoplePainters() {
    return {{"portrait", portrait}, {"card", card},   {"fighter", fighter},
            {"thrown", thrown},     {"rider", rider}, {"faces", faces}};
}

}  // namespace art
