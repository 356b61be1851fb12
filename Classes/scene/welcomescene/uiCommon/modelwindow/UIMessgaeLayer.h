#pragma once

#include <array>
#include <string>

#include "uiCommon/modelwindow/UIModelLayer.h"

/// The two buttons of a message box.
enum UI_MESSAGE_LAYER_BTN { UI_MESSAGE_LAYER_OK = 0, UI_MESSAGE_LAYER_CLOSE = 1 };

/// The message box: a text, an OK button with a changeable caption, and a close button; a tap beside it counts as the
/// latter.
///
/// As created it closes itself and logs the player out whichever button is released. To ask or tell something use
/// `GlobalFunction::createUML`, which doesn't log out.
class UIMessgaeLayer : public UIModelLayer {
public:
    static engine::Ref<UIMessgaeLayer> create();

    void setDetail(const std::string& text);
    void setQuerenText(const std::string& caption);
    /// Whether releasing a button ends the game session.
    void setNeedEndGame(bool ends) { needEndGame_ = ends; }
    bool isNeedEndGame() const { return needEndGame_; }
    /// Whether releasing a button closes the box. Otherwise the handler does, with `closeMe`.
    void setAutoClose(bool closes) { autoClose_ = closes; }
    bool isAutoClose() const { return autoClose_; }

    /// The handler hears every touch event of the button and replaces the one bound before.
    void addBtnTouchListener(const engine::Widget::TouchHandler& handler, UI_MESSAGE_LAYER_BTN button);
    void resetBtnEventBind() { handlers_ = {}; }
    void pushDownEvent(UI_MESSAGE_LAYER_BTN button, engine::Widget* sender, engine::TouchCode code);

    void closeMe();
    /// Asks the network service to log out.
    void endGame();

    virtual void clickOKBtn(engine::Widget* sender, engine::TouchCode code);
    virtual void clickCloseBtn(engine::Widget* sender, engine::TouchCode code);

protected:
    bool init();
    void onTouchEnded(const engine::Touch& touch) override;

private:
    void click(UI_MESSAGE_LAYER_BTN button, engine::Widget* sender, engine::TouchCode code);
    std::array<engine::Widget::TouchHandler, 2> handlers_;
    bool needEndGame_ = true;
    bool autoClose_ = true;
};

/// Asks before gold is spent; the OK button shows the price. It closes itself and doesn't log out.
class CUISpecialBuy : public UIMessgaeLayer {
public:
    /// "免费" stays as it is, anything else gets "元宝" behind it.
    void setGold(const std::string& price);
    void setOkBtnString(const std::string& caption) { setQuerenText(caption); }

protected:
    bool init();
};
