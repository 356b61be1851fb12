#pragma once

#include <string>

/// The named numbers of the game ("systemConfig.xml").
class SystemCfgUtils {
public:
    static SystemCfgUtils* shareInstance();
    /// 0 for a name that the table lacks.
    float getCfgValue(const std::string& key) const;
    int getCfgIntValue(const std::string& key) const;
};
