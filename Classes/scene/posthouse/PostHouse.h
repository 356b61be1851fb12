#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// The post house on the street: starts the runner game and explains its rewards.
class PostHouse : public UIModelLayer {
public:
    static engine::Ref<PostHouse> create() { return built(&PostHouse::init); }

    /// Off for a player who only looks at the building: he can read the help, but not start.
    void setAllBtnEnabled(bool enabled);
    /// Points at the start button, once for each role.
    void checkNewGuide();

private:
    bool init();
    void clickStart(engine::Widget* sender, engine::TouchCode code);
    void clickHelp();
    void showNewGuide();
};
