#pragma once

#include "game/Game.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// Fills the stamina up for gold, a few times a day. It shows once the server has named today's price.
class CBuyMobiltLayer : public UIModelLayer {
public:
    static engine::Ref<CBuyMobiltLayer> create() { return built(&CBuyMobiltLayer::init); }

private:
    bool init();
    void getMobiltPriceCB(engine::Node*, const FullMessage& reply);
    void clickBuyBtn();
    void buyMobiltCB(engine::Node*, const FullMessage& reply);

    LOAD_MOBILT_PRICE::DOWN_DATA today_;
};
