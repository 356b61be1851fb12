// The street board: its ground, the houses that can be tapped, and what lies on the road.
#include <cctype>
#include <sstream>
#include <stdexcept>

#include "Site.h"

namespace art {
namespace {

constexpr int kTiles = 15;                      // each way
constexpr int kBackWall = -1, kFrontWall = 16;  // the town wall stands on these rows and columns
constexpr double kBank = 12;                    // points from the ground down to the water
constexpr std::pair<int, int> kWays[] = {{-1, 0}, {0, -1}, {1, 0}, {0, 1}};
constexpr Colour kRoad = rgb(0xe2d1a6);

std::vector<std::string> split(const std::string& list, char mark = ',') {
    std::vector<std::string> words;
    std::istringstream in(list);
    for (std::string word; std::getline(in, word, mark);) words.push_back(word);
    return words;
}

void plate(Canvas& c, const std::string& name, Point at, double size, Colour colour) {
    if (name.empty()) return;
    const double wide = size * (static_cast<double>(name.size()) / 3 + 0.8), high = size * 1.42;
    c.plaque(at.x - wide / 2, at.y - high / 2, wide, high, size * 0.2)
        .stroke(kInk, 3.4)
        .fill(darker(colour, 0.1), darker(colour, 0.5))
        .stroke(kGold, 1.4);
    c.text(name, at.x, at.y, size, kCream, kCream, 0.15);
}

// --- The plan ---

/// The letters of a street's map (resources/tables/streets.txt), and what lies around it: the wall, the moat, the
/// country, and the highway that leaves by the gate.
class Plan {
public:
    static constexpr char kHighway = '-', kWall = '|', kCountry = ';';

    explicit Plan(const Row& row)
        : rows_(split(row.hint("plan"), '/')), moat_(static_cast<int>(row.number("moat", 1))) {}

    char at(int x, int y) const {
        const int column = std::clamp(x, 0, kTiles - 1), line = std::clamp(y, 0, kTiles - 1);
        const char nearest = rows_.at(static_cast<std::size_t>(line)).at(static_cast<std::size_t>(column));
        if (column == x && line == y) return nearest;
        const bool straight = column == x || line == y;
        if (straight && nearest == 'X') return kHighway;
        const int out = beyondWall(x, y);
        if (out > moat_) return kCountry;
        if (out == 2 && (x + 2 * y) % 5 == 0) return '+';
        if (out > 0 || (straight && nearest == '~')) return '~';
        if (out == 0) return kWall;
        const bool beforeRoad = isWalked(x - 1, y - 1) || isWalked(column, line);
        return beforeRoad || (x + y) % 3 == 0 ? '%' : '*';
    }
    /// In tiles; 0 on the wall, less inside.
    static int beyondWall(int x, int y) { return std::max(kBackWall - std::min(x, y), std::max(x, y) - kFrontWall); }

    bool isWalked(int x, int y) const {
        const char tile = at(x, y);
        return tile == '#' || tile == 'X' || std::isdigit(tile) || std::islower(tile);
    }
    bool isRoad(int x, int y) const { return isWalked(x, y) || at(x, y) == kHighway; }
    bool isWater(int x, int y) const {
        const auto open = [&](int dx, int dy) { return at(x + dx, y + dy) == '~' || at(x + dx, y + dy) == '+'; };
        const bool between = (open(-1, 0) && open(1, 0)) || (open(0, -1) && open(0, 1));
        return open(0, 0) || (between && (isRoad(x, y) || std::isupper(at(x, y))));  // a bridge, or a house afloat
    }
    bool isGate(int x, int y) const { return at(x, y) == kHighway && beyondWall(x, y) == 0; }

private:
    std::vector<std::string> rows_;
    int moat_;
};

/// What a letter of the plan puts on its tile: one of the shapes that the hint names, or else of the usual ones.
constexpr struct Lot {
    char letter;
    bool paved;
    const char *hint, *shapes;
} kLots[] = {
    {'^', true, "homes", "row_house,hipped_house,house_and_shed"},
    {'$', true, "stalls", "cloth_stall,food_stall"},
    {'@', true, "wells", "well"},
    {'!', true, "lights", "lantern"},
    {'&', true, "towers", "pagoda"},
    {',', true, "squares", ""},
    {'=', false, "gardens", "walled_garden"},
    {'*', false, "trees", "trees,blossoms,pines"},
    {'%', false, "beds", "flower_bed,vegetables"},
    {'?', false, "ponds", "lily_pond"},
    {'+', false, "boats", "skiff"},
    {Plan::kCountry, false, "country", "trees,pines,field"},
};

/// Draws the ground picture, layer by layer.
class Town {
public:
    Town(Canvas& canvas, const Row& row) : c_(canvas), row_(row), plan_(row), dice_(row.name), look_(row) {}

