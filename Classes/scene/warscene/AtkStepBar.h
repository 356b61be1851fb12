#pragma once

#include <string>
#include <vector>

#include "engine/node/Layer.h"
#include "engine/node/Sprite.h"

/// One attack of a fighter in the report.
struct SPEED_STEP_INFO {
    int position = 0;  // the number of its record, from 1
    int span = 0;      // records since his last one
};

/// The thin bar that tells how near a fighter is to his next attack. Its value counts the records played since the last
/// one; its fill creeps on with time, jumps to the end and blinks when it is his turn, and empties afterwards.
class AtkStepBar : public engine::Layer {
public:
    static engine::Ref<AtkStepBar> createBar(const std::string& frameImage, const std::string& fillImage);

    /// Tells it, before the playback and in their order, of the records in which he attacks.
    void AddSpeedStep(int ordinal);
    void RemoveAllSpeedStep() { steps_.clear(); }
    /// The playback has reached that record.
    void UpdateSpeedStep(int ordinal);
    /// He has attacked: a full bar goes on to the next interval.
    void EndUpdateSpeedStep();
    /// Back to the first interval.
    void ResetSpeedStep();
    /// Whether the fill creeps.
    void SetUpdateState(bool creeps) { updateState_ = creeps; }

    /// Moves the fill only for 0 and for the maximum.
    void SetValue(float value);
    void SetMaxValue(float maximum) { maxValue_ = maximum; }
    bool IsFull() const { return value_ >= maxValue_; }
    /// How much is filled on the screen.
    float percent() const { return fill_->percent(); }

private:
    /// The interval of a fighter with no attack ahead.
    static constexpr float kIdleSpan = 20;

    void onEnter() override;
    void onExit() override;
    void UpdateProgress();
    void show(float value);
    void setBlinking(bool blinks);

    engine::Found<engine::ProgressBar> fill_;
    engine::Ref<engine::Action> blinkAction_;
    std::vector<SPEED_STEP_INFO> steps_;
    std::size_t stepIndex_ = 0;
    float value_ = 0;
    float maxValue_ = kIdleSpan;
    float shownValue_ = 0;
    bool updateState_ = true;
};
