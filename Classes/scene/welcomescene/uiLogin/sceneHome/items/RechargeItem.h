#pragma once

#include "data/StoreModule.h"
#include "engine/ui/Widget.h"

/// One offer of the recharge window: a month card or an amount of gold.
class RechargeItem : public engine::Widget {
public:
    static engine::Ref<RechargeItem> create();
    /// `picture` is the number of its treasure picture; `treasure` tells gold from a month card.
    void setInfo(const CommodityDetails& offer, int picture, bool treasure);
    /// The badge of double gold, until the first purchase of the day.
    void showBadge();
    /// Starts its glitter anew.
    void loadCzAction();

private:
    bool init();
    void clickCell(engine::Widget*, engine::TouchCode code);

    CommodityDetails offer_;
};
