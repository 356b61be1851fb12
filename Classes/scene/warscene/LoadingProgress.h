#pragma once

#include "engine/ui/Widget.h"

/// A bar near the bottom of the window that goes when it is full. The screen that derives from it keeps
/// `loadingPercent_` up to date and calls `updateProgress` from a timer.
class LoadingProgress {
public:
    virtual ~LoadingProgress() = default;

protected:
    /// Shows the empty bar and has the timer started.
    void initProgress(engine::Node* parent);
    virtual void beginProgressSchedule() {}
    virtual void endProgressSchedule() {}
    virtual void updateProgress(float seconds);

    static constexpr float kFull = 100;
    float loadingPercent_ = 0;  // above `kFull`: the full bar has been seen

private:
    engine::Found<engine::LoadingBar> loadingBar_;
    engine::Found<engine::Node> frame_;
};
