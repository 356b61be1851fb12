// Building in the street, which is seen from above at an angle: two steps right are one step down.
#pragma once

#include <string_view>

#include "Kinds.h"

namespace art {

inline constexpr Colour kStone = rgb(0xb9ad95), kWater = rgb(0x5f9c9a), kStraw = rgb(0xd9b45c);

/// The colours of a house or a whole street, from the hints of the same names.
struct Look {
    explicit Look(const Row& row);
    Colour roof, wall, post, leaf, blossom;
    Colour livery;  // shared by a house's name plate, its mat and its tile of road
};

/// A place around the canvas's origin. Lengths on the ground are tiles, heights are points. x runs down to the right, y
/// down to the left, where the front of a house looks; a turned site swaps the two.
struct Site {
    Canvas& c;
    Dice& dice;
    Look look;
    bool turned = false;

    Point at(double x, double y, double z = 0) const { return {(turned ? y - x : x - y) * 64, (x + y) * 32 - z}; }
    /// The path around a level rectangle, by its middle.
    Canvas& level(double x, double y, double wide, double deep, double z = 0) const;
    /// The colour of a side that looks along y (the front) or x: the sun stands on the left.
    Colour lit(Colour colour, bool front) const { return front == turned ? darker(colour, 0.2) : colour; }

    /// Runs `body(length)` on the upright plane over a line on the ground: from its left end, y down, in points.
    template <class F>
    void upright(Point from, Point to, double z, F&& body) const {
        Point left = at(from.x, from.y, z), right = at(to.x, to.y, z);
        if (left.x > right.x) std::swap(left, right);
        sheared({1, (right.y - left.y) / (right.x - left.x), 0, 1, left.x, left.y}, [&] { body(right.x - left.x); });
    }
    /// Runs `body` on the ground around a point; a tile is 100 by 100 there.
    template <class F>
    void flat(double x, double y, F&& body) const {
        const Point middle = at(x, y), alongX = at(0.01, 0), alongY = at(0, 0.01);
        sheared({alongX.x, alongX.y, alongY.x, alongY.y, middle.x, middle.y}, body);
    }

private:
    template <class F>
    void sheared(const cairo_matrix_t& matrix, F&& body) const {
        cairo_save(c.cr);
        cairo_transform(c.cr, &matrix);
        body();
        cairo_restore(c.cr);
    }
};

/// One piece of a shape: a hall, a fence, a tree.
struct Piece {
    void (*draw)(const Site&, const Piece&);
    double x = 0, y = 0;  // its middle
    double wide = 0, deep = 0, high = 0;
    std::string_view text = "";
    Colour colour = kNone;  // none: the usual one
    double up = 0;          // how far above the ground it begins

    Colour colourOr(Colour usual) const { return colour.a > 0 ? colour : usual; }
};

/// Draws a shape of the table in Shapes.cpp, such as "tavern" or "well"; throws when there is none of that name.
void drawShape(const Site& site, const std::string& name);

namespace piece {

using Draw = void(const Site&, const Piece&);

// Halls. `high` is the wall, `colour` the roof. `text` has a letter for each bay of the front: w window, d door,
// c counter, f forge, o open, . plain wall.
Draw hipped, gabled, stepped, spired;
/// Of the town wall, with battlements; with `text` it has a gateway.
Draw rampart;
/// These run along the longer side.
Draw wall, fence;
/// From the door to the road.
Draw mat;
Draw block, paving, soil, crops, flowers, pond;
Draw awning, tent, table, well, boat, haystack, target, horse, smoke;
/// On a pole; the pennant bears `text`.
Draw pennant, lantern;
/// Somewhere within `wide` and `deep`, and up to `high`.
Draw tree, blossom, willow, pine;
Draw bush, rock;
/// The thing that `text` names.
Draw goods;

}  // namespace piece

}  // namespace art
