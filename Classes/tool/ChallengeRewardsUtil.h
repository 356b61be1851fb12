#pragma once

#include "tool/XmlUtils.h"

/// What stands beside the star chests of a chapter.
struct ChallengeRewardCfg {
    int chapter = 0;
    std::vector<std::string> texts;  // three
};

/// The star chests ("challengeRewards.xml").
class ChallengeRewardsUtil : public XmlUtils {
public:
    ChallengeRewardsUtil() { initConfigFile(); }
    static ChallengeRewardsUtil* shareInstance();
    /// By position, from 0. Null outside the table.
    const ChallengeRewardCfg* getChallengeRewardByChapter(int chapter) const;
    const std::vector<ChallengeRewardCfg>* getAllChallengeRewardCfg() const { return &chapters_; }

private:
    void initConfigFile();

    std::vector<ChallengeRewardCfg> chapters_;
};
