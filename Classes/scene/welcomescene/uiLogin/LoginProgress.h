#pragma once

#include "engine/core/Notifications.h"
#include "engine/node/Layer.h"
#include "engine/ui/Widget.h"

/// The loading bar that login and role creation share. It fills while the data arrives, builds the cached windows on
/// its way, and opens the game. The first load that fails stops it for good.
class LoginProgress : public engine::Layer {
public:
    void beginProgressSchedule();
    void endProgressSchedule();
    void setNewCreater(bool isNew) { newCreater_ = isNew; }
    /// The rider on the bar.
    void showGuanyuRun();

protected:
    /// A step of at most one percent.
    virtual void updateProgress(float seconds);
    void onExit() override;

    engine::WeakRef<engine::LoadingBar> loadingBar_;  // from the subclass's layout
    int finishedSteps_ = 0;                           // below 0 the bar rests at 0 %

private:
    void doProgress(const engine::Payload& outcome);
    void finish();

    bool newCreater_ = false;
    engine::WeakRef<engine::Node> runner_;
};
