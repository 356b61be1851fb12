#pragma once

#include <vector>

#include "game/GameRecords.h"
#include "uiCommon/control/myListView.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// One battle of a sweep: its experience, its silver and its drops.
class OnKeyClearFubenItem : public engine::Widget {
public:
    static engine::Ref<OnKeyClearFubenItem> create() { return engine::make<OnKeyClearFubenItem>(); }
    void setWidgetRoot(engine::Widget* root);
    void setItemInfo(int battleNumber, std::vector<AchievementReward::VecData> entries);
    /// In Chinese numerals, up to 99.
    static std::string _getNumerString(int number);
};

/// What a sweep has brought. Add the battles, then let `updateData` size the window.
class OneKeyClearFubenLayer : public UIModelLayer {
public:
    static engine::Ref<OneKeyClearFubenLayer> create() { return built(&OneKeyClearFubenLayer::init); }
    void addReward(const std::vector<AchievementReward::VecData>& entries);
    void updateData() override;

private:
    bool init();

    engine::Found<CMyListView> list_;
    float rowHeight_ = 0;  // the list's, as loaded
    engine::Size backgroundSize_;
};
