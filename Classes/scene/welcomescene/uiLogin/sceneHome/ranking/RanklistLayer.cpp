/*
 * Shows four rankings as tabs over switched pages, with the player's own row for the chosen one.
 * updateData hides the pages and asks the server; the reply fills the own rows first, then hands
 * the rankings to the views and opens the prestige tab. Tabs, kLists, pages and own rows are all
 * indexed by RANKING_TYPE, so a change of order must be made in each of them.
 */
#include "uiLogin/sceneHome/ranking/RanklistLayer.h"

#include "game/Game.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/ranking/CTopListView.h"

using engine::Text;

namespace {

constexpr TabSwitch::Tab kTabs[] = {
    {"Button_WeiWang", "v1_paihang_weiwang_normal.png", "v1_paihang_weiwang_press.png", "ImageView_WeiWang"},
    {"Button_HuoYue", "v1_paihang_huoyue_normal.png", "v1_paihang_huoyue_press.png", "ImageView_HuoYue"},
    {"Button_CaiFu", "v1_paihang_caifu_normal.png", "v1_paihang_caifu_press.png", "ImageView_CaiFu"},
    {"Button_DaJie", "v1_paihang_dajie_normal.png", "v1_paihang_dajie_press.png", "ImageView_DaJie"},
};

/// By tab.
constexpr struct {
    // Differs from the tab's index: the prestige tab is 0 but its list is kind 3.
    int kind;  // of the server's list
    const char* title;
    std::int64_t (*ownValue)();
} kLists[] = {
    {3, "威望", []() -> std::int64_t { return role()->prestige; }},
    {2, "活跃分", []() -> std::int64_t { return role()->activity; }},
    {1, "财富", []() -> std::int64_t { return role()->getSliver(); }},
    {4, "打劫总值", [] { return role()->rob_score; }},
};

// Shown as the place of a player whose rank is 0.
constexpr int kUnranked = 1000;

}  // namespace

bool RanklistLayer::init() {
    engine::log("RanklistLayer");
    if (!loadLayout("Ranking.csb")) return false;
    initTabs(this, kTabs, {this, &RanklistLayer::switchBotton});
    initTabLayers();
    switchTab(kPrestige);
    return true;
}

void RanklistLayer::initTabLayers() {
    const auto content = find("content");
    pages_ = engine::LayerSwitcher::create();
    pages_->setSize(content->size());
    content->addChild(pages_);
    for (int type = 0; type < kRankings; ++type) {
        const auto view = CTopListView::create(content->size());
        view->getListView()->setTransitionImage(find("up"), find("down"));
        pages_->addLayer(view);
    }
}

// The cast holds because initTabLayers adds nothing but CTopListView pages, in the order of the
// types.
CTopListView* RanklistLayer::viewOf(int type) const { return static_cast<CTopListView*>(pages_->layer(type)); }

void RanklistLayer::updateData() {
    pages_->setVisible(false);
    WaitingLayer::showLayer();
    game()->getTopData({this, &RanklistLayer::NetCB_Fun});
}

void RanklistLayer::NetCB_Fun(engine::Node*, const FullMessage& reply) {
    WaitingLayer::closeLyaer();
    // Cleared before the reply is read, so a failed one leaves no figures of an earlier answer.
    // The pages then stay hidden.
    ownRows_ = {};
    const TopModule* rankings = game()->revGetTopData(reply);
    if (!rankings) return;
    for (int type = 0; type < kRankings; ++type) {
        const auto& list = kLists[type];
        const auto found = std::ranges::find(rankings->lists, list.kind, &TopInfo::kind);
        // Its own row stays empty, and the view finds no rows for that kind either.
        if (found == rankings->lists.end()) continue;
        // Who is on the list has one figure: that of the list.
        const auto listed = std::ranges::find(found->rows, role()->name, &LOAD_TOP::DOWN_DATA::name);
        // Kinds count from 1 and ownRanks from 0: wealth, kind 1, reads ownRanks[0], and robbery,
        // kind 4, reads ownRanks[3]. A player who isn't among the rows gets the value from his
        // role.
        ownRows_[type] = {role()->name, role()->level, rankings->ownRanks[list.kind - 1],
                          listed == found->rows.end() ? list.ownValue() : listed->value};
    }
    _updateTopListView(rankings);
}

void RanklistLayer::_updateTopListView(const TopModule* rankings) {
    for (int type = 0; type < kRankings; ++type) viewOf(type)->setData(rankings, kLists[type].kind);
    showTab(kPrestige);
    pages_->setVisible(true);
}

void RanklistLayer::showTab(RANKING_TYPE type) {
    // The own row, the title and the tab are set even when the page stays the same, since a new
    // reply may have changed the figures.
    if (type != pages_->currentLayer()) pages_->switchTo(type);
    switchMyData(type);
    find<Text>("weiWang")->setText(kLists[type].title);
    switchTab(type);
}

void RanklistLayer::switchMyData(RANKING_TYPE type) {
    const MY_RANKING_DATA& row = ownRows_[type];
    const auto own = find("own");
    own->setVisible(true);
    own->find<Text>("mingCi")->setText(std::to_string(row.rank != 0 ? row.rank : kUnranked));
    own->find<Text>("Label_PlayerName_My")->setText(row.name);
    own->find<Text>("lv")->setText(std::to_string(row.level));
    own->find<Text>("LabelAtlas_WeiWangValue_My")->setText(std::to_string(row.value));
}
