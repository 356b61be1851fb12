#pragma once

#include <vector>

#include "engine/ui/Widget.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// Congratulates on a new level: what it brings, and its gifts. Who gained several levels sees one window after the
/// other; any touch leads on.
class LevelUpGift : public UIModelLayer {
public:
    /// Opens the window when there is a level that the player hasn't been told of, and none is open.
    static void showLevelUpLayer();
    static engine::Ref<LevelUpGift> create() { return built(&LevelUpGift::init); }
    /// Lets stars twinkle, each slower than the one before.
    static void runStarAction(const std::vector<engine::Node*>& stars);
    /// Those of a layout, "shiningStar%d" for instance, counted from 1.
    static std::vector<engine::Node*> findStars(const engine::Node* layout, const char* nameFormat);

protected:
    bool onTouchBegan(const engine::Touch&) override { return true; }
    void onTouchEnded(const engine::Touch&) override;
    void onExit() override;

private:
    bool init();
    void upDateJson();
    void showRewards(int rewardCode);
    void levelAdd();
    static bool isDue();
    static void open();

    bool told_ = false;  // the role's last level shown has been raised
    static engine::WeakRef<LevelUpGift> shown_;
};
