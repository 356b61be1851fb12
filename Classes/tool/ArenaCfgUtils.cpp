/*
 * Reads the tournament's application hours and fee, its beginning times and its betting tiers into
 * plain records, then drops the XML document.
 */
#include "tool/ArenaCfgUtils.h"

ArenaCfgUtils* ArenaCfgUtils::getInstance() { return shared<ArenaCfgUtils>(); }

void ArenaCfgUtils::initConfigFile() {
    XmlUtils::initConfigFile("Arena.xml");

    const XmlRow hours = root().child("apply").child("applyTime");
    apply_.minHour = parseHour(hours.text("min"));
    apply_.maxHour = parseHour(hours.text("max"));
    // The fee is whatever element follows applyTime, so their order in the table matters.
    initRewardData(hours.next(), &apply_.needs);

    for (XmlRow time = root().child("beginTime").child("time"); time; time = time.next()) {
        times_.push_back({.week = time.number("week"), .hour = parseHour(time.text("hour"))});
    }
    eachNumbered(root().child("bet"), "betNeed%d", [this](XmlRow row) {
        // The tier is added first and filled in place; its index is its position among the
        // numbered rows.
        Arena::Bet::needData& tier = bet_.needs.emplace_back();
        tier.rewardRate = row.decimal("rewardRate");
        initRewardData(row, &tier.needs);
    });
    deleDocXml();
}
