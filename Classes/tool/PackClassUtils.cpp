/*
 * Reads classes with their props from "packClass.xml" and finds the class of a prop by its code.
 */
#include "tool/PackClassUtils.h"

PackClassUtils* PackClassUtils::shareInstance() { return shared<PackClassUtils>(); }

void PackClassUtils::initConfigFile() {
    readRows("packClass.xml", [this](XmlRow row) {
        PropClassInfo& propClass = classes_.emplace_back(PropClassInfo{.name = row.text("name")});
        for (XmlRow prop : row) propClass.props.push_back({prop.number("code"), prop.number("iscanuse") != 0});
    });
}

std::string PackClassUtils::getPropClass(int code) const {
    for (const PropClassInfo& propClass : classes_) {
        // Classes are tried in table order, so a prop listed in two of them belongs to the first.
        if (findRow(propClass.props, &PropInClassInfo::code, code)) return propClass.name;
    }
    return {};
}
