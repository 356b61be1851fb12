#pragma once

#include "uiCommon/modelwindow/UIMessgaeLayer.h"

/// The dialog of a lost connection or a failed load. The only way on is to log out and start again.
class ReConnectLayer : public UIMessgaeLayer {
public:
    /// Shows it on the running scene, unless it is there already, and gives it; `setDetail` replaces its text.
    static ReConnectLayer* showLayer();
    static void closeLyaer();

    void clickOKBtn(engine::Widget* sender, engine::TouchCode code) override;

protected:
    bool init();
    /// A tap beside the panel leaves it open.
    void onTouchEnded(const engine::Touch&) override {}

private:
    static engine::WeakRef<ReConnectLayer> shown_;
};
