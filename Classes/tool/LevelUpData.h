#pragma once

#include "tool/XmlUtils.h"

/// One gift for a level.
struct LEVELUP_DATA_XML {
    int plv = 0;
    int shangpu = 0;
    int shangzhen = 0;
    int wujianglv = 0;
    std::vector<AchievementReward::VecData> rewards;
};

/// The gifts for levels ("level_up_gift.xml").
class LevelUpData : public XmlUtils {
public:
    static LevelUpData* shareInstance();
    /// By position, from 0; an empty record outside the table. Loads the table on the first call.
    LEVELUP_DATA_XML getLvData(int index);

private:
    void initConfigFile();

    std::vector<LEVELUP_DATA_XML> gifts_;
};
