#pragma once

#include "tool/XmlUtils.h"

/// What belongs to a code.
struct MAP_ITEM_INFO {
    std::string resCode;   // names its pictures, sheets and animations
    std::string nameCode;  // shown to the player; for skills and buffs the name of the effect
};

/// By code.
struct CodeMapCfgInfo {
    std::map<int, MAP_ITEM_INFO> generalCodes;
    std::map<int, MAP_ITEM_INFO> skillCodes;
    std::map<int, MAP_ITEM_INFO> buffCodes;
};

/// The names that files and effects have for a code ("codeMap.xml", a workbook).
class CodeMapCfgUtils : public XmlUtils {
public:
    CodeMapCfgUtils() { initConfigFile(); }
    static CodeMapCfgUtils* shareInstance();
    const CodeMapCfgInfo* getCodeMapInfo() const { return &codes_; }

private:
    void initConfigFile();

    CodeMapCfgInfo codes_;
};
