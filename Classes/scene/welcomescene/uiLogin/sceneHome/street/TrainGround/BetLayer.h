#pragma once

#include <array>
#include <optional>

#include "uiLogin/sceneHome/street/TrainGround/TrainGround.h"

/// One of the final eight, and the bet on him: one a tournament, at one of two prices. The silver goes when the server
/// has agreed.
class BetLayer : public TrainGround {
public:
    static engine::Ref<BetLayer> create() { return built(&BetLayer::init); }

    /// Keeps a copy.
    void setPlayerInfo(const THE_FINAL_8* player);
    void updateData() override;

private:
    static constexpr int kNoTier = -1;

    bool init();
    /// None for a tier that the table lacks.
    static std::optional<int> priceOf(int tier);
    /// The button's tag is its tier.
    void clickBetSwitch(engine::Widget* sender);
    void clickBet();
    static void betPlayer(std::uint64_t playerId, int tier);
    /// Tells the player why not.
    static bool canBetPlayer(std::uint64_t playerId);
    static void betNetCallBack(std::uint64_t playerId, int price, const FullMessage& reply);

    std::array<engine::Found<engine::Button>, 2> tierButtons_;
    THE_FINAL_8 player_;
    int tier_ = kNoTier;
};
