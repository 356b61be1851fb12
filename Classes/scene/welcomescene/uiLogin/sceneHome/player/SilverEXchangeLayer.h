#pragma once

#include "engine/ui/Text.h"
#include "game/GameService.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// Trades gold for silver, a few times a day. Who opens it shows the busy overlay first; the window closes it.
class SilverEXchangeLayer : public UIModelLayer {
public:
    static engine::Ref<SilverEXchangeLayer> create() { return built(&SilverEXchangeLayer::init); }

private:
    bool init();
    void initInfo();
    void initDate(engine::Node*, const FullMessage& reply);
    void setDate();
    void clickBtn();
    void btnRev(engine::Node*, const FullMessage& reply);
    void playYinbiAct(int amount);
    void setButtonEnabled(bool enabled);

    SiliverExchangeNumModule next_;  // exchanges left, and what the next one costs
    int dailyLimit_ = 0;
    engine::Found<engine::Button> button_;
};
