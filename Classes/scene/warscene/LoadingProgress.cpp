/*
 * Shows a loading bar and takes it away once it has been seen full. `initProgress` builds it and
 * has the timer started; each `updateProgress` then copies the percentage to the bar.
 */
#include "scene/warscene/LoadingProgress.h"

#include "engine/core/Director.h"

void LoadingProgress::initProgress(engine::Node* parent) {
    const auto frame = engine::ImageView::create("u18_2.png");
    const auto bar = engine::LoadingBar::create("u18_1.png");
    bar->setName("loadingBar");
    bar->setPercent(0);
    bar->setPosition(frame->size().width / 2, frame->size().height / 2);
    frame->addChild(bar);
    frame->setPosition(engine::winSize().width / 2, engine::winSize().height * 0.2f);
    parent->addChild(frame);
    frame_ = frame.get();
    loadingBar_ = bar;
    loadingPercent_ = 0;
    beginProgressSchedule();
}

void LoadingProgress::updateProgress(float) {
    if (loadingPercent_ > kFull) {
        endProgressSchedule();
        frame_->remove();
        loadingPercent_ = 0;
        return;
    }
    loadingBar_->setPercent(loadingPercent_);
    // The full bar is drawn in this call and removed in the next. A screen that keeps writing 100
    // afterwards would undo the mark, and the bar would stay.
    if (loadingPercent_ == kFull) loadingPercent_ = kFull + 1;
}
