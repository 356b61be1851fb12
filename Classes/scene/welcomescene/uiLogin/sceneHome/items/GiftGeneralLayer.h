#pragma once

#include "uiCommon/modelwindow/UIModelLayer.h"
#include "uiLogin/sceneHome/items/GiftItemInfo.h"
#include "uiLogin/sceneHome/items/SilkBag.h"

/// Reveals one prize: a general's card or an item flies up and lands in a burst of light. From then on any tap closes
/// it, which posts `news::kGiftCloses` while it is still there and `news::kPrizeShown` once it is gone.
class GiftGeneralLayer : public UIModelLayer {
public:
    /// All of the below, on the running scene.
    ///     GiftGeneralLayer::reveal({.type = "general", .code = 3002, .count = grade}, kNoBag, kTopZ);
    static void reveal(const GiftItemInfo& prize, int bagKind, int z, int tag = engine::kNoTag);

    static engine::Ref<GiftGeneralLayer> create() { return built(&GiftGeneralLayer::init); }
    void setGiftInfo(const GiftItemInfo& prize);
    /// Starts the flight, out of the bag of that kind.
    void showJinnang(int bagKind);

private:
    bool init();
    void showGeneral(const GiftItemInfo& prize);
    void showProp(const GiftItemInfo& prize);
    engine::Vec2 centre() const;
    void landed();
    void onTouchEnded(const engine::Touch& touch) override;

    engine::Found<engine::Widget> mainNode_;  // what flies
    bool isItem_ = false;
};
