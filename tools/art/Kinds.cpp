#include "Kinds.h"

#include <stdexcept>

namespace art {

void draw(Canvas& canvas, const Row& row) {
    static const Painters all = [] {
        Painters map = uiPainters();
        for (Painters more : {thingPainters(), peoplePainters(), placePainters(), effectPainters()}) map.merge(more);
        return map;
    }();
    auto found = all.find(row.kind);
    if (found == all.end()) throw std::runtime_error("no such kind: " + row.kind);
    found->second(canvas, row);
}

}  // namespace art
