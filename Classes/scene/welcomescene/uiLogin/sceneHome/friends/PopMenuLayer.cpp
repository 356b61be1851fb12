#include "uiLogin/sceneHome/friends/PopMenuLayer.h"

#include "uiCommon/control/TextEffect.h"
#include "uiLogin/sceneHome/friends/FriendItem.h"

bool PopMenuLayer::init(FriendItem* owner) {
    static constexpr struct {
        const char* button;
        const char* caption;
        void (FriendItem::*action)();
    } kEntries[] = {
        {"TextButton_Fight", "fight", &FriendItem::learnFrom},
        {"TextButton_SendMsg", "send", &FriendItem::sendSMS},
        {"TextButton_Delete", "delete", &FriendItem::delFriend},
    };
    if (!loadLayout("friendsMenu.csb")) return false;
    showMengLayer(false);
    const engine::Size size = find("Panel_FriendsMenu")->size();
    setCanTouchRect({0, 0, size.width, size.height});
    for (const auto& entry : kEntries) {
        TextEffect::caption(find<engine::Text>(entry.caption), TextEffect::kBold);
        const auto choose = [this, action = engine::Callback<>(owner, entry.action)](engine::Widget*) {
            showMenu(false);
            action();
        };
        ::onReleased(find<engine::Widget>(entry.button), {this, choose});
    }
    return true;
}

void PopMenuLayer::onTouchEnded(const engine::Touch& touch) {
    if (!isTouchInLayerInside(touch)) showMenu(false);
}
