#pragma once

#include "engine/ui/Text.h"
#include "uiLogin/LoginProgress.h"

namespace DEVICE_LOGIN {
struct DOWN_DATA;
}

/// The login screen. It opens the channel's login, shows the zone to enter and, once the player enters, its loading
/// bar. Players without a role go on to create one.
class LoginLayer : public LoginProgress {
public:
    static engine::Ref<LoginLayer> create();

    /// Shows the zone with that code, or the last of the list, as the one to enter.
    void changeZone(int code);
    static const DEVICE_LOGIN::DOWN_DATA* getZoneInfo(int code);
    /// The last zone's code, or 1.
    static int getLoginZone();

protected:
    void onEnter() override;
    void onExit() override;

private:
    bool init();
    void showUI();
    void initUI();
    void CreateUI();
    void openExitDialog(engine::Key key);

    // Enter opens the channel's login until that has succeeded.
    void clickShowLogin(engine::Widget*);
    void clickLogin(engine::Widget*);
    void clickSelArea(engine::Widget*);

    void initGetBaseFinish();
    void showProgress();
    void initBlur();

    engine::WeakRef<engine::Widget> root_;
    engine::WeakRef<engine::Widget> enter_;
    engine::WeakRef<engine::Widget> zoneButton_;
    engine::WeakRef<engine::Widget> background_;
};