    void draw() {
        meadow();
        for (auto layer : {&Town::pavement, &Town::water, &Town::bank, &Town::kerb, &Town::road})
            eachTile(c_, [&](const Site& site, int x, int y) { (this->*layer)(site, x, y); });
        Canvas above(c_.width, c_.height);
        eachTile(above, [&](const Site& site, int x, int y) { scenery(site, x, y); });
        checkRoadsInView(above);
        c_.paint(above);
    }

private:
    Point middleOf(double x, double y) const {
        return {c_.width / 2.0 + 64 * (x - y), 104 + row_.number("shift") + 32 * (x + y)};
    }

    /// All that reach into the picture, from the back to the front; the site lies on the tile.
    template <class F>
    void eachTile(Canvas& on, F&& body) {
        for (int depth = -5; depth < 36; ++depth)
            for (int across = depth % 2 - kTiles - 1; across <= kTiles + 1; across += 2) {
                const int x = (depth + across) / 2, y = depth - x;
                const Point middle = middleOf(x, y);
                on.at(middle.x, middle.y, 1, 1, 0, [&] { body(Site{on, dice_, look_}, x, y); });
            }
    }

    const Lot* lotAt(int x, int y) const {
        const Lot* lot = std::ranges::find(kLots, plan_.at(x, y), &Lot::letter);
        return lot == std::end(kLots) ? nullptr : lot;
    }

    void meadow() {
        const Colour grass = row_.colour("grass", rgb(0x8a9654)), dry = row_.colour("earth", rgb(0xb4ab6c));
        c_.pixels([&](int x, int y, Colour& k) {
            const Colour patch = mix(grass, dry, noise(x / 130.0, y / 70.0, 3, 5));
            k = mix(darker(patch, 0.08), lighter(patch, 0.1), noise(x / 5.0, y / 3.0));
        });
    }

    void pavement(const Site& s, int x, int y) {
        if (const Lot* lot = lotAt(x, y); lot && lot->paved) piece::paving(s, {piece::paving, 0, 0, 1, 1});
    }

    void water(const Site& s, int x, int y) {
        if (!plan_.isWater(x, y)) return;
        s.level(0, 0, 1.02, 1.02).fill(kWater);
        for (int i = 0; i < 7; ++i) {
            const Point p = s.at(dice_.real(-0.34, 0.34), dice_.real(-0.34, 0.34));
            s.c.oval(p.x, p.y, dice_.real(4, 12), 0.8).fill(i % 3 ? fade(kCream, 0.3) : fade(kBlue, 0.25));
        }
    }

    /// The quay behind a tile of water, or the arch of a bridge; and the kerb stones all round.
    void bank(const Site& s, int x, int y) {
        if (!plan_.isWater(x, y) || plan_.isRoad(x, y)) return;
        const auto isFirm = [&](int dx, int dy) {
            return !plan_.isWater(x + dx, y + dy) || plan_.isRoad(x + dx, y + dy);
        };
        for (const bool turned : {false, true}) {
            const Site side{s.c, dice_, look_, turned};
            const int dx = turned, dy = !turned;
            if (!isFirm(-dx, -dy)) continue;
            side.upright({-0.5, -0.5}, {0.5, -0.5}, 0, [&](double length) {
                s.c.rect(0, kBank, length, 7).fill(fade(kInk, 0.25), fade(kInk, 0));
                for (double left = 0; left < length; left += length / 4)
                    s.c.rect(left, 0, length / 4, kBank)
                        .fill(side.lit(rgb(0x948a74), true))
                        .stroke(fade(kInk, 0.3), 0.8);
                if (!plan_.isWater(x - dx, y - dy)) return;
                s.c.curve({{8, kBank}, {18, 5}, {length / 2, 3}, {length - 18, 5}, {length - 8, kBank}}, false)
                    .fill(kInk, darker(kWater, 0.4))
                    .stroke(kPaper, 1.4);
            });
        }
    }

    void kerb(const Site& s, int x, int y) {
        if (plan_.isRoad(x, y)) s.level(0, 0, 1.1, 1.1).fill(rgb(0x6e5f48));
        if (plan_.isWater(x, y) || plan_.isRoad(x, y)) return;
        for (const auto& [dx, dy] : kWays) {
            if (!plan_.isWater(x + dx, y + dy)) continue;
            s.level(dx * 0.46, dy * 0.46, dx ? 0.08 : 1, dy ? 0.08 : 1)
                .fill(lighter(kStone, 0.2))
                .stroke(fade(kInk, 0.5), 0.9);
        }
    }

