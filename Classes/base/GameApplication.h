#pragma once

#include "engine/app/Application.h"

/// The game as the phone's system sees it: launched once, then sent to the background and back.
class GameApplication : public engine::Application {
public:
    bool launched() override;
    void enterBackground() override;
    void enterForeground() override;
};

/// The start hook: the host calls it once, when there is something to draw on, before it launches the application.
extern "C" void appNativeInit();
