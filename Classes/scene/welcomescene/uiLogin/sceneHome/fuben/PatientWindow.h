#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"
#include "uiCommon/modelwindow/WaitingLayer.h"

/// A window that books what its replies bring, and so stays while the busy overlay is up: a finger that was down before
/// the overlay came can't close it.
class PatientWindow : public UIModelLayer {
public:
    void onClickClose(engine::Widget* sender, engine::TouchCode code) override {
        if (!WaitingLayer::busy()) UIModelLayer::onClickClose(sender, code);
    }

protected:
    void onTouchEnded(const engine::Touch& touch) override {
        if (!WaitingLayer::busy()) UIModelLayer::onTouchEnded(touch);
    }
};
