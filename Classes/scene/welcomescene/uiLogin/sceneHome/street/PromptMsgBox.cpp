/*
 * Fills the event box from the values of one event and handles the taps on it. `showEvent` sorts
 * the event by its kind, which decides the visible texts and the background. `checkNewGuide`
 * starts the guide on the role's first event and then follows the guide's steps by notification.
 */
#include "uiLogin/sceneHome/street/PromptMsgBox.h"

#include "base/GlobalFunction.h"
#include "base/News.h"
#include "scene/NewbieGuide/NewGuideLayer.h"
#include "uiCommon/control/TextEffect.h"
#include "uiLogin/sceneHome/street/StreetShared.h"

using engine::ImageView;
using engine::Text;

namespace {

// The last two are upper bounds: 1 to 4 get the good background, 5 and 6 the bad one.
enum Kind { kMoney = 1, kProp = 2, kLastGood = 4, kLastBad = 6 };

}  // namespace

bool PromptMsgBox::init() {
    if (!loadLayout("event_street.csb")) return false;
    TextEffect::textAddStroke(find<Text>("description"), {48, 25, 1}, TextEffect::kMedium, 2);
    for (const char* name : {"number", "description2"}) {
        TextEffect::textAddStroke(find<Text>(name), {0, 0, 0}, TextEffect::kMedium, 2);
    }
    return true;
}

void PromptMsgBox::showEvent(int itemCode, int kind, const std::string& icon, const std::string& amount,
                             const std::string& detail, const std::string& name, const std::string& picture,
                             bool buffEvent) {
    buffEvent_ = buffEvent;
    // An empty `picture` leaves both images untouched, even if `icon` is given.
    if (!picture.empty()) {
        find<ImageView>("pic")->setPicture(picture);
        find<ImageView>("icon")->setPicture(icon);
    }
    find<Text>("description")->setText(name);

    const bool gift = kind == kMoney || kind == kProp;
    find("Panel")->setVisible(gift);
    find("description2")->setVisible(!gift);
    if (gift) {
        // Detail "A" and amount "50" give "A x 50".
        find<Text>("number")->setText(detail + " x " + amount);
    } else {
        find<Text>("description2")->setText(detail);
    }
    if (kind == kProp) find<ImageView>("iconFrame")->setPicture(GlobalFunction::getPropsQuality(itemCode));
    // A kind outside 1 to 6 keeps the background it had and shows the detail alone.
    if (kind >= kMoney && kind <= kLastBad) {
        find<ImageView>("frameBg")->setPicture(kind <= kLastGood ? "v1_eventstreet_2.png" : "v1_eventstreet_1.png");
    }
}

void PromptMsgBox::onTouchEnded(const engine::Touch& touch) {
    // Drops the tap entirely while the layer or its root still runs an action, so the box can't be
    // dismissed half shown.
    if (runningActions() > 0 || find("root")->runningActions() > 0) return;  // it is popping in
    if (buffEvent_ && !isTouchInLayerInside(touch)) engine::notify(news::kBuffEventClosed);
    UIModelLayer::onTouchEnded(touch);
}

void PromptMsgBox::checkNewGuide() {
    // `take` sets the mark at once, so the guide isn't started again even if the player breaks it
    // off.
    if (!FirstVisit("streetEvent", kGuideEvents).take()) return;
    NewGuideLayer::gotoNewGuide(kGuideEvent);
    engine::Notifications::instance().observe(this, &PromptMsgBox::showNewGuide, news::kGuideStep);
    // The observer hears only later steps; the current one has to be shown directly.
    showNewGuide();
}

void PromptMsgBox::showNewGuide() {
    // The notification comes for other steps too, which have nothing to point at here.
    if (!NewGuideLayer::isThisStep(kGuideEvent)) return;
    NewGuideLayer::pointAt(closeButton(), "PromptMsgBox", {this, &PromptMsgBox::onClickClose});
}
