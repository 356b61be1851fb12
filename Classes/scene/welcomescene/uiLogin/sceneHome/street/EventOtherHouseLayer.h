#pragma once

#include "data/StreetModules.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// Another player's estate, tapped while the lord stands on it.
class EventOtherHouseLayer : public UIModelLayer {
public:
    static engine::Ref<EventOtherHouseLayer> create(const OtherPlayerWithDiceModule*, int /*estateCode*/) {
        return built(&EventOtherHouseLayer::init);
    }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
