#pragma once

#include <vector>

#include "data/StoreModule.h"
#include "engine/node/Layer.h"
#include "uiCommon/control/WidgetPageView.h"

/// Pages of offers of gold for money, with a placeholder behind the last one. No window shows them yet.
class TreasureLayer : public PagesLayerDelegate {
public:
    /// Six cells a page.
    static engine::Ref<engine::Layer> createPagesLayer(const std::vector<CommodityDetails>& offers, engine::Size size);

    /// Serves the same cells to a `PagesLayer`: five offers at most, then placeholders.
    explicit TreasureLayer(std::vector<CommodityDetails> offers) : offers_(std::move(offers)) {}
    engine::Ref<engine::Node> createCell(int index) override;
    void cellClicked(engine::Node* cell, engine::Vec2) override;

private:
    std::vector<CommodityDetails> offers_;
};
