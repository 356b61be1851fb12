#pragma once

#include <map>

#include "engine/ui/Table.h"
#include "uiCommon/modelwindow/UIModelLayer.h"
#include "uiLogin/LoginService.h"

class LoginLayer;

/// The list of zones. The player's choice goes to the login screen, and the window closes.
class AreaLayer : public UIModelLayer, public engine::TableSource, public engine::TableDelegate {
public:
    static engine::Ref<AreaLayer> create(LoginLayer* owner);
    void changeZone(int code);

    // Two zones in a row.
    int cellCount(engine::TableView& table) override;
    engine::Size cellSize(engine::TableView& table, int index) override;
    engine::Ref<engine::Node> cell(engine::TableView& table, int index) override;

private:
    bool init(LoginLayer* owner);
    /// Fills the button, or a new entry, which it gives. Null without a zone.
    engine::Ref<engine::Widget> initAreaItem(const DEVICE_LOGIN::DOWN_DATA* zone, engine::Widget* button = nullptr);
    void clickSelChange(engine::Widget* sender, engine::TouchCode code);

    engine::WeakRef<LoginLayer> owner_;
    std::map<const engine::Widget*, int> zoneOf_;  // by button
};
