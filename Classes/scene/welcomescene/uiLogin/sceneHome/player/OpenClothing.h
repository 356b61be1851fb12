#pragma once

#include "data/ChaptersInfo.h"
#include "game/GameService.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

/// The newcomer's gifts for seven days of logging in, one a day.
class OpenClothing : public UIModelLayer {
public:
    static engine::Ref<OpenClothing> create() { return built(&OpenClothing::init); }

protected:
    void onEnter() override;

private:
    bool init();
    void addUIData();
    void updatJosn();
    void showDay(int index);
    void showGift(engine::Widget* card, const Zhanlipin& gift);
    void showClaimable(engine::Widget* card);
    void clickBuy();
    void geTGift(engine::Node*, const FullMessage& reply);

    engine::WeakRef<engine::Node> claimAnimation_;  // on the card that can be claimed
    bool filled_ = false;
};
