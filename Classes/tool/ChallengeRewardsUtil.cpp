/*
 * Loads three texts for each chapter and hands rows out by their place in the file. The chapter
 * number in a row is not compared, so the order of the rows decides which chapter gets which
 * texts.
 */
#include "tool/ChallengeRewardsUtil.h"

#include "engine/base/Log.h"

ChallengeRewardsUtil* ChallengeRewardsUtil::shareInstance() { return shared<ChallengeRewardsUtil>(); }

void ChallengeRewardsUtil::initConfigFile() {
    const bool loaded = readRows("challengeRewards.xml", [this](XmlRow row) {
        chapters_.push_back({row.number("chapter"), {row.text("numStr1"), row.text("numStr2"), row.text("numStr3")}});
    });
    if (loaded) engine::log("initConfigFile end, cfgSize=%lu", static_cast<unsigned long>(chapters_.size()));
}

const ChallengeRewardCfg* ChallengeRewardsUtil::getChallengeRewardByChapter(int chapter) const {
    return chapter >= 0 && chapter < static_cast<int>(chapters_.size()) ? &chapters_[chapter] : nullptr;
}
