#include "uiCommon/modelwindow/Screen.h"

#include "base/GlobalFunction.h"

void onReleased(engine::Widget* widget, engine::Callback<engine::Widget*> handler, float pressedScale) {
    if (!widget) return;
    const float scale = widget->scale();
    widget->onTouch([handler, scale, pressedScale](engine::Widget* sender, engine::TouchCode code) {
        const bool ended = pressedScale == 1 ? code == engine::TouchCode::Ended
                                             : GlobalFunction::isTouchEnded(sender, code, scale * pressedScale, scale);
        if (ended) handler(sender);
    });
}
