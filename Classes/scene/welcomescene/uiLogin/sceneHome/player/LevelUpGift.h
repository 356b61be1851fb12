#pragma once

#include "game/NotBuilt.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// Congratulates on a new level and shows its gifts. Stand-in: shows nothing.
class LevelUpGift : public UIModelLayer {
public:
    /// Opens the window when there is a level that the player hasn't been told of.
    static void showLevelUpLayer() { notBuilt("LevelUpGift::showLevelUpLayer"); }
};
