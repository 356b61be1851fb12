/*
 * Gets two arrow widgets ready for the page on view: each is reset, then hidden or set blinking,
 * and a release on it calls `onTurn` with its direction.
 */
#include "uiCommon/control/PageArrows.h"

#include "engine/action/Actions.h"

using engine::TouchCode;
using engine::Widget;
namespace act = engine::act;

namespace {

constexpr int kResting = 102;
constexpr int kOpaque = 255;
constexpr float kFadeSeconds = 1.5f;

void showArrow(Widget* arrow, bool shown, int way, const engine::Callback<int>& onTurn) {
    if (!engine::expect(arrow, "showPageArrows", "there is an arrow")) return;
    // The set-up runs again after turns; without this a second blink would join the first.
    arrow->stopAllActions();
    arrow->setOpacity(kResting);
    arrow->setVisible(shown);
    arrow->setTouchEnabled(shown);
    if (!shown) return;
    arrow->setTag(way < 0 ? 0 : 1);
    // Climbs from the resting 102 to 255, then swings between 0 and 255, three seconds a round.
    arrow->run(act::forever(act::sequence({act::fadeTo(kFadeSeconds, kOpaque), act::fadeTo(kFadeSeconds, 0)})));
    arrow->onTouch([way, onTurn](Widget* sender, TouchCode code) {
        if (code == TouchCode::Began) sender->setOpacity(kOpaque);
        // A second finger on the other arrow may have turned to the end meanwhile.
        if (code != TouchCode::Ended || !sender->isVisible()) return;
        sender->setOpacity(kResting);
        onTurn(way);
    });
}

}  // namespace

void showPageArrows(Widget* left, Widget* right, bool hasPrevious, bool hasNext, const engine::Callback<int>& onTurn) {
    showArrow(left, hasPrevious, -1, onTurn);
    showArrow(right, hasNext, +1, onTurn);
}
