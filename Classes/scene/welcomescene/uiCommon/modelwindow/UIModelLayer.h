#pragma once

#include <string>
#include <string_view>

#include "engine/ui/Text.h"
#include "uiCommon/modelwindow/LayerRegTouchEven.h"
#include "uiCommon/modelwindow/Screen.h"

/// Base of all pop-up windows: a layout over the dimmed screen that closes by its close button or a tap beside it.
///
/// The layout names its panel "main", its close button "close", and "root" what pops in. A window is made by the static
/// `create` of its class; the opener adds it to a parent and calls `openModelLayer`, or lets `openOnScene` do both. Its
/// set-up reads like this:
///
///     bool SettingLayer::init() {
///         if (!loadLayout("Setting.csb")) return false;
///         find("TextButton_BangDing")->find<Text>("text")->setText("帐号注销");
///         onReleased("TextButton_About", &SettingLayer::about);
///         return true;
///     }
class UIModelLayer : public LayerRegTouchEven {
public:
    static constexpr engine::Color kBackdrop{0, 0, 0, 178};

    /// A window that needs no code of its own.
    static engine::Ref<UIModelLayer> createDefault(std::string_view layout, std::string_view panel);

    /// Lets the layout bounce in; `endOpenAction` follows.
    void openModelLayer();
    /// How long that takes, in seconds. Windows with much content fill it in afterwards.
    float getShowTime() const { return 0.25f; }
    /// Shows or hides the dimming of what lies behind.
    void showMengLayer(bool shown);
    /// For what lies over the screen without covering it: no dimming, and touches go on to what is below.
    void floatOnly();

    /// The layout as loaded, null when it is missing.
    engine::Widget* layoutRoot() const { return layout_.get(); }
    engine::Widget* closeButton() const { return close_.get(); }
    /// Touches that end in here leave the window open.
    void setCanTouchRect(engine::Rect rect) { touchRect_ = rect; }
    bool isTouchInLayerInside(const engine::Touch& touch) const;
    bool isTouchInVisible(const engine::Touch& touch) const;
    /// Whether the point lies in the touch rectangle; false for a node without children.
    bool checkContain(engine::Vec2 point, const engine::Node* node) const;

    /// The touch handler of the close button.
    virtual void onClickClose(engine::Widget* sender, engine::TouchCode code);
    /// Puts the layout back to its full size and closes the window.
    void endIntervalAction();

    virtual void endOpenAction() {}
    /// Shows what the data store holds now. Cached windows get it whenever somebody asks for them.
    virtual void updateData() {}
    virtual void clearData() {}

    // --- Cached windows: built once while the game loads, kept until log-out ---

    /// For the static `create` of such a window:  `return cached("StoreLayer", &StoreLayer::init);`
    template <class T>
    static engine::Ref<T> cached(const std::string& className, bool (T::*init)()) {
        engine::Ref<T> window = static_cast<T*>(markAsPrestrainLayer(className));
        if (!window) {
            window = built(init);
            if (!window) return nullptr;
            insertPrestrainLayer(className, window);
        }
        static_cast<UIModelLayer*>(window.get())->updateData();
        return window;
    }
    /// The cached window of that name, or null.
    static UIModelLayer* markAsPrestrainLayer(const std::string& className);
    /// The first window of a name stays.
    static void insertPrestrainLayer(const std::string& className, UIModelLayer* window);
    /// At log-out: ends all cached windows and forgets the texts of the guide.
    static void clearPrestrainLayer();

protected:
    /// The backdrop alone.
    virtual bool init(engine::Color backdrop);
    void initJson(std::string_view layout, engine::Color backdrop = kBackdrop, bool json = false);
    /// The same, and whether the layout is there.
    bool loadLayout(std::string_view layout) {
        initJson(layout);
        return layout_.get();
    }

    /// Calls the member when a finger is lifted on that widget of the layout; see `onReleased` in Screen.h.
    template <class T, class Function>
    void onReleased(std::string_view name, Function T::* member, float pressedScale = 1) {
        onReleased(&*find<engine::Widget>(name), member, pressedScale);
    }
    /// The same for a widget whose name stands more than once in the window, like a button in a row.
    template <class T, class Function>
    void onReleased(engine::Widget* widget, Function T::* member, float pressedScale = 1) {
        ::onReleased(widget, {static_cast<T*>(this), member}, pressedScale);
    }
    /// Calls the member for every touch event of that widget.
    template <class T, class Function>
    void onTouch(std::string_view name, Function T::* member) {
        find<engine::Widget>(name)->onTouch(static_cast<T*>(this), member);
    }

    /// Opens the scene and closes the window behind it: before, the screen would show undimmed for a frame.
    void giveWayTo(engine::Scene* scene);

    /// Only while the window is visible and at its full size.
    bool onTouchBegan(const engine::Touch& touch) override;
    void onTouchEnded(const engine::Touch& touch) override;

private:
    engine::WeakRef<engine::Widget> close_;
    engine::WeakRef<engine::Widget> layout_;
    engine::WeakRef<engine::ColorLayer> backdrop_;
    engine::Rect touchRect_;
};

/// Puts a window on the running scene and lets it bounce in; null does nothing. Without a tag it keeps its own.
///     openOnScene(VipLayer::create(), 1);
void openOnScene(UIModelLayer* window, int z = 0, int tag = engine::kNoTag);
