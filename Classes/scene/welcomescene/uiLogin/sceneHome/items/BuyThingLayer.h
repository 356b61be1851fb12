#pragma once

#include "data/StoreModule.h"
#include "game/Game.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// Buys up to 99 of one offer of the shop. After a purchase it posts `news::kBought`, `news::kBoughtForWar` and
/// `news::kBoughtForRobbery`, and closes.
class BuyThingLayer : public UIModelLayer {
public:
    /// Opens the shop's offer of that item on the running scene, or says that there is none.
    static void BuyPropWithCode(int itemCode);
    /// Keeps a copy of the offer. Null without one, or for one that names no price.
    static engine::Ref<BuyThingLayer> create(const CommodityDetails* offer) {
        return offer ? built(&BuyThingLayer::init, *offer) : nullptr;
    }

private:
    bool init(const CommodityDetails& offer);
    void initControl();
    void initLimits();
    const STORE_DATA::PAYMENT& payment() const { return offer_.payments.front(); }
    bool costsGold() const;
    int discountedPrice() const;
    int remainingCount() const;
    float getRemainLimitTime() const;
    void LimitUpdate(float seconds);
    void addNumUpdate() { updateNumTxt(true); }
    void MinusNumUpdate() { updateNumTxt(false); }
    void updateNumTxt(bool up);
    void showCount();

    /// Why the purchase can't be made, or null.
    const char* refusal(std::int64_t cost) const;
    void clickBuyBtn();
    void NetCB_BuyFun(engine::Node*, const FullMessage& reply);
    static void addBuyCommodityNum(int commodityId, int count);

    CommodityDetails offer_;
    int buyType_ = 0;  // bits of `BuyType` that are in force
    float secondsLeft_ = 0;
    int count_ = 1;
};
