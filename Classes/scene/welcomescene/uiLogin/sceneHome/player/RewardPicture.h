#pragma once

#include "data/ChaptersInfo.h"
#include "engine/ui/Widget.h"

/// Shows what a reward is: a general's portrait, money, or a thing of the bag. The frame tells its quality.
void showReward(const Zhanlipin& item, engine::ImageView* icon, engine::ImageView* frame);

/// Marks a portrait as that of a fragment, once.
void addFragmentBadge(engine::ImageView* icon);
