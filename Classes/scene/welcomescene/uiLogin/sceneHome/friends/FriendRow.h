#pragma once

#include <functional>
#include <map>

#include "engine/ui/Scroll.h"
#include "game/GameRecords.h"

// What the lists of friends and of requests share.

using FriendMap = std::map<std::uint64_t, FriendsModule*>;
using PageHandler = engine::Callback<engine::PageView*>;

/// A player's portrait, level and name.
class FriendRow : public engine::Widget {
protected:
    /// False when the layout is missing.
    bool init(const char* layout, const FriendsModule& player, float nameOutline);
    const FriendsModule& player() const { return player_; }
    /// The friends window builds its lists anew, so this row goes.
    static void announceChange();

private:
    FriendsModule player_;
};

/// A layer with a page view that has a row for each player, in four lines a page, or with the prompt when there is
/// none.
engine::Ref<engine::Layer> createFriendPages(
    const FriendMap& players, engine::Size size, int columns, const char* emptyPrompt, const PageHandler& onTurned,
    const std::function<engine::Ref<engine::Widget>(const FriendsModule&)>& createRow);

int friendLimit();
/// Tells the player when he can have no more friends.
bool hasRoomForFriend();
