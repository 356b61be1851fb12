#pragma once

#include "data/StreetModules.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// The lord has stopped on another player's estate: he pays the toll, robs or occupies.
class EventRobLayer : public UIModelLayer {
public:
    static engine::Ref<EventRobLayer> create() { return built(&EventRobLayer::init); }
    void checkNewGuide() {}
    /// Keeps a copy of the opponent. The three texts aren't shown.
    void initLayerValue(const OtherPlayerWithDiceModule*, const std::string& /*name*/, const std::string& /*title*/,
                        const std::string& /*picture*/, int /*estateCode*/) {}

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
