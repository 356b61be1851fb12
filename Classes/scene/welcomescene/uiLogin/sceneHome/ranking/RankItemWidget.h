#pragma once

#include "game/GameRecords.h"
#include "uiCommon/modelwindow/Screen.h"

/// One place of a ranking; the first three get a trophy.
class RankItemWidget : public engine::Widget {
public:
    static engine::Ref<RankItemWidget> create() { return built(&RankItemWidget::initControl); }
    /// The rank counts from 1.
    void initItem(int rank, const LOAD_TOP::DOWN_DATA& row);

private:
    bool initControl();
};
