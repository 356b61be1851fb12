/*
 * Answers for one item code whether the shop, the black market, the silk bags or the rewards list
 * it. Each function searches its own table and stops at the first match; none keeps any state.
 */
#include "uiLogin/sceneHome/items/ItemSources.h"

#include <algorithm>

#include "tool/BlackMarketCfgUtils.h"
#include "tool/MysteryGiftCfgUtils.h"
#include "tool/ReWardCfgUtils.h"
#include "uiLogin/sceneHome/items/Offer.h"

bool checkPropsWayByShop(int itemCode) {
    // The list is a local copy, so the row found in it must not outlive the call; only whether
    // there is one is returned.
    const std::vector<CommodityDetails> offers = offersOf(kPropsTab);
    return findRow(offers, &CommodityDetails::itemCode, itemCode);
}

bool checkPropsWayByHs(int itemCode) {
    return findRow(*BlackMarketCfgUtils::shareInstance()->getAll(), &BLACK_MARKET::code, itemCode);
}

bool checkPropsWayByJn(int itemCode) {
    // Two levels deep: the table holds bags, each bag its kits, and each kit its items.
    for (const auto& bag : *MysteryGiftCfgUtils::shareInstance()->getMystVec()) {
        for (const MysteryGiftCfgInfo& kit : bag) {
            // A kit of generals lists those whom it never gives, and their codes look like those of props.
            if (kit.type != "general" && findRow(kit.items, &GiftItemInfo::code, itemCode)) return true;
        }
    }
    return false;
}

bool checkPropsWayByFb(int itemCode) {
    // The table pairs keys with rewards; only the items of the reward are searched, not the key.
    return std::ranges::any_of(*ReWardCfgUtils::shareInstance()->getRewardByCfg(), [&](const auto& reward) {
        return findRow(reward.second.items, &Zhanlipin::detailCode, itemCode) != nullptr;
    });
}
