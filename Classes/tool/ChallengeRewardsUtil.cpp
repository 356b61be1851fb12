#include "tool/ChallengeRewardsUtil.h"

ChallengeRewardsUtil* ChallengeRewardsUtil::shareInstance() {
    static ChallengeRewardsUtil instance;
    return &instance;
}

void ChallengeRewardsUtil::initConfigFile() {}

const ChallengeRewardCfg* ChallengeRewardsUtil::getChallengeRewardByChapter(int chapter) const {
    return chapter >= 0 && chapter < static_cast<int>(chapters_.size()) ? &chapters_[chapter] : nullptr;
}
