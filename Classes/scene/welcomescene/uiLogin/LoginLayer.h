#pragma once

#include "uiLogin/LoginProgress.h"

/// The login screen: zone, Enter, loading bar. Stand-in: an empty layer.
class LoginLayer : public LoginProgress {
public:
    static engine::Ref<LoginLayer> create() { return engine::make<LoginLayer>(); }
    /// Shows the zone with that code as the one to enter.
    void changeZone(int) { notBuilt("LoginLayer::changeZone"); }
};
