#pragma once

#include <array>

#include "engine/core/Notifications.h"
#include "uiLogin/sceneHome/street/EventHouseCommon.h"

struct PropModule;

/// The player's own estate while he stands on it: here he gives it a guard dog, a treasure bowl or an iron wall.
class EventMyHouseLayer : public EventHouseCommon {
public:
    static engine::Ref<EventMyHouseLayer> create(int estateCode) { return built(&EventMyHouseLayer::init, estateCode); }

    /// Shows that this much silver was collected; the caller credits it.
    void playYinbiAct(int amount);

private:
    bool init(int estateCode);
    /// Takes the estate up, if it is the player's, and listens for props used on it.
    void obsBtn();
    void initBuff();
    /// Switches all three buttons off.
    void btn_event();

    void clickUse(engine::Widget* sender);
    /// The bag's entry when it holds any, else null.
    static PropModule* checkResNum(int propCode);
    void useBuildProNotification(const engine::Payload& propCode);

    std::array<engine::Found<engine::Widget>, 3> buttons_;  // tagged with the codes of their props
};
