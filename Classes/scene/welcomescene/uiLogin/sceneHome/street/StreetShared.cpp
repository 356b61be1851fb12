/*
 * Helpers for rewards, countdowns and first visits. The reward functions build on each other:
 * `nameOf` decides what is listed, `rewardText` joins the lines, and the two show functions put
 * them in a toast. `FirstVisit` keeps its mark in the user data under a key made of screen and
 * step.
 */
#include "uiLogin/sceneHome/street/StreetShared.h"

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "base/ItemCode.h"
#include "data/UserData.h"
#include "platform/PlatFormDataWatch.h"
#include "tool/PropsInfoUtils.h"

using AchievementReward::VecData;

namespace {

const PropsInfo* propOf(const VecData& item) {
    // Null for silver and gold, so callers can use it to pick out the props.
    return item.type == AchievementReward::kProp ? PropsInfoUtils::shareInstance()->getcontent(item.code) : nullptr;
}

/// Empty for what the toast doesn't list.
std::string nameOf(const VecData& item) {
    if (item.type == AchievementReward::kSilver) return "银币";
    if (item.type == AchievementReward::kGold) return "金元宝";
    const PropsInfo* prop = propOf(item);
    if (!prop) return {};
    return isFragment(item.code) ? prop->name + "(碎片)" : prop->name;
}

}  // namespace

bool usePropsByPriority(const std::vector<int>&) { return false; }

bool takeExpiry(int& countdown) {
    constexpr int kHandled = -86400;
    // From 0 down to -86399 the expiry is still unreported. A countdown of 0 returns true and
    // becomes -86400; the next call returns false, and so it stays if the value is counted down
    // further.
    if (countdown > 0 || countdown <= kHandled) return false;
    countdown = kHandled;
    return true;
}

FirstVisit::FirstVisit(const std::string& screen, int step)
    : entry_(getFormatStrByZone(strFormat("%s_%d", screen.c_str(), step))) {}

bool FirstVisit::take() const {
    // Any mark set before, also one by `setMark`, counts as a visit.
    if (mark() != kNever) return false;
    setMark(1);
    return true;
}

// `kNever` is the default for an entry that isn't stored yet, which `take` relies on.
int FirstVisit::mark() const { return UserData::shareUserData()->intUserData(entry_.c_str(), "first", kNever); }

void FirstVisit::setMark(int mark) const { UserData::shareUserData()->setUserData(entry_.c_str(), "first", mark); }

std::string rewardText(const std::vector<VecData>& items) {
    std::string text = "恭喜获得以下奖品:\r\n";
    for (const VecData& item : items) {
        const std::string name = nameOf(item);
        // 500 silver give the line "银币    X500". Items without a name are skipped, so an empty
        // list leaves the heading alone.
        if (!name.empty()) text += strFormat("\r\n%s    X%d", name.c_str(), item.count);
    }
    return text;
}

void showRewardText(const std::vector<VecData>& items) { GlobalFunction::showMsg(rewardText(items), nullptr, 3); }

void showReward(const std::vector<VecData>& items) {
    for (const VecData& item : items) {
        // Only known props are reported, by their plain name without the mark for fragments;
        // silver and gold appear in the toast alone.
        if (const PropsInfo* prop = propOf(item))
            PlatFormDataWatch::get(prop->name, prop->type, item.count, "酒馆请酒");
    }
    showRewardText(items);
}
