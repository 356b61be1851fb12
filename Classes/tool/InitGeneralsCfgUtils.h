/*
 * Gives access to a flat list of starting generals, loaded on construction.
 */
#pragma once

#include "tool/XmlUtils.h"

struct initGenralsInfo {
    int group = 0;
    int code = 0;
};

/// The generals to begin with, in groups ("initGeneralsConf.xml").
class InitGeneralsCfgUtils : public XmlUtils {
public:
    InitGeneralsCfgUtils() { initConfigFile(); }
    static InitGeneralsCfgUtils* shareInstance();
    // Returns a copy, so callers may change or keep it without touching the table.
    std::vector<initGenralsInfo> getGeneralsInitInfo() const { return generals_; }

private:
    void initConfigFile();

    std::vector<initGenralsInfo> generals_;
};
