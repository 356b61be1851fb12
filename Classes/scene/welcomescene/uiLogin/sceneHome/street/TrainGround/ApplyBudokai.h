#pragma once

#include "uiLogin/sceneHome/street/TrainGround/TrainGround.h"

/// The training ground before a tournament: the player signs up for a fee.
class ApplyBudokai : public TrainGround {
public:
    static engine::Ref<ApplyBudokai> create() { return built(&ApplyBudokai::init); }

    void updateData() override;
    void setAllBtnEnabled(bool enabled) override;

private:
    bool init();
    static int fee();
    void _setApplyBtn();
    void _setApplyBtnGray(bool gray);
    void clickHelp();
    void clickApply();
    void applyNetCallBack(engine::Node*, const FullMessage& reply);

    engine::Found<engine::Widget> button_;
};
