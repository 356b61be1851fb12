#pragma once

#include <vector>

#include "data/StoreModule.h"
#include "engine/node/Layer.h"

/// A page of the store: a scrolling grid of offers.
class PropsLayer : public engine::Layer {
public:
    /// `window` has the pictures "up" and "down".
    static engine::Ref<PropsLayer> createPagesLayer(const engine::Node* window,
                                                    const std::vector<CommodityDetails>& offers, engine::Size size);
};
