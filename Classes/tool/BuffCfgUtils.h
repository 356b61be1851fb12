#pragma once

#include "tool/XmlUtils.h"

struct BuffCfgInfo {
    int effectCode = 0;
    std::string effectName;
    int continueCount = 0;  // uses
    int effectVal = 0;      // in percent
};

/// The buffs that a role can have ("effect.xml").
class BuffCfgUtils : public XmlUtils {
public:
    BuffCfgUtils() { initConfigFile(); }
    static BuffCfgUtils* shareInstance();
    /// Null for 0 and for a code that the table lacks.
    const BuffCfgInfo* getBuffCfgInfo(int code) const;

private:
    void initConfigFile();

    std::vector<BuffCfgInfo> buffs_;
};
