/*
 * The item code picks the quality frame, the picture and whether a badge is shown; money rewards
 * only replace the picture.
 */
#include "uiCommon/control/ItemPicture.h"

#include "base/GlobalFunction.h"
#include "game/GameRecords.h"

using engine::ImageView;

namespace {

constexpr const char* kBadge = "suipian.png";

bool show(int itemCode, const std::string& picture, ImageView* icon, ImageView* frame) {
    if (frame) frame->setPicture(GlobalFunction::getPropsQuality(itemCode));
    // The frame is already set by now, even when the icon is null or its picture is missing.
    if (!icon || !icon->setPicture(picture)) return false;
    showFragmentBadge(icon, isFragment(itemCode));
    return true;
}

}  // namespace

bool showItem(int itemCode, ImageView* icon, ImageView* frame) {
    return show(itemCode, GlobalFunction::getPropsImageName(itemCode), icon, frame);
}

bool showReward(const Zhanlipin& item, ImageView* icon, ImageView* frame) {
    const int code = item.detailCode;
    // Asked before the money types, so a fragment's code outweighs the reward's type.
    if (isFragment(code)) return showItem(code, icon, frame);
    if (item.detailType == AchievementReward::kSilver) return show(code, "suodeyinbi.png", icon, frame);
    if (item.detailType == AchievementReward::kGold) return show(code, "yuanbao.png", icon, frame);
    return showItem(code, icon, frame);
}

void showFragmentBadge(ImageView* icon, bool shown, float scale) {
    if (!icon) return;
    // An icon that is filled again would otherwise keep its old badge or gain a second.
    icon->removeChild(kBadge);
    if (!shown) return;
    const auto badge = ImageView::create(kBadge);
    badge->setName(kBadge);
    // The badge's upper left corner is pinned to the icon's: at height 100 it sits at 0, 100.
    badge->setAnchor({0, 1});
    badge->setScale(scale);
    badge->setPosition(0, icon->size().height);
    icon->addChild(badge);
}
