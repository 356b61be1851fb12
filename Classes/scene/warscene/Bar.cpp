/*
 * Draws a fill with a number on it and slides the fill whenever the value changes. Both factories
 * set the value and maximum first, then build the fill, the size and the label, since each step
 * reads what the earlier ones left. Bars from createBar also carry an icon and a row of digits
 * that travel with the end of the fill.
 */
#include "scene/warscene/Bar.h"

#include <algorithm>
#include <cmath>

#include "base/Format.h"
#include "engine/action/Actions.h"
#include "engine/ui/Text.h"
#include "scene/warscene/WarTools.h"

namespace act = engine::act;

namespace {

enum Z { kBackgroundZ = 2, kFillZ, kLabelZ, kDigitsZ };
constexpr float kSlideUnits = 0.15f;
constexpr float kResetSeconds = 0.1f;
constexpr engine::Color kLabelEdge{26, 15, 11};  // to be read on the fill as on the background
constexpr engine::Size kDigit{24, 32};

std::string whole(float value) { return std::to_string(truncated<int>(value)); }

}  // namespace

engine::Ref<Bar> Bar::BarWithImage(float value, float maximum, int labelKind, const std::string& fillImage,
                                   const std::string& backgroundImage, bool, int fillOffsetY) {
    const auto bar = engine::make<Bar>();
    bar->value_ = value;
    bar->maxValue_ = maximum;
    bar->addFill(fillImage, fillOffsetY);
    const auto background = engine::Sprite::create(backgroundImage);
    addByCorner(bar, background, {}, kBackgroundZ);
    bar->setSize(background->size());
    // Comes last because the label is centred by the bar's height and takes its font size from the
    // fill.
    bar->setLabelType(labelKind);
    return bar;
}

engine::Ref<Bar> Bar::createBar(float maximum, const std::string& fillImage, const std::string& iconImage) {
    const auto bar = engine::make<Bar>();
    bar->maxValue_ = maximum;
    bar->addFill(fillImage, 0);
    bar->setSize(bar->fill_->size());

    const auto icon = engine::Sprite::create(iconImage);
    icon->setPosition(0, bar->size().height / 2);
    bar->addChild(icon, kLabelZ);
    bar->icon_ = icon;

    const auto digits = engine::Node::create();
    digits->setAnchor({0.5f, 0.5f});
    digits->setPosition(0, bar->size().height + kDigit.height);
    bar->addChild(digits, kDigitsZ);
    bar->digits_ = digits;
    // These digits stand there until the first setValue replaces them.
    bar->showDigits("0123456789");
    bar->setLabelType(0);
    return bar;
}

void Bar::addFill(const std::string& image, float offsetY) {
    const auto fill = engine::ProgressBar::create(engine::Sprite::create(image));
    fill->setPercent(percentOf(value_, maxValue_));
    addByCorner(this, fill, {0, offsetY}, kFillZ);
    fill_ = fill;
}

void Bar::setLabelType(int) {
    const auto label = engine::Text::create(whole(value_), std::trunc(fill_->size().height), "Artial");
    label->setOutline(kLabelEdge, 1);
    label->setPosition(fill_->size().width / 2, size().height / 2);
    addChild(label, kLabelZ);
    label_ = label;
}

void Bar::setValue(float value) {
    const float seconds = kSlideUnits * unitTime();
    // Has to run before value_ is overwritten, as the old value is the start of the slide: from
    // 150 to 50 of 200 it runs from three quarters to one quarter.
    slide(seconds, percentOf(value_, maxValue_), percentOf(value, maxValue_));
    value_ = std::min(value, maxValue_);
    label_->setText(whole(value_));
    if (!icon_) return;

    // On a bar 200 wide with a maximum of 400, a value of 100 puts the icon at 50. A maximum of 0
    // keeps it at the left end instead of dividing by zero.
    const float x = maxValue_ > 0 ? size().width * value / maxValue_ : 0;
    icon_->run(act::moveTo(seconds, {x, icon_->position().y}));
    digits_->run(act::moveTo(seconds, {x, digits_->position().y}));
    showDigits(whole(maxValue_ - value));
}

void Bar::reset(float value, float maximum) {
    value_ = value;
    maxValue_ = maximum;
    // Starts from what is on the screen, because the old value and maximum are gone by now.
    slide(kResetSeconds, percent(), percentOf(value, maximum));
}

void Bar::slide(float seconds, float from, float to) {
    fill_->stopAllActions();  // one from before a change of speed would outlast this one
    fill_->run(act::fill(seconds, from, to));
}

void Bar::showDigits(const std::string& text) {
    digits_->removeAllChildren();
    // The width follows the text, so the centred anchor keeps the number over the icon: "120" is
    // 72 wide.
    digits_->setSize({kDigit.width * text.size(), kDigit.height});
    const auto map = engine::SpriteFrame::load("labelatlasimg.png");
    if (!map) return;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '-') continue;  // the map has none
        const auto cell = engine::SpriteFrame::of(map->texture);
        // The digits lie side by side from 0 in the picture, so 7 is cut out at x = 168.
        cell->rect = {kDigit.width * (text[i] - '0'), 0, kDigit.width, kDigit.height};
        cell->size = kDigit;
        addByCorner(digits_, engine::Sprite::create(cell), {kDigit.width * i, 0});
    }
}
