#pragma once

#include "data/GeneralBase.h"
#include "tool/XmlUtils.h"

/// What every general is born with, by his code ("general.xml").
class GeneralCfgUtils : public XmlUtils {
public:
    GeneralCfgUtils() { initConfigFile(); }
    static GeneralCfgUtils* shareInstance();
    const std::map<int, GeneralBase>* getGeneralCfgInfo() const { return &generals_; }
    /// Null for a code that the table lacks.
    const GeneralBase* getGeneralBaseByCode(int code) const { return findKey(generals_, code); }

private:
    void initConfigFile();

    std::map<int, GeneralBase> generals_;
};
