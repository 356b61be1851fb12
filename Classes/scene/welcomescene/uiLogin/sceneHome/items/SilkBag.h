#pragma once

#include "engine/ui/Widget.h"

// What the silk-bag window and its two reveals share.

enum SilkBagKind { kNoBag = -1, kOrdinaryBag = 1, kAdvancedBag = 2 };

/// Shows the bag of that kind with light pouring out of it.
void showOpenedBag(engine::ImageView* image, int bagKind);
