/*
 * Reads guide texts out of "newGuide.xml" into a map by guide id and looks single ones up by name
 * or by position.
 */
#include "tool/NewGuideCfgUtils.h"

#include <algorithm>

NewGuideCfgUtils* NewGuideCfgUtils::getInstance() { return shared<NewGuideCfgUtils>(); }

void NewGuideCfgUtils::initConfigFile() {
    readRows("newGuide.xml", [this](XmlRow row) {
        new_guide_cfg::cfg guide{row.number("id"), row.text("description"), {}};
        for (XmlRow item : row) {
            guide.contents.push_back(
                {item.child("value").text(), item.child("face_image").text(), item.child("description").text()});
        }
        // When an id comes twice, the first guide stays and the later one is dropped.
        guides_.emplace(guide.id, std::move(guide));
    });
}

const new_guide_cfg::content* NewGuideCfgUtils::getContent(int id, const std::string& name) const {
    const auto* guide = getCfg(id);
    if (!guide) return nullptr;
    // Searches from the back, so of two contents with the same description the later one is found.
    const auto found = std::find_if(guide->contents.rbegin(), guide->contents.rend(),
                                    [&name](const auto& content) { return content.description == name; });
    return found == guide->contents.rend() ? nullptr : &*found;
}

const new_guide_cfg::content* NewGuideCfgUtils::getContent(int id, int index) const {
    const auto* guide = getCfg(id);
    // Positions count from 0; a negative one, or one past the end, gives null like an unknown
    // guide.
    return guide && index >= 0 && index < static_cast<int>(guide->contents.size()) ? &guide->contents[index] : nullptr;
}
