#pragma once

#include <string>

struct AllGeneralCfgInfo {
    std::string name;
    int code = 0;
    int skillCode = 0;
};

/// Every general there is, enemies included ("allGenerals.xml").
class AllGeneralCfgUtils {
public:
    static AllGeneralCfgUtils* shareInstance();
    /// Never null: a code that the table lacks gets an empty row.
    AllGeneralCfgInfo* getGeneralCfgByCode(int code);
};
