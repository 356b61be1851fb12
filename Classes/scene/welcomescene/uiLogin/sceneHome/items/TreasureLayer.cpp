/*
 * Makes the cells for the gold offers in two ways: createPagesLayer lays all of them out in pages
 * at once, while createCell hands out one at a time by index. Both go through cellOf, which
 * decides between an offer and a placeholder.
 */
#include "uiLogin/sceneHome/items/TreasureLayer.h"

#include "engine/ui/Scroll.h"
#include "uiLogin/sceneHome/items/TreasureCell.h"

using engine::Ref;

namespace {

constexpr int kRows = 2;
constexpr int kColumns = 3;
constexpr float kMargin = 10;
constexpr int kLastServed = 4;

/// The placeholder for an index without an offer.
Ref<TreasureCell> cellOf(const std::vector<CommodityDetails>& offers, int index, bool placeholder = false) {
    const auto cell = TreasureCell::create();
    if (!cell) return nullptr;
    // Has to come before setInfo, which derives the picture from the tag.
    cell->setTag(index);
    if (placeholder || index < 0 || index >= std::ssize(offers)) {
        cell->setWaitLayer();
    } else {
        cell->setInfo(offers[index]);
    }
    return cell;
}

}  // namespace

Ref<engine::Layer> TreasureLayer::createPagesLayer(const std::vector<CommodityDetails>& offers, engine::Size size) {
    const auto pages = engine::PageView::create();
    pages->setSize(size);
    // One more than the offers, for the placeholder. Six offers make 7 cells, a full page and one
    // with a single cell; no offers still make one page.
    const int cells = static_cast<int>(offers.size()) + 1;
    for (int index = 0; index < cells;) {
        PageSetting page{.pageSize = size, .marginX = kMargin, .marginTop = kMargin, .rows = kRows, .cols = kColumns};
        while (index < cells && page.cells.size() < kRows * kColumns) page.cells.push_back(cellOf(offers, index++));
        pages->addPage(WidgetPageView::create(page));
    }
    const auto layer = engine::Layer::create();
    layer->addChild(pages);
    return layer;
}

// Indexes 0 to 4 can show an offer; from 5 on a placeholder is served even if offers_ holds more.
Ref<engine::Node> TreasureLayer::createCell(int index) { return cellOf(offers_, index, index > kLastServed); }

void TreasureLayer::cellClicked(engine::Node* cell, engine::Vec2) {
    engine::log("TreasureLayer             %d cell clicked", cell->tag());
}
