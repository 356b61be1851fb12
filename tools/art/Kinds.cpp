/*
 * Looks up a row's kind in one table merged from the painters' tables and lets the function found
 * there draw, then tints the finished pixels if the hint "after" asks for it.
 */
#include "Kinds.h"

#include <stdexcept>

namespace art {

namespace {

/// The pictures "name_1" to "name_N" of a series lie side by side and make up the one picture "name".
void drawPiece(Canvas& canvas, const Row& piece) {
    Row row = piece;
    // Without this erase draw() would come straight back here without end. The bare name matters
    // too: the pieces "bg_1.png" and "bg_2.png" both draw "bg.png", so whatever is drawn by lot
    // from the name agrees at the seams.
    row.hints.erase("pieces");
    row.name.erase(row.name.rfind('_'), row.name.rfind('.') - row.name.rfind('_'));
    row.width *= piece.count;
    Canvas whole(row.width, row.height);
    draw(whole, row);
    canvas.paint(whole, -piece.index * piece.width, 0);
}

}  // namespace

void draw(Canvas& canvas, const Row& row) {
    if (row.has("pieces")) return drawPiece(canvas, row);
    static const Painters all = [] {
        Painters map = uiPainters();
        for (Painters more :
             {thingPainters(), peoplePainters(), placePainters(), streetPainters(), coursePainters(), effectPainters()})
            map.merge(more);
        return map;
    }();
    auto found = all.find(row.kind);
    if (found == all.end()) throw std::runtime_error("no such kind: " + row.kind);
    found->second(canvas, row);
    std::string after = row.hint("after");
    if (after == "press") canvas.pixels([](int, int, Colour& p) { p = {p.r * 0.72, p.g * 0.68, p.b * 0.66, p.a}; });
    if (after == "gray")
        canvas.pixels([](int, int, Colour& p) {
            double grey = (0.3 * p.r + 0.59 * p.g + 0.11 * p.b) * 0.8;
            p = {grey, grey, grey, p.a};
        });
}

}  // namespace art
