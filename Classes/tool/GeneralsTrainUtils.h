#pragma once

/// The levels of generals ("generalsCfg.xml").
class GeneralsTrainUtils {
public:
    static GeneralsTrainUtils* shareInstance();
    /// Experience that completes the level; 0 for a level that the table lacks.
    int getGeneralsTrainInfo(int level) const;
};
