#pragma once

#include "tool/XmlUtils.h"

namespace new_guide_cfg {

/// One thing the guide says.
struct content {
    std::string value;
    std::string face_image;   // of who says it
    std::string description;  // the name it is found by
};

struct cfg {
    int id = 0;
    std::string description;
    std::vector<content> contents;
};

}  // namespace new_guide_cfg

/// What the newbie guide says, by guide ("newGuide.xml").
class NewGuideCfgUtils : public XmlUtils {
public:
    NewGuideCfgUtils() { initConfigFile(); }
    static NewGuideCfgUtils* getInstance();
    /// These give null for what the table lacks.
    const new_guide_cfg::cfg* getCfg(int id) const { return findKey(guides_, id); }
    const new_guide_cfg::content* getContent(int id, const std::string& name) const;
    const new_guide_cfg::content* getContent(int id, int index) const;

private:
    void initConfigFile();

    std::map<int, new_guide_cfg::cfg> guides_;
};
