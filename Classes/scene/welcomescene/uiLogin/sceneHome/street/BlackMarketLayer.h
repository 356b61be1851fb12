#pragma once

#include <array>
#include <optional>
#include <vector>

#include "tool/BlackMarketCfgUtils.h"
#include "uiCommon/modelwindow/UIModelLayer.h"

struct FullMessage;

/// The black market: six offers, one of each class, each sold once. New ones come when the role's countdown ends or a
/// black-gold card is used. They are drawn here and stay on this device; the server only hears of purchases.
class BlackMarketLayer : public UIModelLayer {
public:
    static engine::Ref<BlackMarketLayer> create() { return built(&BlackMarketLayer::init); }
    /// See UserData.h.
    static std::string getFormatStrByZone(const std::string& key);

    /// The role's first visit is explained.
    void checkNewGuide();
    /// False: only to be looked at.
    void setAllBtnEnabled(bool enabled);

private:
    static constexpr int kOffers = 6;

    bool init();
    void updateWaitingLayer();
    void updateInterface();
    void updateCard();
    void showCountdown();
    void showNewGuide();

    /// Every second.
    void updateTime();
    void tryRefreshBlackMarket_();
    /// Draws, shows and saves six new offers, whatever the occasion.
    void useCard();
    void randSixProps();
    void clickUpdate();
    void clickUseCard(engine::Widget* sender, engine::TouchCode code);

    void clickBuy(engine::Widget* sender);
    void buy(int no);
    void onBuyPropsNetCallBack(engine::Node*, const FullMessage& reply);

    std::array<engine::Found<engine::Widget>, kOffers> items_;  // tagged with their index
    std::vector<BLACK_MARKET> sixProps_;
    bool usable_ = true;
    std::optional<int> pickedSlot_;  // none once new offers have taken its place
};
