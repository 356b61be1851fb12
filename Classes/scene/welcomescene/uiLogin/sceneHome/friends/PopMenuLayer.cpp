/*
 * Wires the three text buttons of a friend's menu to the row that owns it: each handler hides the
 * menu first and then calls the matching action of that row.
 */
#include "uiLogin/sceneHome/friends/PopMenuLayer.h"

#include "uiCommon/control/TextEffect.h"
#include "uiLogin/sceneHome/friends/FriendItem.h"

bool PopMenuLayer::init(FriendItem* owner) {
    if (!loadLayout("friendsMenu.csb")) return false;
    // Kept as a bare pointer that the handlers use unchecked, so the menu must not outlive its
    // row.
    owner_ = owner;
    showMengLayer(false);
    const engine::Size size = find("Panel_FriendsMenu")->size();
    setCanTouchRect({0, 0, size.width, size.height});
    for (const char* name : {"fight", "send", "delete"})
        TextEffect::caption(find<engine::Text>(name), TextEffect::kBold);
    onReleased("TextButton_Fight", &PopMenuLayer::touchDownLearnFromAction);
    onReleased("TextButton_SendMsg", &PopMenuLayer::touchDownSendSmsAction);
    onReleased("TextButton_Delete", &PopMenuLayer::touchDownDelFriendAction);
    return true;
}

void PopMenuLayer::touchDownLearnFromAction() {
    showMenu(false);
    owner_->learnFrom();
}

void PopMenuLayer::touchDownSendSmsAction() {
    showMenu(false);
    owner_->sendSMS();
}

void PopMenuLayer::touchDownDelFriendAction() {
    showMenu(false);
    owner_->delFriend();
}

void PopMenuLayer::onTouchEnded(const engine::Touch& touch) {
    if (!isTouchInLayerInside(touch)) showMenu(false);
}
