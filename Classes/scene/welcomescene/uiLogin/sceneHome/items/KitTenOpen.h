#pragma once

#include <vector>

#include "uiCommon/modelwindow/UIModelLayer.h"
#include "uiLogin/sceneHome/items/GiftItemInfo.h"

/// Lays the prizes of ten silk bags out on a board, one after the other. Items fly to their places; a general has a
/// reveal of his own, and the board waits until the player has closed that. A tap closes the full board.
class KitTenOpen : public UIModelLayer {
public:
    static constexpr std::size_t kPlaces = 10;
    /// The first prize shows at once; if that is a general, his reveal is on the running scene when this returns.
    static engine::Ref<KitTenOpen> create(const std::vector<GiftItemInfo>& prizes, int bagKind) {
        return built(&KitTenOpen::init, prizes, bagKind);
    }

private:
    bool init(const std::vector<GiftItemInfo>& prizes, int bagKind);
    void jinangGif(int bagKind);
    void actionObs() { initInfo(); }
    /// Shows the next prize.
    void initInfo();
    void showGeneral(const GiftItemInfo& prize, engine::Widget* place, engine::Text* label);
    void showProp(const GiftItemInfo& prize, engine::Widget* place, engine::Text* label);

    std::vector<GiftItemInfo> prizes_;
    std::size_t shown_ = 0;
};
