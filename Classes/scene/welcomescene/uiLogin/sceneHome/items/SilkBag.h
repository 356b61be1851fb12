#pragma once

#include "engine/ui/Widget.h"
#include "uiLogin/sceneHome/items/GiftItemInfo.h"

// What the silk-bag window and its two reveals share.

enum SilkBagKind { kNoBag = -1, kOrdinaryBag = 1, kAdvancedBag = 2 };

constexpr const char* kRevealLight = "jinnang_out_bg.png";

inline bool isGeneral(const GiftItemInfo& prize) { return prize.type == "general"; }

/// Shows the bag of that kind with light pouring out of it.
void showOpenedBag(engine::ImageView* image, int bagKind);
