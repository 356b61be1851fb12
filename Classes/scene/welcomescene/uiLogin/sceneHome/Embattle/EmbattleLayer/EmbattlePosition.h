#pragma once

#include <string>

#include "engine/ui/Widget.h"

class GeneralWarSprite;

enum POSITION_TYPE { POSITION_NORMAL = 1, POSITION_SELECTED = 2 };

/// One of the nine cells of the formation editor's grid.
struct EmbattlePosition {
    engine::Found<engine::Widget> node;         // in the editor's layout
    engine::WeakRef<GeneralWarSprite> general;  // who stands on it
    int number = 0;                             // 1 to 9

    /// Switches the cell's highlight on or off.
    void setPositionType(POSITION_TYPE type);
    /// Its depth: "hou" (back), "zhong" (middle) or "qian" (front).
    std::string getPointResKeyName() const;
};
