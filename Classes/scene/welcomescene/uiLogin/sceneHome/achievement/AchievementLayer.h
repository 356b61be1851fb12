#pragma once

#include <string>

#include "game/NotBuilt.h"
#include "uiCommon/control/myListView.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// A tab of the achievement window: the list of one kind. Stand-in: an empty list.
class AchievementDataLayer : public engine::Layer {
public:
    virtual void updateListViewData(int /*kind*/) {}
    CMyListView* getListView() const { return nullptr; }
    /// The claim button's look when its reward has just become ready.
    static void runGetRewardBtnAction(engine::Widget*) {}
    /// The picture of a reward item, empty when it has none.
    static std::string _getRewardImageName(int /*type*/, int /*code*/) { return {}; }
};

/// Achievements, daily tasks and activities. Stand-in: an empty window.
class AchievementLayer : public UIModelLayer {
public:
    static engine::Ref<AchievementLayer> create() { return cached("AchievementLayer", &AchievementLayer::init); }
    /// The window, or null when it hasn't been built.
    static AchievementLayer* getThis() {
        return static_cast<AchievementLayer*>(markAsPrestrainLayer("AchievementLayer"));
    }
    /// The tab that the next `create` opens: 1 daily tasks, 2 achievements, 3 activities.
    static void switchTab(int) {}
    /// Reports how many generals and friends there are.
    static void NotifyUpdateProgress() { notBuilt("AchievementLayer::NotifyUpdateProgress"); }

private:
    bool init() { return loadLayout("emptyWindow.csb"); }
};
