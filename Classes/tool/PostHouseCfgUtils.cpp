/*
 * Turns "PostHouse.xml" into the one `cfg_` record that the getters read: the items on the way,
 * the speed of the run and the reward bands at its end. The constructor loads it, and `reloadXml`
 * empties and loads it again. The getters search the lists in table order, and those for items
 * hand out pointers into them instead of copies.
 */
#include "tool/PostHouseCfgUtils.h"

using namespace POST_CFG;

namespace {

TYPE typeOf(const std::string& name) {
    // Other words become type_unknown, so such an item is kept but isn't among the buffs, debuffs
    // or blocks.
    return name == "buff" ? type_buff : name == "debuff" ? type_debuff : name == "block" ? type_block : type_unknown;
}

}  // namespace

PostHouseCfgUtils* PostHouseCfgUtils::getInstance() { return shared<PostHouseCfgUtils>(); }

void PostHouseCfgUtils::initConfigFile_() {
    initConfigFile("PostHouse.xml");

    const XmlRow items = root().child("Items");
    cfg_.FirstBlockAppeareM = items.number("FirstBlockAppeareM");
    eachNumbered(items, "Item%d", [this](XmlRow row) {
        cfg_.items.push_back({.className = row.text("className"),
                              .imageName = row.text("imageName"),
                              .type = typeOf(row.text("type")),
                              .count = row.number("count"),
                              .yoffset = static_cast<float>(row.number("yoffset"))});
        // The reward goes straight into the item just stored. The pointer is good only until the
        // next push_back, which may move the items.
        initRewardData(row.child("reward"), &cfg_.items.back().reward);
    });

    const XmlRow speed = root().child("Player").child("SubSpeed");
    cfg_.meter = speed.number("meter");
    cfg_.beginSecond = speed.decimal("beginSecond");
    cfg_.subSecond = speed.decimal("subSecond");
    cfg_.minSecond = speed.decimal("minSecond");

    eachNumbered(root().child("GameEnd"), "Distance%d", [this](XmlRow row) {
        // `distance` stays 0 here, as the run itself has to supply it.
        cfg_.gameEnd.distances.push_back({.min = row.number("min"),
                                          .max = row.number("max"),
                                          .distanceRate = static_cast<float>(row.number("distanceRate"))});
        initRewardData(row.child("reward"), &cfg_.gameEnd.distances.back().reward);
    });
    deleDocXml();
}

GAME_END::DISTANCE PostHouseCfgUtils::getClearMissionCfg() const {
    const auto& bands = cfg_.gameEnd.distances;
    // Takes the last row for the longest run. Nothing here sorts the bands, so the table must list
    // them by rising distance.
    return bands.empty() ? GAME_END::DISTANCE{} : bands.back();
}

const ITEM* PostHouseCfgUtils::getItemWithClassName(const char* name) const {
    return findRow(cfg_.items, &ITEM::className, name);
}

std::vector<const ITEM*> PostHouseCfgUtils::getItemWithType(TYPE type) const {
    std::vector<const ITEM*> found;
    for (const ITEM& item : cfg_.items) {
        if (item.type == type) found.push_back(&item);
    }
    return found;
}

bool PostHouseCfgUtils::reloadXml() {
    // Loading appends to the lists, so without this each reload would add the same rows once more.
    // It also ends the life of the rows handed out before.
    cfg_ = {};
    initConfigFile_();
    return true;
}
