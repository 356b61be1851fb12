/*
 * Shows one place of a ranking from a layout loaded once. The widget is filled again for other
 * ranks as lists change, so initItem sets trophy and number both ways each time.
 */
#include "uiLogin/sceneHome/ranking/RankItemWidget.h"

#include <algorithm>

#include "base/Format.h"
#include "engine/ui/Layout.h"
#include "uiCommon/control/TextEffect.h"

using engine::ImageView;
using engine::Text;

namespace {
constexpr int kTrophies = 3;
constexpr const char* kValue = "LabelAtlas_WeiWangValue_My_0";
}  // namespace

bool RankItemWidget::initControl() {
    const auto layout = engine::loadLayout("Ranking_Item.csb");
    if (!layout) return false;
    addChild(layout);
    setSize(find("Ranking_Item")->size());
    for (const char* name : {"Label_PlayerName", "lv", kValue})
        TextEffect::caption(find<Text>(name), TextEffect::kLight);
    return true;
}

// Rank 2 shows trophy 02 on background 2 and hides the number. Rank 7 shows the number 7 and, by
// min(7, 4), background 4, which the places from the fourth on share.
void RankItemWidget::initItem(int rank, const LOAD_TOP::DOWN_DATA& row) {
    const bool hasTrophy = rank <= kTrophies;
    const auto trophy = find<ImageView>("ImageView_MingCi_0");
    trophy->setVisible(hasTrophy);
    if (hasTrophy) trophy->setPicture(strFormat("v1_paihang_jiangbei_0%d.png", rank));
    const auto number = find<Text>("Label_MingCi_0");
    number->setVisible(!hasTrophy);
    number->setText(std::to_string(rank));
    find<ImageView>("bg")->setPicture(strFormat("listv1_paihang_list%d.png", std::min(rank, kTrophies + 1)));
    find<Text>("Label_PlayerName")->setText(row.name);
    find<Text>("lv")->setText(std::to_string(row.level));
    find<Text>(kValue)->setText(std::to_string(row.value));
}
