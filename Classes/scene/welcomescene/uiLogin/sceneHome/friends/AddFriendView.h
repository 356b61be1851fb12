#pragma once

#include <string>
#include <vector>

#include "game/GameRecords.h"
#include "net/Message.h"
#include "uiCommon/modelwindow/Screen.h"

/// Asks players to be friends: one whose name is typed, or some of those whom the server recommended at the log-in.
class AddFriendView : public engine::Layer {
public:
    static engine::Ref<AddFriendView> create() { return built(&AddFriendView::init); }

private:
    bool init();
    void initTextEffects();
    engine::Found<engine::Widget> slotOf(int index) const;
    /// Draws the players anew, on this device.
    void queryReFriInfo();
    void getReFriend();
    void initReFriendInfo();
    void showAsked(int slot, bool asked);
    void enableAddAll(bool enabled);

    /// Asks by the typed name.
    void touchDownAction();
    void addFriend(engine::Widget* button);
    void addAllFriend();
    void askRecommended(int slot);
    void ask(const std::string& name);
    static void addFriendCallback(engine::Node*, const FullMessage& reply);

    struct ReFriendPlayer {
        FriendsModule player;
        bool asked = false;
    };
    std::vector<ReFriendPlayer> chosen_;  // by slot
};
