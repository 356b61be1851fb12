/*
 * Fills up to five slots with random players from the game's recommendations who are not friends
 * yet, and sends friend requests either to them or to a typed name. Both ways end in `ask`, whose
 * reply goes to one static callback. The index in `chosen_`, the slot's number and the tag of its
 * button are the same value, so a tap leads straight back to the player shown. A refresh empties
 * `chosen_` and draws again, while `asked` keeps a slot from being sent twice.
 */
#include "uiLogin/sceneHome/friends/AddFriendView.h"

#include <algorithm>
#include <set>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "engine/ui/Layout.h"
#include "game/Game.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/friends/FriendRow.h"

using engine::Text;
using engine::Widget;

namespace {
constexpr int kSlots = 5;
constexpr int kAskedBefore = 1017;  // a status
}  // namespace

bool AddFriendView::init() {
    const auto layout = engine::loadLayout("friend_add.csb");
    if (!layout) return false;
    addChild(layout);
    initTextEffects();
    find<engine::TextField>("TextField_10")->setFocused(true);
    onReleased(find<Widget>("add"), {this, &AddFriendView::touchDownAction});
    onReleased(find<Widget>("refresh"), {this, &AddFriendView::queryReFriInfo});
    onReleased(find<Widget>("addAll"), {this, &AddFriendView::addAllFriend});
    for (int i = 0; i < kSlots; ++i) {
        const auto button = slotOf(i)->find<Widget>("add");
        // The tag is how `addFriend` learns which entry of `chosen_` was tapped.
        button->setTag(i);
        onReleased(button, {this, &AddFriendView::addFriend});
    }
    getReFriend();
    return true;
}

void AddFriendView::initTextEffects() {
    for (const char* button : {"add", "addAll"}) TextEffect::caption(find(button)->find<Text>("Label_12"));
    TextEffect::caption(find<Text>("shuaxin"));
    TextEffect::textAddStroke(find<Text>("tianjiahaoyou"), {78, 39, 11}, TextEffect::kMedium, 2);
    for (int i = 0; i < kSlots; ++i) {
        TextEffect::textAddStroke(slotOf(i)->find<Text>("lv"), {0, 0, 0}, TextEffect::kLight, 2);
        TextEffect::caption(slotOf(i)->find<Text>("jiahaoyou"));
    }
}

// --- Recommended players ---

engine::Found<Widget> AddFriendView::slotOf(int index) const { return find<Widget>(strFormat("player%d", index + 1)); }

void AddFriendView::queryReFriInfo() {
    // Without this the draw would find the slots taken and change nothing, as `getReFriend` only
    // fills up to five.
    chosen_.clear();
    getReFriend();
}

// `left` holds the ids that may still be drawn. A draw counts only if its id can be erased from
// there, so friends and players already drawn are passed over and the loop tries again. With 8
// recommended players of whom 5 are friends, `left` starts with 3 ids and the loop ends after 3
// hits, leaving two slots empty. With no recommendations it never runs, so the empty list is not
// indexed.
void AddFriendView::getReFriend() {
    const std::vector<FriendsModule>& players = game()->getReFriModule();
    std::set<std::uint64_t> left;
    for (const FriendsModule& player : players) {
        if (!game()->getFriends().contains(player.roleId)) left.insert(player.roleId);
    }
    while (!left.empty() && std::ssize(chosen_) < kSlots) {
        const FriendsModule& drawn = players[GlobalFunction::randomNumber(0, static_cast<int>(players.size()))];
        // The slot keeps a copy of the record, so it does not depend on the list of
        // recommendations afterwards.
        if (left.erase(drawn.roleId)) chosen_.push_back({drawn});
    }
    initReFriendInfo();
}

// Slots beyond the end of `chosen_` are hidden, and the others go back to the state of not being
// asked, which undoes what `showAsked` did to them before a refresh.
void AddFriendView::initReFriendInfo() {
    for (int i = 0; i < kSlots; ++i) {
        const auto slot = slotOf(i);
        const bool isTaken = i < std::ssize(chosen_);
        slot->setVisible(isTaken);
        if (!isTaken) continue;
        const FriendsModule& player = chosen_[i].player;
        GlobalFunction::setHeadPic(slot->find<Widget>("avatar"), player.sex == 1 ? 1 : 2);
        slot->find<Text>("mingzi")->setText(player.name);
        slot->find<Text>("lv")->setText(std::to_string(player.level));
        showAsked(i, false);
    }
    enableAddAll(!chosen_.empty());
}

void AddFriendView::showAsked(int slot, bool asked) {
    const auto button = slotOf(slot)->find<Widget>("add");
    button->setTouchEnabled(!asked);
    button->setBright(!asked);
    const auto caption = button->find<Text>("jiahaoyou");
    caption->setText(asked ? "已添加" : "加为好友");
    caption->setColor(asked ? engine::Color{73, 39, 10} : engine::Color{0, 0, 0});
}

void AddFriendView::enableAddAll(bool enabled) {
    const auto button = find<Widget>("addAll");
    button->setTouchEnabled(enabled);
    button->setColor(enabled ? engine::Color{255, 255, 255} : engine::Color{166, 166, 166});
}

// --- Asking ---

void AddFriendView::touchDownAction() {
    // The checks that need no server come first, so the waiting layer appears only when a request
    // really goes out; the reply takes it away again.
    if (!hasRoomForFriend()) return;
    const std::string name = find<engine::TextField>("TextField_10")->text();
    if (name.empty()) return GlobalFunction::showMsg("请输入好友名称");
    if (name == role()->name) return GlobalFunction::showMsg("不能添加自己为好友");
    if (std::ranges::any_of(game()->getFriends(), [&](const auto& entry) { return entry.second->name == name; })) {
        return GlobalFunction::showMsg("此好友已经添加！");
    }
    WaitingLayer::showLayer();
    ask(name);
}

void AddFriendView::addFriend(Widget* button) {
    // The tag is checked against `chosen_` before it serves as an index, since fewer than five
    // players may have been drawn.
    if (button->tag() < std::ssize(chosen_) && hasRoomForFriend()) askRecommended(button->tag());
}

void AddFriendView::addAllFriend() {
    if (!hasRoomForFriend()) return;
    // The button stays off until the next refresh, when `initReFriendInfo` turns it on again if
    // somebody was drawn.
    enableAddAll(false);
    for (int slot = 0; slot < std::ssize(chosen_); ++slot) askRecommended(slot);
}

void AddFriendView::askRecommended(int slot) {
    // Sets the mark and reads its old value in one step. If slot 2 was asked by its own button,
    // "addAll" skips it and sends only the others.
    if (std::exchange(chosen_[slot].asked, true)) return;
    showAsked(slot, true);
    game()->delReFriModule(chosen_[slot].player.roleId);
    ask(chosen_[slot].player.name);
}

void AddFriendView::ask(const std::string& name) {
    game()->applyAddFriend(game()->getGameRoleID(), name, {game(), &addFriendCallback});
}

// Static and bound to the game object, so it uses nothing of this view. It also serves the
// recommended players, for whom no waiting layer was opened here.
void AddFriendView::addFriendCallback(engine::Node*, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    // A request that was already pending has its own text; other failures get the general one for
    // their status.
    GlobalFunction::showMsg(GlobalFunction::isMsgSuccess(reply.status) ? "你已向对方发送互加好友请求"
                            : reply.status == kAskedBefore             ? "您已在对方好友申请列表中"
                                                                       : GlobalFunction::getMsgCode(reply.status));
}
