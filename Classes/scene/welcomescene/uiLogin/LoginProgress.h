#pragma once

#include "engine/core/Notifications.h"
#include "engine/node/Layer.h"
#include "engine/ui/Widget.h"
#include "game/NotBuilt.h"

/// The loading bar that login and role creation share. It fills while the data arrives, builds the cached windows on
/// its way, and opens the game. Stand-in: stays empty.
class LoginProgress : public engine::Layer {
public:
    void beginProgressSchedule() { notBuilt("LoginProgress::beginProgressSchedule"); }
    void endProgressSchedule() {}
    void setNewCreater(bool) {}
    /// The rider on the bar.
    void showGuanyuRun() { notBuilt("LoginProgress::showGuanyuRun"); }

protected:
    virtual void updateProgress(float /*seconds*/) {}

    engine::WeakRef<engine::LoadingBar> loadingBar_;  // from the subclass's layout
    int finishedSteps_ = 0;
};
