/*
 * A repeat is a child node with a timer, found by its name, so starting and stopping mean adding
 * and removing that child.
 */
#include "uiCommon/control/HoldToRepeat.h"

using engine::TouchCode;
using engine::Widget;

namespace {

constexpr const char* kName = "repeat";
constexpr float kInterval = 0.1f;

class Repeat : public engine::Node {
public:
    explicit Repeat(engine::Callback<> step) : step_(std::move(step)) {
        setName(kName);
        every(this, &Repeat::tick, kInterval);
    }

private:
    void tick() { step_(); }
    /// A widget that leaves never hears its release.
    void onExit() override { stopAllTimers(); }

    engine::Callback<> step_;
};

}  // namespace

void repeatWhileHeld(Widget* widget, engine::Callback<> step) {
    if (!engine::expect(widget, "repeatWhileHeld", "there is a widget")) return;
    widget->onTouch([step](Widget* sender, TouchCode code) {
        if (code == TouchCode::Began) {
            startRepeat(sender, step);
        } else if (code != TouchCode::Moved) {
            stopRepeat(sender);
        }
    });
}

void startRepeat(Widget* widget, engine::Callback<> step) {
    if (!engine::expect(widget, "startRepeat", "there is a widget")) return;
    stopRepeat(widget);
    // The node is added before the first step, so that a step which calls stopRepeat finds it. The
    // other way round, the repeat would go on.
    widget->addChild(engine::make<Repeat>(step));
    step();
}

void stopRepeat(Widget* widget) {
    if (widget) widget->removeChild(kName);
}
