#pragma once

#include <string>

#include "engine/base/Callback.h"
#include "engine/node/Layer.h"
#include "engine/node/Sprite.h"

/// A slider that moves by its thumb only, which stays within the bar. Its value lies between 0 and 1 at first.
class ThumbSlider : public engine::Layer {
public:
    static engine::Ref<ThumbSlider> create(const std::string& background, const std::string& progress,
                                           const std::string& thumb);
    float value() const { return value_; }
    /// Kept within the range; the handler of changes is told each time.
    void setValue(float value);
    float minimumValue() const { return minimum_; }
    float maximumValue() const { return maximum_; }
    /// A new end of the range is also the new end of what the player may reach.
    void setMinimumValue(float value);
    void setMaximumValue(float value);
    /// What the player may reach.
    void setMinimumAllowedValue(float value) { minimumAllowed_ = value; }
    void setMaximumAllowedValue(float value) { maximumAllowed_ = value; }
    /// The value at which the thumb's middle stands there, within what the player may reach.
    float valueForLocation(engine::Vec2 location) const;
    void onChanged(const engine::Callback<ThumbSlider*>& handler) { changed_ = handler; }
    /// Whenever the finger lifts, wherever it is.
    void onReleased(const engine::Callback<ThumbSlider*>& handler) { released_ = handler; }

protected:
    bool onTouchBegan(const engine::Touch& touch) override;
    void onTouchMoved(const engine::Touch& touch) override;
    void onTouchEnded(const engine::Touch& touch) override;
    void onTouchCancelled(const engine::Touch& touch) override { onTouchEnded(touch); }

private:
    bool isTouchInside(const engine::Touch& touch) const;
    void needsLayout();
    void moveTo(float x);
    /// The value a share of the way from the minimum, within what the player may reach.
    float allowedAt(float share) const;

    engine::Ref<engine::Sprite> thumb_;
    float value_ = 0;
    float minimum_ = 0;
    float maximum_ = 1;
    float minimumAllowed_ = 0;
    float maximumAllowed_ = 1;
    engine::Callback<ThumbSlider*> changed_;
    engine::Callback<ThumbSlider*> released_;
};
