#pragma once

#include "engine/node/Layer.h"

/// Darkens the whole window and 100 points beyond, so that shaking screens show no edge.
class MengLayer : public engine::Layer {
public:
    static engine::Ref<MengLayer> create();
    void showMengLayer(bool shown) { dim_->setVisible(shown); }

private:
    bool init();
    engine::Ref<engine::ColorLayer> dim_;
};