    void road(const Site& s, int x, int y) {
        if (!plan_.isRoad(x, y)) return;
        const Colour slab = darker(kRoad, plan_.isWalked(x, y) ? (x + y) % 2 * 0.07 : 0.16);
        piece::paving(s, {piece::paving, 0, 0, 0.97, 0.97, 0, "", slab});
        const char letter = plan_.at(x, y);
        if (!plan_.isWalked(x, y)) return;
        s.level(0, 0, 0.92, 0.92).stroke(fade(kCream, 0.6), 1.2);
        const auto goesOn = [&](std::pair<int, int> way) { return plan_.isRoad(x + way.first, y + way.second); };
        const bool deadEnd = letter == '#' && std::ranges::count_if(kWays, goesOn) == 1;
        for (const auto& [dx, dy] : kWays) {
            if (deadEnd && goesOn({dx, dy})) inlay(s, dx, dy, darker(kStone, 0.35), "折返");
            const char next = plan_.at(x + dx, y + dy);
            const std::string key(1, letter);
            if (letter == 'X' && next == Plan::kHighway) inlay(s, dx, dy, kWood, "出城");
            if (std::islower(letter) && next == std::toupper(letter))
                inlay(s, dx, dy, row_.colour(key + "_livery", kNone), row_.hint(key));
        }
    }

    /// A coloured slab that points to the next tile.
    static void inlay(const Site& s, int dx, int dy, Colour colour, const std::string& text) {
        s.flat(0, 0, [&] {
            s.c.at(0, 0, 1, 1, std::atan2(dy, dx) * 180 / M_PI, [&] {
                s.c.poly({{-38, -38}, {20, -38}, {20, -22}, {49, 0}, {20, 22}, {20, 38}, {-38, 38}})
                    .stroke(darker(colour, 0.5), 6)
                    .fill(lighter(colour, 0.1))
                    .stroke(kGoldLight, 2.6);
            });
        });
        const Point middle = s.at(dx * -0.07, dy * -0.07);
        s.c.at(middle.x, middle.y, 1, 0.8, 0, [&] { s.c.text(text, 0, 0, 27, kCream, darker(colour, 0.5), 1.2, 42); });
    }

    void scenery(Site s, int x, int y) {
        if (Plan::beyondWall(x, y) == 0) return townWall(s, x, y);
        if (plan_.isRoad(x, y) && plan_.isWater(x, y)) {
            s.turned = plan_.isRoad(x, y + 1);
            return drawShape(s, "bridge");
        }
        const Lot* lot = lotAt(x, y);
        const auto shapes = split(lot ? row_.hint(lot->hint, lot->shapes) : "");
        if (shapes.empty()) return;
        // The country changes slowly, so that woods and fields hang together.
        const double choice =
            lot->letter == Plan::kCountry ? noise(x / 2.1, y / 2.1, 1, 3) * 0.8 + dice_.real(0, 0.2) : dice_.real();
        s.turned = runsAlongY(x, y);
        s.look.roof = mix(look_.roof, row_.colour("roof2", look_.roof), dice_.real());
        drawShape(s, shapes.at(static_cast<std::size_t>(choice * static_cast<double>(shapes.size()))));
    }

    /// A house looks at the nearest road before it; a boat lies along its canal.
    bool runsAlongY(int x, int y) const {
        if (plan_.isWater(x, y)) return !plan_.isWater(x + 1, y) || !plan_.isWater(x - 1, y);
        for (int far = 1; far < 3; ++far) {
            if (plan_.isRoad(x, y + far)) return false;
            if (plan_.isRoad(x + far, y)) return true;
        }
        return x > y;
    }

    void townWall(Site s, int x, int y) {
        const auto isOnWall = [](int line) { return line == kBackWall || line == kFrontWall; };
        s.turned = isOnWall(x);
        if (isOnWall(x) && isOnWall(y)) return drawShape(s, "corner_tower");
        if (plan_.isGate(x, y)) {
            drawShape(s, "gate");
            return plate(s.c, "往" + row_.label, s.at(0, 0.38, 56), 14, kRed);
        }
        const int dx = !s.turned, dy = s.turned;
        if (plan_.isGate(x - dx, y - dy) || plan_.isGate(x + dx, y + dy)) return;  // the gate has its own wings
        drawShape(s, plan_.isWater(x, y) ? "water_gate" : "rampart");
    }

    /// The lord is drawn over this picture, so nothing in it may stand before a tile that he walks on.
    void checkRoadsInView(const Canvas& above) const {
        constexpr double kInner[] = {-0.36, -0.18, 0, 0.18, 0.36};
        cairo_surface_flush(cairo_get_target(above.cr));
        const auto isCovered = [&](Point p) {
            return above.data()[static_cast<std::size_t>(p.y) * above.stride() + static_cast<std::size_t>(p.x)] >> 24 >
                   127;
        };
        std::string hidden;
        for (int tile = 0; tile < kTiles * kTiles; ++tile) {
            const int x = tile % kTiles, y = tile / kTiles;
            bool covered = false;
            for (double dx : kInner)
                for (double dy : kInner) covered |= plan_.isWalked(x, y) && isCovered(middleOf(x + dx, y + dy));
            if (covered) hidden += " " + std::to_string(x) + "," + std::to_string(y);
        }
        if (!hidden.empty()) throw std::runtime_error("scenery hides the road at" + hidden);
    }

