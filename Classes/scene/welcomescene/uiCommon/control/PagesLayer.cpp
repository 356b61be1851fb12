/*
 * Spreads cells in a grid over as many sideways pages as they need, with a picture and dots if
 * wanted. `create` settles the measures, then builds the view, which at once calls back for each
 * page to be filled with the delegate's cells. Later the view reports taps, passed on as the cell
 * under the finger, and settled pages, which move the dots.
 */
#include "uiCommon/control/PagesLayer.h"

#include <algorithm>

using engine::Node;
using engine::Ref;
using engine::Size;

Ref<PagesLayer> PagesLayer::create(bool withDots, const Page_Data& data, PagesLayerDelegate* cells, bool,
                                   bool withBackground, int backgroundWidth, int backgroundHeight,
                                   const std::string& background) {
    auto layer = engine::make<PagesLayer>();
    const Size size{static_cast<float>(data.width), static_cast<float>(data.height)};
    layer->setSize(size);
    layer->cells_ = cells;
    layer->data_ = data;
    // Cells are divided up by rows and columns, so neither may be 0.
    layer->data_.rows = std::max(data.rows, 1);
    layer->data_.cols = std::max(data.cols, 1);
    const int onPage = layer->data_.rows * layer->data_.cols;
    // Rounded up: 13 cells at 6 a page make 18 / 6 = 3 pages. No cells still make one empty page.
    const int pages = std::max((data.cellCount + onPage - 1) / onPage, 1);

    layer->view_ = PageScrollViewEx::create();
    layer->view_->setDirection(engine::Direction::Horizontal);
    if (withBackground) layer->initBk(backgroundWidth, backgroundHeight, background);
    layer->view_->setViewSize(size);
    // Calls `scrollViewInitPage` before it returns, so `cells_` and `data_` must be set by now.
    layer->view_->createContainer(layer, pages, size);
    layer->view_->setContentSize(size);
    layer->addChild(layer->view_);
    if (withDots) {
        layer->dots_ = PageControl::create();
        layer->dots_->setNumberOfPages(pages);
        layer->dots_->setPosition((size.width - layer->dots_->size().width) / 2, -5);
        layer->addChild(layer->dots_);
    }
    return layer;
}

void PagesLayer::initBk(int width, int height, const std::string& picture) {
    constexpr float kBorder = 60;
    const auto frame = engine::SpriteFrame::load(picture);
    if (!frame) return;
    const auto background = engine::NineSlice::create(
        frame, {kBorder, kBorder, frame->size.width - 2 * kBorder, frame->size.height - 2 * kBorder});
    background->setAnchor({0, 0});
    background->setSize({static_cast<float>(width), static_cast<float>(height)});
    background->setPosition(20, 0);
    addChild(background);
}

void PagesLayer::setTouchEnable(bool enabled) {
    view_->setTouchEnabled(enabled);
    setTouchEnabled(enabled);
}

bool PagesLayer::scrollViewInitPage(Node* page, int index) {
    if (!cells_) return true;
    const int onPage = data_.rows * data_.cols;
    // The last page gets the rest: of 13 cells at 6 a page, page 2 gets 13 - 12 = 1.
    const int count = std::min(onPage, data_.cellCount - index * onPage);
    for (int i = 0; i < count; ++i) {
        const Ref<Node> cell = cells_->createCell(i + onPage * index);
        // A missing cell leaves its place empty; the others don't move up.
        if (!cell) continue;
        cell->setAnchor({0.5f, 0.5f});
        // Row by row, downwards: with three columns, cell 4 stands in column 1 of row 1.
        cell->setPosition(static_cast<float>(data_.startX + i % data_.cols * (data_.cellWidth + data_.spaceX)),
                          static_cast<float>(data_.startY - i / data_.cols * (data_.cellHeight + data_.spaceY)));
        page->addChild(cell);
    }
    return true;
}

void PagesLayer::scrollViewClickEx(int page, const engine::Touch& touch) {
    const Node* node = view_->container()->child(page);
    // With dots, a tap counts only on the page they mark, so one on a page not yet reported as
    // settled does nothing.
    if (!cells_ || !node || (dots_ && dots_->getCurrentPage() != page)) return;
    for (const auto& cell : node->children()) {
        if (cell->boundingBox().contains(node->toLocal(touch.location))) {
            // Leaves at once, as the delegate may change the children that the loop runs over.
            return cells_->cellClicked(cell, touch.location);
        }
    }
}

void PagesLayer::scrollViewScrollEnd(int page) {
    if (dots_) dots_->setCurrentPage(page);
}
