#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// A window that stands in place of the mail window, and so must know of every way in which the player closes it.
/// (`onExit` won't do: a replay that covers it calls that too.)
class MailSheet : public UIModelLayer {
public:
    virtual void close() = 0;
    void onClickClose(engine::Widget*, engine::TouchCode code) override {
        if (code == engine::TouchCode::Ended) close();
    }

protected:
    void onTouchEnded(const engine::Touch& touch) override {
        if (!isTouchInLayerInside(touch) && isTouchInVisible(touch)) close();
    }
};
