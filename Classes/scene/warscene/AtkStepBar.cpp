/*
 * Turns the record numbers of a fighter's attacks into intervals and shows how far the current one
 * has run. Two values are kept apart: value_ follows the playback, while shownValue_ is what the
 * timer pushes forward between records. AddSpeedStep comes first, then UpdateSpeedStep for each
 * record and EndUpdateSpeedStep after the attack.
 */
#include "scene/warscene/AtkStepBar.h"

#include <algorithm>

#include "engine/action/Actions.h"
#include "scene/warscene/WarTools.h"

namespace act = engine::act;

namespace {
enum Z { kFrameZ = 2, kFillZ };
constexpr double kTickSeconds = 0.01;
}  // namespace

engine::Ref<AtkStepBar> AtkStepBar::createBar(const std::string& frameImage, const std::string& fillImage) {
    const auto bar = engine::make<AtkStepBar>();
    const auto fill = engine::ProgressBar::create(engine::Sprite::create(fillImage));
    addByCorner(bar, fill, {}, kFillZ);
    addByCorner(bar, engine::Sprite::create(frameImage), {}, kFrameZ);
    bar->setSize(fill->size());
    bar->fill_ = fill;
    return bar;
}

void AtkStepBar::onEnter() {
    Layer::onEnter();
    every(this, &AtkStepBar::UpdateProgress, kTickSeconds);
}

void AtkStepBar::onExit() { stopTimer(this, &AtkStepBar::UpdateProgress); }

void AtkStepBar::AddSpeedStep(int ordinal) {
    // Attacks at records 3 and 8 are stored with spans 3 and 5.
    if (!steps_.empty()) return steps_.push_back({ordinal, ordinal - steps_.back().position});
    steps_.push_back({ordinal, ordinal});
    maxValue_ = ordinal;
    stepIndex_ = 0;
    SetValue(0);
}

void AtkStepBar::UpdateSpeedStep(int ordinal) {
    if (IsFull() || stepIndex_ >= steps_.size()) return;
    const auto [position, span] = steps_[stepIndex_];
    // Counts from the previous attack: with position 8 and span 5, record 5 gives 5 - 3 = 2.
    SetValue(ordinal - (position - span));
}

void AtkStepBar::EndUpdateSpeedStep() {
    if (!IsFull()) return;
    SetValue(0);
    ++stepIndex_;
    maxValue_ = stepIndex_ < steps_.size() ? steps_[stepIndex_].span : kIdleSpan;
}

void AtkStepBar::ResetSpeedStep() {
    stepIndex_ = 0;
    SetValue(0);
    if (!steps_.empty()) maxValue_ = steps_.front().span;
}

void AtkStepBar::SetValue(float value) {
    value_ = std::min(value, maxValue_);
    // Values in between leave the fill to the timer, which would otherwise be seen to jump.
    if (IsFull() || value == 0) show(value_);
    setBlinking(IsFull());
}

void AtkStepBar::UpdateProgress() {
    if (!updateState_) return;
    const float unit = unitTime();
    // One record's worth takes one unit of time: at 0.5 seconds each tick adds 0.02.
    show(unit > 0 ? static_cast<float>(shownValue_ + kTickSeconds / unit) : maxValue_);
}

void AtkStepBar::show(float value) {
    shownValue_ = value;
    fill_->setPercent(percentOf(value, maxValue_));
}

void AtkStepBar::setBlinking(bool blinks) {
    if (blinks == static_cast<bool>(blinkAction_)) return;
    if (blinks) {
        blinkAction_ = fill_->run(act::forever(act::sequence({act::fadeTo(0.5f, 50), act::fadeTo(0.5f, 255)})));
    } else {
        // Stopping may catch the fill half faded, hence the opacity is restored.
        fill_->stopAction(std::exchange(blinkAction_, nullptr));
        fill_->setOpacity(255);
    }
}
