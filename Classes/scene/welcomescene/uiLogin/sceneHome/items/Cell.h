#pragma once

#include <vector>

#include "base/GlobalFunction.h"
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

/// What a tap on an offer for money does: payments are not open yet.
inline void pressMoneyOffer(engine::Widget* cell, engine::TouchCode code) {
    if (isCellReleased(cell, code, 1.04f)) GlobalFunction::showMsg("敬请期待！", nullptr, 2);
}

/// The heap of gold of that number; 0 is the month card. Without such a picture the image stays as it is.
void showTreasure(engine::ImageView* image, int number);

/// Fills the page with a scrolling grid of the cells, which are all of that layout. The window's pictures "up" and
/// "down" follow the drag.
void addCellGrid(engine::Node* page, const engine::Node* window, std::string_view cellLayout, float margin,
                 const std::vector<engine::Ref<engine::Widget>>& cells);
