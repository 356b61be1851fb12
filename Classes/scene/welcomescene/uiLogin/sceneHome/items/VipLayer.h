#pragma once

#include <vector>

#include "uiCommon/modelwindow/UIModelLayer.h"
#include "uiLogin/sceneHome/items/VipItemLayer.h"

/// Hands out what recharging has earned, a tab for each kind: the gifts of the VIP levels, the weekly gift, the month
/// card's daily gold and the reward of the first recharge. It is kept until log-out, with the tab last chosen.
class VipLayer : public UIModelLayer {
public:
    static engine::Ref<VipLayer> create() { return cached("VipLayer", &VipLayer::init); }
    void updateData() override;

private:
    bool init();
    void clickBtn(engine::Widget* button);
    void showTab(VipGift tab);
    engine::Found<engine::Widget> panelOf(VipGift tab) const;

    void showGifts();
    void initVipRewUi();
    void refillLevelRows();
    void initVipWeekUi();
    void initYukaUi();
    void initScUi();
    void initScBtn();

    /// The one button of the month card's tab or the first recharge's.
    void showClaimButton(VipGift gift, VipGiftState state);
    void clickLingqu(engine::Widget* button);
    void clickChongZhi();

    VipGift tab_ = kLevelGift;
    int builtForLevel_ = 0;
    std::vector<engine::Ref<VipItemLayer>> levelRows_;  // from the top
    engine::Ref<engine::SpriteFrame> claimPicture_;     // as the layout has it
};
