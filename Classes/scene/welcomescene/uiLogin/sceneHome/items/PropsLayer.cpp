/*
 * Builds a page of the store by making a PropsCell for each offer, in the order given, and handing
 * the cells to addCellGrid together with the page and the window.
 */
#include "uiLogin/sceneHome/items/PropsLayer.h"

#include "uiLogin/sceneHome/items/Cell.h"
#include "uiLogin/sceneHome/items/PropsCell.h"

engine::Ref<PropsLayer> PropsLayer::createPagesLayer(const engine::Node* window,
                                                     const std::vector<CommodityDetails>& offers, engine::Size size) {
    constexpr float kMargin = 8;
    std::vector<engine::Ref<engine::Widget>> cells;
    for (const CommodityDetails& offer : offers) {
        const auto cell = PropsCell::create();
        // All cells share one layout, so after one failure the rest aren't tried; those already
        // made still go on the page.
        if (!cell) break;
        cell->setInfo(offer);
        cells.push_back(cell);
    }
    const auto page = engine::make<PropsLayer>();
    page->setSize(size);
    addCellGrid(page, window, PropsCell::kLayout, kMargin, cells);
    return page;
}
