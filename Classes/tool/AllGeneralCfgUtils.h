#pragma once

#include "tool/XmlUtils.h"

struct AllGeneralCfgInfo {
    std::string name;
    int code = 0;
    int skillCode = 0;
};

/// Every general there is, enemies included ("allGenerals.xml").
class AllGeneralCfgUtils : public XmlUtils {
public:
    AllGeneralCfgUtils() { initConfigFile(); }
    static AllGeneralCfgUtils* shareInstance();
    /// Never null: a code that the table lacks gets an empty row.
    AllGeneralCfgInfo* getGeneralCfgByCode(int code);

private:
    void initConfigFile();

    std::map<int, AllGeneralCfgInfo> generals_;
};
