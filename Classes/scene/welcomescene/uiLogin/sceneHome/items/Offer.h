#pragma once

#include "game/Game.h"

// What the windows that sell know about the offers of the shop.

constexpr const char* kPropsTab = "道具类";

enum Currency { kCurrencySilver = 1, kCurrencyGold = 2 };

/// Screens know only the first way to pay. Price 0 in no currency when there is none.
inline STORE_DATA::PAYMENT paymentOf(const CommodityDetails& offer) {
    return offer.payments.empty() ? STORE_DATA::PAYMENT{} : offer.payments.front();
}

/// What is special about an offer; bits.
enum BuyType { kDiscounted = 1, kLimitedTime = 2, kLimitedCount = 4 };

inline int getBuyType(const CommodityDetails& offer) {
    constexpr int kFullPrice = 10;  // discounts are tenths
    const bool discounted = paymentOf(offer).discount != kFullPrice;
    return (discounted ? kDiscounted : 0) | (offer.limitTime != 0 ? kLimitedTime : 0) |
           (offer.dailyLimit != 0 ? kLimitedCount : 0);
}

/// The offers of the shop's tabs of that name, as the data store holds them now.
inline std::vector<CommodityDetails> offersOf(const std::string& tabName) {
    std::vector<CommodityDetails> offers;
    for (const Commodity& tab : game()->getStoreData()->tabs) {
        if (tab.name == tabName) offers.insert(offers.end(), tab.details.begin(), tab.details.end());
    }
    return offers;
}

/// How many of it the player has bought today.
inline int boughtToday(const CommodityDetails& offer) {
    const BuyRecordSearchModule* record = findKey(game()->getBuyRecord(), static_cast<int>(offer.id));
    return record ? record->count : 0;
}

constexpr const char* kGoldPicture = "v1_shop_caibao.png";
constexpr const char* kSilverPicture = "v1_shop_wujiang_xiaoyinbi.png";
