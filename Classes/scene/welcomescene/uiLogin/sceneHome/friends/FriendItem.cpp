/*
 * Adds a menu to a friend's row, and carries out what can be done with that friend: sparring,
 * writing a mail or ending the friendship. The menu is built on the first tap and reused from then
 * on.
 */
#include "uiLogin/sceneHome/friends/FriendItem.h"

#include "base/GlobalFunction.h"
#include "engine/core/Director.h"
#include "game/Game.h"
#include "scene/warscene/WarScene.h"
#include "uiLogin/sceneHome/friends/PopMenuLayer.h"
#include "uiLogin/sceneHome/mail/CMailSendLayer.h"

namespace {
/// The z of the next row that opens its menu, which has to lie over the other rows.
int gMenuTag = 8;
}  // namespace

bool FriendItem::initCtrol(const FriendsModule& player) {
    if (!init("friend_item.csb", player, 1)) return false;
    // The base class passes the sex on as it is; here a value other than 1 gets portrait 2.
    if (player.sex != 1) GlobalFunction::setHeadPic(find<Widget>("avatar"), 2);
    ::onReleased(find<Widget>("item"), {this, &FriendItem::showPopMenu});
    return true;
}

void FriendItem::showPopMenu() {
    setZ(gMenuTag++);
    if (!menu_) {
        const auto menu = PopMenuLayer::create(this);
        if (!menu) return;
        // A page holds eight rows, so the remainder is the place on the page. Tag 13 gives 5 and
        // the menu sits at 20; tag 9 gives 1 and it sits at -180.
        const bool upwards = tag() % 8 >= 4;
        menu->setPosition(size().width / 2, upwards ? 20 : -180);
        addChild(menu);
        menu_ = menu;
    }
    menu_->showMenu(true);
}

void FriendItem::learnFrom() {
    if (const auto spar = WarScene::scene(WAR_TYPE_SPAR, static_cast<std::int64_t>(player().roleId), 0, 0, 0))
        engine::Director::instance().push(spar);
}

void FriendItem::sendSMS() {
    if (const auto form = CMailSendLayer::create(player().roleId, player().name))
        engine::Director::instance().scene()->addChild(form);
}

void FriendItem::delFriend() {
    game()->deleteFriend(player().roleId, {game(), &GameService::recvAuthInfo});
    store()->deleFriend(player().roleId);
    // Comes last, since the window removes this row in response.
    announceChange();
}
