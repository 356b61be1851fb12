#pragma once

#include "tool/XmlUtils.h"

struct GROP_WJ_XML {
    int number = 0;
    int code = 0;
};

/// The generals who come to the tavern ("GropWuJiang.xml").
class GropWuJiang : public XmlUtils {
public:
    GropWuJiang() { initConfigFile(); }
    static GropWuJiang* shareInstance();
    const std::vector<GROP_WJ_XML>* getWuJiang() const { return &generals_; }
    GROP_WJ_XML getWuJiang(int index) const { return generals_.at(index); }

private:
    void initConfigFile();

    std::vector<GROP_WJ_XML> generals_;
};
