#pragma once

#include "engine/ui/Widget.h"

/// One card of the generals list.
class GeneralItemWidget : public engine::Widget {
public:
    /// Reveals a general whom the player has gained, on the running scene. Closing the reveal posts "jinang_ten_show".
    static void bofangDonghua(int generalCode, int grade, int z);
};
