/*
 * Runs the message box: both buttons lead through `click`, which calls the bound handler and then,
 * on release only, closes the box and logs out as the two flags say. `ReConnectLayer` overrides
 * the OK path, and `CUISpecialBuy` only changes the flags and the caption.
 */
#include "uiCommon/modelwindow/UIMessgaeLayer.h"

#include "base/News.h"

using engine::Text;
using engine::TouchCode;
using engine::Widget;

bool UIMessgaeLayer::init() {
    initJson("Confirm.csb");
    showMengLayer(false);
    onTouch("close", &UIMessgaeLayer::clickCloseBtn);
    onTouch("ok", &UIMessgaeLayer::clickOKBtn);
    // Sent during set-up, before the caller has set the text.
    engine::notify(news::kMessageOpened);
    return true;
}

void UIMessgaeLayer::setDetail(const std::string& text) { find<Text>("Detail")->setText(text); }

void UIMessgaeLayer::setQuerenText(const std::string& caption) {
    find<Widget>("ok")->find<Text>("queren")->setText(caption);
}

void UIMessgaeLayer::addBtnTouchListener(const Widget::TouchHandler& handler, UI_MESSAGE_LAYER_BTN button) {
    handlers_[button] = handler;
}

void UIMessgaeLayer::pushDownEvent(UI_MESSAGE_LAYER_BTN button, Widget* sender, TouchCode code) {
    const auto handler = handlers_[button];  // it may close the box, which empties the list
    handler(sender, code);
}

void UIMessgaeLayer::closeMe() {
    resetBtnEventBind();
    remove();
}

void UIMessgaeLayer::endGame() { engine::notify(news::kLogOut); }

void UIMessgaeLayer::clickOKBtn(Widget* sender, TouchCode code) { click(UI_MESSAGE_LAYER_OK, sender, code); }

void UIMessgaeLayer::clickCloseBtn(Widget* sender, TouchCode code) { click(UI_MESSAGE_LAYER_CLOSE, sender, code); }

void UIMessgaeLayer::click(UI_MESSAGE_LAYER_BTN button, Widget* sender, TouchCode code) {
    // The handler runs before the flags are read, so it can still change them for this very
    // release.
    pushDownEvent(button, sender, code);
    if (code != TouchCode::Ended) return;
    // Copied first, because `closeMe` may free the box.
    const bool ends = needEndGame_;
    if (autoClose_) closeMe();
    if (ends) endGame();
}

void UIMessgaeLayer::onTouchEnded(const engine::Touch& touch) {
    // Goes through the virtual `clickCloseBtn`, so an override of it also covers taps beside the
    // box.
    if (!isTouchInLayerInside(touch)) clickCloseBtn(closeButton(), TouchCode::Ended);
}

bool CUISpecialBuy::init() {
    if (!UIMessgaeLayer::init()) return false;
    // The base class logs out by default, which a purchase must not do.
    setNeedEndGame(false);
    setAutoClose(true);
    return true;
}

// The whole text is compared, so "60" becomes "60元宝".
void CUISpecialBuy::setGold(const std::string& price) { setQuerenText(price == "免费" ? price : price + "元宝"); }
