#pragma once

#include "engine/ui/Widget.h"

/// Sets a pair of arrows up for the page on view: each blinks while there is a page on its side and is hidden
/// otherwise. `onTurn` hears -1 or +1 when one is released. Called again after every turn, and whenever a kept window
/// opens anew.
///     showPageArrows(left, right, page > 0, page < last, {this, &RechargeLayer::turnPage});
void showPageArrows(engine::Widget* left, engine::Widget* right, bool hasPrevious, bool hasNext,
                    const engine::Callback<int>& onTurn);
