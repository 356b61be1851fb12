/*
 * Runs the friends window with its three tabs: friends, adding, and requests. The two lists are
 * layers of one switcher, `pages_`, with friends at index 0 and requests at 1, while the adding
 * view lies in a separate node. Building the friends tab replaces the switcher, so it has to come
 * before the requests are added. When a row announces a change, both lists are built again from
 * the game's data and the current tab stays open.
 */
#include "uiLogin/sceneHome/friends/FriendsLayer.h"

#include <algorithm>
#include <cstdlib>

#include "base/Format.h"
#include "base/News.h"
#include "data/ConfigUtils.h"
#include "game/Game.h"
#include "uiLogin/sceneHome/friends/AddFriendView.h"
#include "uiLogin/sceneHome/friends/AuthFriendItem.h"
#include "uiLogin/sceneHome/friends/FriendItem.h"

using engine::CheckBox;
using engine::Text;

namespace {

constexpr TabSwitch::Tab kTabs[] = {
    {"tab1", "v1_friend_btn_liebiao_normal.png", "v1_friend_btn_liebiao_press.png"},
    {"tab2", "v1_friend_btn_tianjia_normal.png", "v1_friend_btn_tianjia_press.png"},
    {"tab3", "v1_friend_btn_yanzheng_normal.png", "v1_friend_btn_yanzheng_press.png"},
};
constexpr const char* kPrefersFriends = "ISFIRSTFRD";

// Also serves as a cheap test for change: `clickTabBtn` compares it with the label on show.
std::string friendCount() { return strFormat("%zu/%d", game()->getFriends().size(), friendLimit()); }

}  // namespace

bool FriendsLayer::frendVerification() { return !game()->getNeedConfirmFriends().empty(); }

bool FriendsLayer::init() {
    if (!loadLayout("friend.csb")) return false;
    if (frendVerification()) {
        const auto tab = find("tab3");
        const auto tip = engine::ImageView::create("v1_home_btn_tips.png");
        tip->setPosition(tab->size().width - 5, tab->size().height - 5);
        tab->addChild(tip, 100);
        redTip_ = tip;
    }
    once(this, &FriendsLayer::addUIData, 0.1f);
    engine::Notifications::instance().observe(this, &FriendsLayer::updateFriends, news::kFriendsChanged);
    return true;
}

void FriendsLayer::addUIData() {
    initControl();
    // First, because it creates `pages_`, which `showTab` needs. The requests wait until a tab is
    // clicked or a change is announced.
    initTabLayer(kFriends);
    initTabLayer(kAdd);
    showTab();
}

void FriendsLayer::initControl() {
    initTabs(this, kTabs, {this, &FriendsLayer::clickTabBtn});
    onReleased("CheckBox", &FriendsLayer::clickFrdCheckbox);
    onReleased("pipei", &FriendsLayer::clickFrdText);
    find<CheckBox>("CheckBox")
        ->setChecked(std::atoi(ConfigUtils::shareInstance()->getValue(kPrefersFriends).c_str()) == 1);
}

void FriendsLayer::beforeDraw() {
    // Checked before drawing, so the dot goes once the last request is answered, whichever way
    // that happened. Only `init` makes one, so later requests do not bring it back.
    if (redTip_ && !frendVerification()) redTip_->remove();
}

// --- Tabs and pages ---

void FriendsLayer::initTabLayer(TabIndex tab) {
    const auto content = find("content");
    const PageHandler onTurned{this, &FriendsLayer::pageViewEvent};
    if (tab == kFriends) {
        // The old switcher goes with the layers in it, which is why `updateFriends` adds the
        // requests again right afterwards.
        if (pages_) pages_->remove();
        pages_ = PagedLayerSwitcher::createWithLayer(
            FriendListLayer::createPagesLayer(onTurned, game()->getFriends(), content->size()));
        content->addChild(pages_);
        find<Text>("friendsValue")->setText(friendCount());
    } else if (tab == kRequests) {
        pages_->addLayer(AuthFriendLayer::createPagesLayer(onTurned, game()->getNeedConfirmFriends(), content->size()));
    } else if (const auto view = AddFriendView::create()) {
        find("addFriend")->addChild(view);
    }
}

void FriendsLayer::updateFriends() {
    initTabLayer(kFriends);
    initTabLayer(kRequests);
    showTab();
}

void FriendsLayer::clickTabBtn(engine::Widget* button) {
    // If the label says "11/50" and the game now has 12 friends, the lists are rebuilt, and
    // `updateFriends` shows the tab itself.
    tab_ = static_cast<TabIndex>(button->tag());
    // Somebody may have accepted meanwhile.
    if (tab_ == kFriends && find<Text>("friendsValue")->text() != friendCount()) return updateFriends();
    // Only now: requests that have come since the window opened still make it into the first look at them.
    if (pages_->getLayerPages() == 1) initTabLayer(kRequests);
    showTab();
}

void FriendsLayer::showTab() {
    // On the adding tab the switcher keeps its last list, merely hidden with "content".
    if (tab_ != kAdd) pages_->switchTo(tab_ == kFriends ? 0 : 1);
    find("addFriend")->setVisible(tab_ == kAdd);
    find("content")->setVisible(tab_ != kAdd);
    find("pagesValue")->setVisible(tab_ != kAdd);
    setPageInfo();
    switchTab(tab_);
}

void FriendsLayer::setPageInfo() {
    const auto view = pages_->find<engine::PageView>("pages");
    // Pages count from 0 in the view and from 1 in the text. An empty list has no page, but its
    // total is shown as 1.
    find<Text>("pagesValue")->setText(strFormat("第%d/%d页", view->currentPage() + 1, std::max(view->pageCount(), 1)));
}

// --- Opponents in the street ---

void FriendsLayer::clickFrdCheckbox() {
    // The box still has its old state when this runs, so the opposite is stored.
    const bool willBeChecked = !find<CheckBox>("CheckBox")->isChecked();
    ConfigUtils::shareInstance()->setValue(kPrefersFriends, willBeChecked ? "1" : "0");
}

void FriendsLayer::clickFrdText() {
    // A tap on the text does not turn the box, so that is done by hand, and only after saving.
    // From an unchecked box this stores "1" and then checks it; in the reverse order "0" would be
    // stored.
    clickFrdCheckbox();
    const auto box = find<CheckBox>("CheckBox");
    box->setChecked(!box->isChecked());
}
