#pragma once

#include "tool/XmlUtils.h"

/// One line of what a prop does.
struct ProsSubItem {
    std::string text;
    std::string value;
};

struct PropsInfo {
    int code = 0;
    std::string name;
    std::string type;  // "道具", "碎片" or "材料"
    std::string description;
    int salePrice = 0;
    int score = 0;    // activity points for using it
    int quality = 0;  // 0 to 4, picks the frame
    int useType = 0;  // 0: the bag can't use it
    std::vector<ProsSubItem> subItems;
};

/// The items ("resConfig.xml").
class PropsInfoUtils : public XmlUtils {
public:
    PropsInfoUtils() { initConfigFile(); }
    static PropsInfoUtils* shareInstance();
    /// Null for a code that the table lacks.
    const PropsInfo* getcontent(int code) const;
    std::string getName(int code) const;

private:
    void initConfigFile();

    std::vector<PropsInfo> props_;
};
