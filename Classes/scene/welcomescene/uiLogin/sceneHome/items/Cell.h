#pragma once

#include "engine/ui/Layout.h"

// What the cells and rows of the bag, the store and the VIP window have in common.

/// Puts a fresh copy of the layout into the cell, which takes its size. False when the layout is missing.
inline bool loadCell(engine::Widget* cell, std::string_view layout) {
    const auto content = engine::loadLayout(layout);
    if (!content) return false;
    cell->setSize(content->size());
    cell->addChild(content);
    return true;
}

/// The cell is larger from the press until the finger moves or lifts. True when it was lifted on the cell.
inline bool isCellReleased(engine::Widget* cell, engine::TouchCode code, float pressedScale) {
    cell->setScale(code == engine::TouchCode::Began ? pressedScale : 1);
    return code == engine::TouchCode::Ended;
}
