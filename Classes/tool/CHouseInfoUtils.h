#pragma once

/// What a kind of estate brings.
struct EconoMycfgInfo {
    int estateType = 0;
    int occupyTime = 0;
    float levyCoefficient = 0;
    int gainCoefficient = 0;  // silver a minute
};

/// The kinds of estates ("economyCfg.xml").
class CHouseInfoUtils {
public:
    static CHouseInfoUtils* shareInstance();
    /// Copies nothing for a kind that the table lacks.
    void getHousInfo(int estateType, EconoMycfgInfo& info) const;
};
