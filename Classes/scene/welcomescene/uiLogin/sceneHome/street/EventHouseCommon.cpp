/*
 * Fills the part that the estate panels have in common. initHouse first writes the figures and the
 * full times, which hold for any estate; from then on refreshTime runs before every draw and puts
 * the real countdowns in their place if the estate is the player's. For another's estate the full
 * times simply stay.
 */
#include "uiLogin/sceneHome/street/EventHouseCommon.h"

#include <algorithm>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "game/Game.h"
#include "uiLogin/sceneHome/street/EstateView.h"

using engine::ImageView;
using engine::Text;

namespace {

constexpr int kProtectedSeconds = 1800;

}  // namespace

bool EventHouseCommon::initHouse(int estateCode, std::string_view layout) {
    if (!loadLayout(layout)) return false;
    setCanTouchRect({0, 0, size().width, size().height});
    estateCode_ = estateCode;
    // Both texts must be found before showFullTimes and the first draw, which write to them.
    protection_.text = find<Text>("protectTimeTxt");
    occupation_.text = find<Text>("ownTimeTxt");
    if (const RoadInfo* tile = EstateView::tileOf(estateCode)) showFigures(*tile);
    showFullTimes();
    EstateView::closeWhenLost(this, estateCode);
    return true;
}

// The toll is reckoned with the number of estates the player has now, and the figures aren't
// renewed while the panel is open.
void EventHouseCommon::showFigures(const RoadInfo& tile) {
    const int owned = static_cast<int>(game()->getEstateList().size());
    const std::pair<engine::Found<Text>, int> figures[] = {
        {find("zhengShou")->find<Text>("shouNum"), GlobalFunction::getOwnerYinbi(&tile)},
        {find<Text>("shouYiNum"), EstateView::earningsOf(tile)},
        {find("jiaoFei")->find<Text>("jiaoNum"), estateToll(tile.buildType, owned)},
    };
    for (const auto& [text, silver] : figures) {
        text->setText(std::to_string(silver));
        EstateView::outline(text);
    }
    find<Text>("timer")->setText(strFormat("/%dh", EstateView::hoursOf(tile)));
    EstateView::showLevel(tile, find<ImageView>("buildingIcon"), find<ImageView>("buildingLv"));
}

// Writes the texts past Countdown::show, so occupationSeconds still tells that no countdown was
// read. An occupation of 8 hours is shown as 28800 seconds.
void EventHouseCommon::showFullTimes() {
    const RoadInfo* tile = EstateView::tileOf(estateCode_);
    protection_.text->setText(GlobalFunction::formatTime(kProtectedSeconds));
    if (tile) occupation_.text->setText(GlobalFunction::formatTime(EstateView::hoursOf(*tile) * 3600L));
}

void EventHouseCommon::beforeDraw() {
    refreshTime();
    UIModelLayer::beforeDraw();
}

void EventHouseCommon::refreshTime() {
    for (const EstateModule* estate : game()->getEstateList()) {
        if (estate->buildingCode != estateCode_) continue;
        // Whoever was away for long finds them below 0.
        protection_.show(std::max(estate->secondCountdown, 0));
        occupation_.show(std::max(estate->occupyTime, 0));
    }
}

void EventHouseCommon::Countdown::show(int now) {
    // This is called at every draw, so the text is made anew only when the second changes. As
    // refreshTime passes nothing below 0, the initial -1 lets the first value through, even a 0.
    if (now == seconds) return;
    seconds = now;
    text->setText(GlobalFunction::formatTime(now));
}
