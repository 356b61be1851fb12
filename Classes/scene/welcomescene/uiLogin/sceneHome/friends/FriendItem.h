#pragma once

#include "uiCommon/modelwindow/Screen.h"
#include "uiLogin/sceneHome/friends/FriendRow.h"

class PopMenuLayer;

/// A friend in the list; a tap opens his menu. Its tag is its place in the list.
class FriendItem : public FriendRow {
public:
    static engine::Ref<FriendItem> create(const FriendsModule& player) { return built(&FriendItem::initCtrol, player); }
    /// Spars with him.
    void learnFrom();
    void sendSMS();
    /// At once, whatever the server will say.
    void delFriend();

private:
    bool initCtrol(const FriendsModule& player);
    void showPopMenu();

    PopMenuLayer* menu_ = nullptr;  // a child, from the first tap on
};

/// The pages of friends, eight on each.
struct FriendListLayer {
    static engine::Ref<engine::Layer> createPagesLayer(const PageHandler& onTurned, const FriendMap& friends,
                                                       engine::Size size) {
        return createFriendPages(friends, size, 2, "暂无好友", onTurned, FriendItem::create);
    }
};
