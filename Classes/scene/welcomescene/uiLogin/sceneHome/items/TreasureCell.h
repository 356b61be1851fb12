#pragma once

#include "data/StoreModule.h"
#include "engine/ui/Widget.h"
#include "game/Game.h"

/// One offer of gold for money. Its tag is its place among the offers, and is set before it is filled.
class TreasureCell : public engine::Widget {
public:
    static engine::Ref<TreasureCell> create();
    /// Keeps a copy.
    void setInfo(const CommodityDetails& offer);
    /// Makes it the placeholder for offers to come.
    void setWaitLayer();
    /// Has the server open an order, then starts the channel's payment of it. No tap does this yet.
    void showExchangeGoodLayer();

private:
    bool init();
    void clickCell(engine::Widget*, engine::TouchCode code);
    void NetCB_BuyFun(engine::Node*, const FullMessage& reply);
    int goldOfProduct() const;

    CommodityDetails offer_;
};
