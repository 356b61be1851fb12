#pragma once

#include <string>

#include "uiCommon/modelwindow/UIModelLayer.h"

/// The store: the shop's offers of items, for silver or gold. It is kept until log-out, with the offers that it found.
class StoreLayer : public UIModelLayer {
public:
    static engine::Ref<StoreLayer> create() { return cached("StoreLayer", &StoreLayer::init); }
    /// Shows the page of that tab of the shop. "道具类" is the only one that has a page.
    void openTabPage(const std::string& name);
    /// Builds the page while there is none: the window is made before the shop may have arrived.
    void updateData() override;

private:
    bool init();
    /// Null while the shop has no offers in that tab.
    engine::Ref<engine::Layer> initTabPage(const std::string& name);

    engine::Ref<engine::Layer> page_;
};
