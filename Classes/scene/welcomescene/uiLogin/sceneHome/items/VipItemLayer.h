#pragma once

#include "uiLogin/sceneHome/items/Vip.h"

/// One gift of the VIP window: its level, up to four prizes, and a button to claim it, a mark that it was claimed, or a
/// button to recharge.
class VipItemLayer : public engine::Widget {
public:
    static engine::Ref<VipItemLayer> create();
    /// Fills it, as often as needed. `state` is a `VipGiftState`; with any other value the buttons stay as they are.
    void initInfo(int level, int rewardCode, int state, VipGift type);

private:
    bool init();
    void showState(int state);
    void clickLingQu();
    void clickChongZhi();

    int level_ = 0;
    VipGift type_ = kLevelGift;
};
