/*
 * Picks the picture and quality frame for a reward, and tags fragments with a small badge.
 */
#include "uiLogin/sceneHome/player/RewardPicture.h"

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "game/GameRecords.h"
#include "scene/warscene/WarGloableFun.h"

namespace {

constexpr int kFirstGeneral = 9999;  // generals come as fragments, with a digit behind their own code
constexpr const char* kBadge = "suipian.png";

// The code is tested before the type, so a code from 9999 up gives a portrait whatever the type
// says. For 10012 the portrait is that of general 10012 / 10 = 1001.
std::string pictureOf(const Zhanlipin& item) {
    if (item.detailCode >= kFirstGeneral) {
        return "avatar_" + WarGloableFun::getInstance()->getGeneralResCode(item.detailCode / 10) + ".png";
    }
    if (item.detailType == AchievementReward::kSilver) return "suodeyinbi.png";
    if (item.detailType == AchievementReward::kGold) return "yuanbao.png";
    return strFormat("props%d.png", item.detailCode);
}

}  // namespace

void showReward(const Zhanlipin& item, engine::ImageView* icon, engine::ImageView* frame) {
    if (icon) icon->setPicture(pictureOf(item));
    if (frame) frame->setPicture(GlobalFunction::getPropsQuality(item.detailCode));
}

void addFragmentBadge(engine::ImageView* icon) {
    // The picture's name doubles as the node's name, which is how a second call finds the badge
    // and leaves.
    if (!icon || icon->child(kBadge)) return;
    const auto badge = engine::ImageView::create(kBadge);
    badge->setName(kBadge);
    badge->setAnchor({0, 1});
    badge->setScale(0.5f);
    badge->setPosition(0, icon->size().height);
    icon->addChild(badge);
}
