/*
 * Fills three lists of name parts from the comma-separated texts of "role_nameCfg.xml".
 */
#include "tool/RoleNameUtils.h"

RoleNameUtils* RoleNameUtils::shareInstance() { return shared<RoleNameUtils>(); }

void RoleNameUtils::initConfigFile() {
    XmlUtils::initConfigFile("role_nameCfg.xml");
    XmlRow row = root().child();
    // The rows are told apart by position alone: surnames, middle parts, given names.
    for (auto* parts : {&surnames_, &middleParts_, &givenNames_}) {
        parseStr(*parts, row.text("name"));
        row = row.next();
    }
    deleDocXml();
}

void RoleNameUtils::parseStr(std::vector<std::string>& parts, const std::string& text) {
    if (text.empty()) return;
    parts.clear();
    std::size_t from = 0;
    for (auto comma = text.find(','); comma != std::string::npos; comma = text.find(',', from)) {
        parts.push_back(text.substr(from, comma - from));
        from = comma + 1;
    }
    // What follows the last comma, or the whole text without one. Empty parts are kept: "a,,b"
    // gives "a", "" and "b".
    parts.push_back(text.substr(from));
}
