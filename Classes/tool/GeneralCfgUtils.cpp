/*
 * Builds a map of generals' base data from XML on construction; other code reads single entries by
 * code or walks the whole map.
 */
#include "tool/GeneralCfgUtils.h"

GeneralCfgUtils* GeneralCfgUtils::shareInstance() { return shared<GeneralCfgUtils>(); }

void GeneralCfgUtils::initConfigFile() {
    readRows("general.xml", [this](XmlRow row) {
        // emplace keeps the entry already there, so the first row with a given code wins.
        generals_.emplace(row.number("code"), GeneralBase{.name = row.text("name"),
                                                          .typeName = row.number("type") == 2 ? "智力" : "力量",
                                                          .power = row.number("power"),
                                                          .health = row.number("health"),
                                                          .agility = row.number("agility"),
                                                          .skillCode = row.number("skillCode"),
                                                          .defaultAssistSkill = row.number("defaultAssistSkill"),
                                                          .description = row.text("description")});
    });
}
