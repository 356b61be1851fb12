#pragma once

#include <vector>

#include "engine/ui/Scroll.h"
#include "uiCommon/modelwindow/UIModelLayer.h"
#include "uiLogin/sceneHome/items/RechargeItem.h"

/// What recharging brings: how far VIP level and month card have come, and below that either the offers or the
/// privileges, a page for the month card and one for each level. It is kept until log-out and sends nothing.
class RechargeLayer : public UIModelLayer {
public:
    static engine::Ref<RechargeLayer> create() { return cached("RechargeLayer", &RechargeLayer::init); }
    void updateData() override;

private:
    bool init();
    void updateUi() { updateData(); }
    void initTopLayer();
    void showVipProgress();
    void showMonthCardProgress();
    void initRechargeLayer();

    void btnClickEnvent(engine::Widget* sender);
    void initTequanLayer();
    void showPanel(bool privileges);
    void arrowBtnEvent(int way);
    void initTequanInfo();
    void showVipPage();

    engine::Found<engine::ListView> strip_;
    std::vector<engine::Ref<RechargeItem>> offers_;
    int page_ = 0;  // a VIP level, or -1 for the month card
};
