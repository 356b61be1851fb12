// What stands in the street, piece by piece from the back to the front.
#include <stdexcept>

#include "Site.h"

namespace art {
namespace {

using namespace piece;

// Looks up a named scene element in a fixed table and has its parts painted onto a site one after
// another. Each table entry is a list of Piece records that pair a drawing function with the
// position, size, text, colour and height it should use. drawShape finds the list by name and
// hands each record to its own function in list order. Nothing here sorts by depth, so the order
// within a list decides what covers what. The table is constant, and a call keeps no state here
// between one shape and the next.
constexpr Colour kSand = rgb(0xd6b97e), kThatch = rgb(0xb8964e), kOchre = rgb(0xd08a2c), kNight = rgb(0x4c3a68),
                 kIron = rgb(0x5c5c64), kTeal = rgb(0x3b8c94);

// An estate keeps to its tile. A public building reaches from -1 to 1.3 along its road and from -1 to 0.5 across it.
// A line is: piece, x, y, wide, deep, high, text, colour, up.
// clang-format off
const std::map<std::string, std::vector<Piece>> kShapes = {
    // --- Public buildings ---
    {"tavern", {
        {paving, 0.15, -0.25, 2.3, 1.46},
        {mat},
        {gabled, -0.72, -0.42, 0.5, 0.56, 28, "w"},
        {hipped, 0, -0.3, 1.15, 0.9, 38, "cdc"},
        {hipped, 0, -0.3, 0.88, 0.62, 30, "www", kNone, 54},
        {goods, 0.8, -0.72, 0, 0, 22, "jar"},
        {goods, 0.98, -0.74, 0, 0, 18, "jar", kJade},
        {pennant, 1.1, -0.78, 0.4, 0, 104, "酒", kCream},
        {table, 0.98, -0.3},
        {goods, -0.74, 0.1, 0, 0, 20, "jar"},
        {goods, -0.58, 0.26, 0, 0, 16, "jar"},
        {lantern, -0.34, 0.38, 0, 0, 36},
        {lantern, 0.42, 0.38, 0, 0, 36},
        {table, 0.92, 0.2}}},
    {"drill_yard", {
        {soil, 0.15, -0.27, 2.3, 1.46, 0, "", kSand},
        {mat},
        {fence, 0.15, -0.98, 2.26, 0, 13},
        {fence, -0.98, -0.27, 0, 1.42, 13},
        {tent, -0.66, -0.52, 0.52, 0, 44},
        {target, 0.72, -0.76, 0, 0, 24},
        {target, 1.06, -0.76, 0, 0, 24},
        {block, 0.1, -0.3, 0.76, 0.66, 8},
        {block, 0.1, -0.3, 0.62, 0.52, 1, "", kRed, 8},
        {pennant, -0.24, -0.58, 0, 0, 46, "魏", kBlue, 8},
        {pennant, 0.44, -0.58, 0, 0, 46, "蜀", kJade, 8},
        {goods, 0.1, -0.34, 0, 0, 26, "drum", kNone, 9},
        {block, 0.1, 0.09, 0.3, 0.1, 4},
        {goods, -0.76, 0.16, 0, 0, 28, "spear"},
        {goods, -0.62, 0.16, 0, 0, 28, "spear"},
        {goods, 0.94, -0.08, 0, 0, 22, "armour"},
        {fence, 1.28, -0.27, 0, 1.42, 13},
        {fence, -0.65, 0.44, 0.66, 0, 13},
        {pennant, -0.32, 0.44, 0, 0, 44, "武"},
        {fence, 0.8, 0.44, 0.96, 0, 13},
        {pennant, 0.32, 0.44, 0, 0, 44, "武"}}},
    {"stable", {
        {soil, 0.15, -0.27, 2.3, 1.46},
        {mat},
        {hipped, -0.42, -0.42, 0.9, 0.7, 40, "wdw"},
        {gabled, 0.68, -0.66, 1.06, 0.46, 30, "ooo", kThatch},
        {pennant, -0.86, 0.34, 0.3, 0, 66, "驿", kOchre},
        {haystack, 1.1, -0.22, 0, 0, 24},
        {horse, 0.56, -0.16, 0, 0, 36, "", rgb(0xeee6d6)},
        {goods, -0.52, 0.24, 0, 0, 18, "box"},
        {horse, 0.84, 0.24, 0, 0, 38},
        {fence, 1.28, 0, 0, 0.88, 12},
        {fence, 0.8, 0.44, 0.96, 0, 12}}},
    {"tents", {
        {soil, 0.15, -0.27, 2.3, 1.46, 0, "", rgb(0x8a7c6c)},
        {mat},
        {tent, -0.64, -0.42, 0.6, 0, 48, "", kIron},
        {goods, 0.56, -0.8, 0, 0, 18, "box"},
        {tent, 0.06, -0.26, 0.9, 0, 68, "", kNight},
        {tent, 0.92, -0.56, 0.58, 0, 46, "", kRedDark},
        {goods, -0.76, 0.22, 0, 0, 18, "openbox"},
        {lantern, -0.4, 0.38, 0, 0, 36, "", kPurple},
        {block, 0.9, 0.2, 0.5, 0.2, 9, "", kWoodLight},
        {goods, 0.78, 0.2, 0, 0, 12, "gem", kNone, 9},
        {goods, 1.02, 0.2, 0, 0, 12, "ingot", kNone, 9},
        {awning, 0.9, 0.08, 0.58, 0.26, 34, "", kNight},
        {lantern, 0.42, 0.4, 0, 0, 36, "", kPurple}}},
    {"temple", {
        {paving, 0.15, -0.25, 2.3, 1.46},
        {mat},
        {pine, -0.84, -0.6, 0, 0, 76},
        {block, 0, -0.42, 1.4, 1.02, 9},
        {hipped, 0, -0.45, 1.16, 0.76, 36, "wwdww", kNone, 9},
        {hipped, 0, -0.45, 0.86, 0.5, 20, "www", kNone, 56},
        {block, 0, 0.14, 0.44, 0.1, 5},
        {spired, 1.04, -0.6, 0.32, 0.32, 28, "o"},
        {pennant, -0.7, 0.34, 0.26, 0, 56, "财", kGold},
        {goods, 0.52, 0.32, 0, 0, 26, "censer"},
        {smoke, 0.52, 0.32, 0, 0, 26, "", kNone, 22},
        {goods, 1, 0.14, 0, 0, 22, "ingot"}}},

    // --- Shops: an open front under an awning, a pennant, wares in the street ---
    {"silk_shop", {
        {paving, 0, 0, 0.98, 0.98},
        {mat},
        {hipped, 0, -0.12, 0.8, 0.58, 36, "ccc"},
        {hipped, 0, -0.12, 0.6, 0.4, 22, "ww", kNone, 48},
        {goods, -0.26, 0.38, 0, 0, 15, "cloth"},
        {goods, 0.28, 0.38, 0, 0, 15, "cloth", kTeal},
        {awning, 0, 0.27, 0.78, 0.16, 32, "", rgb(0xc25a7c)}}},
    {"rice_shop", {
        {paving, 0, 0, 0.98, 0.98},
        {mat},
        {gabled, 0, -0.12, 0.8, 0.58, 40, "ccc"},
        {goods, -0.3, 0.38, 0, 0, 17, "grain"},
        {goods, 0.3, 0.38, 0, 0, 17, "grain"},
        {awning, 0, 0.27, 0.78, 0.16, 34, "", kOchre}}},
    {"smithy", {
        {paving, 0, 0, 0.98, 0.98},
        {mat},
        {gabled, 0, -0.12, 0.8, 0.58, 38, "cfc"},
        {block, 0.24, -0.1, 0.13, 0.13, 20, "", rgb(0x9a5a40), 58},
        {smoke, 0.24, -0.1, 0, 0, 26, "", kNone, 80},
        {goods, -0.3, 0.38, 0, 0, 20, "sword"},
        {goods, 0.3, 0.38, 0, 0, 18, "armour"},
        {awning, 0, 0.27, 0.78, 0.16, 33, "", kIron}}},
    {"pleasure_boat", {
        {boat, 0, 0.04, 1.5, 0.7, 9, "", kRed, -8},
        {hipped, -0.02, 0.02, 0.74, 0.4, 28, "wcw", kNone, 1},
        {spired, -0.02, 0.02, 0.3, 0.26, 17, "w", kNone, 39},
        {fence, 0, 0.32, 0.8, 0, 7, "", kGold, 1},
        {lantern, 0.58, 0.04, 0, 0, 34, "", kNone, 4}}},
    {"trading_house", {
        {paving, 0, 0, 0.98, 0.98},
        {mat},
        {stepped, 0, -0.12, 0.8, 0.58, 42, "ccc"},
        {goods, -0.3, 0.38, 0, 0, 16, "box"},
        {goods, 0.3, 0.38, 0, 0, 16, "bag", kTeal},
        {awning, 0, 0.27, 0.78, 0.16, 34, "", kBlue}}},
    {"tea_house", {
        {paving, 0, 0, 0.98, 0.98},
        {mat},
        {hipped, 0, -0.1, 0.8, 0.56, 34, "ccc"},
        {spired, 0, -0.08, 0.42, 0.36, 16, "ww", kNone, 45},
        {goods, -0.3, 0.38, 0, 0, 16, "herb"},
        {goods, 0.3, 0.38, 0, 0, 16, "bottle"},
        {awning, 0, 0.27, 0.78, 0.16, 31, "", kJade}}},

    // --- Dwellings: a closed house behind the wall of its yard ---
    {"yard", {{paving, 0, 0, 0.98, 0.98}, {mat}, {wall, -0.44, 0.1, 0, 0.68, 12}}},
    {"dwelling", {{gabled, 0, -0.18, 0.8, 0.5, 34, "wdw"}, {bush, 0.3, 0.26, 0, 0, 15}}},
    {"villa", {{hipped, -0.02, -0.16, 0.76, 0.54, 36, "wdw"}, {blossom, 0.34, 0.24, 0, 0, 36}}},
    {"old_tree", {{tree, 0.3, -0.36, 0, 0, 100}, {gabled, -0.04, -0.12, 0.72, 0.46, 32, "wdw"}}},
    {"manor", {{stepped, 0, -0.18, 0.8, 0.5, 38, "wdw"}, {rock, 0.3, 0.26, 0, 0, 18}}},
    {"tower", {{hipped, 0, -0.14, 0.66, 0.56, 32, "wdw"}, {spired, 0, -0.14, 0.44, 0.42, 24, "ww", kNone, 44}}},
    {"court", {{gabled, -0.04, -0.22, 0.76, 0.42, 36, "wd."}, {spired, 0.28, 0.14, 0.26, 0.26, 24, "o"}}},
    {"yard_wall", {
        {wall, 0.44, 0.1, 0, 0.68, 12},
        {wall, -0.3, 0.44, 0.28, 0, 12},
        {block, -0.15, 0.44, 0.06, 0.06, 18, "", kRed},
        {wall, 0.3, 0.44, 0.28, 0, 12},
        {block, 0.15, 0.44, 0.06, 0.06, 18, "", kRed}}},

    // --- What fills the blocks ---
    {"row_house", {{gabled, 0, 0, 0.84, 0.52, 26, "wd."}}},
    {"hipped_house", {{hipped, 0, 0, 0.76, 0.54, 26, ".dw"}, {bush, 0.36, 0.4, 0, 0, 12}}},
    {"stepped_house", {{stepped, 0, 0, 0.8, 0.52, 28, "wd."}}},
    {"house_and_shed", {
        {gabled, -0.14, -0.02, 0.56, 0.54, 28, "dw"},
        {gabled, 0.31, 0.04, 0.28, 0.36, 17, "o", kThatch}}},
    {"walled_garden", {
        {wall, 0, -0.42, 0.84, 0, 13},
        {wall, -0.42, 0, 0, 0.84, 13},
        {blossom, -0.06, -0.06, 0, 0, 58},
        {rock, 0.2, 0.14, 0, 0, 18},
        {wall, 0.42, 0, 0, 0.84, 13},
        {wall, 0, 0.42, 0.84, 0, 13}}},
    {"pagoda", {
        {spired, 0, 0, 0.62, 0.62, 28, "wdw"},
        {spired, 0, 0, 0.5, 0.5, 22, "ww", kNone, 41},
        {spired, 0, 0, 0.38, 0.38, 20, "ww", kNone, 72},
        {spired, 0, 0, 0.26, 0.26, 18, "w", kNone, 100}}},
    {"cloth_stall", {
        {block, 0, 0.16, 0.54, 0.22, 9, "", kWoodLight},
        {goods, -0.14, 0.18, 0, 0, 13, "cloth", kNone, 9},
        {goods, 0.14, 0.18, 0, 0, 13, "fan", kNone, 9},
        {awning, 0, 0, 0.62, 0.3, 34, "", kTeal}}},
    {"food_stall", {
        {block, 0, 0.16, 0.54, 0.22, 9, "", kWoodLight},
        {goods, -0.14, 0.18, 0, 0, 13, "meat", kNone, 9},
        {goods, 0.14, 0.18, 0, 0, 13, "pill", kCream, 9},
        {awning, 0, 0, 0.62, 0.3, 34},
        {goods, 0.42, 0.2, 0, 0, 14, "grain"}}},
    {"well", {{well, 0.14, 0.1, 0, 0, 32}, {goods, 0.14, 0.38, 0, 0, 11, "jar"}}},
    {"lantern", {{bush, 0.36, -0.1, 0, 0, 14}, {lantern, 0.26, 0.28, 0, 0, 40}}},
    {"flower_bed", {{flowers, 0.04, 0.04, 0.6, 0.6}, {bush, 0.24, 0.2, 0, 0, 15}}},
    {"vegetables", {{crops, 0.04, 0.04, 0.74, 0.74}, {fence, 0.04, 0.44, 0.76, 0, 7}}},
    {"lily_pond", {{pond, 0.02, 0.02, 0.66, 0.66}, {rock, 0.34, -0.1, 0, 0, 15}}},
    {"trees", {{tree, -0.1, -0.06, 0.4, 0.4, 68}, {bush, 0.26, 0.26, 0, 0, 16}}},
    {"blossoms", {{flowers, 0, 0, 0.6, 0.6}, {blossom, 0, 0, 0.5, 0.5, 64}}},
    {"pines", {{pine, 0.1, -0.2, 0.3, 0.2, 72}, {pine, -0.04, 0.26, 0.3, 0.2, 54}}},
    {"willow", {{willow, 0, 0, 0.5, 0.5, 70}}},
    {"skiff", {{boat, 0, -0.04, 0.9, 0.3, 4, "roofed", kNone, -10}}},
    {"field", {{crops, 0, 0, 0.94, 0.94, 0, "", kStraw}}},
    {"farm", {{gabled, -0.08, -0.08, 0.6, 0.46, 22, "dw", kThatch}, {haystack, 0.36, 0.32, 0, 0, 20}}},

    // --- Around the town ---
    {"rampart", {{rampart, 0, 0, 1, 0.44, 34}}},
    {"water_gate", {{rampart, 0, 0, 1, 0.44, 34, "water"}}},
    {"corner_tower", {{rampart, 0, 0, 1, 1, 40}, {spired, 0, 0, 0.56, 0.56, 22, "ww", kNone, 40}}},
    {"gate", {
        {rampart, -1.125, 0, 0.75, 0.44, 34},
        {rampart, 0, 0, 1.5, 0.76, 54, "road"},
        {rampart, 1.125, 0, 0.75, 0.44, 34},
        {hipped, 0, -0.02, 1.1, 0.46, 26, "wwdww", rgb(0xa8442e), 54},
        {lantern, -0.6, 0.5, 0, 0, 36},
        {lantern, 0.6, 0.5, 0, 0, 36}}},
    {"bridge", {{fence, 0, -0.53, 0.84, 0, 11, "", kRed}, {fence, 0, 0.55, 0.84, 0, 9, "", kRed}}},
};
// clang-format on

}  // namespace

// Paints one shape in a single pass and leaves the combining of shapes to the caller. That matters
// for dwellings: "yard" holds the ground and the left wall, "dwelling" only the house and a bush,
// and "yard_wall" the right and front walls, so a complete estate takes three calls in that order.
// Called the other way round, the paving would be painted after the house. kShapes is filled
// during start-up, so don't call this from the initialiser of a global in another source file,
// where the table may not be built yet.
void drawShape(const Site& site, const std::string& name) {
    // The lookup matches the whole key exactly, including case, so "Tavern" does not find
    // "tavern". The table is const, which rules out operator[], since that would insert an empty
    // list for an unknown name. When adding a shape, pick a key not yet in use: a map keeps one
    // entry per key and drops a second one without any error, so one of the two lists would
    // vanish.
    const auto found = kShapes.find(name);
    // This test must come before found is used, because end() refers to no entry and may not be
    // dereferenced. An unknown name therefore throws before any piece is drawn, and the message
    // carries the name asked for: "Tavern" gives "no such shape: Tavern". An empty name ends here
    // too, as no key in the table is empty. Callers that can go on without the shape have to catch
    // std::runtime_error.
    if (found == kShapes.end()) throw std::runtime_error("no such shape: " + name);
    // Each record is passed to its own draw function, which gets its numbers from that same
    // record. The order is the list's, so put a new piece after those it should cover. Stacked
    // pieces need matching heights, as nothing here works them out: in "drill_yard" the platform
    // is 8 high, the red layer starts at 8 and is 1 high, and the drum stands at 8 + 1 = 9. Raise
    // the platform and both values above it must change as well. If a draw throws, the pieces
    // before it have already been drawn and nothing here undoes them.
    for (const Piece& piece : found->second) piece.draw(site, piece);
}

}  // namespace art
