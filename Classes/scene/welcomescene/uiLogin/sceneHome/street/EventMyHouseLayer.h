#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// The player's own estate while he stands on it.
class EventMyHouseLayer : public UIModelLayer {
public:
    static engine::Ref<EventMyHouseLayer> create(int /*estateCode*/) { return built(&EventMyHouseLayer::init); }
    /// Shows that this much silver was collected; the caller credits it.
    void playYinbiAct(int /*amount*/) {}

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
