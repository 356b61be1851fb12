/*
 * Loads the item lists behind the reward codes and sorts each one once, while loading, by the
 * quality that PropsInfoUtils knows. Lookups then copy a finished list.
 */
#include "tool/ReWardCfgUtils.h"

#include <algorithm>
#include <limits>

#include "tool/PropsInfoUtils.h"

ReWardCfgUtils* ReWardCfgUtils::shareInstance() { return shared<ReWardCfgUtils>(); }

namespace {
/// What isn't a prop comes last.
int qualityOf(const Zhanlipin& item) {
    const PropsInfo* prop = PropsInfoUtils::shareInstance()->getcontent(item.detailCode);
    // The lowest int puts these behind even a prop of quality 0 in the falling order.
    return prop ? prop->quality : std::numeric_limits<int>::min();
}
}  // namespace

void ReWardCfgUtils::initConfigFile() {
    readRows("rewardCfg.xml", [this](XmlRow row) {
        ZhanlipinInfo reward{.rewardCode = row.number("rewardCode")};
        for (XmlRow item : row) {
            reward.items.push_back({.detailCode = item.number("detailCode"),
                                    .detailNum = item.number("detailNum"),
                                    .detailType = item.number("detailType")});
        }
        // Stable, so equal qualities keep their table order: 1, no prop, 3, 1 becomes 3, 1, 1, no
        // prop.
        std::ranges::stable_sort(reward.items, std::ranges::greater(), qualityOf);
        // Of two rows with the same code the first stays.
        rewards_.emplace(reward.rewardCode, std::move(reward));
    });
}

void ReWardCfgUtils::getRewardByCfg(int rewardCode, std::vector<Zhanlipin>& items) const {
    const ZhanlipinInfo* reward = findKey(rewards_, rewardCode);
    items = reward ? reward->items : std::vector<Zhanlipin>();
}
