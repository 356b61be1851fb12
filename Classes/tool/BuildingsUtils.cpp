/*
 * Keeps the building tables of the streets and answers look-ups by street or by building code.
 * Both look-ups go through ask first, which reads the street's table if needed, and then search
 * streets_.
 */
#include "tool/BuildingsUtils.h"

#include "base/Format.h"

BuildingsUtils* BuildingsUtils::shareInstance() { return shared<BuildingsUtils>(); }

void BuildingsUtils::initConfigFile(int street) {
    if (checkLoadedInfo(street)) return;
    StreetsBuilds loaded{.street = street};
    const bool found = readRows(strFormat("building%d.xml", street), [&](XmlRow row) {
        loaded.buildings.push_back({.code = row.number("code"),
                                    .name = row.text("name"),
                                    .png = row.text("png"),
                                    .x = row.number("x"),
                                    .y = row.number("y"),
                                    .text = row.child().text(),
                                    .isCanclick = row.flag("isCanclick")});
    });
    // A street whose table can't be read is not kept, so its look-up stays null. The list moves no
    // element when it grows, so pointers handed out earlier stay valid.
    if (found) streets_.push_back(std::move(loaded));
}

void BuildingsUtils::ask(int street) {
    // Only repeats in a row are cut short: asking for 7, 7, 3 and 7 with no table for 7 tries to
    // read it twice.
    if (street != lastStreet_) initConfigFile(street);
    lastStreet_ = street;
}

const BuildingInfo* BuildingsUtils::getBuildingInfo(int street, int code) {
    ask(street);
    for (const StreetsBuilds& loaded : streets_) {
        if (const auto* building = findRow(loaded.buildings, &BuildingInfo::code, code)) return building;
    }
    return nullptr;
}

const std::vector<BuildingInfo>* BuildingsUtils::getBuildingInfo(int street) {
    ask(street);
    const auto* loaded = findRow(streets_, &StreetsBuilds::street, street);
    return loaded ? &loaded->buildings : nullptr;
}
