#pragma once

#include "game/Game.h"

// What the store and its pop-up both know about an offer.

enum Currency { kCurrencySilver = 1, kCurrencyGold = 2 };

/// What is special about an offer; bits.
enum BuyType { kDiscounted = 1, kLimitedTime = 2, kLimitedCount = 4 };

inline int buyTypeOf(const CommodityDetails& offer) {
    constexpr int kFullPrice = 10;  // discounts are tenths
    const bool discounted = !offer.payments.empty() && offer.payments.front().discount != kFullPrice;
    return (discounted ? kDiscounted : 0) | (offer.limitTime != 0 ? kLimitedTime : 0) |
           (offer.dailyLimit != 0 ? kLimitedCount : 0);
}

/// How many of it the player has bought today.
inline int boughtToday(const CommodityDetails& offer) {
    const BuyRecordSearchModule* record = findKey(game()->getBuyRecord(), static_cast<int>(offer.id));
    return record ? record->count : 0;
}

constexpr const char* kGoldPicture = "v1_shop_caibao.png";
constexpr const char* kSilverPicture = "v1_shop_wujiang_xiaoyinbi.png";
