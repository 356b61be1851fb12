#pragma once

#include "data/StreetModules.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// An estate seen from afar, the player's own or another's.
class EventHouseLayer : public UIModelLayer {
public:
    static engine::Ref<EventHouseLayer> create(const OtherPlayerWithDiceModule*, int /*estateCode*/, bool /*mine*/) {
        return built(&EventHouseLayer::init);
    }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
