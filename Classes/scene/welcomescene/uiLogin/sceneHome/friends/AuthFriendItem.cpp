/*
 * Shows one friend request and sends the player's answer, 1 to accept and 0 to refuse. Accepting
 * changes the local lists only once the server agrees, whereas refusing changes them at once. Both
 * then announce the change, upon which the friends window replaces its rows.
 */
#include "uiLogin/sceneHome/friends/AuthFriendItem.h"

#include "base/GlobalFunction.h"
#include "game/Game.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/WaitingLayer.h"

bool AuthFriendItem::initCtrol(const FriendsModule& player) {
    if (!init("friend_item_confirm.csb", player, 2)) return false;
    for (const char* name : {"confirm", "cancel"}) TextEffect::caption(find<engine::Text>(name), TextEffect::kBold);
    ::onReleased(find<Widget>("btn_confirm"), {this, &AuthFriendItem::touchDownAuthFriendAction});
    ::onReleased(find<Widget>("btn_cancel"), {this, &AuthFriendItem::touchDownDelFriendAction});
    return true;
}

void AuthFriendItem::touchDownAuthFriendAction() {
    if (!hasRoomForFriend()) return;
    WaitingLayer::showLayer();
    // The lambda holds a copy of the asker, not the row, which may be gone when the reply comes.
    const auto done = [asker = player()](engine::Node*, const FullMessage& reply) { addFriendCallback(asker, reply); };
    game()->confirmFriendVerify(player().roleId, 1, {game(), done});
}

void AuthFriendItem::addFriendCallback(const FriendsModule& player, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    if (!GlobalFunction::isMsgSuccess(reply.status))
        return GlobalFunction::showMsg(GlobalFunction::getMsgCode(reply.status));
    // Both lists must be right before the announcement, because the window rebuilds its pages from
    // them. After a failure the request stays, to be answered again.
    store()->addFriend(player);
    store()->deleNeedConfirmFriend(player.roleId);
    announceChange();
    GlobalFunction::showMsg("已成功加为小伙伴");
}

void AuthFriendItem::touchDownDelFriendAction() {
    store()->deleNeedConfirmFriend(player().roleId);
    game()->confirmFriendVerify(player().roleId, 0, {game(), &GameService::recvAuthInfo});
    announceChange();
}
