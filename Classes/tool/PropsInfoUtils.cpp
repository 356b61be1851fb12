/*
 * Loads the props from "resConfig.xml" into a list and finds them by code. The lines about their
 * effects aren't read from the table but are joined to the rows while loading.
 */
#include "tool/PropsInfoUtils.h"

PropsInfoUtils* PropsInfoUtils::shareInstance() { return shared<PropsInfoUtils>(); }

void PropsInfoUtils::initConfigFile() {
    // Effects by prop code. A new prop with effect lines needs an entry here as well as its row in
    // the table.
    const std::map<int, std::vector<ProsSubItem>> effects = {
        {2011, {{"收益提升 5%", "5"}, {"持续10分钟", "10"}}},
        {2021, {{"防御提升 10%", "10"}, {"持续10分钟", "10"}}},
        {2031, {{"抵御3次", "3"}}},
    };
    readRows("resConfig.xml", [&](XmlRow row) {
        const int code = row.number("code");
        const auto* subItems = findKey(effects, code);
        // The lines are copied into the prop because `effects` ends with this method; a code
        // without an entry gets an empty list.
        props_.push_back({.code = code,
                          .name = row.text("name"),
                          .type = row.text("type"),
                          .description = row.text("description"),
                          .salePrice = row.number("salePrice"),
                          .score = row.number("score"),
                          .quality = row.number("quality"),
                          .useType = row.number("useType"),
                          .subItems = subItems ? *subItems : std::vector<ProsSubItem>()});
    });
}

const PropsInfo* PropsInfoUtils::getcontent(int code) const { return findRow(props_, &PropsInfo::code, code); }

std::string PropsInfoUtils::getName(int code) const {
    const PropsInfo* prop = getcontent(code);
    // An unknown code gives "", so callers needn't check for null as with getcontent.
    return prop ? prop->name : "";
}
