#pragma once

#include "tool/XmlUtils.h"

/// One field of the tavern's reels.
struct GROP_RAND_XML {
    int id = 0;
    std::string discribe;
    std::string pic_name;
    int random = 0;                                                   // its weight, in percent
    std::vector<std::vector<AchievementReward::VecData>> vec_reward;  // for one field, for two of them ...
};

/// The fields of the tavern's reels ("GropRandom.xml").
class GropRandom : public XmlUtils {
public:
    GropRandom() { initConfigFile(); }
    static GropRandom* getInstance();
    /// Draws a field by weight; null when there is none.
    const GROP_RAND_XML* getRandom() const;
    const GROP_RAND_XML* getGropData(int key) const;
    int getMaxRandSize() const { return static_cast<int>(fields_.size()); }
    /// Null when there is no such field.
    const char* getPicName(int key) const;
    std::vector<std::string> getPicName() const;
    std::vector<GROP_RAND_XML> getAllData() const;
    int getRandomProbility(int key) const;
    /// Rewards count from 1. Field 0 gives fragments of the general who is in the tavern now.
    const std::vector<AchievementReward::VecData>* getReward(int key, int number);

private:
    void initConfigFile();

    std::map<int, GROP_RAND_XML> fields_;
    std::vector<int> draws_;  // each field as often as its weight says
};
