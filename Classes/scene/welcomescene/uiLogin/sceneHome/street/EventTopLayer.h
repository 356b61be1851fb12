#pragma once

#include "data/StreetModules.h"
#include "engine/node/Layer.h"
#include "engine/ui/Widget.h"

/// The bar above an estate's panel: who owns it and what he tells his visitors.
class EventTopLayer : public engine::Layer {
public:
    static engine::Ref<EventTopLayer> create() { return engine::make<EventTopLayer>(); }
    /// The search for the owner, until `initMateInfo` stops it.
    void createMateAction() {}
    /// Shows the opponent (a copy is kept), or with null the player's own message board; then lets the panel drop in.
    void initMateInfo(const OtherPlayerWithDiceModule*, engine::Widget* panelRoot, bool /*stopMatching*/) {
        panelRoot->setVisible(true);
    }
};
