#pragma once

#include "data/StreetModules.h"
#include "uiLogin/sceneHome/street/EventHouseCommon.h"

/// An estate seen from afar. The player's own shows its countdowns and props, another's what it would bring him.
class EventHouseLayer : public EventHouseCommon {
public:
    /// The owner isn't shown here, but by the bar above.
    static engine::Ref<EventHouseLayer> create(const OtherPlayerWithDiceModule* /*owner*/, int estateCode, bool mine) {
        return built(&EventHouseLayer::init, estateCode, mine);
    }

private:
    bool init(int estateCode, bool mine);
    void initMyHouse();
    void initOtherHouse() { showFullTimes(); }
    void initBuff();
};
