#pragma once

#include "uiCommon/control/PagedLayerSwitcher.h"
#include "uiCommon/control/TabSwitch.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// Friends, finding new ones, and requests, a tab each; and whether the street should prefer friends as opponents.
class FriendsLayer : public UIModelLayer, public TabSwitch {
public:
    static engine::Ref<FriendsLayer> create() { return built(&FriendsLayer::init); }
    /// Whether somebody asks to be a friend.
    static bool frendVerification();

protected:
    void beforeDraw() override;

private:
    enum TabIndex { kFriends, kAdd, kRequests };

    bool init();
    /// The contents, a moment after the frame.
    void addUIData();
    void initControl();
    /// The list of friends begins a new switcher; that of requests is its second layer.
    void initTabLayer(TabIndex tab);
    /// Builds both lists from the store.
    void updateFriends();
    void clickTabBtn(engine::Widget* button);
    void showTab();
    void pageViewEvent() { setPageInfo(); }
    /// Each list counts its own pages.
    void setPageInfo();
    void clickFrdCheckbox();
    void clickFrdText();

    TabIndex tab_ = kFriends;
    engine::Ref<PagedLayerSwitcher> pages_;
    engine::WeakRef<engine::Node> redTip_;
};
