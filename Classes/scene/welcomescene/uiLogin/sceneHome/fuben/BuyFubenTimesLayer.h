#pragma once

#include "data/ChaptersInfo.h"
#include "net/Message.h"
#include "uiCommon/modelwindow/UIMessgaeLayer.h"

class UIFubenSub;

/// Sells a stage's attacks of the day anew; when no reset is left it offers VIP instead.
class BuyFubenTimesLayer : public CUISpecialBuy {
public:
    static engine::Ref<BuyFubenTimesLayer> create() { return built(&BuyFubenTimesLayer::init); }
    /// False when the server has never told of the stage: there is nothing to show then.
    bool setInfo(UIFubenSub* popup, SectionsInfo* stage);

private:
    bool init();
    void clickBuyBtn(engine::Widget*, engine::TouchCode code);
    void onBuyNetCallBack(engine::Node*, const FullMessage& reply);
    void clickBuyVip(engine::Widget*, engine::TouchCode code);
    void clickClose(engine::Widget*, engine::TouchCode code);

    engine::WeakRef<UIFubenSub> popup_;
    SectionsInfo* stage_ = nullptr;
    int price_ = 0;  // gold
};
