/*
 * Gives screens two helpers: one turns a widget's touch events into a single call on release, the
 * other centres an empty layer in the window.
 */
#include "uiCommon/modelwindow/Screen.h"

#include "base/GlobalFunction.h"
#include "engine/core/Director.h"

void onReleased(engine::Widget* widget, engine::Callback<engine::Widget*> handler, float pressedScale) {
    if (!engine::expect(widget, "onReleased", "there is a widget")) return;
    // The scale at this moment counts as the widget's resting scale, so set it before binding. At
    // rest 0.8 and `pressedScale` 1.1 it grows to 0.88.
    const float scale = widget->scale();
    widget->onTouch([handler, scale, pressedScale](engine::Widget* sender, engine::TouchCode code) {
        const bool ended = pressedScale == 1 ? code == engine::TouchCode::Ended
                                             : GlobalFunction::isTouchEnded(sender, code, scale * pressedScale, scale);
        if (ended) handler(sender);
    });
}

engine::Ref<engine::Layer> centredLayer(engine::Size size) {
    // Drops the fraction, then halves as a whole number: room of 335 gives 167.
    const auto half = [](float room) { return static_cast<float>(static_cast<int>(room) / 2); };
    auto layer = engine::Layer::create();
    layer->setSize(size);
    layer->setPosition(half(engine::winSize().width - size.width), half(engine::winSize().height - size.height));
    return layer;
}
