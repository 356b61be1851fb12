#pragma once

#include "base/ItemCode.h"
#include "data/ChaptersInfo.h"
#include "engine/ui/Widget.h"

// Icon, quality frame and fragment badge of whatever a player can own. Widgets may be null, and may be filled as often
// as needed.

/// A thing of the bag; a fragment is its general's portrait with a badge. False when there is no such picture: the icon
/// stays as it is then.
bool showItem(int itemCode, engine::ImageView* icon, engine::ImageView* frame = nullptr);
/// The same for a reward, which may be money too.
bool showReward(const Zhanlipin& item, engine::ImageView* icon, engine::ImageView* frame = nullptr);
/// The mark of a fragment in the upper left corner of a portrait.
void showFragmentBadge(engine::ImageView* icon, bool shown = true, float scale = 0.5f);
