#pragma once

#include <vector>

#include "uiCommon/control/TabSwitch.h"
#include "uiCommon/modelwindow/UIModelLayer.h"
#include "uiLogin/sceneHome/achievement/AchievementDataLayer.h"

/// Daily tasks, achievements and activities: what is to be done for them, and their rewards.
class AchievementLayer : public UIModelLayer, public TabSwitch {
public:
    static engine::Ref<AchievementLayer> create() { return cached("AchievementLayer", &AchievementLayer::init); }
    /// The window, or null when it hasn't been built.
    static AchievementLayer* getThis() {
        return static_cast<AchievementLayer*>(markAsPrestrainLayer("AchievementLayer"));
    }
    /// The tab that the next `create` opens: 1 daily tasks, 2 achievements, 3 activities.
    static void switchTab(int kind) { typeAchievement_ = kind; }
    /// Counts anew what the store tells: generals, friends, cleared chapters, and whether all chests are taken.
    static void NotifyUpdateProgress();

    void updateData() override;
    void updateLayer(int kind) { tabs_[kind - 1]->updateListViewData(); }
    /// The red dots of tabs where something can be claimed.
    void updateRedPrompt();

private:
    bool init();
    void initTabSwitch();
    void initPageManager();
    void openTab(int index);
    /// The guide's press on a tab.
    void switchButton(engine::Widget* sender, engine::TouchCode code);
    void showGuideLayer();

    engine::Ref<engine::LayerSwitcher> pages_;
    std::vector<engine::Ref<AchievementDataLayer>> tabs_;
    static int typeAchievement_;
};
