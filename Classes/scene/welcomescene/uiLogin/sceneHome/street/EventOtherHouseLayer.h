#pragma once

#include "data/StreetModules.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// Another player's estate, tapped while the lord stands on it: owner, toll, stock and garrison as they were at the
/// search. Only the close button closes it.
class EventOtherHouseLayer : public UIModelLayer {
public:
    static engine::Ref<EventOtherHouseLayer> create(const OtherPlayerWithDiceModule* owner, int estateCode) {
        return built(&EventOtherHouseLayer::init, *owner, estateCode);
    }

private:
    bool init(const OtherPlayerWithDiceModule& owner, int estateCode);
    void initBuff(int estateCode);
};
