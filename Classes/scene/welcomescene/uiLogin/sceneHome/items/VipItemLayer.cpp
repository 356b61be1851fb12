/*
 * Shows one row of the VIP window: a level, its prizes and, by state, a claim button, a claimed
 * mark or a button to the recharge window. initInfo keeps the level and type, which clickLingQu
 * later gives to claimVipGift.
 */
#include "uiLogin/sceneHome/items/VipItemLayer.h"

#include "base/Format.h"
#include "tool/ReWardCfgUtils.h"
#include "uiCommon/control/TextEffect.h"
#include "uiLogin/sceneHome/MainTopInfo.h"
#include "uiLogin/sceneHome/achievement/AchievementDataLayer.h"
#include "uiLogin/sceneHome/items/Cell.h"
#include "uiLogin/sceneHome/items/RechargeLayer.h"

using engine::Text;

namespace {

constexpr int kSlots = 4;

}  // namespace

engine::Ref<VipItemLayer> VipItemLayer::create() { return built(&VipItemLayer::init); }

bool VipItemLayer::init() {
    if (!loadCell(this, "vipItem.csb")) return false;
    ::onReleased(find<Widget>("btnLingQu"), {this, &VipItemLayer::clickLingQu});
    ::onReleased(find<Widget>("btnChongZhi"), {this, &VipItemLayer::clickChongZhi});
    for (const char* name : {"lingqu", "chongzhi"}) TextEffect::caption(find<Text>(name), TextEffect::kBold);
    return true;
}

void VipItemLayer::initInfo(int level, int rewardCode, int state, VipGift type) {
    level_ = level;
    type_ = type;
    showState(state);
    find<Text>("vipValue")->setText(strFormat("VIP %d", level));

    std::vector<Zhanlipin> prizes;
    ReWardCfgUtils::shareInstance()->getRewardByCfg(rewardCode, prizes);
    for (int i = 0; i < kSlots; ++i) {
        const auto slot = find(strFormat("prizeItem%d", i + 1));
        // Two prizes fill prizeItem1 and prizeItem2 and hide the other slots; prizes beyond the
        // fourth are not shown.
        const bool isTaken = i < std::ssize(prizes);
        slot->setVisible(isTaken);
        if (isTaken) showPrizeSlot(&*slot, prizes[i]);
    }
}

void VipItemLayer::showState(int state) {
    // A state outside -1 to 1 leaves the row as it was.
    if (state < kGiftLocked || state > kGiftClaimable) return;
    find("btnLingQu")->setVisible(state == kGiftClaimable);
    find("yiLingQu")->setVisible(state == kGiftClaimed);
    find("btnChongZhi")->setVisible(state == kGiftLocked);
}

void VipItemLayer::clickLingQu() {
    // Shown as claimed before the request goes out, which also takes the button away from a second
    // tap. The order matters: onFailed may run inside claimVipGift, and its return to
    // kGiftClaimable must not be overwritten afterwards.
    showState(kGiftClaimed);
    AchievementDataLayer::runGetRewardBtnAction(find<Widget>("yiLingQu"));
    claimVipGift(type_, level_, {this, [this] { showState(kGiftClaimable); }});
}

void VipItemLayer::clickChongZhi() { openOnScene(RechargeLayer::create(), 1, MainTopInfo::kWindowTag); }
