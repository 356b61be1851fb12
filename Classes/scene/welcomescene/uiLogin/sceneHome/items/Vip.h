#pragma once

#include <string>

#include "data/ChaptersInfo.h"
#include "engine/ui/Widget.h"
#include "tool/MouthCfgUtils.h"

// What the VIP window, its rows and the recharge window share.

constexpr int kHighestVipLevel = 15;

/// The kinds of claim, as the server numbers them; they are the VIP window's tabs, too.
enum VipGift { kLevelGift = 1, kWeekGift = 2, kMonthCardGift = 3, kFirstRechargeGift = 4 };
enum VipGiftState { kGiftLocked = -1, kGiftClaimed = 0, kGiftClaimable = 1 };

/// Claims a gift under the busy overlay, tells the player how it went, and books it. `onFailed` may run before this
/// returns.
void claimVipGift(VipGift gift, int level, const engine::Callback<>& onFailed);

/// The month card of a player who has bought that many.
MouthCfgInfo monthCardAfter(int cardsBought);

/// Fills a slot of "frame", "icon", "frameBg" and "count", whatever it showed before.
void showPrizeSlot(engine::Node* slot, const Zhanlipin& prize);

/// Sets the text of that name below the node, with a black outline.
void writeOutlined(const engine::Node* parent, std::string_view name, const std::string& text);
