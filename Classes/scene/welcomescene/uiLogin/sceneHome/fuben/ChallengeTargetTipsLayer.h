#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"

/// What the three stars of a stage take; shown while a finger rests on them.
class ChallengeTargetTipsLayer : public UIModelLayer {
public:
    /// Its name on the running scene.
    static constexpr const char* kName = "ChallengeTargetTipsLayer";

    /// It stands on the point where it is put.
    static engine::Ref<ChallengeTargetTipsLayer> create(int stageCode) {
        return built(&ChallengeTargetTipsLayer::init, stageCode);
    }
    /// For every touch event of the widget that opened it. True when that closed it.
    static bool onTouchEvent(engine::Widget* sender, engine::TouchCode code);

private:
    bool init(int stageCode);
};
