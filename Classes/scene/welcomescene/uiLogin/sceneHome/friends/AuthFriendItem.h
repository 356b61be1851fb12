#pragma once

#include "net/Message.h"
#include "uiCommon/modelwindow/Screen.h"
#include "uiLogin/sceneHome/friends/FriendRow.h"

/// A player who asks to be a friend, and the two answers.
class AuthFriendItem : public FriendRow {
public:
    static engine::Ref<AuthFriendItem> create(const FriendsModule& player) {
        return built(&AuthFriendItem::initCtrol, player);
    }

private:
    bool initCtrol(const FriendsModule& player);
    void touchDownAuthFriendAction();
    static void addFriendCallback(const FriendsModule& player, const FullMessage& reply);
    /// Refuses, without waiting for the server.
    void touchDownDelFriendAction();
};

/// The pages of requests, four on each.
struct AuthFriendLayer {
    static engine::Ref<engine::Layer> createPagesLayer(const PageHandler& onTurned, const FriendMap& requests,
                                                       engine::Size size) {
        return createFriendPages(requests, size, 1, "暂无消息", onTurned, AuthFriendItem::create);
    }
};
