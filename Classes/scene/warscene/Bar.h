#pragma once

#include <string>

#include "engine/node/Layer.h"
#include "engine/node/Sprite.h"

namespace engine {
class Text;
}

/// A bar with its value written on it, which slides to each new value at the battle's speed: a fighter's HP.
class Bar : public engine::Layer {
public:
    /// A fill over a background. The kind of label and the flag make no difference.
    static engine::Ref<Bar> BarWithImage(float value, float maximum, int labelKind, const std::string& fillImage,
                                         const std::string& backgroundImage, bool, int fillOffsetY);
    /// An empty one without a background. An icon rides on the end of its fill, and above that what is left to go.
    static engine::Ref<Bar> createBar(float maximum, const std::string& fillImage, const std::string& iconImage);

    /// More than the maximum counts as the maximum.
    void setValue(float value);
    float getValue() const { return value_; }
    /// Shows with the next `setValue`.
    void setMaxValue(float maximum) { maxValue_ = maximum; }
    float getMaxValue() const { return maxValue_; }
    /// Takes both over and slides there; the label stays.
    void reset(float value, float maximum);
    /// How much is filled on the screen.
    float percent() const { return fill_->percent(); }

private:
    void addFill(const std::string& image, float offsetY);
    void setLabelType(int kind);
    void slide(float seconds, float from, float to);
    void showDigits(const std::string& text);

    engine::Found<engine::ProgressBar> fill_;
    engine::Found<engine::Text> label_;
    engine::Found<engine::Sprite> icon_;  // these two only after `createBar`
    engine::Found<engine::Node> digits_;
    float value_ = 0;
    float maxValue_ = 0;
};
