/*
 * Loads the streets into a list in file order and searches it from the front, so of two rows with
 * the same number the first answers.
 */
#include "tool/StreetNOInfoUtils.h"

StreetNOInfoUtils* StreetNOInfoUtils::shareInstance() { return shared<StreetNOInfoUtils>(); }

void StreetNOInfoUtils::initConfigFile() {
    readRows("streetINfo.xml", [this](XmlRow row) { streets_.push_back({row.number("no"), row.text("name")}); });
}

std::string StreetNOInfoUtils::getName(int no) const {
    const auto* street = findRow(streets_, &streetNOInfo::no, no);
    return street ? street->name : "";
}
