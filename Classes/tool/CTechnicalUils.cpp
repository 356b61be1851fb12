/*
 * Loads each card's name and the texts of its child elements, and picks one text as the
 * description.
 */
#include "tool/CTechnicalUils.h"

CTechnicalUils* CTechnicalUils::shareInstance() { return shared<CTechnicalUils>(); }

void CTechnicalUils::initConfigFile() {
    readRows("technical.xml", [this](XmlRow row) {
        TechnicalInfo& entry = entries_.emplace_back(TechnicalInfo{row.number("code"), row.text("name")});
        for (XmlRow text : row) entry.texts.push_back(text.text());
    });
}

std::string CTechnicalUils::getTechinicalCapCard(int code, std::string& name) const {
    constexpr const char* kNothing = "暂无描述";
    const TechnicalInfo* entry = code == 0 ? nullptr : getTechnicalInfo(code);
    name = entry ? entry->name : kNothing;
    // The third text is given only when there are at least four; with fewer, name still holds the
    // card's own name.
    return entry && entry->texts.size() >= 4 ? entry->texts[2] : kNothing;
}
