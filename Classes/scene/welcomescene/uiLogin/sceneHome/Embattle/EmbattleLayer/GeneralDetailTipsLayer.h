#pragma once

#include "data/GeneralModule.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// A note with a general's name, level, skill and combat values. It never takes a touch; its owner shows and hides it.
class GeneralDetailTipsLayer : public UIModelLayer {
public:
    static engine::Ref<GeneralDetailTipsLayer> create() { return built(&GeneralDetailTipsLayer::init); }

    /// Afterwards it is as large as the note, and the caller puts its lower left corner beside the general.
    void ShowTips(const GeneralModule* general);
    /// Hides it and moves it off the screen, where no tap hits its box.
    void CloseTips();

protected:
    bool onTouchBegan(const engine::Touch&) override { return false; }

private:
    bool init();
};
