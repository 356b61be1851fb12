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
    /// Empty outside the list.
    GROP_WJ_XML getWuJiang(int index) const {
        return index >= 0 && index < static_cast<int>(generals_.size()) ? generals_[index] : GROP_WJ_XML{};
    }

private:
    void initConfigFile();

    std::vector<GROP_WJ_XML> generals_;
};
