#pragma once

#include "tool/XmlUtils.h"

/// The named numbers of the game ("systemConfig.xml").
class SystemCfgUtils : public XmlUtils {
public:
    SystemCfgUtils() { initConfigFile(); }
    static SystemCfgUtils* shareInstance();
    /// 0 for a name that the table lacks.
    float getCfgValue(const std::string& key) const;
    int getCfgIntValue(const std::string& key) const;

private:
    void initConfigFile();

    std::map<std::string, float> values_;
};
