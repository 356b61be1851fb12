/*
 * Claims VIP gifts and draws the parts that several windows share. claimVipGift sends the request
 * and leaves the rest to its callback: on success that passes on the rewards and has markClaimed
 * update the local VIP info, on failure it runs onFailed. The other functions look up the month
 * card and fill prize slots and outlined texts.
 */
#include "uiLogin/sceneHome/items/Vip.h"

#include <algorithm>

#include "base/Format.h"
#include "base/GlobalFunction.h"
#include "game/Game.h"
#include "uiCommon/control/ItemPicture.h"
#include "uiCommon/control/TextEffect.h"
#include "uiCommon/modelwindow/WaitingLayer.h"
#include "uiLogin/sceneHome/achievement/CAchievementManager.h"
#include "uiLogin/sceneHome/items/PropsTipsLayer.h"

using engine::ImageView;

namespace {

void markClaimed(VipGift gift, int level) {
    // The change is made on a copy, which then goes back whole through updateVipInfo.
    VIPInfoModule vip = *game()->getVipInfo();
    switch (gift) {
        case kLevelGift:
            // A level that is not in the list changes nothing.
            if (auto found = std::ranges::find(vip.levelGifts, level, &VipLvRewardModule::level);
                found != vip.levelGifts.end()) {
                found->state = kGiftClaimed;
            }
            break;
        case kWeekGift:
            vip.weekGiftState = kGiftClaimed;
            break;
        case kMonthCardGift:
            vip.monthCardCanClaim = 0;
            break;
        case kFirstRechargeGift:
            vip.firstRechargeCanClaim = 0;
            break;
    }
    game()->updateVipInfo(vip);
}

}  // namespace

void claimVipGift(VipGift gift, int level, const engine::Callback<>& onFailed) {
    // Captures by value, because the reply may come after claimVipGift has returned, when its
    // parameters, onFailed among them, are gone.
    const auto revReceiveVipRes = [=](engine::Node*, const FullMessage& reply) {
        WaitingLayer::closeLyaer();
        if (!GlobalFunction::isMsgSuccess(reply.status)) {
            GlobalFunction::showMsg("领取失败");
            return onFailed();
        }
        SEVEN_GIFT::DOWN_DATA rewards;
        // A success without a body still counts: the gift is booked as claimed, only with no
        // rewards read.
        if (reply.hasBody()) rewards.read(reply.body.data(), reply.bodyLength());
        CAchievementManager::getInstance()->getRewardContent(rewards.items, "VIP");
        markClaimed(gift, level);
        GlobalFunction::showMsg("领取成功");
    };
    WaitingLayer::showLayer();
    game()->receiveVipRes({.type = static_cast<std::int8_t>(gift), .level = static_cast<std::int8_t>(level)},
                          revReceiveVipRes);
}

MouthCfgInfo monthCardAfter(int cardsBought) {
    constexpr int kMostCounted = 4;
    // From four cards on the row stays the same: 2 bought reads row 2, 7 bought reads row 4.
    return MouthCfgUtils::shareInstance()->getCfgValue(std::min(cardsBought, kMostCounted));
}

void showPrizeSlot(engine::Node* slot, const Zhanlipin& prize) {
    const auto icon = slot->find<ImageView>("icon");
    // Undoes what an earlier prize left in the slot. Touch matters most: showWhileHeld below is
    // called only for items, so silver in a slot that held an item would otherwise still open that
    // item's tips.
    icon->setFrame(nullptr);
    showFragmentBadge(icon, false);
    icon->setTouchEnabled(false);

    const bool fragment = isFragment(prize.detailCode);
    const bool money = prize.detailType == AchievementReward::kSilver || prize.detailType == AchievementReward::kGold;
    const bool shown = showReward(prize, icon, slot->find<ImageView>("frame"));
    slot->find<ImageView>("frameBg")->setPicture(shown && fragment ? "suipian_bg.png" : "kit_slot_0.png");
    if (!fragment && !money) PropsTipsLayer::showWhileHeld(icon, prize.detailCode);

    const int count = prize.detailNum;
    // Below 100000 the number is written out; from there on it is cut to whole ten thousands, so
    // 99999 stays and 129999 becomes 12W.
    slot->find<engine::Text>("count")->setText(count < 100000 ? std::to_string(count)
                                                              : strFormat("%dW", count / 10000));
}

void writeOutlined(const engine::Node* parent, std::string_view name, const std::string& text) {
    const auto label = parent->find<engine::Text>(name);
    label->setText(text);
    TextEffect::textAddStroke(label, {0, 0, 0}, TextEffect::kLight, 2);
}
