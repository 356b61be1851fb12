#include "uiCommon/control/ThumbSlider.h"

#include <algorithm>

using engine::Ref;
using engine::Sprite;

namespace {

constexpr engine::Color kPressed{180, 180, 180};

}  // namespace

Ref<ThumbSlider> ThumbSlider::create(const std::string& background, const std::string& progress,
                                     const std::string& thumb) {
    auto slider = engine::make<ThumbSlider>();
    const auto bar = Sprite::create(background);
    const auto filling = Sprite::create(progress);
    slider->thumb_ = Sprite::create(thumb);
    const float height = std::max(bar->size().height, slider->thumb_->size().height);
    slider->setIgnoresAnchor(false);
    slider->setSize({bar->size().width, height});
    for (const auto& part : {bar, filling, slider->thumb_}) {
        part->setAnchor({part == slider->thumb_ ? 0.5f : 0, 0.5f});
        part->setPosition(0, height / 2);
        slider->addChild(part);
    }
    slider->needsLayout();
    slider->setTouchEnabled(true);
    return slider;
}

void ThumbSlider::setValue(float value) {
    value_ = std::min(std::max(value, minimum_), maximum_);
    needsLayout();
    const auto changed = changed_;
    changed(this);
}

void ThumbSlider::setMinimumValue(float value) {
    minimum_ = minimumAllowed_ = value;
    setValue(value_);
}

void ThumbSlider::setMaximumValue(float value) {
    maximum_ = maximumAllowed_ = value;
    setValue(value_);
}

float ThumbSlider::allowedAt(float share) const {
    return std::min(std::max(minimum_ + share * (maximum_ - minimum_), minimumAllowed_), maximumAllowed_);
}

float ThumbSlider::valueForLocation(engine::Vec2 location) const {
    const float room = size().width - thumb_->size().width;
    return allowedAt(room > 0 ? (location.x - thumb_->size().width / 2) / room : 0);
}

void ThumbSlider::needsLayout() {
    const float range = maximum_ - minimum_;
    const float share = range > 0 ? (value_ - minimum_) / range : 0;
    thumb_->setX(share * (size().width - thumb_->size().width) + thumb_->size().width / 2);
}

bool ThumbSlider::isTouchInside(const engine::Touch& touch) const {
    const engine::Size s = thumb_->size();
    return engine::Rect{thumb_->position().x - s.width / 2, 0, s.width, s.height}.contains(toLocal(touch.location));
}

void ThumbSlider::moveTo(float x) { setValue(allowedAt(size().width > 0 ? x / size().width : 0)); }

bool ThumbSlider::onTouchBegan(const engine::Touch& touch) {
    if (!isShown() || !isTouchInside(touch)) return false;
    thumb_->setColor(kPressed);
    moveTo(toLocal(touch.location).x);
    return true;
}

void ThumbSlider::onTouchMoved(const engine::Touch& touch) { moveTo(toLocal(touch.location).x); }

void ThumbSlider::onTouchEnded(const engine::Touch&) {
    thumb_->setColor({});
    moveTo(thumb_->position().x);
    const auto released = released_;
    released(this);
}
