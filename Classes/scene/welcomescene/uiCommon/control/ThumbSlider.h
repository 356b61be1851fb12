#pragma once

#include <string>

#include "engine/node/Layer.h"
#include "game/NotBuilt.h"

/// A slider that moves by its thumb only. Stand-in: an empty layer that keeps its value.
class ThumbSlider : public engine::Layer {
public:
    static engine::Ref<ThumbSlider> create(const std::string& /*background*/, const std::string& /*progress*/,
                                           const std::string& /*thumb*/) {
        notBuilt("ThumbSlider::create");
        return engine::make<ThumbSlider>();
    }
    float value() const { return value_; }
    /// Kept within the range; the handler of changes is told each time.
    void setValue(float value) { value_ = value; }
    float minimumValue() const { return 0; }
    float maximumValue() const { return 1; }
    void setMinimumValue(float) {}
    void setMaximumValue(float) {}
    /// What the player may reach.
    void setMinimumAllowedValue(float) {}
    void setMaximumAllowedValue(float) {}
    void onChanged(const engine::Callback<ThumbSlider*>&) { notBuilt("ThumbSlider::onChanged"); }
    /// Whenever the finger lifts, wherever it is.
    void onReleased(const engine::Callback<ThumbSlider*>&) { notBuilt("ThumbSlider::onReleased"); }

private:
    float value_ = 0;
};
