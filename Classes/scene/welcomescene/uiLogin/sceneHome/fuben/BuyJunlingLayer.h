#pragma once

#include "game/Game.h"
#include "uiCommon/modelwindow/UIMessgaeLayer.h"

/// Fills the military orders up for gold, a few times a day. It shows once the server has named today's price; a tap
/// beside it leaves it open.
class BuyJunlingLayer : public UIMessgaeLayer {
public:
    static engine::Ref<BuyJunlingLayer> create() { return built(&BuyJunlingLayer::init); }

protected:
    void onTouchEnded(const engine::Touch& touch) override;

private:
    bool init();
    void getJunlingPriceCB(engine::Node*, const FullMessage& reply);
    /// Tells the player why not.
    bool checkBuyJunling() const;
    void clickBuyBtn();
    void buyJunlingCB(engine::Node*, const FullMessage& reply);

    LOAD_MOBILT_PRICE::DOWN_DATA today_;  // as the server named it; purchases don't change it
};