    Canvas& c_;
    const Row& row_;
    const Plan plan_;
    Dice dice_;
    const Look look_;
};

/// The town without the houses that can be tapped. The tables give the "plan", and for each letter beside a building
/// its sign and colour ("a", "a_livery"); the label is the street behind the gate.
void street(Canvas& c, const Row& row) { Town(c, row).draw(); }

/// The shapes of the hint "shape", one over the other, with the label on a plate "high" points above the ground.
void house(Canvas& c, const Row& row) {
    Dice dice(row.name);
    const Site site{c, dice, Look(row), row.has("turned")};
    const double zoom = row.number("zoom", 1);
    c.at(c.width / 2.0, c.height - c.width / 4.0 - 4, zoom, zoom, 0, [&] {
        for (const std::string& shape : split(row.hint("shape"))) drawShape(site, shape);
        plate(c, row.label, {0, -row.number("high", 66)}, row.number("text", 13), site.look.livery);
    });
}

/// Lies in the middle of an event's tile: a round slab, the thing on it, and in two words what comes.
void sign(Canvas& c, const Row& row) {
    const Colour slab = row.colour("plate", kGold);
    c.at(c.width / 2.0, c.height / 2.0 - 8, 1, 1, 0, [&] {
        c.oval(0, 0, 64, 32).stroke(darker(slab, 0.6), 5).glow(lighter(slab, 0.5), slab);
        c.oval(0, 0, 56, 27).stroke(fade(kCream, 0.7), 2);
        c.oval(2, 0, 26, 9).fill(fade(kInk, 0.3));
        c.at(0, -27, 0.74, 0.74, 0, [&] { drawThing(c, row.hint("thing"), row.colour("colour", kNone)); });
        plate(c, row.label, {0, 21}, 23, mix(slab, kWood, 0.5));
    });
}

/// The red border around the road tile of an estate that is the player's.
void claim(Canvas& c, const Row& row) {
    Dice dice(row.name);
    const Site s{c, dice, Look(row)};
    c.at(c.width / 2.0, c.height / 2.0, 1, 1, 0, [&] {
        s.flat(0, 0, [&] {
            c.rect(-45, -45, 90, 90).stroke(kRedDark, 17).stroke(kGoldLight, 14).stroke(rgb(0xd2321e), 9);
            for (double x : {-45, 45})
                for (double y : {-45, 45}) c.circle(x, y, 8).fill(kGoldLight, kGold).stroke(kRedDark, 2);
        });
    });
}

/// A street event: somebody at the left and his thing or effect at the right, before a row of houses; or the thing
/// alone.
void incident(Canvas& c, const Row& row) {
    const double w = c.width, h = c.height;
    Dice dice(row.name);
    const Site site{c, dice, Look(row)};
    const Colour sky = row.colour("sky", kPaper);
    c.rect(3, 3, w - 6, h - 6, 10).inside([&] {
        c.rect(0, 0, w, h).fill(kRoad);
        const char* const shapes[] = {"row_house", "blossoms", "hipped_house", "food_stall", "house_and_shed", "trees"};
        for (int i = 0, first = dice.below(6); i < 4; ++i)
            c.at(10 + i * 84, 62 + i * 14, 1.3, 1.3, 0, [&] { drawShape(site, shapes[(first + i) % 6]); });
        c.rect(0, 0, w, h).fill(fade(sky, 0.72), fade(sky, 0.3));
        const bool alone = !row.has("hat");
        c.at(w * (alone ? 0.5 : 0.75), h * 0.6, alone ? 1.15 : 0.88, alone ? 1.15 : 0.88, 0, [&] {
            c.circle(0, 0, 66).glow(fade(kCream, 0.9), fade(kCream, 0), 0.5, 0.5, 0.5);
            drawThing(c, row.hint("thing"), row.colour("colour", kNone));
        });
        if (alone) return;
        Row person = row;
        person.kind = "portrait", person.hints["bare"] = "1";
        Canvas bust(c.height * 9 / 10, c.height * 9 / 10);
        draw(bust, person);
        c.paint(bust, -8, h - bust.height);
    });
    c.rect(3, 3, w - 6, h - 6, 10).stroke(kWoodDark, 6).stroke(kGold, 3);
}

}  // namespace

Painters streetPainters() {
    return {{"street", street}, {"house", house}, {"sign", sign}, {"claim", claim}, {"incident", incident}};
}

}  // namespace art
