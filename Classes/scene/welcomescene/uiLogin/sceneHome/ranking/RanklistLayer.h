#pragma once

#include <array>

#include "data/TopModule.h"
#include "engine/ui/Scroll.h"
#include "net/Message.h"
#include "uiCommon/control/TabSwitch.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

class CTopListView;

/// The four rankings, and below each the player's own place in it. There is one until log-out.
class RanklistLayer : public UIModelLayer, public TabSwitch {
public:
    /// Also the tabs, in their order.
    enum RANKING_TYPE { kPrestige, kActivity, kWealth, kRobbery, kRankings };

    static engine::Ref<RanklistLayer> create() { return cached("RanklistLayer", &RanklistLayer::init); }
    /// Asks the server; the lists hide until it has answered.
    void updateData() override;

private:
    /// The player's own row; empty for a list that has not come.
    struct MY_RANKING_DATA {
        std::string name;
        int level = 0;
        int rank = 0;  // 0: he has none
        std::int64_t value = 0;
    };

    bool init();
    void initTabLayers();
    CTopListView* viewOf(int type) const;
    void NetCB_Fun(engine::Node*, const FullMessage& reply);
    void _updateTopListView(const TopModule* rankings);
    void switchBotton(engine::Widget* button) { showTab(static_cast<RANKING_TYPE>(button->tag())); }
    void showTab(RANKING_TYPE type);
    void switchMyData(RANKING_TYPE type);

    engine::Ref<engine::LayerSwitcher> pages_;
    std::array<MY_RANKING_DATA, kRankings> ownRows_;  // as of the last reply
};
